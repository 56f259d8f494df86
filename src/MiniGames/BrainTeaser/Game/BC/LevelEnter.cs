using UI.WidgetExtend;

namespace ryxTessolin.Scripts.BC;

/// <summary>A row of the host's list: a level's number, and buttons for what can be done with it.</summary>
public class LevelEnter : Component
{
    public ScrollRectItem? itemList;

    /// <summary>Buttons that are there already are used first; more are copied from the pattern.</summary>
    public void Init(int levelId, Dictionary<string, Action> btnNames)
    {
        Transform buttons = (Transform)itemList!.Get("Btns")!;
        SceneObject pattern = (SceneObject)itemList.Get("Item")!;
        ((Text)itemList.Get("levelName")!).text = $"{levelId}";
        int i = 0;
        foreach ((string caption, Action call) in btnNames)
        {
            SceneObject made = buttons.ChildCount > i ? buttons.Child(i).SceneObject
                : EngineObject.Copy(pattern, pattern.Transform.Parent);
            i++;
            made.Transform.Child(0).SceneObject.Get<Text>()!.text = caption;
            Button button = made.Get<Button>()!;
            button.OnClick.Clear();
            button.OnClick.Add(call);
        }
    }
}
