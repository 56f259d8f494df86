namespace DovrikEnter;

/// <summary>Passes on what the clips of an animated model say.</summary>
public class AnimCallBack : Component
{
    public event Action<string>? OnAnimCallBack;

    public void PlayerAnimCallBack(string str) => OnAnimCallBack?.Invoke(str);
}
