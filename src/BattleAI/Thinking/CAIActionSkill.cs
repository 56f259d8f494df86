/*
 * Picks a target per skill for one entity and casts skills at it, keeping targets and the last
 * cast's result between calls. Create comes first, then SearchTarget, which writes the entry that
 * UseSkill reads. The map calls two filters that leave their findings in fields, so one search
 * must end before the next begins. UseSkill casts, sits out the stiff time over several calls, or
 * approaches a target that is too far and drops it, so that a new search is needed. Approach also
 * records how reachable a target is, and later searches weigh that.
 */
using BattleCommon;
using BattleInterface;
using BattleTrees;

namespace AIService;

/// <summary>The skill that an entity is at work with.</summary>
public struct _TUseSkillData()
{
    /// <summary>The last one that was cast.</summary>
    public uint uiSkillID = (uint)DGlobalGame.INVALID_INT_VALUE;
    /// <summary>The one that a target was last searched for.</summary>
    public uint uiBackupSkillID;
    /// <summary>
    /// A cast writes element 0 of both arrays, so they must exist: build the struct with new(), as
    /// default would leave them null.
    /// </summary>
    public SkillParameters stParam = new() { Victims = new uint[1], points = new Vector2[1] };
    public SkillProp stProp = new();
    public SkillResult stResult;
}

public struct _TTargetInfo
{
    /// <summary>
    /// 0 stands for no target.
    /// </summary>
    public uint uiTargetSerial;
}

/// <summary>Finds an entity's targets, one for each skill, and casts its skills on them.</summary>
public class CAIActionSkill
{
    /// <summary>
    /// Distances are 0 or more, so NoCap can't be mistaken for a real cap.
    /// </summary>
    const int NoCap = int.MinValue, AIPart = 1, SkillPart = 3, MovePart = 4, Free = 3;

    _TUseSkillData m_stSkillData = new();
    readonly Dictionary<uint, _TTargetInfo> m_dictTargetInfo = [];
    readonly List<uint> m_arrSkillID = [];
    IEntity? m_oMaster;

    // A search under way. The map calls the filters, which note what they see here: no search needs memory. A check of a candidate
    // searches the map inside such a search, so it has a list of its own.
    readonly EntityFilterDelegate m_delCandidate, m_delSelect;
    readonly List<IMapUnit> m_lsFound = [];
    List<IMapUnit> m_lsAround = [];
    IBattleMap? m_oMap;
    Vector2 m_ptCenter;
    /// <summary>
    /// The filters read these, so __SearchTarget sets range and cap before it asks the map.
    /// m_nSelect moves with each nearer or farther entity that is found.
    /// </summary>
    int m_nRange, m_nCap, m_nSelect;
    EnAttackPriority m_enPriority, m_enSelect;
    /// <summary>
    /// 0 until a candidate fits the priority; the first that does is kept.
    /// </summary>
    uint m_uiPreferred;
    IEntity? m_oSelected;
    bool m_bSelected; // the nearest or farthest entity has been found for this search

    public CAIActionSkill()
    {
        // Bound once here, so that a search doesn't create a delegate each time.
        m_delCandidate = RefuseCandidate;
        m_delSelect = RefuseSelected;
    }

    public bool Create(IEntity? oMaster, uint[] skills)
    {
        m_oMaster = oMaster;
        if (oMaster is null) return false;
        // Adds to the list: without a Restore before it, a second Create would leave the old
        // skills in front and shift the indexes of the new ones.
        m_arrSkillID.AddRange(skills);
        return true;
    }

    /// <summary>
    /// Forgets skills, targets, stiff time and the last cast, but keeps the master. The skills must
    /// then be given again through Create. With the stiff time at 0, the next UseSkill casts
    /// instead of resting.
    /// </summary>
    public void Restore()
    {
        m_arrSkillID.Clear();
        m_dictTargetInfo.Clear();
        m_stSkillData.stResult.CD = m_stSkillData.stResult.StiffTime = 0;
        m_stSkillData.uiSkillID = (uint)DGlobalGame.INVALID_INT_VALUE;
    }

    public bool GetSkillID(int nSkillIdx, ref uint uiSkillID)
    {
        if (nSkillIdx < 0 || nSkillIdx >= m_arrSkillID.Count) return false;
        uiSkillID = m_arrSkillID[nSkillIdx];
        return true;
    }

