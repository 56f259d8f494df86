/*
 * Puts words over a role, as floating text or as a bubble with an optional sound. Both look the
 * role up at play time and show nothing if he, his node, the hub or a living manager is missing.
 */
namespace Ostra.Battle;

/// <summary>A word or a number rises from a hero.</summary>
public class EpisodeFloatText : Episode
{
    public uint caster;
    public string? style, text, colors;
    public float delay;
    public Vector2 offset;

    public override void Play(bool main)
    {
        if (player!.GetRole(caster, true) is not { } role || role.node == null || player.hub == null) return;
        if (player.hub.textManager is { Alive: true } texts)
            texts.FloatText(style, text, role.node.Transform, delay, false, offset.X, offset.Y, role, colors);
    }
}

public class EpisodeTalkingBubble : Episode
{
    public uint caster;
    public string? text;
    /// <summary>What the scripts are told to play; 0 for silence.</summary>
    public int soundID;

    public override void Play(bool main)
    {
        if (player!.GetRole(caster, true) is not { } role || role.node == null || player.hub == null) return;
        if (player.hub.bubbleManager is not { Alive: true } bubbles) return;
        bubbles.Show(role.node, text);
        // Comes after the early returns, so without a bubble the scripts hear no sound either.
        if (soundID != 0) BattleEvent.Tell(BattleEvent.OnBubbleShow, tell => tell(soundID));
    }
}
