namespace Ostra.Battle;

/// <summary>How talking bubbles come and go. They live as long as the longer curve.</summary>
public class BattleTalkingBubbleStyle : DataAsset
{
    public Curve scale = new(), alpha = new();
}