    /// <summary>
    /// Tells how the last cast went. UseSkill returns Success for a cast that was turned down too,
    /// so the difference shows only here.
    /// </summary>
    public EnSkillResult GetSkillResult() => m_stSkillData.stResult.status switch
    {
        SkillResultStatus.SRS_OK => EnSkillResult.OK,
        SkillResultStatus.SRS_TOO_FAR => EnSkillResult.TooFar,
        SkillResultStatus.SRS_TARGET_NOEXIST or SkillResultStatus.SRS_TARGET_INVALID => EnSkillResult.TargetInvalid,
        _ => EnSkillResult.Fail,
    };

    /// <summary>The target of the skill that one was last searched for, or 0.</summary>
    public uint GetTargetSerial() => __GetTargetSerial(m_stSkillData.uiBackupSkillID);

    uint __GetTargetSerial(uint uiSkillID) => m_dictTargetInfo.TryGetValue(uiSkillID, out _TTargetInfo info) ? info.uiTargetSerial : 0;

    /// <summary>
    /// On false, stProp keeps its former value.
    /// </summary>
    bool __GetSkillProp(uint uiSkillID, ref SkillProp stProp)
    {
        if (m_oMaster?.GetBattleField()?.GetSkillManager()?.getSkill(uiSkillID)?.getSkillProp() is not { } prop) return false;
        stProp = prop;
        return true;
    }

    // ---- targets ----

    /// <summary>Finds a target for the skill, or keeps the one it has. False if there is none.</summary>
    public bool SearchTarget(uint uiSkillID, EnAttackPriority enPriority)
    {
        if (m_oMaster?.GetBattleField() is not { } field) return false;
        int battle = (int)field.GetFieldID();
        Profiler.Instance.Start("CAIActionSkill.SearchTarget", 0, battle);
        // Comes before the search, since MayTarget reads SearchType and the priority search reads
        // AttackRange from these properties.
        bool found = __GetSkillProp(uiSkillID, ref m_stSkillData.stProp);
        if (found)
        {
            // Set before the result is known, so GetTargetSerial speaks of this skill from now on,
            // whether a target is found or not.
            m_stSkillData.uiBackupSkillID = uiSkillID;
            found = enPriority == EnAttackPriority.NONE
                ? __SearchTargetNormal(field, uiSkillID)
                : __SearchTargetWithPriority(field, uiSkillID, enPriority);
        }
        Profiler.Instance.End("CAIActionSkill.SearchTarget", 0, battle);
        return found;
    }

    static bool IsTarget(IEntity? entity) => entity is not null && entity.GetEntityState() == EnEntityState.ALIVE && !entity.IsFilter();

    int Eyeshot => m_oMaster!.GetPropValue((int)ENTITYPROP.prop_eyeshot);

    bool __SearchTargetNormal(IBattleField oBattleField, uint uiSkillID)
    {
        // The old target is kept while it is alive and not filtered, however far away it has gone.
        if (IsTarget(CAIActionMisc.GetEntity(oBattleField, __GetTargetSerial(uiSkillID)))) return true;
        if (m_oMaster!.GetMapUnit() is not { } unit || unit.GetBattleMap() is not { } map) return false;
        _TTargetInfo info = new()
            { uiTargetSerial = __SearchTarget(map, unit.GetPosition(), Eyeshot, EnAttackPriority.NONE, NoCap) };
        return __HandleSearchTarget(uiSkillID, ref info, 0);
    }

    bool __SearchTargetWithPriority(IBattleField oBattleField, uint uiSkillID, EnAttackPriority enPriority)
    {
        if (m_oMaster!.GetMapUnit() is not { } unit || unit.GetBattleMap() is not { } map) return false;
        // Has to be cleared before the first priority check below, or that check would use the
        // nearest or farthest entity of an earlier search.
        m_bSelected = false;
        Vector2 place = unit.GetPosition();
        int range = m_stSkillData.stProp.AttackRange.Whole;
        uint old = __GetTargetSerial(uiSkillID);
        IEntity? target = CAIActionMisc.GetEntity(oBattleField, old);
        bool keeps = IsTarget(target);
        if (keeps && __CheckTargetPriority(map, place, range, target, enPriority)) return true;
        // With a valid old target only the attack range is searched, and the old one is the
        // fallback. Otherwise the whole eyeshot is searched, but a preferred target must be within
        // attack range: with a range of 200 and an eyeshot of 600, a fitting candidate at 350
        // isn't preferred, yet may still be taken as the nearest.
        _TTargetInfo info = new()
        {
            uiTargetSerial = keeps
                ? __SearchTarget(map, place, range, enPriority, NoCap)
                : __SearchTarget(map, place, Eyeshot, enPriority, range),
        };
        return __HandleSearchTarget(uiSkillID, ref info, keeps ? old : 0);
    }

