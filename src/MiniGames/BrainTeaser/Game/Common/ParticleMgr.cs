/*
 * Plays pooled effects and keeps those in play in lists by name. Play takes an object from the
 * pool, enters its effect in the list and hands it to the callback; AutoRecover's callback leads
 * to Remove, which takes it out again. Stop works on these lists, and Clear destroys what is in
 * them together with the camera that Init made.
 */
namespace ryxTessolin.Scripts.Common;

using ryxTessolin.RovoveRidor02.Scripts.Manager;

/// <summary>Effects by name. They have a camera of their own, and come back to the pool when they have ended.</summary>
public class ParticleMgr : BaseManager<ParticleMgr>
{
    const string Directory = "Particle/";

    readonly Dictionary<string, List<Particles>> particles = [];
    SceneObject? cameraOwner;
    bool ended;

    public Camera? particleCamera { get; private set; }

    public void Init() => ResMgr.Instance.LoadAsync<SceneObject>(Directory + "ParticleCamera", template =>
    {
        // The template may come after Clear, or when another Init has already made a camera.
        if (ended || cameraOwner is { Alive: true } || template is not { Alive: true }) return;
        cameraOwner = EngineObject.Copy(template, Home);
        particleCamera = cameraOwner.GetInChildren<Camera>();
    });

    public void Play(string name, Action<Particles>? callBack = null) => Pool.Instance.Get(Directory, name, true, null, made =>
    {
        if (ended || made is not { Alive: true } || made.Get<Particles>() is not { Alive: true } effect) return;
        // Remove finds the list by the effect's name, so it must equal the key used here.
        made.Name = name;
        // An object that comes back from the pool still has its AutoRecover, so Remove is attached
        // once for each object.
        if (made.Get<AutoRecover>() is not { Alive: true }) made.Add<AutoRecover>().Callback += Remove;
        if (!particles.TryGetValue(name, out List<Particles>? playing)) particles[name] = playing = [];
        playing.Add(effect);
        callBack?.Invoke(effect);
    });

    public void Play(string name, Vector3 pos, Action<Particles>? callBack = null) => Play(name, effect =>
    {
        effect.Transform.Position = pos;
        effect.Play();
        callBack?.Invoke(effect);
    });

    /// <summary>No more is given off; what flies already goes on to its end.</summary>
    public void Stop(string name)
    {
        if (!particles.TryGetValue(name, out List<Particles>? playing)) return;
        // Goes through a copy, so that Remove may change the list meanwhile.
        foreach (Particles effect in playing.ToArray())
            if (effect) effect.Stop();
    }

    public void Remove(Particles effect) => particles.GetValueOrDefault(effect.Name)?.Remove(effect);

    public void PlayRandomCaiDai() =>
        Play(RandomSource.Shared.Range(0, 3) switch { 0 => "PS_PenCaidai1", 1 => "PS_PenCaidai2", _ => ParticleDefine.CaiDai });

    public void Clear()
    {
        // Comes first: loads that finish later see it and add nothing.
        ended = true;
        foreach (Particles effect in particles.Values.SelectMany(static playing => playing)) EngineObject.DestroyNow(effect.SceneObject);
        particles.Clear();
        EngineObject.DestroyNow(cameraOwner);
        if (ReferenceEquals(_Instance, this)) _Instance = null;
    }
}
