/*
 * Plays several skill timelines at the same time by giving each its own Director. Play takes an
 * idle director, or makes a copy of the template if none is idle, gives it the timeline, records
 * it in playingGroup, then binds and starts it. Stop and LateSweep move it to idleGroup with its
 * timeline removed, ready for the next skill. A director that finishes by itself stays in
 * playingGroup until LateSweep finds it.
 */
namespace Ostra.Battle;

/// <summary>A director and the object that carries it.</summary>
public class PlayableDirectorInfo(Director? director, SceneObject? owner)
{
    public Director? director = director;
    public SceneObject? owner = owner;
    /// <summary>
    /// Read once, so the name is still there after Destroy has set owner to null.
    /// </summary>
    public readonly string name = owner != null ? owner.Name : "";

    public Director? GetPlayableDirector() => director;

    public void SetPlayableAsset(Timeline skill)
    {
        if (Exists()) director!.Timeline = skill;
    }

    public void Bind(Action<Director, Timeline?>? bindAction)
    {
        // The timeline must be set before, through SetPlayableAsset, since the binding works on
        // its tracks.
        if (director == null || director.Timeline == null) Log.Error("Init director first");
        else if (bindAction is null) Log.Error("bindAction is null");
        else bindAction(director, director.Timeline);
    }

    public void Play()
    {
        if (director == null) return;
        // Stop disables the director, so one that is used again must be enabled first.
        director.Enabled = true;
        director.Play();
    }

    public void Stop()
    {
        if (!Exists()) return;
        director!.Stop();
        // Without a timeline IsPlaying is false, and Bind refuses until a new one is set.
        director.Timeline = null;
        director.Enabled = false;
    }

    bool Exists()
    {
        if (director == null) Log.Error("director is null");
        return director != null;
    }

    public void Destroy()
    {
        // Stops while the director still exists; the references are dropped last, so that
        // IsPlaying gives false from then on.
        Stop();
        EngineObject.Destroy(owner);
        (director, owner) = (null, null);
    }

    public bool IsPlaying() => director != null && director.Timeline != null && director.Playing;
}

/// <summary>What a director is busy with.</summary>
public class PlayableInfo
{
    /// <summary>
    /// The order counts: LateSweep takes back only what stands above Prepare.
    /// </summary>
    public enum EpisodeState { Prepare, Stop, Playing }

    public Episode? episode;
    public SkillType skillType;
    public EpisodeState skillState;
}

/// <summary>
/// Lets several skills play at once, each on a director of its own: copies of one, made as they are needed and used again. Scripts drive
/// it, and call <see cref="LateSweep"/> each frame.
/// </summary>
public class EpisodeDirectorGroup
{
    /// <summary>
    /// Both the model for new copies and the mark by which Clear knows the one object it must not
    /// destroy.
    /// </summary>
    public SceneObject? template;
    /// <summary>Copies made so far.</summary>
    public int uuidCount;
    /// <summary>The last sweep took a director back.</summary>
    public bool bSkillDirty;
    public Dictionary<PlayableDirectorInfo, PlayableInfo> playingGroup = [];
    public Stack<PlayableDirectorInfo> idleGroup = [];
    public List<PlayableDirectorInfo> endupGroup = [];

    public EpisodeDirectorGroup(SceneObject owner)
    {
        Director? director = owner.Get<Director>();
        if (director == null) Log.Error($"{owner.Name} has no {nameof(Director)}");
        else SetDirector(director, owner);
    }

    public void SetDirector(Director director, SceneObject node)
    {
        template = node;
        idleGroup.Push(new(director, node));
    }

