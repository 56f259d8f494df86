namespace Ostra.UI;

/// <summary>Holds a listener that scripts call themselves.</summary>
public class InputHandler : Component
{
    public delegate void OnHandler();

    [Runtime] public OnHandler? onHandler;
}
