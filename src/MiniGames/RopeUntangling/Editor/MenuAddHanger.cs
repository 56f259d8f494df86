/*
 * Puts up a hanger with the ID and height from the fields, then closes the panel.
 */
namespace SnarvelMiniGame;

public sealed class MenuAddHanger : MenuAdd<MenuAddHanger>
{
    public InputField? _ID, _Hight;
    public Toggle? _IDToggle, _HightToggle;
    /// <summary>Where the bar is still seen, with ropes below it.</summary>
    public float lowest = float.NegativeInfinity, highest = float.PositiveInfinity;

    public void HandleSelectHanger_Click()
    {
        int id = Read(_ID, _IDToggle, 0);
        // The infinite defaults set no limit. Once both are set, lowest must not exceed highest,
        // or Clamp throws.
        float height = _HightToggle is { Alive: true, IsOn: true } ? Math.Clamp(_Hight.ReadFloat(), lowest, highest) : 0;
        HangerManager.instance!.InstantiateNewHanger(id, new(0, height, 0));
        Close();
    }
}
