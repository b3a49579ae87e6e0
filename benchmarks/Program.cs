using Tolerance.Benchmarks;
using Tolerance.Engine;

if (args is [StartMeasures.Inner]) return StartMeasures.Play();

// All groups that render share one window.
var window = new Lazy<GameWindow>(static () => GameWindow.Open("Benchmarks", 1280, 720, Console.Error.WriteLine));

// Each group measures one part of the game and reports a line for each value.
(string Name, Action<Report> Run)[] groups =
[
    ("backend", BackendMeasures.Run),
    ("physics", PhysicsMeasures.Run),
    ("walking", WalkingMeasures.Run),
    ("guns", GunMeasures.Run),
    ("render", report => RenderMeasures.Run(report, window.Value)),
    ("scenes", report => SceneMeasures.Run(report, window.Value)),
    ("racks", report => RackMeasures.Run(report, window.Value)),
    ("bench", report => BenchMeasures.Run(report, window.Value)),
    ("shop", report => ShopMeasures.Run(report, window.Value)),
    ("contest", report => ContestMeasures.Run(report, window.Value)),
    ("week", report => WeekMeasures.Run(report, window.Value)),
    ("outdoors", report => OutdoorMeasures.Run(report, window.Value)),
    ("ranges", report => RangeMeasures.Run(report, window.Value)),
    ("duels", report => RangeMeasures.RunDuels(report, window.Value)),
    ("simulator", report => SimulatorMeasures.Run(report, window.Value)),
    ("opponents", report => OpponentMeasures.Run(report, window.Value)),
    ("enter", report => { _ = window.Value; EnterMeasures.Run(report); }),
    ("start", StartMeasures.Run),
];

if (args is ["parts"])
{
    foreach ((string name, _) in groups) Console.WriteLine(name);
    return 0;
}
if (Array.Find(args, arg => !groups.Any(group => group.Name.Equals(arg, StringComparison.OrdinalIgnoreCase))) is { } unknown)
{
    Console.Error.WriteLine($"Unknown benchmark \"{unknown}\". Available: {string.Join(", ", groups.Select(static group => group.Name))}");
    return 2;
}

var report = new Report();
foreach ((string name, Action<Report> run) in groups)
    if (args.Length == 0 || args.Contains(name, StringComparer.OrdinalIgnoreCase)) run(report);
if (window.IsValueCreated) window.Value.Dispose();
return report.Status;
