-- What makes great moments of battles great: a field that darkens behind those whom they concern, a camera that leans in, ice, cheers.
local Battle, Config, Tween = native.Ostra.Battle, native.Ostra.Base.Config, native.Engine.Tween

local spectacle = {}

local AGAIN = 2.4                                            -- seconds from cheer to cheer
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

-- Whoever fell unseen falls now.
function spectacle.fall(role)
    role:NotifyDead()
    local card = role.node and role.node.card
    if not card then return end
    card.SceneObject.Active = true
    card.animator:SetTrigger("die")
    card:MarkResetting(Battle.CardResetting.CardDisslove)
    Tween.Number(0, 1, 0.5, function(part) card:SetDissolve(part) end):Delay(0.25):For(card)
        :OnDone(function() card.SceneObject.Active = false end)
end

-- Who has won cheers, again and again, also who was still frozen.
function spectacle.cheer(player, role, wait)
    local card = role.node and role.node.card
    if not card then return end
    Tween.After(wait, function()
        player.hub.fxManager:RemoveBuffFx(role.node, FROZEN, 1)
        if role.node.Hud then role.node.Hud:RemoveBuff(role.id, FROZEN) end
        card.animator:SetTrigger("chuchang")
        spectacle.cheer(player, role, AGAIN)
    end):For(card)
end

-- The next battle begins as if nothing had happened.
function spectacle.calm(role)
    if role and role.node and role.node.card then Tween.KillAll(role.node.card) end
end

return spectacle
