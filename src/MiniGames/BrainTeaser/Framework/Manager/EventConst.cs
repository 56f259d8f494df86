/*
 * Holds event numbers as constants; listeners for APPLICATION_PAUSE must take a bool.
 */
namespace ryxTessolin.Plugins.Corvane.VemCore.Manager;

/// <summary>What <see cref="EventManager"/> tells.</summary>
public static class EventConst
{
    public const int UI_UPDATEVIEW_UPDATE_PROGRESS = 100, APPLICATION_PAUSE = 101;
}
