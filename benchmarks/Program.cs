using Tolerance.Benchmarks;
using Tolerance.Engine;

if (args is [StartupBenchmarks.Inner]) return StartupBenchmarks.Play();

// All groups that render share one window.
var window = new Lazy<GameWindow>(static () => GameWindow.Open("Benchmarks", 1280, 720, Console.Error.WriteLine));

// Each group measures one part of the game and reports a line for each value.
(string Name, Action<Report> Run)[] groups =
[
    ("backend", BackendBenchmarks.Run),
    ("physics", PhysicsBenchmarks.Run),
    ("walking", NavigationBenchmarks.Run),
    ("guns", GunBenchmarks.Run),
    ("render", report => RenderBenchmarks.Run(report, window.Value)),
    ("scenes", report => SceneBenchmarks.Run(report, window.Value)),
    ("racks", report => RackBenchmarks.Run(report, window.Value)),
    ("bench", report => WorkshopBenchmarks.Run(report, window.Value)),
    ("shop", report => ShopBenchmarks.Run(report, window.Value)),
    ("contest", report => ContestBenchmarks.Run(report, window.Value)),
    ("week", report => EventPageBenchmarks.Run(report, window.Value)),
    ("outdoors", report => OutdoorBenchmarks.Run(report, window.Value)),
    ("ranges", report => RangeBenchmarks.Run(report, window.Value)),
    ("duels", report => RangeBenchmarks.RunDuels(report, window.Value)),
    ("simulator", report => SimulatorBenchmarks.Run(report, window.Value)),
    ("opponents", report => OpponentBenchmarks.Run(report, window.Value)),
    ("enter", report => { _ = window.Value; SceneLoadBenchmarks.Run(report); }),
    ("start", StartupBenchmarks.Run),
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
