/*
 * Holds a window's opening and closing animations and hands them to WindowSettings.
 */
namespace TraxenEnter;

public class WindowInfo : WindowSettings
{
    public OpenAnimType openAnimType, closeAnimType;

    public override OpenAnimType Opening => openAnimType;
    public override OpenAnimType Closing => closeAnimType;
}
