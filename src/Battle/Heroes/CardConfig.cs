namespace Ostra.Battle;

/// <summary>Where a card's points are, in its own units, and how it is fitted into a cell.</summary>
public class CardConfig : Component
{
    public enum Alignment { Auto, UpperFit, MiddleFit, LowerFit, FitLeft, FitCenter, FitRight, HeadFit, FitHead }

    /// <summary>The head: bubbles hang here.</summary>
    public Vector2 anchor;
    public Vector2 center, size = new(5.82f, 8.9f);
    /// <summary>Where effects begin that the hero sends, and where those end that hit it.</summary>
    public Vector2 shifaPoint, shoujiPoint;
    public Alignment aligment; // scripts spell it so

    protected override void OnCreated() => SceneObject.GetOrAdd<Card>();
}
