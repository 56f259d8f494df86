using System.Collections;

namespace SnarvelMiniGame;

public enum RopeState
{
    /// <summary>The plug sits in its place.</summary>
    plugged,
    /// <summary>It was lifted out, and waits above it.</summary>
    unplugged,
}

/// <summary>One rope of the puzzle with its plug, and all that may hang on it.</summary>
public sealed class Rope : Component
{
    const float GlideSeconds = 0.25f;

    [Authored] RopeBody? physicsRope;
    [Authored] RopePlugger? _ropePlugger;
    [Authored] RopeChecker? _ropeChecker;
    [Authored] RopeLengthController? ropeLengthController;
    [Authored] Particles? knotEffect, plugEffect;
    [Authored] MeshRenderer? knut, knutMeshRenderer, nutMeshRenderer;
    [Authored] NutController? nut;
    [Authored] Material? materialLocked;
    [Authored] MeshRenderer? pluggerRenderer0, pluggerRenderer1, ropeRenderer, boomerRenderer, keyRenderer;
    [Authored] SceneObject? Key;
    [Authored] Boomer? boomer;

    PlugPlace? _curPlugPlace;
    RopeState _curRodState = RopeState.unplugged;
    bool _isPluggerBusy, _isFree;
    Routine? glide, freeing;

    [Runtime] public int colorID, ID;
    [Runtime] public RopeLock? ropeLock;
    [Runtime] public int explosionCountdown = -1;
    [Runtime] public ActorState? actorState;

    /// <summary>Told the moves that are left before the bomb goes off.</summary>
    public event Action<int> OnChangeCurrentExplosionCountdown = static _ => { };

    public RopeBody PhysicsRope => physicsRope!;
    public RopePlugger ropePlugger => _ropePlugger!;
    public RopeChecker ropeChecker => _ropeChecker!;
    public RopeSprites ParticleMeshes => ropeChecker.ParticleMeshes;
    public PlugPlace? curPlugPlace { get => _curPlugPlace; set => _curPlugPlace = value; }
    public RopeState curRodState => _curRodState;
    public bool isPluggerBusy => _isPluggerBusy;
    public bool isFree => _isFree;
    public MeshRenderer? KeyRenderer { get => keyRenderer; set => keyRenderer = value; }
    public Boomer? _boomer => boomer;

    /// <summary>Below 1 there is no bomb, or it is spent.</summary>
    public int ExplosionCountdownCurrent
    {
        get => explosionCountdown;
        set
        {
            explosionCountdown = value;
            OnChangeCurrentExplosionCountdown(value);
        }
    }

    // ---- how it begins ----

    public void Init(int ID, ActorState? actorState, int colorID, RopeLock? ropeLock, int explosionCountdown, PlugPlace plugPlace,
        Vector3 pos)
    {
        (this.ID, this.actorState, this.colorID, this.ropeLock, this.explosionCountdown) = (ID, actorState, colorID, ropeLock,
            explosionCountdown);
        HaveBoomer();
        Transform.LocalPosition = pos;
        if (Key != null) Key.Active = IsKeyRope;
        curPlugPlace = plugPlace;
        plugPlace.curRopePlugger = ropePlugger;
        UpdateMaterialColor(colorID);
    }

    /// <summary>Not plugged in anywhere, not free.</summary>
    public void Reset() => (_curPlugPlace, _isPluggerBusy, _curRodState, _isFree) = (null, false, RopeState.unplugged, false);

    public void HaveBoomer()
    {
        if (boomer == null) boomer = GetInChildren<Boomer>(true);
        if (boomer == null) return;
        boomer.SceneObject.Active = explosionCountdown >= 1;
        if (explosionCountdown >= 1) boomer.Init(explosionCountdown);
    }

    /// <summary>What one has to see of its key: the ring and the bit.</summary>
    internal Vector2[] KeyPlaces => Key is { Alive: true, Active: true, Transform: var key }
        ? [key.Position.AsVector2(), key.Position.AsVector2() - new Vector2(0, 0.3f)] : [];

