namespace Engine.Tests;

/// <summary>A world with one canvas over a screen of 540 by 960, and a person who uses it.</summary>
sealed class Page : IDisposable
{
    public readonly World World = new();
    public readonly Canvas Canvas;

    public Page()
    {
        World.Drawing.ScreenSize = new(540, 960);
        Canvas = new SceneObject("Canvas", layout: true).Add<Canvas>();
        Canvas.SceneObject.Add<CanvasRayCaster>();
    }

    public void Dispose() => World.Dispose();

    /// <summary>An element at a place from the lower left corner of its parent.</summary>
    public T Put<T>(string name, Rect place, Transform? parent = null) where T : Component
    {
        SceneObject o = new(name, parent ?? Canvas.Transform, layout: true);
        (o.Layout!.AnchorMin, o.Layout.AnchorMax, o.Layout.Pivot) = (default, default, default);
        (o.Layout.AnchoredPosition, o.Layout.SizeDelta) = (place.Min, place.Size);
        return o.Add<T>();
    }

    public T PutControl<T>(string name, Rect place) where T : Control => Put<Image>(name, place).SceneObject.Add<T>();

    public void Frames(int count = 1) { for (int i = 0; i < count; i++) World.Step(0.02); }

    public void Click(float x, float y)
    {
        Input.Post(InputEvent.Press(new(x, y)));
        Frames();
        Input.Post(InputEvent.Release(new(x, y)));
        Frames();
    }

    /// <summary>Presses at the first place, moves through the others, a frame each, and lets go at the last one.</summary>
    public void Drag(params Vector2[] places)
    {
        Input.Post(InputEvent.Press(places[0]));
        foreach (Vector2 p in places)
        {
            Input.Post(InputEvent.Move(p));
            Frames();
        }
        Input.Post(InputEvent.Release(places[^1]));
        Frames();
    }

    public void Key(KeyCode key, params KeyCode[] held)
    {
        foreach (KeyCode k in held) Input.Post(InputEvent.KeyDown(k));
        Input.Post(InputEvent.KeyDown(key));
        Frames();
        Input.Post(InputEvent.KeyUp(key));
        foreach (KeyCode k in held) Input.Post(InputEvent.KeyUp(k));
        Frames();
    }
}
