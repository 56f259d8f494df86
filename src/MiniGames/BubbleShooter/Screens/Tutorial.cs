namespace BrylloEnter;

/// <summary>The last thing before play. When it is closed, the player has the word.</summary>
public sealed class PreTutorial : Component
{
    public void Stop()
    {
        if (!SceneObject.Active) return;
        SoundBase.Play(s => s.swish.Count > 1 ? s.swish[1] : null);
        mainscript.StopControl = false;
        GameEvent.Instance!.GameStatus = GameState.Tutorial;
        SceneObject.Active = false;
    }
}

/// <summary>Tells what is new in a level; a level with nothing new begins at once.</summary>
public sealed class Tutorial : Component
{
    /// <summary>The levels with something to tell, by the numbers of their pages.</summary>
    static readonly int[] levels = [1, 2, 3, 4, 5, 6, 7, 8, 11, 15, 17, 26, 41];

    public Spoken? label;
    public Image? picture;
    public List<string> labels = [], chinese = [];
    public List<Sprite> pictures = [];

    protected override void OnCreated()
    {
        int page = Array.IndexOf(levels, Preferences.GetInt("OpenLevel", 1));
        if (page < 0 || page >= labels.Count || page >= pictures.Count)
        {
            GameEvent.Instance!.GameStatus = GameState.Playing;
            SceneObject.Active = false;
            return;
        }
        label!.Say(labels[page], chinese[page]);
        picture!.Sprite = pictures[page];
    }
}

/// <summary>Shown before the end of a won level.</summary>
public sealed class PreWinBanner : Component
{
    public void Stop() => GameEvent.Instance!.GameStatus = GameState.WinMenu;
}
