namespace Olmeth;

/// <summary>The start of a game that stands alone.</summary>
public class MainCanvas : Component
{
    public Button? playBtn;
}
