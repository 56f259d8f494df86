/*
 * Builds a debug panel by hand, drives it from a Lua script and checks that row events reach the
 * registered Lua functions. The panel is shown at local position zero and hidden at orginPos; a
 * list update is ignored while it is hidden, so the script calls Show before the second
 * UpdateList.
 */
using Engine;
using Engine.Tests;
using Ostra.Script;
using Ostra.UI;
using Scripting;
using UI.WidgetExtend;

namespace Framework.Tests.Ui;

public sealed class DebugActionTests
{
    [Fact]
    public void A_panel_runs_what_scripts_gave_it()
    {
        using Page page = new();
        DebugAction panel = page.Put<DebugAction>("panel", new(0, 0, 500, 900));
        panel.Transform.LocalPosition = panel.orginPos;
        Transform under = panel.Transform;
        // Each object becomes the parent of the next, which nests the list as
        // Bg/root/List/Viewport/Content below the panel.
        foreach (string name in (string[])["Bg", "root", "List", "Viewport"]) under = new SceneObject(name, under, layout: true).Transform;
        ScrollRectTable list = page.Put<ScrollRectTable>("Content", new(0, 0, 400, 400), under);
        list.columns = 1;
        ScrollRectItem row = page.Put<ScrollRectItem>("row", new(0, 0, 400, 50), list.Transform);
        (row.names, row.monos) = (["desc"], [row.SceneObject.Add<Text>()]);
        page.Put<Image>("closeBtn", new(0, 800, 50, 50), panel.Transform).SceneObject.Add<Button>();
        page.Frames();

        Lua lua = LuaEnvironment.LuaEnv!;
        lua.Set("panel", panel);
        lua.Run("""
            told = ''
            records = {{name = 'jump'}, {name = 'sing'}}
            for _, r in ipairs(records) do panel:Register(r.name, function() told = told .. r.name .. ' ' end) end
            panel:UpdateList(records)
            """, "test");
        Assert.Equal(0, list.recordCount); // it isn't shown
        lua.Run("panel:Show() panel:UpdateList(records)", "test");
        page.Frames(5);
        // Copied to an array first, so a handler that changes the list can't break the loop. Rows
        // without InvokeFunc are skipped.
        foreach (ScrollRectItem item in list.repositionTileList.Where(i => i.InvokeFunc != null).ToArray()) item.Deliver("onBtnEvent");
        // With sing unregistered, the second round adds jump alone.
        lua.Run("panel:Unregister('sing')", "test");
        foreach (ScrollRectItem item in list.repositionTileList.Where(i => i.InvokeFunc != null).ToArray()) item.Deliver("onBtnEvent");
        Assert.Equal("jump sing jump ", lua.Run("return told", "test")[0]);
        Assert.Equal(default, panel.Transform.LocalPosition);
        panel.m_closeBtn!.OnClick.Invoke();
        Assert.Equal(panel.orginPos, panel.Transform.LocalPosition);
    }
}
