/*
 * Holds the buffs of one unit with their end times and turns them into its attack and speed. Add,
 * Remove and Update change the list and then call Apply, which computes both properties anew from
 * their base values, so nothing is left of a buff that is gone. Buffs run out only when Update is
 * called.
 */
using BattleCommon;
using BattleInterface;

namespace Armies;

/// <summary>What makes a unit stronger or faster for a while.</summary>
sealed class Buffs(Unit unit, Field field) : IBuffPart
{
    readonly List<(Buff Row, long End)> all = [];

    public bool Any => all.Count > 0;

    Buff? Row(uint id, uint level) => field.Rules.buffs.Find(row => row.id == id && row.level == level);

    public bool CanAdd(uint unBuffID, uint unBuffLevel, uint unUidAdd) => Row(unBuffID, unBuffLevel) is not null;

    /// <param name="unTime">0 for as long as its row says.</param>
    public bool Add(uint unBuffID, uint unBuffLevel, uint unUidAdd, EnBuffAddType addType, uint unTime, double fAttenuator)
    {
        if (Row(unBuffID, unBuffLevel) is not { } row) return false;
        // A unit has one buff of each id: a new one replaces the old at any level, and its time
        // starts afresh.
        all.RemoveAll(buff => buff.Row.id == unBuffID);
        all.Add((row, field.Time + (long)((unTime == 0 ? row.lasts : unTime) * fAttenuator)));
        Apply();
        return true;
    }

    public bool Remove(uint unBuffID, uint unBuffLevel, uint unUidRemove, EnBuffParamFlag enParamFlag)
    {
        bool found = all.RemoveAll(buff => buff.Row.id == unBuffID
            && (enParamFlag == EnBuffParamFlag.BuffID || buff.Row.level == unBuffLevel)) > 0;
        Apply();
        return found;
    }

    public bool IsExist(uint unBuffID, uint unBuffLevel, uint unUidAdd)
    {
        foreach ((Buff row, _) in all)
            if (row.id == unBuffID && row.level == unBuffLevel) return true;
        return false;
    }

    public void Update()
    {
        // Goes backwards, so that a removal doesn't shift entries still to be visited.
        for (int i = all.Count - 1; i >= 0; i--)
        {
            if (all[i].End > field.Time) continue;
            all.RemoveAt(i);
            Apply();
        }
    }

    void Apply()
    {
        // Percentages are added, not multiplied: two buffs of 20 make 140, and a base of 55
        // becomes 77. Fractions are cut off.
        int strength = 100, speed = 100;
        foreach ((Buff row, _) in all) (strength, speed) = (strength + row.strength, speed + row.speed);
        Set(ENTITYPROP.prop_attack, ENTITYPROP.prop_attack_base, strength);
        Set(ENTITYPROP.prop_speed, ENTITYPROP.prop_speed_base, speed);

        void Set(ENTITYPROP prop, ENTITYPROP normal, int percent) =>
            unit.SetPropValue((int)prop, unit.GetPropValue((int)normal) * percent / 100);
    }
}
