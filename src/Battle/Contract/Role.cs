/*
 * Keeps what one participant brings to the field: identity, starting bar values, introduction
 * bubble, state flags and loading progress. The three-argument Init comes first, since it empties
 * what SetBossData and SetBubbleData then fill.
 */
namespace Ostra.Battle;

/// <summary>One who takes part in a battle: a hero at one of the twelve positions, or a weapon.</summary>
public partial class Role
{
    [Flags]
    public enum State { Unknown = 0, Dead = 1, OnHit = 2 }

    public uint id;
    public string? res;
    public int position;
    public BattleHudData hudData = new();
    public BattleBubbleData bubbleData = new();
    public State roleState;
    public LoadingState loadingState;

    /// <summary>For scripts to replace.</summary>
    public static void Init() { }

    public void Init(uint id, string? res, int pos)
    {
        (this.id, this.res, position) = (id, res, pos);
        bubbleData.valid = false;
        hudData.bossHpData.data.Clear();
        roleState = State.Unknown;
        loadingState = LoadingState.Unloaded;
    }

    /// <summary>
    /// Renews only the id and the loading state, so resource, position, flags and boss stages stay
    /// as they were.
    /// </summary>
    public void Init(uint id)
    {
        this.id = id;
        loadingState = LoadingState.Unloaded;
    }

    public void SetHud(uint id, int hp, int mp, int maxhp, int maxmp, int level, string? faction, bool isLargeHp, int hpLayer, bool isBoss)
    {
        (hudData.id, hudData.hp, hudData.mp, hudData.level, hudData.faction) = (id, hp, mp, level, faction);
        (hudData.hp_max, hudData.mp_max) = (Math.Max(1, maxhp), Math.Max(1, maxmp));
        // Takes the clamped maximum: a maxhp of 0 gives hp_max 1 and sp_max 1.
        hudData.sp_max = (float)hudData.hp_max;
        // Drops health noted earlier, or a later Restore would put it back over these values.
        hudData.Keep();
        (hudData.isLargeHp, hudData.layerCount, hudData.bossHpData.isBoss) = (isLargeHp, hpLayer, isBoss);
    }

    /// <summary>
    /// Appends, so stages pile up until the three-argument Init clears them.
    /// </summary>
    public void SetBossData(double hpStart, double hpEnd) => hudData.bossHpData.AddData(new(hpStart, hpEnd));

    public void SetBubbleData(string? heroName, int starLv, string? info1, string? info2, int campID, string? words)
    {
        (bubbleData.valid, bubbleData.heroName, bubbleData.starLv) = (true, heroName, starLv);
        (bubbleData.info1, bubbleData.info2, bubbleData.campID, bubbleData.words) = (info1, info2, campID, words);
    }

    public void RemoveState(State s) => roleState &= ~s;
    /// <summary>
    /// One shared bit is enough: Dead | OnHit matches either, and Unknown, being 0, never matches.
    /// </summary>
    public bool IsState(State s) => (roleState & s) != 0;
    public bool IsDead() => IsState(State.Dead);
}
