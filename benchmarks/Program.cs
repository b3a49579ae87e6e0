using Tolerance.Benchmarks;

if (args is [StartMeasures.Inner]) return StartMeasures.Play();

// Each group measures one part of the game and reports a line for each value.
(string Name, Action<Report> Run)[] groups =
[
    ("backend", BackendMeasures.Run),
    ("physics", PhysicsMeasures.Run),
    ("guns", GunMeasures.Run),
    ("render", RenderMeasures.Run),
    ("scenes", SceneMeasures.Run),
    ("start", StartMeasures.Run),
];

var report = new Report();
foreach ((string name, Action<Report> run) in groups)
    if (args.Length == 0 || args.Contains(name, StringComparer.OrdinalIgnoreCase)) run(report);
return report.Status;
