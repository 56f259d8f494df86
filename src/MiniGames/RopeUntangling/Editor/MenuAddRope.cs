/*
 * Adds a rope from the panel's fields while there is room, then closes the panel.
 */
namespace SnarvelMiniGame;

public sealed class MenuAddRope : MenuAdd<MenuAddRope>
{
    public InputField? _colorID, _explosionCountdown;
    public Toggle? _colorIDToggle, _explosionCountdownToggle, _locked;

    public void HandleSelectRope_Click()
    {
        if (RopeManager.instance!.ropes.Count < RopeManager.Most)
        {
            // Toggles that are off give colour 0 and countdown -1.
            int color = Read(_colorID, _colorIDToggle, 0), countdown = Read(_explosionCountdown, _explosionCountdownToggle, -1);
            RopeManager.instance.AddRope(color, new(false, null), countdown);
        }
        Close();
    }
}
