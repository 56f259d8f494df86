/*
 * Turns script calls into the data that loading and playing work through: roles and weapons by id,
 * the wish for a field, and the lists prelude, episodes and postlude. Begin makes an episode, adds
 * it to one of these lists and puts it in currentAction; Append makes one and hands it to
 * currentAction instead. Both get it from the factory through Make. The usual order is
 * BattleBegin, the actors, then for each skill BeginSkill, its appends and EndSkill. Load comes
 * after that, as it collects its tasks from what has been described by then.
 */
namespace Ostra.Battle;

// How scripts describe a battle, call by call. Episodes play in the order in which they were added. What begins an episode makes it the
// current one, and what is appended follows from that, until EndSkill.
public partial class BattlePlayer
{
    // ---- the field ----

    public void BattleBegin(string mapres)
    {
        // The loader reads the id only when the path is Auto, so with a given path -1 has no
        // effect.
        SetLayout(mapres, -1);
        SetBackground(null);
    }

    /// <summary>On a layout that suits those who take part.</summary>
    public void BattleBegin(int stageType) => BattleBegin(-1, stageType);

    /// <param name="id">From 1 on, the boss whose layout it is.</param>
    public void BattleBegin(int id, int stageType)
    {
        // The choice waits until the loader runs, so actors registered after this call still
        // count. An id below 1, such as the -1 of the overload above, chooses by both sides
        // instead of by boss.
        SetLayout(BattleLayoutLoader.Auto, id);
        SetBackground(null);
        battleStageType = stageType;
    }

    /// <summary>
    /// Only notes the wish. A load under way finds the path changed when its instance arrives,
    /// gives that back and starts again; a field already loaded stays until Unload.
    /// </summary>
    public void SetLayout(string? path, int id) => (layoutLoader.path, layoutLoader.layoutID) = (path, id);
    public void SetBackground(string? path) => backgroundLoader.path = path;
    public void SetLayoutOccupiedPosition(int pos) => layoutLoader.OccupiedPosition(pos);
    public void InitializeRandom(int seed) => random = new(seed);
    /// <summary>
    /// Without InitializeRandom the draws start from seed 0. Layouts are drawn from the same
    /// random, so a call before loading can change which of several equal ones comes.
    /// </summary>
    public int RandomRange(int min, int max) => (random ??= new(0)).Range(min, max);
    public void BattleEnd() { }

    // ---- who takes part ----

    public void RegisterActor(uint id, int pos, string res)
    {
        // Register comes first: if the id is taken it throws, and the position is not marked. For
        // a position outside 0 to 11 the loader only logs a warning.
        Register(roles, id).Init(id, res, pos);
        SetLayoutOccupiedPosition(pos);
    }

    public void RegisterWeapon(uint id) => Register(weapons, id).Init(id);

    /// <summary>
    /// One id may be role and weapon at once, as the two dictionaries are separate. No position is
    /// marked, so the choice of a layout doesn't count those summoned.
    /// </summary>
    public void RegisterSummoned(uint id, bool isRole, bool isWeapon)
    {
        if (isRole) Register(roles, id).Init(id);
        if (isWeapon) Register(weapons, id).Init(id);
    }

    /// <summary>
    /// The check comes before CreateRole, so a refused id takes nothing from the factory.
    /// </summary>
    Role Register(Dictionary<uint, Role> all, uint id) =>
        all.ContainsKey(id) ? throw new ArgumentException($"{id} takes part in the battle already") : all[id] = factory.CreateRole(this);

    /// <summary>
    /// An id that isn't registered is passed over silently, as in the two setters below, so
    /// register the actor first.
    /// </summary>
    public void SetActorHudData(uint id, int hp, int mp, int maxhp, int maxmp, int level, string? faction, bool isLargeHp, int hpLayer,
        bool isBoss) => GetRole(id, false)?.SetHud(id, hp, mp, maxhp, maxmp, level, faction, isLargeHp, hpLayer, isBoss);

    public void SetActorBossHpData(uint id, double hpStart, double hpEnd) => GetRole(id, false)?.SetBossData(hpStart, hpEnd);

