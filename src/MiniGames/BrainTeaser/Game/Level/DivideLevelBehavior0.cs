namespace ryxTessolin.Scripts.Level;

using ryxTessolin.RovoveRidor02.Scripts.Utils;

/// <summary>
/// One straight cut through a thing, drawn anywhere on this object's collider, has to leave two equal parts. What is shown then is drawn a
/// little towards the middle, so that whoever nearly meets it has met it.
/// </summary>
public class DivideLevelBehavior0 : LevelBehavior, IColliderPress, IColliderHold, IColliderRelease
{
    const int Counts = 20;
    /// <summary>By how much the parts may differ.</summary>
    const int Fair = 7;

    /// <summary>The cut, as long as <see cref="LineControll.Length"/>.</summary>
    public SceneObject? line;
    /// <summary>Its box is what is measured.</summary>
    public SceneObject? mainItem;
    /// <summary>Shown until the first press.</summary>
    public SceneObject? hand, hint;
    /// <summary>Scissors at the cut's beginning.</summary>
    public SceneObject? cut;
    public Text? textLeft, textRight;
    /// <summary>Middle and size.</summary>
    [Runtime] public Vector4 rect;
    [Runtime] public Vector3 start, end;
    /// <summary>A cut is being judged.</summary>
    [Runtime] public bool onUpdateText;

    protected override void OnStart()
    {
        base.OnStart();
        if (mainItem is not { Alive: true } item || item.Get<BoxCollider2D>() is not { Alive: true } box) return;
        Bounds bounds = box.Bounds;
        rect = new(bounds.Center.X, bounds.Center.Y, bounds.Size.X, bounds.Size.Y);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        AllowPanel(true);
    }

    static void Show(SceneObject? thing, bool shown)
    {
        if (thing is { Alive: true }) thing.Active = shown;
    }

    void ShowTexts(bool shown)
    {
        if (textLeft is { Alive: true } one) one.SceneObject.Active = shown;
        if (textRight is { Alive: true } other) other.SceneObject.Active = shown;
    }

    void Stretch()
    {
        if (line is { Alive: true }) Utilities2D.VectorStretch(start, end, line.Transform, LineControll.Length);
    }

    public void OnColliderPress()
    {
        if (onUpdateText) return;
        Show(hint, false);
        Show(hand, false);
        start = end = LineControll.Pointer;
        Stretch();
        Show(line, true);
        if (cut is { Alive: true }) cut.Transform.Position = start;
        Show(cut, true);
        ShowTexts(false);
    }

    public void OnColliderHold()
    {
        if (onUpdateText) return;
        end = LineControll.Pointer;
        Stretch();
        RotateCut();
    }

    /// <summary>Turns the scissors along the cut.</summary>
    public void RotateCut()
    {
        if (cut is { Alive: true }) cut.Transform.WorldAngles = new(0, 0, Utilities2D.VectorRotate(end - start).Z + 180);
    }

    public void OnColliderRelease()
    {
        if (onUpdateText) return;
        Show(cut, false);
        float whole = rect.Z * rect.W;
        int area = whole > 0 ? (int)MathF.Floor(Utilities2D.DividedRectArea(out _, rect, start, end) / whole * 100) : 0;
        if (area == 0)
        {
            Show(line, false);
            return;
        }
        ShowTexts(true);
        onUpdateText = true;
        AllowPanel(false);
        StartRoutine(UpdateText(area));
    }

    /// <summary>Counts both parts up, and judges what is shown then.</summary>
    /// <param name="area">One part, in percent.</param>
    public IEnumerator UpdateText(int area)
    {
        float one = 0, other = 0;
        int left = 0, right = 0;
        for (int i = 0; i < Counts; i++)
        {
            one += area / (float)Counts;
            other += (100 - area) / (float)Counts;
            int near = (int)one, far = (int)other;
            left = near + (far - near) / 4;
            right = far - (far - left) / 4;
            Write(left, right);
            yield return Wait.Seconds(0.05f);
        }
        if (left + right <= 99) right++;
        left = 100 - right;
        Write(left, right);
        if (Math.Abs(left - right) < Fair)
        {
            Show(line, false);
            ShowChild(SceneObject, "MainItem", false);
            ShowChild(SceneObject, "DividedItem", true);
            Win();
            yield break;
        }
        Cross(mainItem is { Alive: true } item ? item : SceneObject, () =>
        {
            onUpdateText = false;
            ShowTexts(false);
            Show(line, false);
            AllowPanel(true);
        });
    }

    void Write(int left, int right)
    {
        if (textLeft is { Alive: true } one) one.text = $"{left}%";
        if (textRight is { Alive: true } other) other.text = $"{right}%";
    }
}
