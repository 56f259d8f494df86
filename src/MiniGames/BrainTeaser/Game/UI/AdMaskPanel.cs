namespace ryxTessolin.Scripts.UI;

using ryxTessolin.RovoveRidor02.Scripts.UI;

/// <summary>Takes all touches while an advertisement runs.</summary>
public class AdMaskPanel : BasePanel
{
    public override void InitComponents() { }
}
