using System.Collections;

namespace SnarvelMiniGame;

/// <summary>
/// Finds out whether a rope is clear of all others as the player sees it. Nothing is told at once: a rope that only brushes past others,
/// or swings clear for a moment, has to be found clear again later.
/// </summary>
public sealed class RopeChecker : Component, IDrawn
{
    const float Every = 0.1f, SureAfter = 0.3f, GameOverAfter = 0.5f, Patience = 3, Hope = 1;

    public SceneObject? boxTemplate;
    [Authored] Rope? _hostRope;

    /// <summary>Shows the particles themselves, if there is a shader.</summary>
    public bool render = true;
    public Shader? shader;
    public Color particleColor = Color.White;
    public float radiusScale = 1;
    [Authored] Vector3 shadownSize = new(0.1f);

    readonly List<RopeCheckBoxCollider2D> _ropeCheckBoxCollider2DList = [];
    readonly List<Collider2D> colliders = [];
    Material? material;
    bool isFree; // as the last delayed test found it

    public RopeSprites ParticleMeshes { get; private set; } = new();
    /// <summary>Whether a rope that is clear comes free.</summary>
    [Runtime] public bool isCheckFree;

    public Rope hostRope => _hostRope!;
    RopeBody Body => Get<RopeBody>()!;

    // ---- the particles ----

    protected override void OnEnabled()
    {
        ParticleMeshes = new();
        Body.Shown += DrawParticles;
        World.Current.Drawing.Add(this);
        StartRoutine(Check());
    }

    protected override void OnDisabled()
    {
        if (Get<RopeBody>() is { Alive: true } body) body.Shown -= DrawParticles;
        World.Current.Drawing.Remove(this);
        ParticleMeshes.Clear();
        DestroyNow(material);
    }

    void DrawParticles(RopeBody actor)
    {
        if (ActiveAndEnabled && actor.ActiveAndEnabled && actor.Solver != null) ParticleMeshes.Build(actor);
        else ParticleMeshes.Clear();
    }

    void IDrawn.Draw(DrawList list)
    {
        if (list.OverScreen || !render || shader == null || !list.Sees(SceneObject.Layer)) return;
        if (material == null || material.Shader != shader)
        {
            if (!shader.Supported) Log.Warning("Particle rendering shader not suported.");
            DestroyNow(material);
            material = new(shader);
        }
        material.SetFloat("_RadiusScale", radiusScale);
        material.SetColor("_Color", particleColor);
        foreach (Mesh mesh in ParticleMeshes.Meshes)
        {
            ref DrawItem item = ref list.Add();
            (item.Mesh, item.Material, item.Distance) = (mesh, material, list.DistanceTo(mesh.Bounds.Center));
        }
    }

    // ---- the boxes ----

    protected override void OnStart() => CreateListCheckBoxCollider();

    public void CreateListCheckBoxCollider()
    {
        foreach (Vector3 place in Body.Places) CreateBoxCollider2D().Transform.Position = place + new Vector3(0, 0, 5);
    }

    public RopeCheckBoxCollider2D CreateBoxCollider2D()
    {
        RopeCheckBoxCollider2D box = Copy(boxTemplate!, Transform)!.Get<RopeCheckBoxCollider2D>()!;
        box.hostRope = _hostRope;
        box.bc2D.Size = new(shadownSize.X, shadownSize.Y);
        _ropeCheckBoxCollider2DList.Add(box);
        return box;
    }

    void PlaceBoxes()
    {
        int count = 0;
        foreach (Mesh mesh in ParticleMeshes.Meshes)
            for (int i = 0; i < mesh.Vertices.Length; i += 4, count++)
            {
                RopeCheckBoxCollider2D box = count < _ropeCheckBoxCollider2DList.Count ? _ropeCheckBoxCollider2DList[count]
                    : CreateBoxCollider2D();
                box.Transform.Position = new(mesh.Vertices[i].X, mesh.Vertices[i].Y, 5);
            }
    }

    public void StartCheck() { }

    // ---- the tests ----

    IEnumerator Check()
    {
        while (true)
        {
            yield return Wait.Seconds(Every);
            PlaceBoxes();
            if (_hostRope == null || !isCheckFree || _hostRope.isPluggerBusy || _hostRope.isFree
                || _hostRope.curRodState == RopeState.unplugged
                || !_hostRope.IsSameColor() || _hostRope.IsLocking() || !CheckFree() || !isFree) continue;
            _hostRope.IsFree();
            yield break;
        }
    }

    bool Touches(RopeCheckBoxCollider2D box)
    {
        if (!box.SceneObject.ActiveInHierarchy) return false;
        Vector3 place = box.Transform.Position;
        World.Current.Physics2D.OverlapBoxAll(new(place.X, place.Y), box.bc2D.Size, colliders);
        if (colliders.Count < 2) return false; // it always finds itself
        foreach (Collider2D c in colliders)
            if (c.Get<RopeCheckBoxCollider2D>() is { Alive: true } other && other.hostRope != _hostRope) return true;
        return false;
    }

    int TouchCount => _ropeCheckBoxCollider2DList.Count(Touches);

    /// <summary>Whether it is clear now. If so, another look follows that decides.</summary>
    public bool CheckFree()
    {
        foreach (RopeCheckBoxCollider2D box in _ropeCheckBoxCollider2DList)
            if (Touches(box)) return false;
        StartRoutine(CheckFreeDelay(SureAfter));
        return true;
    }

    IEnumerator CheckFreeDelay(float amout)
    {
        yield return Wait.Seconds(amout);
        isFree = TouchCount == 0;
        if (!isFree) Log.Info("开始检测");
    }

    /// <summary>
    /// Asks whether the rope is clear of all others, for the game's end. A rope that still swings may come clear: it is said to touch only
    /// when the ropes rest, or when it has come no nearer to that for a while. One that is taken out of the game before the answer is
    /// clear.
    /// </summary>
    public void ChecIsFreeForGameOver(Action? fail, Action? succ) => StartRoutine(CheckFreeDelayForBoomer(GameOverAfter, fail, succ));

    IEnumerator CheckFreeDelayForBoomer(float amout, Action? fail, Action? succ)
    {
        bool touches = false;
        try
        {
            yield return Wait.Seconds(amout);
            (float latest, float hopeless, int fewest) = (Clock.Now + Patience, 0, int.MaxValue);
            while (TouchCount is var count and > 0)
            {
                if (count < fewest) (fewest, hopeless) = (count, Clock.Now + Hope);
                touches = Clock.Now >= MathF.Min(latest, hopeless) || Body.Solver is not { Alive: true, Resting: false };
                if (touches) break;
                yield return Wait.Seconds(Every);
            }
        }
        finally
        {
            (touches ? fail : succ)?.Invoke();
        }
    }
}