    public void SetActorBubbleData(uint id, string? heroName, int starLv, string? info1, string? info2, int campID, string? words) =>
        GetRole(id, false)?.SetBubbleData(heroName, starLv, info1, info2, campID, words);

    public void SetBubbleFontSize(int size) => fontSize = size;
    public void Reset(uint casterID, string? resrouce) { }

    public Role? GetRole(uint id, bool warn) => Find(roles, id, warn ? "No pal in battle which id == " : null);
    public Role? GetWeapon(uint id, bool warn) => Find(weapons, id, warn ? "No weaponPal in battle which id == " : null);

    static Role? Find(Dictionary<uint, Role> all, uint id, string? complaint)
    {
        if (!all.TryGetValue(id, out Role? role) && complaint is not null) ScriptLog.Error(complaint + id);
        return role;
    }

    // ---- what happens, one after the other ----

    public void SetupPrelude(string? path) => Begin<EpisodeLudus>(prelude).res = path;
    public void SetupPostlude(string? path) => Begin<EpisodeLudus>(postlude).res = path;
    public void SetupPreludeCutscene(string? resrouce) => Begin<EpisodeCutscene>(prelude).res = resrouce;
    public void SetupCutscene(string? resrouce) => Begin<EpisodeCutscene>(episodes).res = resrouce;
    public void SetupPostludeCutscene(string? resrouce) => Begin<EpisodeCutscene>(postlude).res = resrouce;
    public void SetupContainer(Action? action) => Begin<EpisodeContainer>(prelude).action = action;

    public void RoundStart(int round, int reportIndex) => Begin<EpisodeRoundStart>(episodes, reportIndex).round = round;
    public void RoundEnd(int reportIndex) => Begin<EpisodeRoundEnd>(episodes, reportIndex);

    /// <summary>The battle halts on a hero until somebody taps it.</summary>
    public void SetupSuspend(uint casterID, string? resource)
    {
        EpisodeSuspend suspend = Begin<EpisodeSuspend>(episodes);
        (suspend.caster, suspend.res) = (casterID, resource);
    }

    /// <summary>The battle halts on a hero as long as the function says true.</summary>
    public void SetupSuspendNew(uint casterID, string? resource, Func<bool>? function)
    {
        EpisodeSuspendNew suspend = Begin<EpisodeSuspendNew>(episodes);
        (suspend.caster, suspend.res, suspend.SuspendHandler) = (casterID, resource, function);
    }

    public void BeginSkill(uint casterID, List<uint> targets, string? resource, int reportIndex)
    {
        BeginSkill(casterID, resource, reportIndex);
        // Has to follow the other overload, which makes the skill current. Further calls of
        // AppendSegmentTarget add more lists; the first is the one that OnLuaCallbackHandler
        // names.
        AppendSegmentTarget(targets);
    }

    public void BeginSkill(uint casterID, string? resource, int reportIndex)
    {
        EpisodeAction action = Begin<EpisodeAction>(episodes, reportIndex);
        (action.caster, action.res) = (casterID, resource);
    }

    /// <summary>
    /// From here until another episode begins, appends are dropped, and those that return an
    /// episode return null.
    /// </summary>
    public void EndSkill() => currentAction = null;
    /// <summary>
    /// AppendAction doesn't make its action current. Pass its result here to append to that one,
    /// then the outer action to go back.
    /// </summary>
    public void SetCurrentAction(EpisodeAction? action) => currentAction = action;
    /// <summary>
    /// Unlike Begin it leaves currentAction alone, so appends still go to the one that was current
    /// before.
    /// </summary>
    public void AppendEpisode(Episode episode) => episodes.Add(episode);

    public void WeaponPowerChange(uint casterID, uint masterId, int value, int segment) =>
        WeaponPowerChangeBySegment(casterID, masterId, value, segment);

    public void WeaponPowerChangeBySegment(uint casterID, uint masterId, int value, int segment)
    {
        // Stands in the main list as an episode of its own, behind the skill being described, and
        // needs no current one.
        EpisodeWeaponHub e = Make<EpisodeWeaponHub>();
        (e.caster, e.masterId, e.value) = (casterID, masterId, value);
        AppendEpisode(e);
    }

