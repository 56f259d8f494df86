namespace Engine;

/// <summary>Base of all that makes up user interfaces: its object always has a <see cref="LayoutRect"/>.</summary>
public abstract class Element : Component, INeedsLayout
{
    public new LayoutRect Layout => (LayoutRect)Transform;
}
