namespace ryxTessolin.Plugins.Corvane.VemCore.Behaviour;

/// <summary>Tells the <see cref="AnimatorEffectByEvent"/> beside the animator that its state begins.</summary>
[Authored]
public class StateSMB : StateBehaviour
{
    public string stateName = "";

    public override void OnEnter(Animator animator, string state, int layer)
    {
        if (animator.Get<AnimatorEffectByEvent>() is var effects && effects) effects!.OnEffectEventCall(stateName);
    }
}
