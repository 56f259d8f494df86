namespace TraxenEnter;

/// <summary>Shows a soldier's state to who looks at the object.</summary>
public class Test : Component
{
    public int soldierState;
}
