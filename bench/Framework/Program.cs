using Framework.Bench;

// dotnet run -c Release --project bench/Framework [part of a name]
(string Name, Action Run)[] benches =
[
    ("log", LogBench.Run),
    ("bundles", CipherBench.Run),
    ("lzo", LzoBench.Run),
    ("lists", HashListBench.Run),
    ("tables", TableBench.Run),
    ("pump", PumpBench.Run),
    ("requests", RequestBench.Run),
    ("pool", PoolBench.Run),
    ("widgets", WidgetBench.Run),
];
foreach ((string name, Action run) in benches)
{
    if (args.Length == 0 || args.Any(name.Contains)) run();
}
