-- The battles in their order: where they are, and who meets whom. The first three of a side stand in front, the others behind them.
-- Chance follows from the seed, and with it who wins: that should be ours. In the round `halt`, when his great blow is ready, the battle
-- stands still on the first hero until somebody taps. `boss` is how many times more health the one on the other side has, `named` is what
-- the story calls him (a number of Words.csv), and a `sign` stands beside him. Scenes of battle/story play `before` a battle and `after`
-- its victory.
return {
    {place = "meadow", seed = 1, ours = {"archer", "knight", "monk"}, theirs = {"fox", "golem", "witch"}},
    {place = "cavern", seed = 1, ours = {"knight", "golem", "fox", "archer", "witch", "monk"}, theirs = {"golem", "golem", "fox", "witch", "witch"}},
    {place = "meadow", seed = 1, ours = {"fox", "witch"}, theirs = {"archer", "monk"}},
    {place = "cavern", seed = 1, ours = {"knight", "monk", "golem", "witch"}, theirs = {"golem", "golem", "golem"}},
    {place = "meadow", seed = 5, ours = {"monk", "fox", "knight", "archer", "archer"}, theirs = {"knight", "fox", "monk", "witch", "archer"}},
    {place = "cavern", seed = 1, boss = 5, named = 61011, sign = "battle.guardian", halt = 4, before = {"Journey", "Cavern", "Dialog"}, after = "Victory", ours = {"archer", "knight", "fox", "monk", "golem", "witch"}, theirs = {"golem"}},
}
