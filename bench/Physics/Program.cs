using Physics.Bench;

// dotnet run -c Release --project bench/Physics
CirclesBench.Run();