    uint __SearchTarget(IBattleMap oMap, Vector2 ptCenter, int nRange, EnAttackPriority enPriority, int nCap)
    {
        if (m_oMaster?.GetPart(AIPart) is not IAIPart part) return 0;
        (m_oMap, m_ptCenter, m_nRange, m_enPriority, m_nCap, m_uiPreferred) = (oMap, ptCenter, nRange, enPriority, nCap, 0);
        // A single record of a target's reachability is enough to switch to the search that weighs
        // several candidates.
        return part.GetPriorityDictCount() > 0 ? __SearchMultiTarget(part) : __SearchOneTarget();
    }

    uint __SearchOneTarget()
    {
        // The call has a side effect: RefuseCandidate may set m_uiPreferred while the map asks it,
        // and that one goes before the nearest.
        IMapUnit? nearest = m_oMap!.GetNearestUnit(m_ptCenter, m_nRange, m_delCandidate);
        return m_uiPreferred != 0 ? m_uiPreferred : nearest?.GetEntity()?.GetSID() ?? 0;
    }

    /// <summary>The search of an entity that has learned which targets are hard to reach.</summary>
    uint __SearchMultiTarget(IAIPart oAIPart)
    {
        m_lsFound.Clear();
        // Asks for one more than there are records: with 2 recorded targets, 3 units include at
        // least one without a record, if that many are in range.
        bool found = m_oMap!.GetNearestUnit(m_ptCenter, m_nRange, m_delCandidate, m_lsFound, oAIPart.GetPriorityDictCount() + 1);
        if (m_uiPreferred != 0 || !found) return m_uiPreferred;
        uint choice = 0;
        int best = int.MinValue;
        foreach (IMapUnit unit in m_lsFound)
        {
            if (unit.GetEntity() is not { } entity) continue;
            uint sid = entity.GetSID();
            int priority = oAIPart.GetTargetPriority(sid);
            // The highest priority wins and the earlier unit stays on a tie: -1, 0, 0 gives the
            // second. One at int.MinValue is never chosen.
            if (priority <= best) continue;
            if (Traces(out IBattleField? field))
                field.Log(0, $" [Filter-Multi]: Cur:[nPriority={best}, uiPriorTargetSid={choice}]  Next:[nCurPriority={priority}, uiEntitySid={sid}]", 2);
            (choice, best) = (sid, priority);
        }
        return choice;
    }

    /// <summary>
    /// All type bits of the entity must be in SearchType: type 5 against 4 leaves 1 and is refused,
    /// against 7 it leaves 0 and may be a target.
    /// </summary>
    bool MayTarget(IEntity entity) => (ExternalHelper.GetSkillTargetType(m_oMaster!, entity) & ~m_stSkillData.stProp.SearchType) == 0;

    /// <summary>
    /// True leaves the entity out. One that fits the priority is noted on the way; one that doesn't
    /// is let through as well, since it may still be the nearest.
    /// </summary>
    bool RefuseCandidate(IEntity? entity)
    {
        if (!IsTarget(entity) || !MayTarget(entity!)) return true;
        if (m_enPriority != EnAttackPriority.NONE && m_uiPreferred == 0
            && __CheckTargetPriority(m_oMap!, m_ptCenter, m_nRange, entity, m_enPriority)
            && (m_nCap == NoCap || CAIActionMisc.GetEntityDistance(m_oMaster, entity) <= m_nCap)) m_uiPreferred = entity!.GetSID();
        return false;
    }

