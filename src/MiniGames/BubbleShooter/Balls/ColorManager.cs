/*
 * Replaces the ball's whole ItemKind through SetItem, so item type, picture and decoration change
 * with the colour.
 */
namespace BrylloEnter;

/// <summary>Gives a ball another colour.</summary>
public static class ColorManager
{
    public static void SetColor(Ball ball, ItemColor color)
    {
        Log.Info($"Replace color {color}");
        ball.SetItem(creatorBall.Instance!.GetItemKindByColor(color));
    }
}
