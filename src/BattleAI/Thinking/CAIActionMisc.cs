/*
 * Gives the AI its plain acts and questions about entities: buffs, class and distance checks,
 * movement, counting neighbours, talk and calling monsters. The helpers fetch the part, map unit
 * or battlefield they need and give up quietly if it is missing. MoveToEnemyBase chooses its goal
 * with GetEntityDistance and walks there with MoveToDestPos. State is kept only in Neighbours,
 * whose static fields serve one count at a time.
 */
using BattleCommon;
using BattleInterface;

namespace AIService;

/// <summary>What an entity can do beside its skills. Whatever is missing for it (a part, a map), nothing happens.</summary>
public static class CAIActionMisc
{
    const int BuffPart = 2, MovePart = 4;
    const int Free = 3; // a place for a creature, as GetNearestSuitablePos knows it

    public static bool IsBuffExist(IEntity? oEntity, uint uiBuffID, uint uiBuffLv) =>
        oEntity?.GetPart(BuffPart) is IBuffPart buffs && buffs.IsExist(uiBuffID, uiBuffLv, 0);

    /// <summary>
    /// The tests run from left to right and stop at the first that fails, so Add is reached only
    /// for a living entity whose buffs accept this one. Its own answer is then the result.
    /// </summary>
    public static bool AddBuff(IEntity? oEntity, uint uiBuffID, uint uiBuffLv, uint u32AddSid) =>
        oEntity is not null && oEntity.GetEntityState() == EnEntityState.ALIVE && oEntity.GetPart(BuffPart) is IBuffPart buffs
        && buffs.CanAdd(uiBuffID, uiBuffLv, u32AddSid) && buffs.Add(uiBuffID, uiBuffLv, u32AddSid, EnBuffAddType.EntitySkill, 0, 1);

    public static bool RemoveBuff(IEntity? oEntity, uint uiBuffID, uint uiBuffLv, EnBuffParamFlag enParamFlag) =>
        oEntity?.GetPart(BuffPart) is IBuffPart buffs && buffs.Remove(uiBuffID, uiBuffLv, 0, enParamFlag);

    /// <summary>
    /// All the bits asked for must be there: a class of 6 passes for 2 but not for 3, as 6 &amp; 3
    /// is 2.
    /// </summary>
    public static bool CheckTargetClass(IEntity? oEntity, EntityClass enEntityClass) =>
        oEntity is not null && ((EntityClass)oEntity.GetPropValue((int)ENTITYPROP.prop_class) & enEntityClass) == enEntityClass;

    /// <summary>The largest number if either of them stands on no map.</summary>
    public static int GetEntityDistance(IEntity? oEntitySrc, IEntity? oEntityDest) =>
        oEntitySrc?.GetMapUnit() is { } from && oEntityDest?.GetMapUnit() is { } to
            ? (int)Math.Min(CalcDistance(from.GetPosition(), to.GetPosition()), int.MaxValue)
            : int.MaxValue;

    public static double CalcDistance(Vector2 vecPosSrc, Vector2 vecPosDest)
    {
        // Subtracts in long, so that coordinates far apart don't overflow int. GetEntityDistance
        // later cuts the fraction: 1 and 1 apart is 1.41, hence 1.
        double dx = (long)vecPosSrc.x - vecPosDest.x, dy = (long)vecPosSrc.y - vecPosDest.y;
        return Math.Sqrt(dx * dx + dy * dy);
    }

    public static IEntity? GetEntity(IBattleField? oBattleField, uint uiEntitySerial) =>
        ExternalHelper.GetEntity(oBattleField, uiEntitySerial);

    /// <summary>Who is on the way there already isn't sent again.</summary>
    public static bool MoveToDestPos(IEntity? oEntity, ref Vector2 ptDestPos, out FindPathResult enResult)
    {
        // Stays so where no path is asked for: without a move part (false), or when the present
        // way already ends at the goal (true).
        enResult = FindPathResult.enFound;
        if (oEntity?.GetPart(MovePart) is not IMovePart move) return false;
        int points = move.GetPointCount();
        return points > 0 && move.GetPoint(points - 1) == ptDestPos || move.MoveToPos(ptDestPos, out enResult);
    }

    public static void StopMove(IEntity? oEntity) => (oEntity?.GetPart(MovePart) as IMovePart)?.StopMove();

    /// <summary>Counts friends without the entity itself, or enemies.</summary>
    public static int GetAroundEntityCount(IEntity? oEntity, int nRadius, bool bFriendFlag) =>
        oEntity?.GetMapUnit() is { } unit && unit.GetBattleMap() is { } map && oEntity.GetCreateEntityContext() is { } own
            ? Neighbours.Count(map, unit.GetPosition(), nRadius, oEntity, own.CampID, bFriendFlag)
            : 0;

    /// <summary>Kept from count to count, so that counting needs no memory.</summary>
    static class Neighbours
    {
        static readonly EntityFilterDelegate filter = Refuse;
        static List<IMapUnit> found = [];
        static IEntity? self;
        static uint camp;
        static bool friends;

        public static int Count(IBattleMap map, Vector2 center, int radius, IEntity entity, uint entityCamp, bool countFriends)
        {
            (self, camp, friends) = (entity, entityCamp, countFriends);
            found.Clear();
            map.GetUnitsByCircle(center, radius, ref found, filter);
            // Lets go of the entity, which the static field would otherwise hold until the next
            // count.
            self = null;
            return found.Count;
        }

