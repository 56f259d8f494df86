namespace Ostra.Common;

/// <summary>Passes the texts of animation events on to listeners.</summary>
public class AnimEvent : Component
{
    public event Action<string>? animEvent;

    /// <summary>The method that animation clips call.</summary>
    public void SenAnimEvent(string msg) => animEvent?.Invoke(msg);
}
