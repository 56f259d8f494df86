/// <summary>Lets an animation colour a figure that has no <see cref="Card"/>.</summary>
public class CardAnimationHelper : Component
{
    public Color color = Color.White;
    [Runtime] public Card? card;
    [Runtime] public SpriteMeshInstance[] sprites = [];

    protected override void OnCreated()
    {
        card = Get<Card>();
        if (card == null) sprites = GetAllInChildren<SpriteMeshInstance>();
    }

    protected override void OnUpdate()
    {
        foreach (SpriteMeshInstance sprite in sprites)
            if (sprite != null) sprite.Color = color;
    }
}
