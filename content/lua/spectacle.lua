-- What makes great moments of battles great: a field that darkens behind those whom they concern, a camera that leans in, ice.
local Battle, Config = native.Ostra.Battle, native.Ostra.Base.Config

local spectacle = {}

local FROZEN, ICE = 1, "art/effects/buff/frozen.prefab"      -- a buff's number, and what is seen of it

-- Off, skills and lights that are described do without.
function spectacle.switch(on)
    Config.EnableDimEffect, Config.EnableMoveAttackBehaviour, Config.EnableCrazingBehaviour = on, on, on
end

-- While the skill that is described plays, the field is dark behind these heroes.
function spectacle.light(player, hero, others)
    local ids = {hero.id}
    for _, other in ipairs(others) do
        if other ~= hero then ids[#ids + 1] = other.id end
    end
    player:AppendDimEffect(hero.id, array(native.System.UInt32, ids), Battle.EpisodeDim.Operation.Light, 0)
end

function spectacle.freeze(player, hero, hit) player:AppendAddSustainedBuffFx(hero.id, FROZEN, 1, ICE, hit) end
function spectacle.thaw(player, hero, hit) player:AppendRemoveSustainedBuffFx(hero.id, FROZEN, 1, hit) end

-- Skills say "near" and "far", and the battle adds who acts: "near#5#7,8".
function spectacle.lean(player, text)
    local way, id = text:match("^(%a+)#(%d+)")
    local role, camera = id and player:GetRole(tonumber(id), false), player.hub and player.hub.battleCamera:GetInParents(Battle.BattleCloseUp)
    if not camera or not role or not role.node then return end
    if way == "near" then camera:Near(role.node, 0.35) elseif way == "far" then camera:Far(0.2) end
end

return spectacle
