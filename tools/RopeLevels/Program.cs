using RopeLevels;

// dotnet run --project tools/RopeLevels [numbers of levels]
// Makes the levels of the rope puzzle anew and plays each to its end. Build the player first: its bundles are used.
return Maker.Run(args);
