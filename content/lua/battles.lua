-- The battles in their order: where they are, and who meets whom. The first three of a side stand in front, the others behind them.
return {
    {place = "meadow", seed = 1, ours = {"archer", "knight", "monk"}, theirs = {"fox", "golem", "witch"}},
    {place = "cavern", seed = 1, ours = {"knight", "golem", "fox", "archer", "witch", "monk"}, theirs = {"golem", "golem", "fox", "witch", "witch"}},
}