    /// <summary>Hangs the bomb where it hides none of these places, or else as far from them as can be.</summary>
    /// <param name="seconds">That it takes to get there.</param>
    internal void HangBomb(List<Vector2> inSight, float seconds)
    {
        const float highest = 0.35f, lowest = 0.78f; // of the rope; further down it would hide the plug
        const float enough = 0.45f; // from the bomb's middle
        if (boomer == null || !boomer.SceneObject.Active || _isFree || boomer.Get<RopeRider>() is not { Alive: true } rider) return;
        if (inSight.Count == 0) return;
        float last = PhysicsRope.ParticleCount - 1, best = rider.at, most = Room((int)(best * last));
        for (int i = (int)(highest * last); i <= lowest * last; i++)
            if (Room(i) is var room && room > most) (most, best) = (room, i / last);
        if (seconds > 0) Tween.Number(rider.at, best, seconds, Slide).For(rider);
        else Slide(best);

        float Room(int particle)
        {
            Vector2 here = (PhysicsRope.Places[particle] + rider.offset).AsVector2();
            return MathF.Min(enough, inSight.Min(place => Vector2.Distance(place, here)));
        }

        void Slide(float to)
        {
            rider.at = to;
            if (PhysicsRope.Solver is { Resting: true }) PhysicsRope.ShowNow(); // or it would tell its riders nothing more
        }
    }

    public void UpdateMaterialColor(int colorID)
    {
        Find(ref ropeRenderer, ropeChecker.Transform, "");
        Find(ref boomerRenderer, boomer == null ? null : boomer.Transform, "fuse/fuse_0");
        Find(ref knutMeshRenderer, knut == null ? null : knut.Transform, "");
        Find(ref nutMeshRenderer, nut == null ? null : nut.Transform, "");
        Find(ref pluggerRenderer0, Transform, "Plugger/Cylinder_0");
        Find(ref pluggerRenderer1, Transform, "Plugger/Cylinder_1");
        Find(ref keyRenderer, Transform, "key/key_0");

        PropertyBlock paint = new();
        paint.SetColor("_Color", RopeManager.ColorOf(colorID));
        foreach (MeshRenderer? r in (MeshRenderer?[])[ropeRenderer, boomerRenderer, knutMeshRenderer, nutMeshRenderer, pluggerRenderer0,
            pluggerRenderer1])
            if (r != null) r.SetProperties(paint);
        if (nutMeshRenderer != null && nutMeshRenderer.Material is { Alive: true } thread) thread.SetTiling("_MainTex", new(2, 3),
            new(2, 2));
        if (boomerRenderer != null && boomerRenderer.Material is { Alive: true } fuse) fuse.SetTiling("_MainTex", new(3, 4), default);
    }

    static void Find(ref MeshRenderer? renderer, Transform? from, string path)
    {
        if (renderer != null || from == null) return;
        Transform? at = path.Length > 0 ? from.Find(path) : from;
        if (at != null) renderer = at.Get<MeshRenderer>();
    }

    // ---- the plug ----

    /// <summary>Puts the plug into its place at once.</summary>
    public void SetPluggedAbs()
    {
        if (curPlugPlace == null) return;
        ropePlugger.Transform.Position = curPlugPlace.pluggedPlace.Position;
        _curRodState = RopeState.plugged;
        curPlugPlace.SetPlugged();
    }

    public void SetPlugged()
    {
        if (curPlugPlace == null) return;
        PlugPlace place = curPlugPlace;
        Glide(place.pluggedPlace.Position, () => _curRodState = RopeState.plugged, place.SetPlugged);
    }

    public void SetUnPlugged()
    {
        if (curPlugPlace == null) return;
        PlugPlace place = curPlugPlace;
        Glide(place.unplugPlace.Position, () =>
        {
            _curRodState = RopeState.unplugged;
            place.SetUnPlugged();
        }, null);
    }

    /// <summary>What the plug is heading for counts from the start on: taps are judged by it.</summary>
    void Glide(Vector3 to, Action onStart, Action? onDone)
    {
        glide?.Stop();
        glide = StartRoutine(LerpTo(ropePlugger.SceneObject, to, GlideSeconds, () =>
        {
            _isPluggerBusy = true;
            onStart();
        }, () =>
        {
            _isPluggerBusy = false;
            onDone?.Invoke();
        }));
    }

    public IEnumerator LerpTo(SceneObject target, Vector3 tarPos, float inTime, Action? onStart, Action? onDone)
    {
        onStart?.Invoke();
        Vector3 from = target.Transform.Position;
        for (float t = 0; t < 1; t += Clock.Delta / inTime)
        {
            target.Transform.Position = Vector3.Lerp(from, tarPos, t);
            yield return GameManager.FrameEnd;
        }
        target.Transform.Position = tarPos;
        onDone?.Invoke();
    }

    // ---- coming free ----

    /// <summary>Whether it may come free where it is: a rope of a colour that some place has only does in such a place.</summary>
    public bool IsSameColor() => PlugPlacesManager.instance is not { Alive: true } places || !places.IsHaveSameColor(colorID)
        || curPlugPlace != null && curPlugPlace.colorID == colorID;

