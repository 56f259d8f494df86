namespace Olmeth;

/// <summary>A message that goes by itself.</summary>
public class Alert : UIPanelBehaviour
{
    const float Seconds = 2, LeastWidth = 500, ScreenShare = 0.56f;

    public SceneObject? bg;
    public Text? info;

    protected override void OnStart() => StartOnceTimer(_ => Close(), Seconds);

    public override void Init(object? param)
    {
        base.Init(param);
        if (info == null || bg == null) return;
        info.text = param as string ?? "";
        float width = info.PreferredWidth;
        Morvane.Utility.UI.SetWidth(bg, width < LeastWidth ? LeastWidth : MathF.Min(width, Screen.Width * ScreenShare));
    }

    public override bool OnBackKey() => false; // it only tells something
}