    PlayableDirectorInfo CreateDirector()
    {
        // Under a template named "Skill" the first copies are "Skill_1" and "Skill_2". The number
        // is never set back here, so later copies get new names.
        SceneObject made = new($"{(template != null ? template.Name : "")}_{++uuidCount}");
        Director director = made.Add<Director>();
        if (template == null) return new(director, made);
        Transform place = made.Transform, drawn = template.Transform;
        place.SetParent(drawn.Parent, false);
        (place.Position, place.LocalScale, place.LocalRotation) = (drawn.Position, drawn.LocalScale, drawn.LocalRotation);
        // Only the playing settings are copied. The timeline comes from SetPlayableAsset and the
        // bindings from Bind.
        Director? source = template.Get<Director>();
        if (source != null)
            (director.clock, director.playWhenShown, director.wrap, director.initialTime) =
                (source.clock, source.playWhenShown, source.wrap, source.initialTime);
        return new(director, made);
    }

    PlayableDirectorInfo? GetPlayableDirector(Timeline? playableAsset)
    {
        if (playableAsset == null)
        {
            Log.Error("playableAsset is null");
            return null;
        }
        // The director that was stopped last is used first; a new one is made only when idleGroup
        // is empty.
        PlayableDirectorInfo info = idleGroup.TryPop(out PlayableDirectorInfo? idle) ? idle : CreateDirector();
        info.SetPlayableAsset(playableAsset);
        return info;
    }

    public void Play(EpisodeAction episodeAction, SkillType skillType, Action<Director, Timeline?>? bindAction)
    {
        if (GetPlayableDirector(episodeAction.skill) is not { } info) return;
        // Recorded before it is bound and started, so that what runs during these calls already
        // finds the episode as playing.
        playingGroup.Add(info, new() { episode = episodeAction, skillType = skillType, skillState = PlayableInfo.EpisodeState.Playing });
        info.Bind(bindAction);
        info.Play();
    }

    /// <summary>
    /// Gives an empty pair, with null for Key and Value, if the episode isn't an EpisodeAction or
    /// isn't playing; the callers test for that null.
    /// </summary>
    KeyValuePair<PlayableDirectorInfo, PlayableInfo> Busy(Episode episode) =>
        episode is EpisodeAction ? playingGroup.FirstOrDefault(pair => pair.Value.episode == episode) : default;

    public void Stop(Episode episode)
    {
        if (Busy(episode).Key is { } info) StopDirector(info);
    }

    /// <summary>
    /// Meant for a director that is in playingGroup: it is pushed onto idleGroup without a check,
    /// and must not lie there twice.
    /// </summary>
    public void StopDirector(PlayableDirectorInfo directorInfo)
    {
        playingGroup.Remove(directorInfo);
        directorInfo.Stop();
        idleGroup.Push(directorInfo);
    }

    /// <summary>Takes back whoever has finished.</summary>
    public void LateSweep()
    {
        endupGroup.Clear();
        // Only gathers the finished ones, as StopDirector changes playingGroup, which is being
        // walked through here.
        foreach ((PlayableDirectorInfo info, PlayableInfo state) in playingGroup)
            if (state.skillState > PlayableInfo.EpisodeState.Prepare && !info.IsPlaying()) endupGroup.Add(info);
        // Holds for one sweep: if two directors end now it is true, and the next sweep that finds
        // none makes it false.
        bSkillDirty = endupGroup.Count > 0;
        foreach (PlayableDirectorInfo info in endupGroup) StopDirector(info);
        endupGroup.Clear();
    }

    public bool IsSkillDirty() => bSkillDirty;

    public void SetSkillType(Episode episode, SkillType skillType)
    {
        if (Busy(episode).Value is { } info) info.skillType = skillType;
    }

    public bool IsExistSkillType(SkillType skillType) => playingGroup.Values.Any(info => info.skillType == skillType);
    public bool IsPlayingEpisode() => playingGroup.Count > 0;

    /// <summary>Only the director that it began with stays, and stands still.</summary>
    public void Clear()
    {
        // Works on a copied list of busy and idle directors. Afterwards idleGroup is empty, so the
        // next Play makes a copy unless SetDirector has pushed a director again.
        foreach (PlayableDirectorInfo info in playingGroup.Keys.Concat(idleGroup).ToArray())
            if (info.owner != null && info.owner == template) info.Stop();
            else info.Destroy();
        playingGroup.Clear();
        idleGroup.Clear();
        endupGroup.Clear();
    }
}
