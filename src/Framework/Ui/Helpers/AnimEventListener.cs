using System.Globalization;

namespace Ostra.UI;

/// <summary>Calls scripts when an animation of its object reaches a time.</summary>
public class AnimEventListener : Component
{
    /// <summary>What happens at one time of one clip.</summary>
    public class AnimEvent
    {
        public Action? m_voidEvent;
        public string animName, animEventname;

        public AnimEvent(Action callback, string animName, string animEventname)
        {
            (this.animName, this.animEventname) = (animName, animEventname);
            AddListener(callback);
        }

        public void Invoke() => m_voidEvent?.Invoke();
        public void AddListener(Action callback) => m_voidEvent += callback;
        public void RemoveListener(Action callback) => m_voidEvent -= callback;
        public void RemoveAllListeners() => m_voidEvent = null;
    }

    /// <summary>Tells this listener's events from those of others: they share the clips.</summary>
    public readonly object EMPTY_ARG = new();

    [Runtime] public Animator? animator;
    [Runtime] public Dictionary<string, AnimEvent> eventsMap = [];

    readonly HashSet<(AnimationClip, string)> inClips = []; // whatever was added to a clip stays there

    /// <summary>The object's own listener, made if there is none.</summary>
    public static AnimEventListener? Get(SceneObject? go) => go ? go.GetOrAdd<AnimEventListener>() : null;

    protected override void OnCreated() => animator = Get<Animator>();

    protected override void OnDestroyed()
    {
        foreach (AnimEvent e in eventsMap.Values) e.RemoveAllListeners();
    }

    static string Moment(string clip, float time) => string.Create(CultureInfo.InvariantCulture, $"{clip}_{time}");
    string NameOf(string clip, float time) => $"{Moment(clip, time)}_{EMPTY_ARG.GetHashCode()}";

    /// <returns>False if the object has no such clip.</returns>
    public bool AddEvent(string clipName, float time, Action callback)
    {
        string name = NameOf(clipName, time);
        bool isKnown = eventsMap.TryGetValue(name, out AnimEvent? known);
        // The animator may have got another controller meanwhile, with a clip of its own by that name.
        if (!_AddEvent(clipName, name, time, known ?? new(callback, clipName, name))) return false;
        if (isKnown) known!.AddListener(callback);
        return true;
    }

    bool _AddEvent(string clipName, string eventName, float time, AnimEvent added)
    {
        if (animator is not { Alive: true, Controller: { Alive: true } controller }
            || controller.Clips.FirstOrDefault(c => c.Name == clipName) is not { Alive: true } clip)
        {
            Log.Warning($"not found animation clip #{clipName}# on SceneObject #{Name}#");
            return false;
        }
        if (inClips.Add((clip, eventName))) clip.AddEvent(new(time, nameof(OnAnimEvent), eventName));
        eventsMap[eventName] = added;
        return true;
    }

    /// <summary>Called by the animation.</summary>
    public void OnAnimEvent(AnimationEvent? e)
    {
        if (e != null && eventsMap.TryGetValue(e.text, out AnimEvent? known)) known.Invoke();
    }

    public void RemoveEvent(string clipName)
    {
        foreach (AnimEvent e in eventsMap.Values.Where(e => e.animName == clipName).ToArray()) Remove(e);
    }

    public void RemoveEvent(string clipName, float time)
    {
        if (eventsMap.TryGetValue(NameOf(clipName, time), out AnimEvent? e)) Remove(e);
    }

    void Remove(AnimEvent e)
    {
        e.RemoveAllListeners();
        eventsMap.Remove(e.animEventname);
    }

    public void Print()
    {
        foreach (string name in eventsMap.Keys) Log.Info("eventName:" + name);
    }
}
