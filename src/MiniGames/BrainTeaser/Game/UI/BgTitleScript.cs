/*
 * Replaces the sprite of its Image once, at the start, if the current language is zh_cn; otherwise
 * the picture stays.
 */
namespace ryxTessolin.Scripts.UI;

/// <summary>Another picture behind a title in Chinese.</summary>
public class BgTitleScript : Component
{
    public Sprite? Sprite;
    [Runtime] public Image? _image;

    protected override void OnStart()
    {
        if (ResourceLoad.CurLang != LanguageType.zh_cn) return;
        _image = Get<Image>();
        if (_image is { Alive: true } image) image.Sprite = Sprite;
    }
}
