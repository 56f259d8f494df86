-- What the player wants to hear, in home and in every game, and the music of the screens.
local Preferences, Sounds = native.Engine.Preferences, native.Ostra.Script.SoundEngine
local Groups, Music = Sounds.ChannelGroup, native.Ostra.Script.MusicController

local GROUPS = {music = {Groups.BGM}, effects = {Groups.SFX, Groups.UI}}
local FADE = 0.8                 -- seconds

local sounds = {home = 100003, battle = 100004}      -- pieces of music by their numbers

-- `kind` is "music" or "effects".
function sounds.heard(kind) return Preferences.GetInt("sounds." .. kind, 1) == 1 end

local function apply(kind)
    for _, group in ipairs(GROUPS[kind]) do Sounds.SetMute(group, not sounds.heard(kind)) end
end

function sounds.switch(kind)
    Preferences.SetInt("sounds." .. kind, sounds.heard(kind) and 0 or 1)
    Preferences.Save()
    apply(kind)
end

function sounds.play(piece) Music.SetBackgroundMusic(piece, true, true) end

-- What was asked for and hasn't arrived yet doesn't begin any more. Music is large: what has played is let go.
function sounds.stop()
    Music.autoPlay = false
    if not Music.AS then return end
    Music.AS.Fade = FADE
    Music.AS:Stop()
    Music.PlayMusic(0, nil)
end

apply("music")
apply("effects")

return sounds
