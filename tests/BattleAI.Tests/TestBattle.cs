/*
 * Plays the battle field and the managers it hands out in one object, on which the real CAIService
 * and its AI parts run. The constructor stores the tree text and creates the service; Add then
 * makes units that act as their own map unit, move part and skill part. Nothing happens by itself:
 * NextFrame, RunTimers, Fire and Die push the battle on, while calls coming from the AI are
 * answered from public fields and written into lists for the test to read.
 */
using AIService;
using BattleCommon;
using BattleInterface;
using BattleTrees;
using Vector2 = BattleInterface.Vector2;

// The current workspace and the current task are those of the whole process.
[assembly: CollectionBehavior(DisableTestParallelization = true)]

namespace BattleAI.Tests;

/// <summary>A battle that only answers: each test says what. Its map offers units from the nearest to the farthest.</summary>
sealed class TestBattle : IBattleField, IEntityManager, ISkillManager, IBattleScheme, IBattleMap, IEventDispatcher, ITimerManager_,
    IFileManager, IReportContextManager, IDamageHandler, IRandom
{
    /// <summary>
    /// A sid is the position in this list plus one, so the dead stay in it; removing a unit would
    /// give its successor a sid already in use.
    /// </summary>
    public List<TestEntity> Entities { get; } = [];
    public Dictionary<uint, SkillProp> Skills { get; } = [];
    public List<cfg_Monster> Monsters { get; } = [];
    public List<(int Level, string Text, int Source)> Said { get; } = [];
    public List<CreateEntityContext> Created { get; } = [];
    public List<ReportContext> Reports { get; } = [];
    public List<(IEventExecuteSink Sink, int Event, uint Sid)> Sinks { get; } = [];
    /// <summary>
    /// Holds the handler alone: its id, interval and count are dropped, and a handler with two
    /// timers is in the list twice.
    /// </summary>
    public List<ITimerHandler_> Timers { get; } = [];
    /// <summary>
    /// The key is path and extension joined, as in Data/AI/Nowhere.tree.
    /// </summary>
    public Dictionary<string, string> Files { get; } = [];
    public CAIService Service { get; }
    public uint Frame = 1, TimePerFrame = 100;

    public TestBattle(string trees = "tree Idle\n  wait 1")
    {
        // Stored before the service is created, so that FileOpen can find it whenever the service
        // asks.
        Files["Data/AI/BattleAI.meta"] = trees;
        Service = new(this);
        Service.Create();
    }

    /// <summary>A creature that walks, with a row of its own and an AI part, unless the test wants others.</summary>
    public TestEntity Add(uint camp, int x = 0, int y = 0, EntityClass kind = EntityClass.Creature, int move = 1, string tree = "")
    {
        TestEntity entity = new(this, (uint)Entities.Count + 1, new() { CampID = camp, FieldNo = camp * 10 }) { Place = new(x, y) };
        entity.SetPropValue((int)ENTITYPROP.prop_class, (int)kind);
        entity.SetPropValue((int)ENTITYPROP.prop_move, move);
        entity.SetPropValue((int)ENTITYPROP.prop_eyeshot, 1000);
        entity.Row = new() { id = 7, name = "Tester", btreeName = tree };
        Entities.Add(entity);
        // Comes last, when the properties and the row are set and GetEntity can already find the
        // unit. This makes the part but doesn't call its Create; tests do that themselves.
        entity.AI = (CAIPart)Service.CreateAIPart(entity);
        return entity;
    }

    public void Fire(BattleEventType type, uint sid, EventContext context)
    {
        // Goes through a copy, because a sink may unsubscribe while it is being called. A sink
        // removed that way during the loop still gets this event.
        foreach ((IEventExecuteSink sink, int id, uint source) in Sinks.ToArray())
            if (id == (int)type && source == sid) sink.OnExecute(EnEventSourceType.ENTITY, sid, this, context);
    }

    public void Die(TestEntity entity, uint murderer = 0)
    {
        // The state changes first, so whoever hears of the death already finds the unit dead.
        entity.State = EnEntityState.DEAD;
        Fire(BattleEventType.EntityDie, entity.Sid, new EntityDieEventContext { MurdererSid = murderer });
    }

    public void RunTimers()
    {
        // Runs every handler once, however long its interval. Distinct keeps one with several
        // timers from running twice, and the copy lets OnTimer remove its own timer.
        foreach (ITimerHandler_ timer in Timers.Distinct().ToArray()) timer.OnTimer(new());
    }

    public void NextFrame()
    {
        Frame++;
        Service.OnUpdate();
        // The list itself is walked, so it must not grow during an update. CreateEntity keeps to
        // that by only noting the request.
        foreach (TestEntity entity in Entities) entity.AI?.OnUpdate();
    }

    public IEntity? GetEntity(uint sid) => Entities.Find(e => e.Sid == sid);
    public List<uint> GetEntityListByClass(int kinds) =>
        [.. Entities.Where(e => (e.GetPropValue((int)ENTITYPROP.prop_class) & kinds) != 0).Select(e => e.Sid)];
    public IEntity? CreateEntity(CreateEntityContext context)
    {
        Created.Add(context);
        return null;
    }

    /// <summary>
    /// The wrapper is new on each call but shares the stored SkillProp, so a test can change a
    /// skill after the units were made.
    /// </summary>
    public ISkill? getSkill(uint id) => Skills.TryGetValue(id, out SkillProp? prop) ? new Skill(prop) : null;
    sealed record Skill(SkillProp Prop) : ISkill
    {
        public SkillProp getSkillProp() => Prop;
    }

    public cfg_Monster? Monster_0(int id) => Monsters.Find(m => m.id == id);
    public cfg_Monster? Monster_1(int group, int level) => Monsters.Find(m => m.groupId == group && m.groupLevel == level);

    /// <summary>
    /// The delegate says whom to leave out: true means refused.
    /// </summary>
    public void GetUnitsByCircle(Vector2 center, int radius, ref List<IMapUnit> units, EntityFilterDelegate refuse)
    {
        foreach (TestEntity e in InRange(center, radius))
            if (!refuse(e)) units.Add(e);
    }
    /// <summary>
    /// ToArray makes the delegate see every unit in range before the first is taken. Without it the
    /// query would stop at the first accepted unit, and a delegate that gathers candidates as it
    /// goes would miss the rest.
    /// </summary>
    public IMapUnit? GetNearestUnit(Vector2 center, int range, EntityFilterDelegate refuse) =>
        InRange(center, range).Where(e => !refuse(e)).ToArray().FirstOrDefault();
    public bool GetNearestUnit(Vector2 center, int range, EntityFilterDelegate refuse, List<IMapUnit> result, int count)
    {
        // Adds to what the list already holds, and the answer below counts those entries too.
        result.AddRange(InRange(center, range).Where(e => !refuse(e)).ToArray().Take(count));
        return result.Count > 0;
    }
    TestEntity[] InRange(Vector2 center, int range)
    {
        double Distance(TestEntity e) => CAIActionMisc.CalcDistance(center, e.Place);
        // Measures from centre to centre, without the collision radius. OrderBy is stable, so
        // units at the same distance keep the order in which they were added.
        return [.. Entities.Where(e => Distance(e) <= range).OrderBy(Distance)];
    }
    public bool GetNearestSuitablePos(Vector2 center, int most, int least, int flag, out Vector2 place)
    {
        // Shifts by one for each creation noted so far, so that several units called in a row get
        // different places: with least 5 and two created, x is 7 beyond the centre. A least of 0
        // or below counts as no place found.
        place = new(center.x + least + Created.Count, center.y);
        return least > 0;
    }
    /// <summary>
    /// Nothing to do, as InRange measures anew on each call.
    /// </summary>
    public void InvalidateKdTree() { }

    public void Subscribe(IEventExecuteSink sink, int id, EnEventSourceType type, uint sid) => Sinks.Add((sink, id, sid));
    /// <summary>
    /// Takes away one matching entry, so a sink subscribed twice has to unsubscribe twice.
    /// </summary>
    public void UnSubscribe(IEventExecuteSink sink, int id, EnEventSourceType type, uint sid) => Sinks.Remove((sink, id, sid));
    public bool AddTimer(ITimerHandler_ handler, int id, int interval, int count, string description)
    {
        Timers.Add(handler);
        return true;
    }
    /// <summary>
    /// Removes all timers of the handler at once and tells whether there were any.
    /// </summary>
    public bool RemoveTimer(ITimerHandler_ handler) => Timers.RemoveAll(t => t == handler) > 0;

    public byte[]? FileOpen(string path, string ext) =>
        Files.TryGetValue(path + ext, out string? text) ? System.Text.Encoding.UTF8.GetBytes(text) : null;
    public void FileClose(string path, string ext, byte[] buffer) { }
    public bool FileExist(string path, string ext) => Files.ContainsKey(path + ext);
    public List<byte[]> DirOpen(string folder, string ext) => [];

    /// <summary>
    /// A new object each time, so a report kept in Reports isn't overwritten by a later one.
    /// </summary>
    public T Pop<T>() where T : ReportContext, new() => new();
    public void FireReport(ReportContext report) => Reports.Add(report);
    public void AddSkillInstance(ISkillInstance cast, uint master, uint skill) { }
    /// <summary>
    /// Fixed, so that results can be repeated; the bounds are ignored and the number may lie
    /// outside them.
    /// </summary>
    public int GetRandNum(int least, int most) => 2500;
    public void Log(int level, string text, int source) => Said.Add((level, text, source));

    public uint GetFieldID() => 1;
    public IEntityManager GetEntityManager() => this;
    public ISkillManager GetSkillManager() => this;
    public IAIService GetAIService() => Service;
    public IBattleScheme GetGameScheme() => this;
    public IFileManager GetFileManager() => this;
    public IBattleMap GetBattleMap() => this;
    public IEventDispatcher GetEventDispatcher() => this;
    public IRandom GetRandom() => this;
    public uint GetCurFrameNo() => Frame;
    public uint GetTimePerFrame() => TimePerFrame;
    public ITimerManager_ GetTimerManager() => this;
    public IReportContextManager GetReportContextManager() => this;
    public IDamageHandler GetDamageHandler() => this;
}