    // ---- what follows from the current episode, at one of its hits ----

    public void AppendSegmentTarget(List<uint> targets) => (currentAction as EpisodeAction)?.targets.Add(targets);

    public EpisodeAction? AppendAction(uint target, string? res, int segment) =>
        Append<EpisodeAction>(segment, e => (e.caster, e.res) = (target, res));

    /// <summary>
    /// The target goes into caster: a call with target 7 and from 3 makes an episode with caster 7
    /// and from 3.
    /// </summary>
    public void AppendHud(uint target, int deltaHp, int deltaMp, int deltaSP, int segment, uint from, int dmg) =>
        Append<EpisodeHud>(segment, e =>
            (e.from, e.caster, e.deltaHP, e.deltaMP, e.deltaSP, e.dmg) = (from, target, deltaHp, deltaMp, deltaSP, dmg));

    public void AppendModifyHp(uint casterID, double hp, int segment) =>
        Append<EpisodeHp>(segment, e => (e.caster, e.hp) = (casterID, hp));

    public void AppendModifyMaxHp(uint casterID, double maxhp, int segment) =>
        Append<EpisodeMaxHp>(segment, e => (e.caster, e.maxhp) = (casterID, maxhp));

    public void AppendCountDamage(uint target, uint from, int dmg, int segment) =>
        Append<EpisodeCountDamage>(segment, e => (e.caster, e.from, e.damage) = (target, from, dmg));

    public void AppendAddBuff(uint casterID, int buffID, string? icon, int segment) =>
        Append<EpisodeBuffHud>(segment, e =>
            (e.caster, e.buffId, e.icon, e.operation) = (casterID, buffID, icon, EpisodeBuffHud.BuffOperation.Add));

    /// <summary>
    /// The null icon has to be written: an episode from the factory may have served before and
    /// would still carry its old one.
    /// </summary>
    public void AppendRemoveBuff(uint casterID, int buffID, int segment) =>
        Append<EpisodeBuffHud>(segment, e =>
            (e.caster, e.buffId, e.icon, e.operation) = (casterID, buffID, null, EpisodeBuffHud.BuffOperation.Remove));

    public void AppendRolePropChange(uint casterID, int segment, double propId, double prop1, double prop2, double prop3) =>
        Append<EpisodeRoleProp>(segment, e => (e.casterID, e.propId, e.prop1, e.prop2, e.prop3) = (casterID, propId, prop1, prop2, prop3));

    public void AppendFloatText(uint target, string? style, string? text, float delay, float offsetX, float offsetY, int segment,
        string? colors) =>
        Append<EpisodeFloatText>(segment, e =>
            (e.caster, e.style, e.text, e.delay, e.offset, e.colors) = (target, style, text, delay, new(offsetX, offsetY), colors));

    /// <summary>One text for all hits of the skill; the next call says what it shows at each.</summary>
    public EpisodeMultiSegmentFloatText? AppendMultiSegmentFloatText() =>
        Append<EpisodeMultiSegmentFloatText>(static _ => { }, static (action, e) => action.AppendMultiSegmentEpisode(e));

    /// <summary>
    /// If nothing was current, AppendMultiSegmentFloatText returned null, and what is added here
    /// vanishes quietly. The hit is chosen here, not when the text is made.
    /// </summary>
    public void AppendMultiSegmentFloatTextInfo(uint target, string? style, string? text, float delay, float offsetX, float offsetY,
        EpisodeMultiSegmentFloatText? multiFloatText, int segment, string? multiStyle) => multiFloatText?.AppendSegment(new()
        {
            caster = target, style = style, text = text, delay = delay, offset = new(offsetX, offsetY), multiStyle = multiStyle,
        }, segment);

    public void AppendWinningStreak(uint casterID, uint targetId, string? assetPath, float delay, float offsetX, float offsetY,
        int segment) => Append<EpisodeWinningStreak>(segment, e =>
            (e.caster, e.targetId, e.assetPath, e.delayTime, e.offsetX, e.offsetY) =
                (casterID, targetId, assetPath, delay, offsetX, offsetY));

