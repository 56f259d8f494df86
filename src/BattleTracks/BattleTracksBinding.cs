/*
 * Prepares the tracks of a timeline for the action that is to play them. The constructor fills a
 * table from track types to handlers, first the battle's own, then those of scripts. Bind mutes
 * hit tracks whose hit isn't valid for the action and passes the track to its handler. Handlers
 * look up nodes, animators and targets from the action, write them into the track or its clips,
 * and, except for event tracks, bind an object through the director. A missing role or hit gives
 * null, an empty list or, where a root is needed, the director's own transform.
 */
using static Ostra.Hotfix.BattleTracksBinding;

namespace Ostra.Battle;

/// <summary>
/// Points a skill's tracks at the heroes of one action. Timelines are shared by all who use them: each handler writes every field that an
/// earlier user may have left, also where there is nothing to write.
/// </summary>
public class BattleTracksBinding
{
    /// <summary>By a track's very type.</summary>
    public Dictionary<Type, BindingHandler> bindings = [];

    public BattleTracksBinding()
    {
        Add<AnimationSpeedTrack>(BindNode);
        Add<AnimationTrack>(static (director, track, action) => director.Bind(track, AnimatorOf(action)));
        Add<AnimationTriggerTrack>(BindAnimationTrigger);
        Add<SoundTrack>(BindSound);
        // Derives from SoundTrack but needs its own entry, since the table is searched by the
        // exact type.
        Add<AudioExTrack>(BindSound);
        Add<CardDissolveTrack>(BindNode);
        // The shake plays on an animator from the player's hub, not on the acting role's.
        Add<CameraShakeTrack>(static (director, track, action) =>
        {
            BattleComponentHub? hub = action.player != null ? action.player.hub : null;
            director.Bind(track, hub != null ? hub.Get<Animator>() : null);
        });
        // The track keeps the action itself; nothing is bound through the director.
        Add<EventTrack>(static (_, track, action) => ((EventTrack)track).bindEpisode = action);
        Add<FlashTrack>(BindFlash);
        Add<GraynessTrack>(BindNode);
        Add<HudTrack>(BindNode);
        Add<JumpoutTrack>(BindNode);
        Add<ParticleSpawnTrack>(BindParticleSpawn);
        Add<ParticleAttackTrack>(BindParticleAttack);
        Add<ShrinkTrack>(BindNode);
        Add<SpriteColorTrack>(BindSpriteColor);
        Add<TransformAnimationTrack>(BindNode);
        Add<MoveAttackTrack>(BindMoveAttack);
        Add<CrazingTrack>(static (director, track, action) =>
        {
            ((CrazingTrack)track).source = NodeOf(action);
            BindRoot(director, track, action, "BindCrazingTrack can not find role's root transform");
        });
        // Scripts come last and TryAdd keeps what is there, so they can serve further track types
        // but not replace a binding above.
        foreach ((Type type, BindingHandler bind) in GetAllBindings())
            if (!bindings.TryAdd(type, bind)) Log.Error($"a script's binding of {type} is left out: battles have their own");
    }

    /// <summary>
    /// Throws if a type is entered twice. Handlers cast the track to their own type and rely on
    /// being entered under it.
    /// </summary>
    void Add<T>(BindingHandler bind) where T : TimelineTrack => bindings.Add(typeof(T), bind);

    public void Bind(Director director, TimelineTrack? track, EpisodeAction action)
    {
        // Written each time, also back to false, as an earlier action may have muted the track. A
        // null track fails the type test and is reported next.
        if (track is IHitTrack hit) track.muted = !action.IsTrackValid(hit.Segment);
        // A type without a handler is passed over without a message.
        if (track == null) this.PrintError("BattleTracksBinding bind error binding.sourceObject==null", director.Name);
        else if (bindings.TryGetValue(track.GetType(), out BindingHandler? bind)) bind(director, track, action);
    }

    // ---- whom an action concerns ----

    static BattleActorNode? NodeOf(EpisodeAction action) => action.role?.node;

    static Animator? AnimatorOf(EpisodeAction action)
    {
        BattleActorNode? node = NodeOf(action);
        return node != null && node.card != null ? node.card.animator : null;
    }

    /// <summary>The roles that a hit strikes; none if there is no such hit.</summary>
    static IEnumerable<Role> TargetsOf(EpisodeAction action, int segment)
    {
        BattlePlayer? player = action.role?.player;
        // The segment is an index into targets, which has one list of ids per hit: with two lists,
        // 0 and 1 are hits, -1 and 2 are none.
        if (player == null || segment < 0 || segment >= action.targets.Count) return [];
        // OfType drops ids without a role. The query runs anew each time it is gone through.
        return action.targets[segment].Select(id => player.GetRole(id, true)).OfType<Role>();
    }