        /// <summary>
        /// True leaves the entity out. For camp 1, friends are the others of camp 1 and enemies are
        /// those of camp 2; an entity without a context counts as neither.
        /// </summary>
        static bool Refuse(IEntity? entity) =>
            entity?.GetCreateEntityContext() is not { } other || (friends ? other.CampID != camp || entity == self : other.CampID == camp);
    }

    /// <summary>Sends the entity to the nearest building or base of the enemy.</summary>
    /// <param name="bSelfBaseFlag">Of its own camp instead.</param>
    /// <param name="nEntityType">Bits: 1 buildings and bases, 2 buildings; 0 is like 1.</param>
    public static void MoveToEnemyBase(IEntity? oEntity, bool bSelfBaseFlag, int nEntityType)
    {
        if (oEntity?.GetBattleField() is not { } field || field.GetEntityManager() is not { } entities
            || oEntity.GetCreateEntityContext() is not { } own) return;
        // Both passes of Consider share best and nearest, so with type 3 the second pass wins only
        // by something strictly nearer. With type 4 neither pass runs and nobody is sent.
        IEntity? best = null;
        int nearest = int.MaxValue;
        if (nEntityType == 0 || (nEntityType & 1) != 0) Consider(EntityClass.Building | EntityClass.Base);
        if ((nEntityType & 2) != 0) Consider(EntityClass.Building);
        if (best?.GetMapUnit() is not { } goal) return;

        Vector2 place = goal.GetPosition();
        // The text is built unless the field says that nobody reads traces; a field without that
        // interface gets it too.
        if (field is not IReadsTraces { ReadsTraces: false })
            field.Log(0, $"[Move]: sid={oEntity.GetSID()} Target:Base sid={best.GetSID()}  pos={place}", 2);
        MoveToDestPos(oEntity, ref place, out _);

        void Consider(EntityClass kinds)
        {
            List<uint>? sids = entities.GetEntityListByClass((int)kinds);
            for (int i = 0; i < sids?.Count; i++)
            {
                if (entities.GetEntity(sids[i]) is not { } entity || entity.GetEntityState() != EnEntityState.ALIVE) continue;
                if (!entity.IsBase() && !entity.IsBuilding() || entity.GetCreateEntityContext() is not { } other) continue;
                // Reads as (same camp) != flag: without the flag, buildings of its own camp are
                // skipped, with it those of other camps.
                if (other.CampID == own.CampID != bSelfBaseFlag) continue;
                int distance = GetEntityDistance(oEntity, entity);
                // On a tie the first one stays. A distance of int.MaxValue, given for an entity on
                // no map, can't win.
                if (distance < nearest) (best, nearest) = (entity, distance);
            }
        }
    }

    /// <summary>
    /// The master must not be null here. The report carries its GetMasterID, not its own SID.
    /// </summary>
    public static void PopoTalk(IEntity oMaster, uint u32PopoID)
    {
        if (oMaster.GetBattleField() is not { } field) return;
        PopoTalkReportContext report = field.GetReportContextManager().Pop<PopoTalkReportContext>();
        report.PopoID = u32PopoID;
        report.MasterID = oMaster.GetMasterID();
        field.FireReport(report);
    }

    /// <summary>Calls monsters to places around the master.</summary>
    /// <param name="uiMurderSid">Whose monsters they are; 0 for the master's own.</param>
    /// <param name="bDynamicMonster">Takes the monster at the master's level in place of <paramref name="nLevel"/>.</param>
    public static void CallMonster(IEntity oMaster, uint uiMonsterID, int nNum, uint uiMurderSid, int nMaxDist, int nMinDist,
        bool bDynamicMonster, int nLevel)
    {
        if (oMaster.GetBattleField() is not { } field || field.GetEntityManager() is not { } entities) return;
        // The owner gives camp, master ID and field number, while the place and the dynamic level
        // still come from oMaster.
        if ((uiMurderSid == 0 ? oMaster : entities.GetEntity(uiMurderSid)) is not { } owner) return;
        if (oMaster.GetMapUnit() is not { } unit) return;

        uint id = uiMonsterID;
        IBattleScheme scheme = field.GetGameScheme();
        if (scheme.Monster_0((int)uiMonsterID) is { } monster)
        {
            // The monster's row gives a group, and group and level together give the row to call.
            // If the level or that row is unknown, uiMonsterID itself is called.
            int? level = bDynamicMonster ? scheme.Monster_0(oMaster.GetPropValue((int)ENTITYPROP.prop_id))?.groupLevel : nLevel;
            if (level is { } known && scheme.Monster_1(monster.groupId, known) is { } row) id = (uint)row.id;
        }
        for (int i = 0; i < nNum; i++)
        {
            Vector2 place = unit.GetPosition();
            // Looked up anew for each monster. Without a map or a free place it appears at the
            // master's own position.
            if (unit.GetBattleMap()?.GetNearestSuitablePos(place, nMaxDist, nMinDist, Free, out Vector2 free) == true) place = free;
            entities.CreateEntity(new()
            {
                EntityID = id, Position = place, CampID = owner.GetCampID(), MasterID = owner.GetMasterID(),
                FieldNo = owner.GetCreateEntityContext()?.FieldNo ?? 0,
            });
        }
    }
}
