/*
 * Brings changed values to the hud of the role whose id is caster: EpisodeHud animates
 * differences, while EpisodeHp and EpisodeMaxHp pass on whole values. Without a living hud they do
 * nothing. HudOf is the common way to the hud, also for EpisodeBuffHud.
 */
namespace Ostra.Battle;

/// <summary>Health, energy and shield of a hero change by so much, and his bars with them.</summary>
public class EpisodeHud : Episode
{
    public uint from, caster;
    public int deltaHP, deltaMP, deltaSP, dmg;

    public override void Play(bool main)
    {
        if (HudOf(player!.GetRole(caster, true)) is not { Alive: true } hud) return;
        BattlePlayer battle = player!;
        // If the number changes during AnimateHp, the energy and shield changes belong to a show
        // that is over and are dropped.
        int show = battle.ShowNumber;
        if (deltaHP != 0) hud.AnimateHp(deltaHP, from, caster, dmg);
        if (show != battle.ShowNumber) return; // scripts hear of a boss's health
        if (deltaMP != 0) hud.AnimateMp(deltaMP);
        if (deltaSP != 0) hud.AnimateSp(deltaSP);
    }

    internal static BattleHud? HudOf(Role? role) => role is not null && role.node != null ? role.node.Hud : null;
}

/// <summary>
/// Passes hp on as the value itself, not as a difference, so playing it twice asks for the same
/// health.
/// </summary>
public class EpisodeHp : Episode
{
    public uint caster;
    public double hp;

    public override void Play(bool main)
    {
        if (EpisodeHud.HudOf(player!.GetRole(caster, true)) is { Alive: true } hud) hud.ModifyHp(caster, hp);
    }
}

/// <summary>
/// Like EpisodeHp, but for the upper limit; the current health is not passed along.
/// </summary>
public class EpisodeMaxHp : Episode
{
    public uint caster;
    public double maxhp;

    public override void Play(bool main)
    {
        if (EpisodeHud.HudOf(player!.GetRole(caster, true)) is { Alive: true } hud) hud.ModifyMaxHp(caster, maxhp);
    }
}
