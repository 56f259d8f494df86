/*
 * Checks how EmbbedUI fills the marked fields of a window from a tree of scene objects. Window
 * supplies one field per case: a path taken from the field's name, a path given in the attribute,
 * a marked field without a match, and an unmarked one.
 */
using Engine;
using Ostra.Base;

namespace Framework.Tests;

public class EmbbedUITests
{
    sealed class Window
    {
        [EmbbedUI] public Transform? Top_Title_txt = null;
        [EmbbedUI("Top/Close_btn")] SceneObject? close = null;
            [EmbbedUI] public SceneObject? missing = null;
        public SceneObject? unmarked = null;
        public SceneObject? Close => close;
    }

    [Fact]
    public void Marked_fields_are_filled_by_path()
    {
        using World world = new();
        SceneObject canvas = new("Canvas");
        // Panel stands between the canvas and Top, so a path that begins at Top has to be found
        // below the canvas's direct children.
        SceneObject top = new("Top", new SceneObject("Panel", canvas.Transform).Transform);
        SceneObject title = new("Title", top.Transform) { Active = false };
        SceneObject close = new("Close_btn", top.Transform);

        using LogCapture log = new();
        Window window = new();
        EmbbedUI.MakeEmbbedUI(window, canvas);
        Assert.True(window.Top_Title_txt == title.Transform);
        Assert.True(window.Close == close);
        Assert.True(window.missing == null && window.unmarked == null);
        Assert.Equal((LogLevel.Warning, "object not found,from:Canvas typeName:SceneObject, goName:missing,fielinfo:missing"),
            Assert.Single(log.Own));

        Assert.Equal("Canvas/Panel/Top/Title", UtilityTool.CopyPathTo(title.Transform, null));
        Assert.Equal("Top/Title", UtilityTool.CopyPathTo(title.Transform, top.Transform));
    }

    /// <summary>
    /// The last underscore and what follows are dropped, other underscores become slashes:
    /// Top_Title_txt loses _txt and gives Top/Title.
    /// </summary>
    [Theory]
    [InlineData("btnOk", "btnOk")]
    [InlineData("a_b", "a")]
    [InlineData("Top_Title_txt", "Top/Title")]
    public void Field_names_stand_for_paths(string name, string path) => Assert.Equal(path, EmbbedUI.EscapePath(name));
}
