/*
 * Uses one animation type for both opening and closing a window.
 */
namespace DovrikEnter;

public class WindowInfo : WindowSettings
{
    public OpenAnimType animType;

    public override OpenAnimType Opening => animType;
    public override OpenAnimType Closing => animType;
}
