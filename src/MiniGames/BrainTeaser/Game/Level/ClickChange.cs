namespace ryxTessolin.Scripts.Level;

using ryxTessolin.RovoveRidor02.Scripts.Manager;
using ryxTessolin.Scripts.Common;

/// <summary>
/// Shows its next picture at each press. Behind the last one it goes or, if <see cref="offset"/> says so, stays and takes no more.
/// </summary>
public class ClickChange : Component, IColliderPress
{
    public Texture[]? TextureArray;
    public int TextureIndex, offset;

    void ShowPicture()
    {
        if (Get<SpriteRenderer>() is not { Alive: true } shown || TextureArray is null || TextureIndex >= TextureArray.Length) return;
        Texture picture = TextureArray[TextureIndex];
        shown.Sprite = new(picture, shown.Sprite is { Alive: true } now ? now.Area : new(default, picture.Size), new(0.5f));
    }

    protected override void OnEnabled() => ShowPicture();

    public void OnColliderPress()
    {
        if (!Enabled || TextureArray is not { Length: >= 2 } pictures || TextureIndex > pictures.Length) return;
        TextureIndex++;
        if (TextureIndex < pictures.Length - offset)
        {
            ShowPicture();
            return;
        }
        if (offset < 1) SceneObject.Active = false;
        else
        {
            ShowPicture();
            Enabled = false;
        }
        EventManager.Instance.TriggerEvent(EventDefine.EAT_MAINITEM_END);
    }
}