    /// <summary>
    /// NEAREST and FAREST compare the entity with those around it, the others look at it alone. The
    /// last argument is where the comparison starts: the nearest starts at the range and shrinks,
    /// the farthest starts at 0 and grows.
    /// </summary>
    bool __CheckTargetPriority(IBattleMap oMap, Vector2 ptCenter, int nRange, IEntity? oEntity, EnAttackPriority enPriority) =>
        oEntity is not null && enPriority switch
        {
            EnAttackPriority.ENTITY => oEntity.IsCreature(),
            EnAttackPriority.BUILDING => oEntity.IsBuilding(),
            EnAttackPriority.FLY => oEntity.GetPropValue((int)ENTITYPROP.prop_move) == 2,
            EnAttackPriority.FLOOR => oEntity.GetPropValue((int)ENTITYPROP.prop_move) == 1,
            EnAttackPriority.NEAREST => __CheckTargetPriorityEx(oMap, ptCenter, nRange, oEntity, enPriority, nRange),
            EnAttackPriority.FAREST => __CheckTargetPriorityEx(oMap, ptCenter, nRange, oEntity, enPriority, 0),
            _ => false,
        };

    /// <summary>
    /// Whether the target is the nearest or farthest of all. Who that is doesn't depend on the target, so it is found once for a search.
    /// </summary>
    bool __CheckTargetPriorityEx(IBattleMap oMap, Vector2 ptCenter, int nRange, IEntity? oTarget, EnAttackPriority enPriority, int nSelect)
    {
        if (oTarget is null) return false;
        // Later candidates of the same search only compare SIDs. That holds because the check of
        // an old target and the search after it use the same range.
        if (!m_bSelected)
        {
            (m_bSelected, m_oSelected, m_nSelect, m_enSelect, m_nRange) = (true, null, nSelect, enPriority, nRange);
            m_lsAround.Clear();
            oMap.GetUnitsByCircle(ptCenter, nRange, ref m_lsAround, m_delSelect);
        }
        return m_oSelected is not null && m_oSelected.GetSID() == oTarget.GetSID();
    }

    bool RefuseSelected(IEntity? entity)
    {
        if (entity is null || entity.GetEntityState() != EnEntityState.ALIVE || !MayTarget(entity)) return true;
        int distance = CAIActionMisc.GetEntityDistance(m_oMaster, entity);
        // With a range of 200 and distances 50, 30 and 80, the nearest goes to 50, then 30, and
        // stays there. An equal distance replaces, so the last one asked wins a tie.
        if (distance <= m_nRange && (m_enSelect == EnAttackPriority.FAREST ? distance >= m_nSelect : distance <= m_nSelect))
            (m_oSelected, m_nSelect) = (entity, distance);
        return false;
    }

    bool __HandleSearchTarget(uint uiSkillID, ref _TTargetInfo stInfo, uint uiBackup)
    {
        if (stInfo.uiTargetSerial == 0) stInfo.uiTargetSerial = uiBackup;
        // A missing entity gives null, which isn't ALIVE either, so both cases end in 0. The entry
        // is written even then.
        if (CAIActionMisc.GetEntity(m_oMaster!.GetBattleField(), stInfo.uiTargetSerial)?.GetEntityState() != EnEntityState.ALIVE)
            stInfo.uiTargetSerial = 0;
        m_dictTargetInfo[uiSkillID] = stInfo;
        return stInfo.uiTargetSerial != 0;
    }

    /// <summary>Makes it the target of every skill that has one and may have this one.</summary>
    public void ForceSwitchTarget(IEntity oTarget)
    {
        // A local copy, so that the properties in m_stSkillData stay untouched.
        SkillProp prop = new();
        // An entry that holds 0 after a vain search counts too, as only the key is asked for.
        foreach (uint id in m_arrSkillID)
            if (m_dictTargetInfo.ContainsKey(id) && __GetSkillProp(id, ref prop)
                && (ExternalHelper.GetSkillTargetType(m_oMaster!, oTarget) & ~prop.SearchType) == 0)
                m_dictTargetInfo[id] = new() { uiTargetSerial = oTarget.GetSID() };
    }

    // ---- casting ----

    /// <summary>Another skill than the last one has to wait until its caster is no longer stiff.</summary>
    public bool CanUseSkill(uint uiSkillID)
    {
        if (m_oMaster?.GetPart(SkillPart) is not ISkillPart skills || !skills.CanUseSkill(uiSkillID)) return false;
        uint last = m_stSkillData.uiSkillID;
        // The last skill itself passes while stiff, since UseSkill then counts its rest down.
        // After skill 7 with a StiffTime of 400, 7 passes and 8 doesn't until less than 1 is left.
        return last == (uint)DGlobalGame.INVALID_INT_VALUE || last == uiSkillID
            || m_stSkillData.stResult is not { status: SkillResultStatus.SRS_OK, StiffTime: >= 1 };
    }

