/*
 * Adds or removes a buff's icon on the hud of the role whose id is caster, and does nothing for
 * Default. Scripts are told of a removal, not of an addition.
 */
namespace Ostra.Battle;

/// <summary>A buff's icon appears or disappears; the scripts hear of the latter also when nothing can be seen.</summary>
public class EpisodeBuffHud : Episode
{
    public enum BuffOperation { Default, Add, Remove }

    public uint caster;
    public int buffId;
    public string? icon;
    public BuffOperation operation;

    public override void Play(bool main)
    {
        if (operation == BuffOperation.Add) AddBuff();
        else if (operation == BuffOperation.Remove) RemoveBuff();
    }

    public void AddBuff()
    {
        Role? role = player!.GetRole(caster, true);
        // HudOf gives null for a null role, so role is certain to exist inside the condition.
        if (EpisodeHud.HudOf(role) is { Alive: true } hud) hud.AddBuff(role!, buffId, icon);
    }

    public void RemoveBuff()
    {
        Role? role = player!.GetRole(caster, true);
        if (EpisodeHud.HudOf(role) is { Alive: true } hud) hud.RemoveBuff(role!.id, buffId);
        // Caster 12 and buff 305 give "removeBuff#12#305".
        BattleEvent.Tell(BattleEvent.OnBattleLuaCallBack, tell => tell($"removeBuff#{caster}#{buffId}"));
    }
}
