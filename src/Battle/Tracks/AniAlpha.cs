#if !GAME_TRACKS
namespace Ostra.Hotfix;
#endif

/// <summary>Lets an animation fade a hero's card.</summary>
public class AniAlpha : Component
{
    const int allLayers = -1;

    public float alpha = 1;
    public Card? card;

    protected override void OnUpdate()
    {
        if (card != null) card.SetSpriteAlpha(alpha, allLayers);
    }
}
