/*
 * Passes the two animations set for a window on to the base settings.
 */
namespace VelkorEnter;

public class WindowInfo : WindowSettings
{
    public OpenAnimType animType, closeAnimType;

    public override OpenAnimType Opening => animType;
    public override OpenAnimType Closing => closeAnimType;
}
