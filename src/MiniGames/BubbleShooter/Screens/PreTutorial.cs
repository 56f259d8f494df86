namespace BrylloEnter;

/// <summary>The last thing before play. When it is closed, the player has the word.</summary>
public sealed class PreTutorial : Component
{
    public void Stop()
    {
        if (!SceneObject.Active) return;
        SoundBase.Play(s => s.swish.ElementAtOrDefault(1));
        mainscript.StopControl = false;
        GameEvent.Instance!.GameStatus = GameState.Tutorial;
        SceneObject.Active = false;
    }
}
