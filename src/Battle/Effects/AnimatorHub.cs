namespace Ostra.Battle;

/// <summary>The animators of an effect, halted and released together with its particles.</summary>
public class AnimatorHub : Component
{
    public Animator?[] animators = [];

    public void SetSpeed(float speed)
    {
        foreach (Animator? animator in animators)
            if (animator != null) animator.Speed = speed;
    }
}
