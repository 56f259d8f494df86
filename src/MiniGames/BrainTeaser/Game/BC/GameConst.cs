/*
 * Gives the game's start its name, frame rate and design size.
 */
namespace ryxTessolin.Scripts.BC;

public static class GameConst
{
    public static string GameName = "Mirelo2";
    public const int GameFrameRate = 60, designWidth = 1080, designHeight = 1920;
}
