namespace ryxTessolin.Scripts.Level;

/// <summary>A <see cref="DragBehavior"/> by another name, which riddles use as well.</summary>
public class DragBehavior2 : DragBehavior;
