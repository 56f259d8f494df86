using Physics.Bench;

// dotnet run -c Release --project bench/Physics [part of a name]
(string Name, Action Run)[] benches =
    [("circles", CirclesBench.Run), ("army", ArmyBench.Run), ("boxes", BoxesBench.Run), ("figures", FiguresBench.Run),
    ("paths", PathsBench.Run), ("ropes", RopesBench.Run), ("tangles", RopesBench.Tear)];
foreach ((string name, Action run) in benches)
    if (args.Length == 0 || args.Any(name.Contains)) run();
