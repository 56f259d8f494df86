/*
 * Passes on to listeners what happened in the battle. Damage goes straight to BattleEvent, while
 * role properties and weapon power go through the player, once GetRole or GetWeapon has found
 * their actor.
 */
namespace Ostra.Battle;

// What only the scripts are told, at its time.

public class EpisodeCountDamage : Episode
{
    public uint caster, from;
    public int damage;

    public override void Play(bool main) => BattleEvent.Tell(BattleEvent.OnBattleHpChange, tell => tell(damage, from, caster));
}

public class EpisodeRoleProp : Episode
{
    public uint casterID;
    public double propId, prop1, prop2, prop3;

    public override void Play(bool main)
    {
        // Listeners aren't told of an actor that can't be found; it is logged, and the battle goes
        // on.
        if (player!.GetRole(casterID, true) is not null) player.RolePropChanged(casterID, propId, prop1, prop2, prop3);
        else Log.Error($"RoleProp actor can't find, caster = {casterID}");
    }
}

/// <summary>The power of a weapon.</summary>
public class EpisodeWeaponHub : Episode
{
    public uint caster;
    public int value;
    /// <summary>Whose weapon it is; for scripts.</summary>
    public uint masterId;

    public override void Play(bool main)
    {
        if (player!.GetWeapon(caster, true) is not null) player.FireWeaponPowerChanged(value, caster);
        else Log.Error($"Weapon actor can't find, caster = {caster}");
    }
}
