using ryx.MiniGameBase;

namespace BrylloEnter;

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
