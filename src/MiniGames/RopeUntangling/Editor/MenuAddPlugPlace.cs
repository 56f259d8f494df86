/*
 * Adds a plug place of the chosen colour, or 0 with the toggle off, unless the limit is reached,
 * and closes the panel either way.
 */
namespace SnarvelMiniGame;

public sealed class MenuAddPlugPlace : MenuAdd<MenuAddPlugPlace>
{
    public InputField? _colorID;
    public Toggle? _colorIDToggle;

    public void HandleSelectPlugPlace_Click()
    {
        if (PlugPlacesManager.instance!.plugPlaces.Count < PlugPlacesManager.Most)
            PlugPlacesManager.instance.AddPlugPlace(Read(_colorID, _colorIDToggle, 0));
        else Log.Info("已达到上线 无法添加");
        Close();
    }
}