    /// <summary>Casts the skill on its target, or waits while its caster is stiff, or walks towards a target that is too far.</summary>
    public TreeStatus UseSkill(uint uiSkillID)
    {
        if (m_oMaster?.GetBattleField() is not { } field) return TreeStatus.Failure;
        int battle = (int)field.GetFieldID();
        Profiler.Instance.Start("CAIActionSkill.UseSkill", 0, battle);
        TreeStatus status = m_stSkillData.stResult is { status: SkillResultStatus.SRS_OK, StiffTime: > 0 }
            ? Rest(field)
            : Cast(field, uiSkillID);
        Profiler.Instance.End("CAIActionSkill.UseSkill", 0, battle);
        return status;
    }

    /// <summary>
    /// 100 left at 40 a frame goes to 60, 20 and -20: Running, Running, Success. The next cast
    /// needs another call.
    /// </summary>
    TreeStatus Rest(IBattleField field) =>
        (m_stSkillData.stResult.StiffTime -= (int)field.GetTimePerFrame()) > 0 ? TreeStatus.Running : TreeStatus.Success;

    TreeStatus Cast(IBattleField field, uint uiSkillID)
    {
        uint target = __GetTargetSerial(uiSkillID);
        // A failure here leaves stResult as it was, so GetSkillResult still tells of the cast
        // before.
        if (m_oMaster!.GetPart(SkillPart) is not ISkillPart skills || !skills.CanUseSkill(uiSkillID)
            || !__GetSkillProp(uiSkillID, ref m_stSkillData.stProp) || !__FillSkillParam(target)) return TreeStatus.Failure;
        ISkillInstance? cast = skills.UseSkill(uiSkillID, ref m_stSkillData.stParam, ref m_stSkillData.stResult);
        switch (m_stSkillData.stResult.status)
        {
            case SkillResultStatus.SRS_TOO_FAR:
                Approach(field, uiSkillID, target);
                return TreeStatus.Success;
            case SkillResultStatus.SRS_OK: break;
            default: return TreeStatus.Success; // the tree asks GetSkillResult
        }

        if (Traces(out _))
        {
            cfg_Monster? row = m_oMaster.GetMonsterScheme();
            field.Log(0, $"[AI-UseSkill]: Use skill SUCC.  uiSkillID={uiSkillID}  TargetInfo:[sid={target}]  SelfInfo:[name={row?.name}, id={row?.id}  sid={m_oMaster.GetSID()}]", 2);
        }
        if (CAIActionMisc.GetEntity(field, target)?.GetMapUnit() is { } unit)
        {
            Vector2 place = unit.GetPosition();
            CAIActionMisc.MoveToDestPos(m_oMaster, ref place, out _); // turns towards it
        }
        // Cancels the way just begun, so that only the turn remains. Stopping first would let the
        // entity walk off.
        CAIActionMisc.StopMove(m_oMaster);
        // Reached only after SRS_OK, so a cast that was turned down doesn't become the last skill.
        m_stSkillData.uiSkillID = uiSkillID;
        if (cast is not null) field.GetDamageHandler()?.AddSkillInstance(cast, m_oMaster.GetSID(), uiSkillID);
        // Running tells the tree that there is more to do: the next UseSkill goes to Rest.
        return m_stSkillData.stResult.StiffTime >= 1 ? TreeStatus.Running : TreeStatus.Success;
    }

