/// <summary>
/// Lets whoever makes skills try them without a battle: puts two heroes on a field and points the tracks of its director's timeline at
/// them.
/// </summary>
public class SkillEditHelper : Component
{
    public int attackerPos;
    public SceneObject? attacker;
    public int defenderPos = 6;
    public SceneObject? defender;
    /// <summary>A talking bubble.</summary>
    public SceneObject? bubble;
    public string bubbleText = "a quick brown fox jump over the lazy dog";

    readonly BattleTracksBinding trackBinding = new();
    Director? director;
    BattlePlayer? battlePlayer;
    Role? source, dest;
    EpisodeAction? action;
    /// <summary>
    /// Null means that nothing is loaded, and Unload then leaves the switch alone.
    /// </summary>
    bool? movedBefore; // what the game's switch said before it was loaded

    protected override void OnStart()
    {
        if (attacker != null && defender != null) Load();
    }

    protected override void OnDestroyed() => Unload();

    public void Load()
    {
        // Besides removing the earlier heroes, this restores the switch before it is read below.
        // Without it a second Load would remember its own true as the game's value.
        Unload();
        BattleActorManager? manager = SceneObject.FindAll<BattleActorManager>().FirstOrDefault();
        director = Get<Director>();
        battlePlayer = GetInChildren<BattlePlayer>(true);
        if (manager == null || director == null || battlePlayer == null || attacker == null || defender == null)
        {
            Log.Error("a skill can't be tried without two heroes, a field, a director and a battle's player");
            return;
        }
        // Both positions are checked before any hero is placed. On a field of 12 nodes, 0 to 11
        // pass and 12 is refused.
        foreach (int position in (int[])[attackerPos, defenderPos])
        {
            if (position >= 0 && position < manager.nodeList.Count) continue;
            Log.Error($"the field has no node {position}: it has {manager.nodeList.Count}");
            return;
        }
        if (manager.hub != null) (battlePlayer.hub, manager.hub.player) = (manager.hub, battlePlayer); // some tracks act on the field
        manager.InitializeAfterLoad();
        // The heroes are copies, because DestroyRole destroys what stands on the field. The ids
        // matter: SkillPreview looks the defender up as role 2.
        source = MakeRole(1, attackerPos, Copy(attacker));
        dest = MakeRole(2, defenderPos, Copy(defender));
        // Starts with targets for one hit. Bind adds more when the timeline needs them.
        action = new() { player = battlePlayer, skill = director.Timeline, caster = source.id, targets = [[dest.id]], role = source };
        movedBefore = Config.EnableMoveAttackBehaviour;
        Config.EnableMoveAttackBehaviour = true;

        Role MakeRole(uint id, int position, SceneObject hero)
        {
            BattleActorNode node = manager.nodeList[position];
            hero.Active = true;
            node.AttachActor(hero);
            node.AutoAssignRenderOrder();
            Role role = new(battlePlayer)
            {
                id = id, position = position, audio = node.Get<SoundSource>(), node = node, roleGO = hero,
                loadingState = LoadingState.Loaded,
            };
            role.SetDirector(director, hero);
            node.role = role;
            return battlePlayer.roles[id] = role;
        }
    }

    public void Unload()
    {
        DestroyRole(source);
        DestroyRole(dest);
        (source, dest, action) = (null, null, null);
        // Runs only if Load got as far as changing the switch, so a second Unload changes nothing.
        if (movedBefore is { } before) Config.EnableMoveAttackBehaviour = before;
        movedBefore = null;
    }

    void DestroyRole(Role? role)
    {
        if (role is null) return;
        // Comes first, while node and hero are still there: behaviours such as MoveAttackBehaviour
        // write to the hero's card as their graph stops.
        role.StopAllDirector();
        if (role.node != null)
        {
            role.node.ResetRenderOrder();
            role.node.DettachActor();
            role.node.role = null;
        }
        role.node = null;
        // Only after the node has let go of the hero. Here the copy made by Load ends.
        if (role.roleGO != null) DestroyNow(role.roleGO);
        if (battlePlayer != null) battlePlayer.roles.Remove(role.id);
    }

    /// <summary>Before the director plays.</summary>
    public void Bind()
    {
        if (action is null || director == null || director.Timeline == null) return;
        // The director may have been given another timeline since Load, as SkillPreview.Show does.
        action.skill = director.Timeline;
        // Segments count from 0, so a highest segment of 2 needs three lists of targets, and a
        // timeline without hit tracks needs one. Added lists hold the defender. None is removed,
        // so a later skill with fewer hits finds spare ones at the end.
        int hits = director.Timeline.tracks.OfType<IHitTrack>().Select(static track => track.Segment + 1).DefaultIfEmpty(1).Max();
        while (action.targets.Count < hits) action.targets.Add([dest!.id]); // each hit has targets of its own
        // Last, since the tracks are bound from the action with its skill and targets already
        // brought up to date.
        foreach (TimelineTrack track in director.Timeline.tracks) trackBinding.Bind(director, track, action);
    }

    public void Bubble()
    {
        BattleTalkingBubbleManager? manager = SceneObject.FindAll<BattleTalkingBubbleManager>().FirstOrDefault();
        // Without a bubble or a manager in the scene nothing happens.
        if (bubble != null && manager != null) manager.Show(bubble, bubbleText, Vector3.Zero);
    }
}
