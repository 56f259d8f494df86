using Ostra.Base;
using ryx;

namespace ryxTessolin.Scripts.BC;

using ryxTessolin.Scripts.Common;

/// <summary>Plays the host of the game, to try its levels: opens the one that is chosen, and notes what the game says.</summary>
public class LevelManager : Component
{
    const int Lines = 10;

    /// <summary>How many are offered; 0 offers all that the program came with.</summary>
    public int levelNum = 40;
    /// <summary>The pattern of a level's button, with its number on the second child; more stand beside it.</summary>
    public SceneObject? levelItem;
    public Transform? levelRoot;
    /// <summary>Shows what was said last.</summary>
    public Text? said;

    [Runtime] public IFGame? miniGameCtr;
    /// <summary>What else is hidden while the game is played.</summary>
    [Runtime] public List<SceneObject> list = [];

    readonly Queue<string> heard = [];
    LocalLoader? content;

    protected override void OnStart() => Init();

    public void Init()
    {
        if (levelItem is not { Alive: true } pattern) return;
        int count = levelNum;
        if (count == 0)
            while (File.Exists(PathUtil.AppContentPath + LevelMgr.TemplateOf(count + 1))) count++;
        for (int i = 0; i < count; i++)
        {
            int level = i + 1;
            SceneObject item = levelRoot is { Alive: true } row && i < row.ChildCount ? row.Child(i).SceneObject
                : Copy(pattern, pattern.Transform.Parent);
            item.Transform.Child(1).SceneObject.Get<Text>()!.text = $"{level}";
            Button button = item.Get<Button>()!;
            button.OnClick.Clear();
            button.OnClick.Add(() => Open(level));
        }
        if (miniGameCtr is not null) return;
        if (SceneObject.Find("/WayBack/back") is { Alive: true } back) list.Add(back); // it lies where the game has its own
        miniGameCtr = TessolinEnter.Instance;
        TessolinEnter.Instance.SetList(list);
    }

    void Open(int level)
    {
        SceneObject.Active = false;
        TessolinEnter.Instance.HideThing();
        miniGameCtr?.Open(level, Load, OnMessage);
    }

    public void Load(string path, Action<EngineObject?> done)
    {
        if (content is null)
        {
            GameManager.GameName = GameConst.GameName; // its folder is called like this
            ResourceLoad.InitResourceLoad();
            content = new();
            content.Open(content.Left);
        }
        content.Load(path, done);
    }

    public void OnMessage(string? name, object[]? arguments)
    {
        Print("OnMessage", name);
        Print(arguments);
        Show($"{name} {string.Join(' ', arguments ?? [])}");
        if (name == "Close" && Alive)
        {
            SceneObject.Active = true;
            TessolinEnter.Instance.ResetThing();
        }
        if (name != "Finish") return;
        if (arguments is not { Length: >= 2 })
        {
            Log.Error("Finish ?????????");
            return;
        }
        Print("Finish", arguments[0], arguments[1]);
        Tween.After(3, DelayCallClose).For(this);
    }

    void Show(string line)
    {
        heard.Enqueue(line);
        if (heard.Count > Lines) heard.Dequeue();
        if (said is { Alive: true } text) text.text = string.Join('\n', heard);
    }

    public void DelayCallClose() => miniGameCtr?.Close();

    public static void Print(params object?[]? arguments) => ObjEx.Print(null, arguments);

    protected override void OnDestroyed()
    {
        if (content is null) return;
        miniGameCtr?.Close();
        content.Dispose();
    }
}
