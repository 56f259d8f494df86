/// <summary>Leads a card from one colour to another, where it stays.</summary>
public class PlayableColorAsset : TimelineClip
{
    public PlayableColorBehaviour template = new();
    public ExposedReference card;

    public override TimelineNode? CreateNode(TimelineGraph graph, SceneObject owner)
    {
        // The reference is resolved through the graph. If it leads to no SceneObject, go is null,
        // no card is found, and OnPrepare does nothing.
        TimelineNode made = graph.Add(template);
        ((PlayableColorBehaviour)made.Behaviour).go = graph.Resolve(card) as SceneObject;
        return made;
    }
}

[Authored]
public class PlayableColorBehaviour : TimelineBehaviour
{
    public Color sourceColor = Color.White, destColor = new(1, 1, 1, 0);
    public Curve curve = Curve.Ease(0, 0, 1, 1);
    [Runtime] public SceneObject? go;
    [Runtime] public Card? card;

    public override void OnGraphStart(TimelineNode clip) => card = go != null ? go.Get<Card>() : null;

    public override void OnPrepare(TimelineNode clip, TimelineFrame frame)
    {
        if (card == null) return;
        // Clamped, so a curve that overshoots doesn't lead past destColor. With the default
        // colours, a part of 0.25 gives white with an alpha of 0.75. Nothing here puts sourceColor
        // back.
        float part = Math.Clamp(curve.Evaluate(clip.Part), 0, 1);
        card.SetSpriteColor(Color.Lerp(sourceColor, destColor, part), -1);
    }
}
