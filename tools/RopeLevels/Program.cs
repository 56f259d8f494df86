using RopeLevels;

// Makes the levels of the rope puzzle anew and plays each to its end; docs/mini-games.md tells more. Build the player first:
// its bundles are used.
//   dotnet run --project tools/RopeLevels [numbers of levels]
//   dotnet run --project tools/RopeLevels search ROPES PLACES MOVES TRIES
return Maker.Run(args);
