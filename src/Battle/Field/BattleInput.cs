namespace Ostra.Battle;

/// <summary>Taps on the battle, offered to the newest listener first until one of them takes it.</summary>
public class BattleInput : Component
{
    /// <param name="position">On the screen.</param>
    /// <returns>Whether nobody else shall get the tap.</returns>
    public delegate bool ClickHandler(Vector2 position);

    [Runtime] public List<ClickHandler> clickHandlers = [];
    public static bool s_EnableInput = true;
    public BattleComponentHub? hub;

    public void RegisterOnClickHandler(ClickHandler h) => clickHandlers.Add(h);
    public void DeregisterOnClickHandler(ClickHandler h) => clickHandlers.Remove(h);

    public void ExcuteOnClick(Vector2 pos) // scripts spell it so
    {
        // A handler may take itself, and others, off the list.
        for (int i = clickHandlers.Count - 1; i >= 0; i = Math.Min(i, clickHandlers.Count) - 1)
        {
            bool taken = false;
            BattleEvent.Tell(clickHandlers[i], offer => taken = offer(pos));
            if (taken) return;
        }
    }

    protected override void OnUpdate() { if (s_EnableInput) UpdateTouch(); }

    /// <summary>A tap is the lifting of the only finger.</summary>
    public void UpdateTouch()
    {
        if (Input.Touches.Count == 1 && Input.Touches[0] is { Phase: TouchPhase.Ended } touch) ExcuteOnClick(touch.Position);
    }
}
