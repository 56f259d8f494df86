/*
 * Scrolls the thread's main texture along its first axis by a growing offset, from the moment
 * Rope.FreeEffect calls TurnNut.
 */
using System.Collections;

namespace SnarvelMiniGame;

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
        // Read back so that the scale survives, because SetTiling takes scale and offset together.
        Vector4 tiling = thread.GetVector("_MainTex_ST");
        thread.SetTiling("_MainTex", new(tiling.X, tiling.Y), new(curY, 0));
    }
}