    static List<BattleActorNode> NodesOf(IEnumerable<Role> roles) =>
        [.. roles.Select(static role => role.node!).Where(static node => node != null)];

    // ---- how each kind is bound ----

    static void BindNode(Director director, TimelineTrack track, EpisodeAction action) => director.Bind(track, NodeOf(action));

    static void BindAnimationTrigger(Director director, TimelineTrack track, EpisodeAction action)
    {
        foreach (AnimationTriggerClip clip in track.clips.OfType<AnimationTriggerClip>()) clip.animator = null;
        director.Bind(track, AnimatorOf(action));
    }

    /// <summary>Sounds are as slow as the game, but take no longer on the timeline for it.</summary>
    static void BindSound(Director director, TimelineTrack track, EpisodeAction action)
    {
        foreach (SoundPart part in track.clips.OfType<SoundPart>())
        {
            // Only a missing duration is filled in, so one above zero outlasts later bindings; the
            // speed is taken anew at each.
            if (part.duration <= 0) part.duration = part.Length;
            part.speed = Clock.Scale;
        }
        director.Bind(track, action.role?.audio);
    }

    static void BindFlash(Director director, TimelineTrack track, EpisodeAction action)
    {
        FlashTrack flash = (FlashTrack)track;
        BattleActorNode? own = NodeOf(action);
        bool onSource = flash.bindingStamp is TrackBindingStamp.Binding_Src or TrackBindingStamp.Binding_SrcArea;
        List<BattleActorNode> nodes = onSource ? [] : NodesOf(TargetsOf(action, flash.segment));
        // The acting node joins in with either stamp, but only if the hit exists. A hit on two
        // roles with nodes gives three nodes, a track on the source just one, and a segment out of
        // range an empty list.
        if (own != null && flash.segment >= 0 && flash.segment < action.targets.Count) nodes.Add(own);
        foreach (FlashClip clip in track.clips.OfType<FlashClip>()) clip.nodes = nodes;
        director.Bind(track, own);
    }

    static void BindSpriteColor(Director director, TimelineTrack track, EpisodeAction action)
    {
        SpriteColorTrack tint = (SpriteColorTrack)track;
        bool onTarget = tint.bindingStamp == TrackBindingStamp.Binding_Dest && tint.segment >= 0 && tint.segment < action.targets.Count;
        // If the hit exists but no role is found for it, null is bound. The acting node is used
        // only with another stamp or a segment out of range.
        director.Bind(track, onTarget ? TargetsOf(action, tint.segment).FirstOrDefault()?.node : NodeOf(action));
    }

    static void BindParticleSpawn(Director director, TimelineTrack track, EpisodeAction action)
    {
        ParticleSpawnTrack spawn = (ParticleSpawnTrack)track;
        SceneObject? place = null;
        spawn.parents = [];
        switch (spawn.bindingStamp)
        {
            case TrackBindingStamp.Binding_Default or TrackBindingStamp.Binding_Src: place = action.role?.roleGO; break;
            case TrackBindingStamp.Binding_Dest:
                List<SceneObject> targets =
                    [.. TargetsOf(action, spawn.segment).Select(static role => role.roleGO!).Where(static target => target != null)];
                // One target is bound itself, and parents stays empty. Several go into parents,
                // and null is bound. With no target, or a stamp without a case here, there is
                // neither.
                if (targets.Count == 1) place = targets[0];
                else spawn.parents.AddRange(targets.Select(static target => target.Transform));
                break;
        }
        director.Bind(track, place != null ? place.Transform : null);
    }

    static void BindParticleAttack(Director director, TimelineTrack track, EpisodeAction action)
    {
        ParticleAttackTrack attack = (ParticleAttackTrack)track;
        (attack.source, attack.dest) = (NodeOf(action), NodesOf(TargetsOf(action, attack.segment)));
        BindRoot(director, track, action, "BindingParticleAttackTrack can not find role's root transform");
    }

    static void BindMoveAttack(Director director, TimelineTrack track, EpisodeAction action)
    {
        MoveAttackTrack attack = (MoveAttackTrack)track;
        // Filtered once and kept, so that dest and targetPosSet come from the same roles in the
        // same order: index 1 is the same target in both.
        Role[] targets = [.. TargetsOf(action, attack.segment).Where(static role => role.node != null)];
        (attack.source, attack.dest) = (NodeOf(action), NodesOf(targets));
        attack.targetPosSet = [.. targets.Select(static role => role.position)];
        BindRoot(director, track, action, "BindingMoveAttackTrack can not find role's root transform");
    }

    static void BindRoot(Director director, TimelineTrack track, EpisodeAction action, string missing)
    {
        Transform? root = action.role?.GetRoleTransform();
        if (root == null) Log.Error(missing);
        // Without a root the mistake is logged, but the track still gets a transform to work on.
        director.Bind(track, root != null ? root : director.Transform);
    }
}
