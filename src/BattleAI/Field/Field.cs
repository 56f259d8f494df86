using AIService;
using BattleInterface;

namespace Armies;

/// <summary>
/// A small battle for the AI: two camps, 1 on the left and 2 on the right, until the base of one falls. The same seed gives the same
/// battle, whatever machine it runs on and however fast its frames are stepped.
/// </summary>
public sealed class Field : IBattleField, IReadsTraces, IEntityManager, IDamageHandler, IRandom, IReportContextManager
{
    /// <summary>Milliseconds of the battle that a frame takes.</summary>
    public const int FrameTime = 50;

    sealed class DamageEventContext : EventContext
    {
        public override BattleEventType EventType => BattleEventType.Damage;
    }

    readonly List<Unit> units = [];
    readonly Dictionary<uint, Unit> bySid = [];
    readonly Dictionary<int, List<uint>> byClass = [];
    readonly List<Cast> casts = [];
    readonly Stack<Cast> oldCasts = [];
    readonly PopoTalkReportContext talk = new();
    readonly DamageEventContext damage = new();
    readonly Map map;
    readonly Events events = new();
    readonly Timers timers = new();
    readonly RandomSource random;
    readonly CAIService ai;
    uint lastSid;

    /// <param name="withArmies">Begins with a base and an army for each camp, as the rules have them.</param>
    public Field(Rules rules, uint seed, bool withArmies = true)
    {
        Rules = rules;
        random = new(seed);
        map = new(rules.width, rules.height, units);
        ai = new(this);
        ai.Create();
        if (withArmies) LineUp();
    }

    public Rules Rules { get; }
    public uint Frame { get; private set; }
    public long Time => (long)Frame * FrameTime;
    public IReadOnlyList<Unit> Units => units;
    /// <summary>All that flies or is about to hit.</summary>
    public IReadOnlyList<Cast> Casts => casts;
    /// <summary>How many skills have been used.</summary>
    public int CastCount { get; private set; }
    /// <summary>The camp whose enemy has no base any more; 0 until then.</summary>
    public uint Winner { get; private set; }
    /// <summary>The frame in which that was decided.</summary>
    public uint EndedAt { get; private set; }

    /// <summary>Hears what the AI logs; its steps, of level 0, are only told while somebody listens.</summary>
    public Action<int, string>? Listener;

    public Unit? Unit(uint sid) => bySid.GetValueOrDefault(sid);

    /// <summary>The castle of a camp; none if it has fallen.</summary>
    public Unit? Base(uint camp) => units.Find(unit => unit.IsBase() && unit.Camp == camp);

    void LineUp()
    {
        // By turns, so that neither camp is always the first to act.
        foreach (Squad squad in Rules.squads)
            for (int i = 0; i < squad.number; i++)
            {
                int aside = (i * 2 - squad.number + 1) * squad.spacing / 2;
                for (uint camp = 1; camp <= 2; camp++)
                {
                    // Buildings stand where they should, all others somewhere near.
                    int chance = Rules.Monster(squad.monster)?.speed > 0 ? 36 : 0;
                    int x = squad.place + random.Range(-chance, chance + 1);
                    int y = Rules.height / 2 + aside + random.Range(-chance, chance + 1);
                    Add(squad.monster, camp, camp == 1 ? x : Rules.width - x, y);
                }
            }
    }

    /// <summary>Brings somebody into the battle; none if there is no such monster.</summary>
    public Unit? Add(int monster, uint camp, int x, int y) =>
        (Unit?)CreateEntity(new() { EntityID = (uint)monster, CampID = camp, Position = new(x, y) });

    /// <summary>The next frame of the battle. After its end those who are left only stand there.</summary>
    public void Step()
    {
        Frame++;
        foreach (Unit unit in units) unit.Before = unit.Position;
        if (Winner != 0) return;

        timers.Run(Time);
        ai.OnUpdate();
        // Whoever comes meanwhile waits for the next frame. Every second frame begins with the last one, which is fair.
        int count = units.Count;
        for (int i = 0; i < count; i++) units[Frame % 2 == 0 ? i : count - 1 - i].AI?.OnUpdate();
        for (int i = 0; i < units.Count; i++)
        {
            units[i].Buffs.Update();
            units[i].Walk?.Update();
        }
        map.Separate();
        map.InvalidateKdTree();
        Land();
        Bury();
    }

    /// <summary>What the trees of its AI are about needs no more memory: the battle won't go on.</summary>
    public void Close() => ai.Close();

    // ---- blows ----

    /// <param name="time">Until it hits.</param>
    internal Cast Begin(Skill skill, Unit caster, Unit target, long time)
    {
        CastCount++;
        Cast cast = oldCasts.Count > 0 ? oldCasts.Pop() : new();
        (cast.Skill, cast.Caster, cast.Target, cast.From) = (skill, caster, target, caster.Position);
        (cast.Start, cast.End) = (Time + skill.swing, Time + time);
        return cast;
    }

