/*
 * Shortens the rope through its cursor, frame by frame, once Rope.FreeEffect calls ShortenRope;
 * Rope.SetFreeIE waits until the length is down to 0.05 before it has the rope removed.
 */
using System.Collections;

namespace SnarvelMiniGame;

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
            // At speed 4, a frame of 0.02 seconds takes in 0.08.
            float left = rope.RestLength - speed * Clock.Delta;
            cursor.Length = MathF.Max(0, left);
            if (left <= 0) yield break;
            yield return GameManager.FrameEnd;
        }
    }

    /// <summary>
    /// Relies on OnStart having run, which finds the rope and records its full length.
    /// </summary>
    public void ResetLength()
    {
        rope.ResetParticles();
        cursor.Length = originLength;
    }
}