/// <summary>
/// A unit whose answers are plain fields for a test to set. Neither walking nor casting changes
/// anything else in the battle.
/// </summary>
sealed class TestEntity(TestBattle battle, uint sid, CreateEntityContext? context) : IEntity, IMapUnit, IMovePart, ISkillPart
{
    readonly int[] props = new int[(int)ENTITYPROP.prop_max];

    public uint Sid => sid;
    public Vector2 Place;
    public EnEntityState State;
    public bool Filtered;
    public cfg_Monster? Row;
    public CAIPart? AI;
    public CreateEntityContext? Context = context;

    // what its parts answer, and what they were asked
    public FindPathResult Way;
    public SkillResult Result;
    public bool Ready = true;
    public int Casts, Moves;
    /// <summary>
    /// Where the unit was last sent; null while it stands.
    /// </summary>
    public Vector2? Goal;

    public uint GetSID() => sid;
    /// <summary>
    /// Part 1 is the AI; 3 and 4 are this object itself, seen as another interface.
    /// </summary>
    public IEntityPart? GetPart(int id) => id switch { 1 => AI, 3 or 4 => this, _ => null };
    public void SetPropValue(int type, int value) => props[type] = value;
    public int GetPropValue(int type) => props[type];
    public IMapUnit GetMapUnit() => this;
    public IBattleField GetBattleField() => battle;
    public cfg_Monster? GetMonsterScheme() => Row;
    /// <summary>
    /// Differs from the sids in use as long as a battle has no more than 100 units.
    /// </summary>
    public uint GetMasterID() => sid + 100;
    public CreateEntityContext? GetCreateEntityContext() => Context;
    public EnEntityState GetEntityState() => State;
    public bool IsCreature() => Has(EntityClass.Creature);
    public bool IsBuilding() => Has(EntityClass.Building);
    public bool IsBase() => Has(EntityClass.Base);
    public bool IsDecorate() => Has(EntityClass.Decorate);
    bool Has(EntityClass kind) => (props[(int)ENTITYPROP.prop_class] & (int)kind) != 0;
    public int GetCollisionRadius() => 10;
    public uint GetCampID() => Context?.CampID ?? 0;
    public bool IsFilter() => Filtered;

    public Vector2 GetPosition() => Place;
    public IBattleMap GetBattleMap() => battle;
    public IEntity GetEntity() => this;

    /// <summary>
    /// Notes the goal even when Way says that none was found, and leaves Place alone: a unit gets
    /// nearer only if the test moves it.
    /// </summary>
    public bool MoveToPos(Vector2 to, out FindPathResult result)
    {
        (Moves, Goal, result) = (Moves + 1, to, Way);
        return true;
    }
    /// <summary>
    /// Throws while there is no goal, so GetPointCount has to be asked first.
    /// </summary>
    public Vector2 GetPoint(int index) => Goal!.Value;
    public int GetPointCount() => Goal is null ? 0 : 1;
    public void StopMove() => Goal = null;

    public bool CanUseSkill(uint skill) => Ready;
    /// <summary>
    /// Counts the cast without asking Ready, which only CanUseSkill answers. The outcome goes back
    /// through result, as no instance is returned.
    /// </summary>
    public ISkillInstance? UseSkill(uint skill, ref SkillParameters parameters, ref SkillResult result)
    {
        Casts++;
        result = Result;
        return null;
    }
}
