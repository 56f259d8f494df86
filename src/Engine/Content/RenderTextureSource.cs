namespace Engine;

/// <summary>The written form of a <see cref="RenderTexture"/>: a camera draws into it, materials show it.</summary>
public sealed class RenderTextureSource : AssetSource<RenderTexture>
{
    public int width = 512, height = 512;

    protected override RenderTexture Make() => new(width, height);
}
