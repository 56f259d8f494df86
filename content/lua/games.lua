-- The mini-games that the home screen offers. Names and notes are texts of Screen.csv; `won` reads a game's results.
return {
    {
        id = "army", name = 6, note = 7, levels = 6, wide = true,
        entry = native.Kestrin.KestrinEnter.Instance,
        won = function(results) return results[0] end,
    },
    {
        id = "ropes", name = 15, note = 16, levels = 14,
        entry = native.SnarvelMiniGame.SnarvelEnter.Instance,
        won = function(results) return results[1] end, -- the first is a number
    },
}
