/*
 * Holds one participant's battle data together with its state flags, loading state and current
 * director. A role is its own loading task: it puts itself into the caller's list, and
 * loadingState decides whether it counts as loaded. The playback methods and GetRoleTransform work
 * through director, so until SetDirector has supplied one nothing plays and there is no transform.
 */
namespace Ostra.Battle;

/// <summary>One who takes part in a battle: a hero at one of the twelve positions, or a weapon.</summary>
public class Role : LoadingTask
{
    /// <summary>
    /// Values are single bits so that they combine: a dead role that is hit holds 1 | 2 = 3. A
    /// further state needs the next free bit, 4.
    /// </summary>
    [Flags]
    public enum State { Unknown = 0, Dead = 1, OnHit = 2 }

    public uint id;
    public string? res;
    public int position;
    public SceneObject? roleGO;
    public BattlePlayer? player;
    public BattleActorNode? node;
    public BattleHudData hudData = new();
    public BattleBubbleData bubbleData = new();
    public State roleState;
    public Director? director;
    public SoundSource? audio;
    public bool isDefaultRes;
    public LoadingState loadingState;

    /// <summary>The hero shown in place of one that never came.</summary>
    public static string? roleRes;
    public static SceneObject? roleProto;
    public static bool loadProto = true;

    public Role(BattlePlayer? player)
    {
        // Null is accepted; a given player is changed too, losing its EnableInterruptSkillBySelf.
        this.player = player;
        if (player != null) player.EnableInterruptSkillBySelf = false;
    }

    /// <summary>For scripts to replace.</summary>
    public static void Init() { }

    public void Init(uint id, string? res, int pos) => throw new NotImplementedException();
    public void Init(uint id) => throw new NotImplementedException();
    public void SetHud(uint id, int hp, int mp, int maxhp, int maxmp, int level, string? faction, bool isLargeHp,
        int hpLayer, bool isBoss) => throw new NotImplementedException();
    public void SetBossData(double hpStart, double hpEnd) => throw new NotImplementedException();
    public void SetBubbleData(string? heroName, int starLv, string? info1, string? info2, int campID, string? words) =>
        throw new NotImplementedException();

    /// <summary>
    /// Calling this twice with one list enters the role twice.
    /// </summary>
    public void CollectLoadingTask(List<LoadingTask> taskList) => taskList.Add(this);
    public string? GetResourceName() => res;
    public void Load() => throw new NotImplementedException();
    public bool IsLoaded() => loadingState == LoadingState.Loaded;
    public void Unload() => throw new NotImplementedException();
    public void LoadDefault() => throw new NotImplementedException();

    public void SetState(State s) => throw new NotImplementedException();
    /// <summary>
    /// Clears just the given bits: 3 without OnHit leaves 1, Dead.
    /// </summary>
    public void RemoveState(State s) => roleState &= ~s;
    /// <summary>
    /// For combined flags one match is enough; Unknown is 0 and therefore never matches.
    /// </summary>
    public bool IsState(State s) => (roleState & s) != 0;
    public bool IsDead() => IsState(State.Dead);
    public void NotifyDead() => throw new NotImplementedException();
    public void NotifyRevive() => throw new NotImplementedException();
    /// <summary>
    /// Adds OnHit whatever the arguments, keeping Dead if set; it stays until RemoveState takes it
    /// away.
    /// </summary>
    public void SetSkillType(Episode? episode, SkillType skillType) => roleState |= State.OnHit;
    public void PlayDirector(EpisodeAction action, SkillType skillType, Action<Director, Timeline?> bind) =>
        throw new NotImplementedException();
    public bool IsPlayingSkill() => director != null && director.Playing;
    public void StopDirector(Episode? episode) => StopAllDirector();
    /// <summary>
    /// Does nothing without a director or while it is idle, so callers needn't check first.
    /// </summary>
    public void StopAllDirector() { if (IsPlayingSkill()) director!.Stop(); }
    /// <summary>
    /// The previous director isn't stopped here; once replaced, StopAllDirector no longer reaches
    /// it.
    /// </summary>
    public void SetDirector(Director? director, SceneObject? node) => this.director = director;
    public Transform? GetRoleTransform() => director != null ? director.Transform : null;
    public void Reset() => throw new NotImplementedException();
    public void Clear() => throw new NotImplementedException();
    /// <summary>At each frame's end; for scripts to replace.</summary>
    public void LateUpdate() { }
}
