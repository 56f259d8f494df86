/// <summary>A white point for whoever needs any picture at all.</summary>
public static class EmptySprite
{
    public static Sprite? instance;

    public static Sprite Get() => instance ? instance : instance = OnePixelWhiteSprite();

    public static Sprite OnePixelWhiteSprite()
    {
        Texture texture = new(1, 1);
        texture.SetPixel(0, 0, Color.White);
        return new(texture, new(0, 0, 1, 1), default);
    }
}
