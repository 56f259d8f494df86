/*
 * Tests two small helpers: one counts grey pixels of a camera's picture and tells a Lua function
 * the result, the other reads a colour from text. The counting test goes through Lua as a script
 * would.
 */
using Engine;
using Pirwen;
using Ostra.Script;
using Scripting;

namespace Framework.Tests;

public sealed class GameHelperTests
{
    [Fact]
    public void The_grey_of_a_picture_is_counted_and_its_pictures_are_given_back()
    {
        using TempFolder folder = new();
        ContentFolders before = ContentFolders.Current;
        ContentFolders.Current = ContentFolders.Below(folder.Path);
        try
        {
            // The picture 111.png is written into this folder.
            Directory.CreateDirectory(folder["persistent"]);
            using World world = new();
            world.Drawing.ScreenSize = new(20, 10);
            PirwenGetPixelsColor counter = SceneObject.CreateTemplate("camera").Add<PirwenGetPixelsColor>();
            counter.SceneObject.Add<Camera>();
            // The template is only a pattern: its copy, with counter and camera, is what runs.
            counter = EngineObject.Copy(counter)!;
            Lua lua = LuaEnvironment.LuaEnv!;
            lua.Set("counter", counter);
            lua.Run("counter:CheckPixels(true, {0, 1, 1, 0}, function(grey, all) told = {grey, all} end)", "test");
            world.Step(0.02);
            // The screen has 20 times 10 pixels, so 200 in all, none of them grey.
            Assert.Equal([0, 200], lua.Run("return told[1], told[2]", "test")); // without a device nothing is drawn
            Assert.Null(counter.rtCache);
            Assert.True(File.Exists(folder["persistent/111.png"]));
        }
        finally { ContentFolders.Current = before; }
    }

    [Fact]
    public void Colours_are_read_as_web_pages_write_them()
    {
        Assert.Equal(Color.Red, ryx.Quiblet.GameHelp.HtmlStringToColor("#FF0000"));
        Assert.Equal(Color.Red, ryx.Quiblet.GameHelp.HtmlStringToColor("red"));
        // A text that merely begins with a colour's name gives the clear colour.
        Assert.Equal(Color.Clear, ryx.Quiblet.GameHelp.HtmlStringToColor("reddish"));
    }
}
