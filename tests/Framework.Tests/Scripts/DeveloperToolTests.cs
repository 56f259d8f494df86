/*
 * Tests the helpers a developer uses while the game runs: logged steps, a switch for log lines,
 * tag lists and a camera turned by the mouse. They work on shared things such as the log, the
 * clipboard and the input, so a test sets these first and then reads them back. LogCapture
 * collects the log lines, and world.Step lets the camera move.
 */
using System.Numerics;
using Engine;
using Ostra.Base;

namespace Framework.Tests;

public sealed class DeveloperToolTests : IDisposable
{
    readonly World world = new();

    public void Dispose() => world.Dispose();

    [Fact]
    public void Logged_steps_tell_their_distance_and_are_saved_beside_the_logs()
    {
        using TempFolder folder = new();
        ContentFolders.Current = ContentFolders.Below(folder.Path);
        LogDebug.Instance.Destroy(); // the next one knows the folder
        using LogCapture log = new();
        LogHelp steps = new();
        steps.Log("first");
        steps.Log("second");
        steps.PrintAll();
        // The save has to be finished before the file is read. SaveText further down writes before
        // it returns and needs no such wait.
        SavedFile.Finish();
        // With no step before it, the first interval counts from the year 1: some 2000 years of
        // 31.6 million seconds, a number of eleven digits that begins with 6.
        Assert.Matches(@"^LogHelp:first==now:\d\d:\d\d lastItvl:6\d{10}\S* since_start:0$", log.Own[0].Text); // since the year 1
        Assert.Matches(@"^LogHelp:second==now:\d\d:\d\d lastItvl:[\d.E-]+ since_start:[\d.E-]+$", log.Own[1].Text);
        string saved = Assert.Single(Directory.GetFiles(LogDebug.Instance.GetLogFileRootPath() + "LogHelp", "*_Fightlog.txt"));
        // The newest step stands first in the file.
        Assert.Equal($"{log.Own[1].Text}\n{log.Own[0].Text}", File.ReadAllText(saved));

        LogHelp.SaveText(saved, "at once");
        Assert.Equal("at once", File.ReadAllText(saved));
        Assert.ThrowsAny<Exception>(() => LogHelp.SaveText(folder.Path, "a folder is in the way"));
    }

    [Fact]
    public void Lines_can_be_switched_off_together()
    {
        using LogCapture log = new();
        // The flag is static and stays off until it is set again.
        LogUtility.SetOpenFlag(false);
        LogUtility.LogError("silent");
        LogUtility.SetOpenFlag(true);
        LogUtility.LogError("loud");
        Assert.Equal([(LogLevel.Error, "loud")], log.Own);
    }

    [Fact]
    public void Tag_lists_pass_through_the_clipboard_and_as_json()
    {
        ResTagItem item = new() { tag = "hero" };
        Device.Clipboard = "a  b";
        item.ImportClipBoard();
        // The text is split at every single space, so two in a row leave an empty tag between
        // them. The export ends each tag with a line break and keeps the empty one.
        Assert.Equal(["a", "", "b"], item.list);
        item.ExportClipBoard();
        Assert.Equal("a\n\nb\n", Device.Clipboard);
        Assert.Equal(item.list, ResTag.ToObj<ResTagItem>(ResTag.ToJson(item))!.list);

        ResTag tags = DataAsset.Create<ResTag>();
        tags.tags.Add(item);
        Assert.Equal(["hero"], tags.GetTags());
        tags.parsefile = new TextAsset("list"u8.ToArray()) { Name = "names" };
        // Now tags holds the item and the item holds tags: writing the JSON has to come to an end
        // despite the circle.
        item.adds.Add(tags);
        Assert.Contains("\"parsefile\":\"names\"", ResTag.ToJson(tags));
    }

    [Fact]
    public void The_camera_follows_and_the_mouse_turns_it()
    {
        Transform ball = new SceneObject("Ball").Transform;
        ball.Position = new Vector3(5, 0, 0);
        Camera eye = new SceneObject("Camera").Add<Camera>();
        CameraController controller = eye.SceneObject.Add<CameraController>();
        (controller.ZOVRoot, controller.cam, controller.smoothness) = (ball, eye, 1);
        world.Step(0.02);
        Assert.True(Input.MouseLocked);

        Input.Post(InputEvent.Move(new Vector2(180, 0))); // 18 on the axis, which is a quarter turn
        world.Step(0.02);
        world.Step(0.02);
        Vector3 away = eye.Transform.Position - ball.Position;
        Assert.Equal(10, away.Length(), 3);
        // At 10 degrees and a distance of 10 the camera is 1.74 above the ball, which leaves 9.85
        // to the side, hence the bound of -9 below.
        Assert.Equal(MathF.Sin(10 * MathF.PI / 180) * 10, away.Y, 3); // as low as it goes
        Assert.True(away.X < -9 && Math.Abs(away.Z) < 0.01f, $"{away}");
        // The camera looks straight at the ball.
        Assert.True(Vector3.Distance(Vector3.Normalize(-away), eye.Transform.Forward) < 0.001f);

        EngineObject.DestroyNow(controller);
        // The mouse is given back when the controller is destroyed.
        Assert.False(Input.MouseLocked);
    }
}
