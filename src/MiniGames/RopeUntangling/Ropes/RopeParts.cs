using System.Collections;

namespace SnarvelMiniGame;

/// <summary>The plug at a rope's lower end.</summary>
public sealed class RopePlugger : Component, IClickable
{
    [Authored] Rope? _rodHost;

    public Rope rodHost => _rodHost!;

    public void OnClicked()
    {
        if (SnarvelGame.instance is { Alive: true } game) game.OnRodPluggerClicked(this);
    }
}

/// <summary>On the rope itself: pulls it in when it has come free.</summary>
public sealed class RopeLengthController : Component
{
    /// <summary>Length taken in each second.</summary>
    public float speed = 4;

    RopeCursor cursor = null!;
    RopeBody rope = null!;
    float originLength;

    protected override void OnStart()
    {
        cursor = Get<RopeCursor>()!;
        rope = Get<RopeBody>()!;
        originLength = rope.RestLength;
    }

    public void ShortenRope()
    {
        Log.Info("ShortenRope");
        SnarvelEnter.PlaySound("chainfinish");
        StartRoutine(Shorten());
    }

    IEnumerator Shorten()
    {
        while (rope != null)
        {
            float left = rope.RestLength - speed * Clock.Delta;
            cursor.Length = MathF.Max(0, left);
            if (left <= 0) yield break;
            yield return GameManager.FrameEnd;
        }
    }

    public void ResetLength()
    {
        rope.ResetParticles();
        cursor.Length = originLength;
    }
}

/// <summary>The thread at the plug, which turns while its rope is pulled in.</summary>
public sealed class NutController : Component
{
    public bool turn;
    public float moveSpeed = 2;

    MeshRenderer? conveyorMeshRenderer;
    float curY;

    protected override void OnStart() => conveyorMeshRenderer = Get<MeshRenderer>();

    public void TurnNut() => turn = true;

    protected override void OnUpdate()
    {
        if (!turn || conveyorMeshRenderer == null || conveyorMeshRenderer.Material is not { Alive: true } thread) return;
        curY += Clock.FixedStep * moveSpeed;
        Vector4 tiling = thread.GetVector("_MainTex_ST");
        thread.SetTiling("_MainTex", new(tiling.X, tiling.Y), new(curY, 0));
    }
}

/// <summary>Marks a rope in content.</summary>
public sealed class RopeLocker : Component;
