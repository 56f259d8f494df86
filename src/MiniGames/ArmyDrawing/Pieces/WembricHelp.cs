namespace Kestrin;

/// <summary>What the pieces of a level share when they lay themselves out.</summary>
public static class WembricHelp
{
    public static ZelmEntityType GetZelmEntityType(SceneObject? piece) => 
        piece is { Alive: true } && piece.Get<ZelmType>() is { Alive: true } type ? type.entityType : ZelmEntityType.None;

    public static void SetSpriteSizeAndCollider(SceneObject? piece, Vector2 size)
    {
        if (piece is not { Alive: true }) return;
        if (piece.Get<SpriteRenderer>() is { Alive: true } picture) picture.Size = size;
        float x = size.X / 2, y = size.Y / 2;
        if (piece.Get<ChainCollider2D>() is { Alive: true } edge)
            edge.Points = [new(-x, y), new(x, y), new(x, -y), new(-x, -y), new(-x, y)];
    }

    /// <summary>Calls back if the renderer shows the picture of that path; it loads none.</summary>
    public static void SetSprite(SpriteRenderer? renderer, string path, Action? callback)
    {
        if (renderer is { Alive: true, Sprite: { Alive: true } present } && path.Length > 0
            && present.Name == Path.GetFileNameWithoutExtension(path)) callback?.Invoke();
    }

    public static T GetOrAddComponent<T>(SceneObject piece) where T : Component => piece.GetOrAdd<T>();
}
