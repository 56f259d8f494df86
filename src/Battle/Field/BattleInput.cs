namespace Ostra.Battle;

/// <summary>Taps on the battle, offered to the newest listener first until one of them takes it.</summary>
public class BattleInput : Component
{
    public delegate bool ClickHandler(Vector2 position);

    [Runtime] public List<ClickHandler> clickHandlers = [];
    public static bool s_EnableInput = true;
    public BattleComponentHub? hub;

    public void RegisterOnClickHandler(ClickHandler h) => clickHandlers.Add(h);
    public void DeregisterOnClickHandler(ClickHandler h) => clickHandlers.Remove(h);
}
