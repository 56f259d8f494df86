/*
 * Gives tests one handle on three games whose classes share their names but live in separate
 * namespaces. Of binds the delegates to the chosen game's singletons, so a test can open, show,
 * hide and win without knowing which game it drives. Root builds the object tree that such a game
 * receives as its loaded asset, with markup that depends on the game held in the record.
 */
using ryx;
using Ulvane;
using D = DovrikEnter;
using T = TraxenEnter;
using V = VelkorEnter;

namespace MiniGames.Tests.Template;

/// <summary>One of the games that are made from the template, and what tests ask of each.</summary>
sealed record Copy(TemplateEntry Game, Func<int> Listeners, Func<string, bool> Open, Func<string, GameWindow?> Window, Action<string> Show,
    Action<string> Hide, Action Win)
{
    /// <summary>
    /// Any name but V and T gives the D game. The listener count is a lambda and is read anew at
    /// each call, while the window methods are bound to the manager that is there when Of runs.
    /// </summary>
    public static Copy Of(string name) => name switch
    {
        "V" => new(V.VelkorEnter.Instance, () => V.Send.Instance.Listeners, IsOpen(V.WindowMgr.Instance), V.WindowMgr.Instance.GetWindow,
            V.WindowMgr.Instance.OpenWindow, V.WindowMgr.Instance.CloseWindow, V.VelkorEnter.Instance.Finish),
        "T" => new(T.TraxenEnter.Instance, () => T.Send.Instance.Listeners, IsOpen(T.WindowMgr.Instance), T.WindowMgr.Instance.GetWindow,
            T.WindowMgr.Instance.OpenWindow, T.WindowMgr.Instance.CloseWindow, T.TraxenEnter.Instance.Finish),
        _ => new(D.DovrikEnter.Instance, () => D.Send.Instance.Listeners, IsOpen(D.WindowMgr.Instance), D.WindowMgr.Instance.GetWindow,
            D.WindowMgr.Instance.OpenWindow, D.WindowMgr.Instance.CloseWindow, D.DovrikEnter.Instance.Finish),
    };

    /// <summary>
    /// A window counts as open only if it exists, has hasOpen set and is active together with its
    /// parents; a missing one gives false.
    /// </summary>
    static Func<string, bool> IsOpen(IWindows windows) =>
        name => windows.GetWindow(name) is { hasOpen: true, SceneObject.ActiveInHierarchy: true };

    /// <summary>A root with the game's windows, all moving in one way.</summary>
    public SceneObject Root(string animation = "None")
    {
        // The games read their moves from different attributes: V gets animType and closeAnimType,
        // T gets openAnimType and closeAnimType, D gets animType alone.
        bool own = Game is not T.TraxenEnter, both = Game is not D.DovrikEnter;
        string moves = $"{(own ? "animType" : "openAnimType")}='{animation}'" + (both ? $" closeAnimType='{animation}'" : "");
        List<string> windows = ["LoadingWindow", "MainWindow", "BattleWindow"];
        if (Game is V.VelkorEnter) windows.Add("TopWindow");
        return Host.Make($"""
            <object name='Root'>
              <Launch/>
              <object name='Layers'><Canvas/><UIRootTwoD normalCanvas='#Layers' modalCanvas='#Layers' tipCanvas='#Layers' systemCanvas='#Layers'/></object>
              <object name='Pool' active='false'>
                <object name='UI'>
                  {string.Concat(windows.Select(name => $"<object name='Win_{name}' stretch='true'><WindowInfo mask='true' {moves}/><{name}/></object>"))}
                  <object name='Prefab'><object name='WindowMask'><Image/></object></object>
                </object>
                <object name='Prefab'><object name='WindowMask'><Image/></object><object name='Thing'/></object>
                <object name='Materials'><object name='skyBox'><MeshRenderer><materials><Material shader='Sky'/></materials></MeshRenderer></object></object>
              </object>
            </object>
            """, Game);
    }
}
