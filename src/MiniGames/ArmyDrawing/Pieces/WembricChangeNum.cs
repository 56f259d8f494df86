/*
 * Runs a gate whose kind comes from the ZelmType on its own object. SetText reads that kind into
 * entityType and writes the label, and DoTrigger relies on it, so Refresh or SetText has to run
 * before the first hit. A hit shows colliderSprite for a moment, then RevertSprite puts back the
 * picture that OnStart remembered.
 */
namespace Kestrin;

/// <summary>A gate with a number: it multiplies the soldiers that come through, or takes that many of them and breaks.</summary>
public class WembricChangeNum : Component
{
    const float HitTime = 0.1f; // seconds

    public SpriteRenderer? bgSprite;
    /// <summary>Shown for a moment when the gate is hit.</summary>
    public Sprite? colliderSprite;
    public TextMesh? textMesh;
    public Vector2 pos, size;
    public string bgSpritePath = "";
    public int num;

    [Runtime] public Sprite? sprite;
    [Runtime] public ZelmEntityType entityType;

    protected override void OnStart()
    {
        if (textMesh is { Alive: true } && Get<Renderer>() is { Alive: true } own) textMesh.SortingLayer = own.SortingLayer;
        // Remembered before any hit can swap the picture, since RevertSprite puts this one back.
        sprite = bgSprite!.Sprite;
        Refresh();
    }

    public void Refresh()
    {
        WembricHelp.SetSpriteSizeAndCollider(bgSprite!.SceneObject, size);
        Transform.LocalPosition = new(pos, 0);
        SetText();
    }

    public void SetText()
    {
        entityType = WembricHelp.GetZelmEntityType(SceneObject);
        if (textMesh is { Alive: true }) textMesh.Text = entityType switch
        {
            ZelmEntityType.ChangeNumMUL => $"*{num}",
            ZelmEntityType.ChangeNumSUB => $"-{num}",
            _ => "",
        };
    }

    /// <summary>
    /// Without a callback the gate lays itself out again, but only if bgSprite already shows the
    /// picture of that path.
    /// </summary>
    public void SetBgSprite(Action? callback) => WembricHelp.SetSprite(bgSprite, bgSpritePath, callback ?? Refresh);

    /// <summary>A soldier came through.</summary>
    public void DoTrigger()
    {
        if (entityType == ZelmEntityType.ChangeNumSUB)
        {
            // Each soldier uses up one: from 3 the label goes to -2, then -1, and the third
            // soldier switches the gate off.
            num--;
            if (num <= 0)
            {
                SceneObject.Active = false;
                // A gate that is switched off needs no new label, flash or delayed call.
                return;
            }
            SetText();
        }
        bgSprite!.Sprite = colliderSprite;
        // Drops the call still waiting from an earlier hit, so the flash lasts the full HitTime
        // after the latest one.
        CancelCalls(nameof(RevertSprite));
        CallLater(nameof(RevertSprite), HitTime);
    }

    public void RevertSprite() => bgSprite!.Sprite = sprite;
}
