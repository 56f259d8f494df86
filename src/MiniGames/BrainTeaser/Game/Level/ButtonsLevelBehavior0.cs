namespace ryxTessolin.Scripts.Level;

/// <summary>One of several buttons is the right one. Each calls <see cref="OnButtonClick"/> with its number.</summary>
public class ButtonsLevelBehavior0 : LevelBehavior
{
    public int MatchIndex;
    public List<Button> buttons = [];

    void Allow(bool use)
    {
        foreach (Button button in buttons)
            if (button) button.Interactable = use;
    }

    public void OnButtonClick(int id)
    {
        Allow(false);
        if (id == MatchIndex) Tick(buttons[id].SceneObject);
        else Cross(buttons[id].SceneObject, () => Allow(true));
    }
}