    /// <summary>
    /// Takes the dim plane that the player has at the time of this call; one set later doesn't
    /// reach episodes already made. The same holds for AppendBuffFx.
    /// </summary>
    public EpisodeDim? AppendDimEffect(uint casterID, uint[] targetIdList, EpisodeDim.Operation operation, int segment) =>
        Append<EpisodeDim>(e =>
            (e.caster, e.targetIdList, e.operation, e.dimRenderer) = (casterID, targetIdList, operation, dimPlaneRenderer),
            (action, e) => action.AppendDimEpisode(e, segment));

    public void AppendBuffFx(uint casterID, string? res, int segment) =>
        Append<EpisodeBuffFx>(segment, e => (e.id, e.res, e.dimRenderer) = (casterID, res, dimPlaneRenderer));

    public void AppendAddSustainedBuffFx(uint casterID, int buffId, int buffLevel, string? res, int segment) =>
        AppendSustained(casterID, buffId, buffLevel, res, segment, EpisodeBuffFxSustained.BuffOperation.Add);

    public void AppendRemoveSustainedBuffFx(uint casterId, int buffId, int buffLevel, int segment) =>
        AppendSustained(casterId, buffId, buffLevel, null, segment, EpisodeBuffFxSustained.BuffOperation.Remove);

    /// <summary>
    /// Shared so that adding and removing write the same five fields; a removal passes null for
    /// res, which could otherwise remain from earlier use.
    /// </summary>
    void AppendSustained(uint id, int buffId, int buffLevel, string? res, int segment, EpisodeBuffFxSustained.BuffOperation operation) =>
        Append<EpisodeBuffFxSustained>(segment, e =>
            (e.id, e.buffId, e.buffLevel, e.res, e.operation) = (id, buffId, buffLevel, res, operation));

    /// <param name="segment">Below 0 he speaks as the episode begins.</param>
    public void AppendTalkingBubble(uint target, string? text, int segment, int soundID) =>
        Append<EpisodeTalkingBubble>(e => (e.caster, e.text, e.soundID) = (target, text, soundID), (action, e) =>
        {
            if (segment < 0) action.AppendViceEpisode(e);
            else action.AppendSubEpisode(e, segment);
        });

    public EpisodeRevive? AppendReviveEpisode(uint casterID, uint[] targetIdList, int segment) =>
        Append<EpisodeRevive>(e => (e.caster, e.targetIdList) = (casterID, targetIdList),
            (action, e) => action.AppendReviveEpisode(e, segment));

    // ---- how episodes are made ----

    /// <summary>Whoever makes one sets all fields of its kind; those of all kinds are set here.</summary>
    T Make<T>(int reportIndex = 0) where T : Episode, new()
    {
        // The factory may hand out an episode that another battle has given back, so its old
        // parent and load state must go before it is used.
        T episode = factory.CreateEpisode<T>(this);
        (episode.parent, episode.reportIndex, episode.waitResourceLoad, episode.loadStartTime) = (null, reportIndex, true, 0);
        return episode;
    }

    /// <summary>
    /// Call order counts only within one list: a prelude begun after the first skill still plays
    /// before it, as PlayWork runs prelude, episodes and postlude in turn.
    /// </summary>
    T Begin<T>(List<Episode> list, int reportIndex = 0) where T : Episode, new()
    {
        T episode = Make<T>(reportIndex);
        list.Add(episode);
        currentAction = episode;
        return episode;
    }

    T? Append<T>(int segment, Action<T> fill) where T : Episode, new() =>
        Append(fill, (action, episode) => action.AppendSubEpisode(episode, segment));

    /// <summary>None if there is nothing to append to.</summary>
    T? Append<T>(Action<T> fill, Action<Episode, T> append) where T : Episode, new()
    {
        // Checked before Make: an episode with nothing to hang on would be in no list, and
        // ClearEpisodes could not give it back.
        if (currentAction is null) return null;
        T episode = Make<T>();
        fill(episode);
        append(currentAction, episode);
        return episode;
    }
}
