namespace ryxTessolin.Plugins.Corvane.VemCore.Extension;

public static class AnimatorExtension
{
    /// <summary>A transition that is under way ends at once instead of mixing into the new one.</summary>
    /// <param name="transitionDuration">A part of the present state's length.</param>
    public static void ForceCrossFade(Animator animator, string stateName, float transitionDuration, int layer = 0,
        float normalizedTime = 0)
    {
        animator.Evaluate();
        if (animator.GetNextState(layer) is { Hash: not 0 } next)
        {
            animator.Play(next.Name, layer, next.NormalizedTime);
            animator.Evaluate();
        }
        animator.CrossFade(stateName, transitionDuration * animator.GetState(layer).Length, layer, normalizedTime);
    }
}