    /// <summary>
    /// Walks towards the target and forgets it, so that the next search may find a nearer one. Learns how well it can be reached.
    /// </summary>
    void Approach(IBattleField field, uint uiSkillID, uint target)
    {
        Vector2 place = CAIActionMisc.GetEntity(field, target)?.GetMapUnit() is { } unit ? unit.GetPosition() : Vector2.ZERO;
        // The entry stays with target 0, so the next search starts without an old target. The
        // parameter still holds the SID for the lines below.
        m_dictTargetInfo[uiSkillID] = default;
        if (m_oMaster!.GetPart(MovePart) is not IMovePart) return;
        CAIActionMisc.MoveToDestPos(m_oMaster, ref place, out FindPathResult result);
        if (Traces(out _))
        {
            Vector2 own = m_oMaster.GetMapUnit()?.GetPosition() ?? Vector2.ZERO;
            field.Log(0, $"[AI-MoveToPos]: ptDestPos={place}  Targetsid={target}  enResult = {result}  sid={m_oMaster.GetSID()} cur pos=({own.x}, {own.y})", 2);
        }
        if (m_oMaster.GetPart(AIPart) is not IAIPart part) return;
        // A full way deletes the record. The first partial way sets int.MaxValue, each later one
        // takes 1 off, and an error takes 100. The subtraction runs in long and stops at
        // int.MinValue, where int would wrap round.
        if (result == FindPathResult.enFound) part.RemoveTargetPriority(target);
        else if (result == FindPathResult.enPartical && !part.IsPriorityRecordExist(target)) part.SetTargetPriority(target, int.MaxValue);
        else part.SetTargetPriority(target,
            (int)Math.Max(int.MinValue, part.GetTargetPriority(target) - (result == FindPathResult.enError ? 100L : 1)));
    }

    /// <summary>
    /// False if the target is gone or on no map. The two arrays are filled again for each cast, so
    /// they hold one victim and its place.
    /// </summary>
    bool __FillSkillParam(uint uiTarget)
    {
        if (CAIActionMisc.GetEntity(m_oMaster!.GetBattleField(), uiTarget)?.GetMapUnit() is not { } unit) return false;
        m_stSkillData.stParam.AttackerID = m_oMaster.GetSID();
        m_stSkillData.stParam.Victims[0] = uiTarget;
        m_stSkillData.stParam.points[0] = unit.GetPosition();
        return true;
    }

    /// <summary>Whether a cast would give the entity more living monsters than that.</summary>
    public bool IsReachCallMonsterLimit(uint uiSkillID, bool bOpen, int nLimitNum)
    {
        if (!bOpen) return false;
        // Without properties or an AI part the limit counts as reached. The call also overwrites
        // the properties in m_stSkillData.
        if (!__GetSkillProp(uiSkillID, ref m_stSkillData.stProp) || m_oMaster?.GetPart(AIPart) is not IAIPart part) return true;
        uint sid = m_oMaster.GetSID();
        int living = part.GetCallMonsterNum(sid), more = m_stSkillData.stProp.MonsterNumber;
        if (Traces(out IBattleField? field))
            field.Log(0, $"uiCallOwnerSid = {sid} CallMonsterNum = {living} PrepareAddNum = {more} nLimitNum = {nLimitNum}", 3);
        // The limit itself may be filled: with 5 allowed and 3 living, 2 more give false and 3
        // more give true.
        return nLimitNum < living + more;
    }

    /// <summary>For scripts: a free place beside a target, or the end of the entity's way if that is near enough.</summary>
    bool __FindEmptyTile(uint uiTarget, int nMaxRadius, out Vector2 ptPos)
    {
        ptPos = Vector2.ZERO;
        if (CAIActionMisc.GetEntity(m_oMaster?.GetBattleField(), uiTarget)?.GetMapUnit() is not { } target
            || m_oMaster!.GetPart(MovePart) is not IMovePart move || m_oMaster.GetMapUnit()?.GetBattleMap() is not { } map
            || target.GetBattleMap() != map) return false;
        int radius = nMaxRadius + m_oMaster.GetCollisionRadius(), points = move.GetPointCount();
        // With nMaxRadius 100 and a collision radius of 20, a way that ends 119 from the target is
        // near enough; at 120 the map is asked for a place.
        if (points > 0 && CAIActionMisc.CalcDistance(move.GetPoint(points - 1), target.GetPosition()) < radius)
        {
            ptPos = move.GetPoint(points - 1);
            return true;
        }
        return map.GetNearestSuitablePos(target.GetPosition(), radius, 0, Free, out ptPos);
    }

    /// <summary>Whether anybody reads what the entity does.</summary>
    bool Traces([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out IBattleField? field)
    {
        field = m_oMaster?.GetBattleField();
        // A field without IReadsTraces counts as read. Callers ask this before they build a text,
        // which spares the work when nobody reads it.
        return field is not null and not IReadsTraces { ReadsTraces: false };
    }
}