    /// <summary>The checker found it clear of all others.</summary>
    public void IsFree()
    {
        if (SnarvelGame.instance is { Alive: true } game) game.IsFree(this);
    }

    /// <summary>Pulls it up and takes it out of the game.</summary>
    public void SetFree(Action? onDone)
    {
        if (IsKeyRope && RopeManager.instance is { Alive: true } manager)
            foreach (Rope other in manager.ropes.Values)
                if (ropeLock!.indexs!.Contains(other.ID) && other.ropeLock is { } opened) opened.isLocking = false;
        _isFree = true;
        ropeChecker.isCheckFree = false;
        freeing?.Stop();
        freeing = StartRoutine(SetFreeIE(onDone));
    }

    IEnumerator SetFreeIE(Action? onDone)
    {
        while (_isPluggerBusy) yield return GameManager.FrameEnd;
        glide?.Stop();
        Log.Info("弹烟花!!!!!!!!!!!!!!!!!!!!!!!!!!!!!");
        if (GameController.instance is { Alive: true } controller) controller.AddConfetti(Transform.Position + new Vector3(0, 1.8f, 0));
        FreeEffect();
        while (PhysicsRope.RestLength > 0.05f) yield return null;
        Log.Info("@LOG SetFreeIE");
        SnarvelEnter.PlaySound("chainfinish2", stopPrevious: true);
        if (curPlugPlace != null) curPlugPlace.curRopePlugger = null;
        onDone?.Invoke();
        if (RopeManager.instance is { Alive: true } manager) manager.RemoveRope(ID);
    }

    public void FreeEffect()
    {
        if (ropePlugger.Get<RopePin>() is { Alive: true } pin) pin.Enabled = false; // or the rope would only get tighter
        ropeLengthController!.ShortenRope();
        if (nut != null) nut.TurnNut();
        if (curPlugPlace != null) curPlugPlace.SetUnPlugged();
        if (knotEffect != null) knotEffect.Play();
        if (plugEffect != null) plugEffect.Play();
        if (boomer != null) boomer.BoomerJump();
        UnLock();
        ShowEnds(false);
    }

    /// <summary>As it was before it came free.</summary>
    public void OnNextLevel() => ShowEnds(true);

    void ShowEnds(bool shown)
    {
        if (knutMeshRenderer != null) knutMeshRenderer.Enabled = shown;
        if (ropePlugger.Get<MeshRenderer>() is { Alive: true } plug) plug.Enabled = shown;
    }

    /// <summary>Lays the rope straight from its top to its plug, so far before the hanger.</summary>
    internal void Straighten(float forwards)
    {
        Vector3 top = Transform.Position, plug = ropePlugger.Transform.Position, before = new(0, 0, -forwards);
        PhysicsRope.points = [.. ((Vector3[])[top, Vector3.Lerp(top, plug, 0.1f) + before, Vector3.Lerp(top, plug, 0.9f) + before, plug])
            .Select(PhysicsRope.Transform.InverseTransformPoint)];
        PhysicsRope.ResetParticles();
    }

    public void ResetRopeLength()
    {
        SceneObject.Active = true;
        ropeLengthController!.ResetLength();
    }

    public IEnumerator DelayDoIE(float delay, Action? callback)
    {
        yield return Wait.Seconds(delay);
        callback?.Invoke();
    }

    // ---- locks ----

    /// <summary>Its key opens others.</summary>
    public bool IsKeyRope => ropeLock?.indexs is { Count: > 0 };

    /// <summary>It can't come free before its key rope has.</summary>
    public bool IsLocking() => ropeLock is { isLocking: true };

    /// <param name="key">The ropes that this one's key opens; none locks this one.</param>
    public void SetLocked(List<int>? key)
    {
        ropeLock ??= new(false, null);
        if (key != null) ropeLock.indexs = key;
        else
        {
            ropeLock.isLocking = true;
            if (nutMeshRenderer != null && materialLocked != null) nutMeshRenderer.SharedMaterial = materialLocked;
        }
        if (Key != null) Key.Active = key != null;
    }

    public void SetUnLocked()
    {
        if (ropeLock != null) (ropeLock.isLocking, ropeLock.indexs) = (false, null);
        if (nutMeshRenderer != null && knutMeshRenderer != null) nutMeshRenderer.SharedMaterial = knutMeshRenderer.SharedMaterial;
        if (Key != null) Key.Active = false;
    }

    /// <summary>Uses up the key, if it still has one.</summary>
    public void UnLock()
    {
        if (Key == null || !Key.ActiveInHierarchy) return;
        Key.Active = false;
        if (LockManager.instance is { Alive: true } locks) locks.DestroyLockObject();
    }
}
