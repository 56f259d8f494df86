/*
 * Looks up the card's SpriteRenderer once, at creation, and keeps it in SRender.
 */
namespace ryxTessolin.Scripts.Level;

/// <summary>A card of a riddle.</summary>
public class CardBehavior : Component
{
    [Runtime] public SpriteRenderer? SRender;

    protected override void OnCreated() => SRender = Get<SpriteRenderer>();

    public void SubSortOrder() { }
}
