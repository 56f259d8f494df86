using GLEnum = Silk.NET.OpenGL.GLEnum;

namespace Engine.Tests;

/// <summary>A small world that is drawn without a display, one unit to a pixel, and whose picture can be read.</summary>
sealed class Stage : IDisposable
{
    readonly Window window;
    public readonly World World = new();
    public readonly Camera Camera;

    /// <summary>What was logged; a frame that logs an error fails unless the test takes it away.</summary>
    public readonly List<string> Messages = [];

    public Stage(int width = 64, int height = 64)
    {
        Log.Message += Note;
        window = new Window("", width, height, offscreen: true);
        World.Graphics = new Graphics(window.Gl, width, height);
        Camera = new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        Camera.Transform.Position = new(width / 2f, height / 2f, -10);
        (Camera.Orthographic, Camera.OrthographicSize, Camera.Background) = (true, height / 2f, Color.Black);
    }

    public Graphics Graphics => World.Graphics!;

    /// <summary>A square of one colour around a place.</summary>
    public SpriteRenderer Square(Color color, float x, float y, float size = 10, Texture? texture = null)
    {
        texture ??= Plain(4, 4, Color.White);
        SpriteRenderer r = new SceneObject($"{color}").Add<SpriteRenderer>();
        r.Sprite = new Sprite(texture, new(default, texture.Size), new(0.5f), texture.Width / size);
        r.Color = color;
        r.Transform.Position = new(x, y, 0);
        return r;
    }

    public static Texture Plain(int width, int height, Color color)
    {
        Texture t = new(width, height);
        t.Edit().Fill(color.ToBytes());
        return t;
    }

    void Note(LogMessage message) => Messages.Add(message.Text);

    /// <summary>Steps one frame and returns its picture.</summary>
    public Texture Draw()
    {
        World.Step(1 / 60.0);
        Texture picture = Graphics.Screen.Read();
        Assert.Equal(GLEnum.NoError, Graphics.Gl.GetError());
        Assert.Empty(Messages);
        return picture;
    }

    public static void Save(Texture picture, string file) => File.WriteAllBytes(file, picture.ToPng());

    public void Dispose()
    {
        Log.Message -= Note;
        World.Dispose();
        window.Dispose();
    }
}

static class Pixels
{
    public static void Is(this Texture picture, Color expected, int x, int y)
    {
        Color actual = picture.GetPixel(x, y);
        Vector4 difference = Vector4.Abs(actual.ToVector() - expected.ToVector());
        Assert.True(difference.X < 0.02f && difference.Y < 0.02f && difference.Z < 0.02f, $"at {x}, {y}: {actual} instead of {expected}");
    }
}