    void Land()
    {
        int left = 0;
        for (int i = 0; i < casts.Count; i++)
        {
            Cast cast = casts[i];
            if (cast.End > Time) casts[left++] = cast;
            else
            {
                Hit(cast);
                oldCasts.Push(cast);
            }
        }
        casts.RemoveRange(left, casts.Count - left);
    }

    void Hit(Cast cast)
    {
        Unit target = cast.Target;
        if (target.Dead || cast.Skill.damage == 0) return;
        int strength = cast.Caster.GetPropValue((int)ENTITYPROP.prop_attack) * random.Range(80, 121);
        target.SetPropValue((int)ENTITYPROP.prop_hp, target.Health - cast.Skill.damage * strength / 10000);
        target.HurtAt = Frame;
        target.KilledBy = cast.Caster.Sid;
        events.Fire(this, target.Sid, damage);
    }

    /// <summary>Takes away who has no health left, for whatever reason.</summary>
    void Bury()
    {
        for (int i = 0; i < units.Count; i++)
        {
            Unit unit = units[i];
            if (unit.Health > 0) continue;
            unit.Die();
            units.RemoveAt(i--);
            map.InvalidateKdTree(); // those who hear of the death may look around
            bySid.Remove(unit.Sid);
            foreach (List<uint> list in byClass.Values) list.Remove(unit.Sid);
            events.Fire(this, unit.Sid, new EntityDieEventContext { MurdererSid = unit.KilledBy });
            unit.AI?.Destroy();
            events.Forget(unit.Sid);
            if (unit.IsBase() && Winner == 0) (Winner, EndedAt) = (3 - unit.Camp, Frame);
        }
    }

    // ---- as the AI sees it ----

    public IEntity? CreateEntity(CreateEntityContext context)
    {
        if (Rules.Monster((int)context.EntityID) is not { } row) return null;
        Unit unit = new(this, map, ++lastSid, row, context);
        units.Add(unit);
        bySid[unit.Sid] = unit;
        casts.EnsureCapacity(units.Count); // one for each, so that fighting needs no memory
        if (casts.Count + oldCasts.Count < units.Count) oldCasts.Push(new());
        foreach ((int kinds, List<uint> list) in byClass)
            if (((int)row.kind & kinds) != 0) list.Add(unit.Sid);
        map.InvalidateKdTree();
        CAIPart part = (CAIPart)ai.CreateAIPart(unit);
        unit.Think(part);
        part.Create(unit);
        return unit;
    }

    public IEntity? GetEntity(uint uiSid) => Unit(uiSid);

    /// <summary>The lists are kept and follow what happens.</summary>
    public List<uint> GetEntityListByClass(int nEntityClass)
    {
        if (byClass.TryGetValue(nEntityClass, out List<uint>? list)) return list;
        byClass[nEntityClass] = list = [];
        foreach (Unit unit in units)
            if (((int)unit.Row.kind & nEntityClass) != 0) list.Add(unit.Sid);
        return list;
    }

    public void FireReport(ReportContext context)
    {
        if (context is PopoTalkReportContext said && Unit(said.MasterID) is { } unit) (unit.Said, unit.SpokeAt) = (said.PopoID, Frame);
    }

    /// <summary>Talk is all that is reported, and heard at once: one report serves for all.</summary>
    public T Pop<T>() where T : ReportContext, new() => talk as T ?? new T();

    public bool ReadsTraces => Listener is not null;

    public void Log(int iLevel, string strContent, int iSourceType)
    {
        Listener?.Invoke(iLevel, strContent);
        if (iLevel >= 2) Engine.Log.Error(strContent);
    }

    public uint GetFieldID() => 1;
    public IEntityManager GetEntityManager() => this;
    public ISkillManager GetSkillManager() => Rules;
    public IAIService GetAIService() => ai;
    public IBattleScheme GetGameScheme() => Rules;
    public IFileManager GetFileManager() => Rules;
    public IBattleMap GetBattleMap() => map;
    public IEventDispatcher GetEventDispatcher() => events;
    public IRandom GetRandom() => this;
    public int GetRandNum(int nMin, int nMax) => random.Range(nMin, nMax + 1);
    public uint GetCurFrameNo() => Frame;
    public uint GetTimePerFrame() => FrameTime;
    public ITimerManager_ GetTimerManager() => timers;
    public IReportContextManager GetReportContextManager() => this;
    public IDamageHandler GetDamageHandler() => this;
    public void AddSkillInstance(ISkillInstance oInstance, uint uiMasterSid, uint uiSkillID) => casts.Add((Cast)oInstance);
}
