using Morvane;
using Olmeth;
using SceneObject = Engine.SceneObject;

namespace MiniGames.Tests.GoldMiner;

public class PanelTests
{
    static SceneObject Make(string markup) => 
        ContentBuilder.Markup.Make<SceneObject>(markup, new ContentBuilder.TypeCatalog([typeof(GI).Assembly]));

    static void Answer(Func<string, SceneObject?> find) => OlmethyEnter.Instance.resourceLoader = (path, done) => done(find(path));

    static Canvas Screen(Stage stage)
    {
        new SceneObject("UICanvas").Add<Canvas>();
        GI.UIMgr.InitCanvas();
        return GI.UIMgr.MainCanvas!;
    }

    [Fact]
    public void A_panel_ends_with_its_longest_effect_and_tells_its_result_once()
    {
        using Stage stage = new();
        Screen(stage);
        Answer(_ => Make("""
            <object stretch="true"><UIPanelBehaviour/><UIShowHideWithFade durationOut="0.3"/><UIShowHideWithScale durationOut="0.5"/></object>
            """));
        List<object?> closed = [];
        IUIPanelBehaviour older = GI.UIMgr.Create("panel", null, PanelMaskMode.ClickDisappear, closed.Add)!;
        IUIPanelBehaviour newer = GI.UIMgr.Create("panel")!;
        Assert.Same(newer, GI.UIMgr.GetPanel());
        Assert.Equal([older, newer], GI.UIMgr.GetAllPanelList());
        older.Result = "OK";
        Routine wait = older.WaitClose();
        stage.Step(8);
        older.Close();
        older.Close();
        Assert.Equal([newer], GI.UIMgr.GetAllPanelList());
        stage.Step(4);
        Assert.Empty(closed);
        stage.Step(3);
        Assert.Equal(["OK"], closed);
        Assert.False(wait.Running);
        Assert.Equal(1, GI.UIMgr.MainCanvasTransform!.ChildCount); // no mask is left
    }

    [Fact]
    public void Late_panels_find_their_opener_and_none_outlives_its_canvas()
    {
        using Stage stage = new();
        Canvas canvas = Screen(stage);
        List<Action<EngineObject?>> waiting = [];
        OlmethyEnter.Instance.resourceLoader = (_, done) => waiting.Add(done);
        IUIPanelBehaviour? opened = null;
        Assert.Null(GI.UIMgr.Create("panel", null, PanelMaskMode.None, canvas, null, _ => opened = GI.UIMgr.GetPanel()));
        waiting[0](Make("<object stretch=\"true\"/>"));
        Assert.NotNull(opened);
        GI.UIMgr.Create("panel");
        EngineObject.DestroyNow(canvas.SceneObject);
        waiting[1](Make("<object stretch=\"true\"/>"));
        Assert.Empty(GI.UIMgr.GetAllPanelList());
    }
}
