/*
 * Supplies constant texts; GameManager.Init writes FrameworkVersion to the debug log.
 */
namespace ryxTessolin.Plugins.Corvane.VemCore.Manager;

public static class FrameworkConst
{
    public const string FrameworkVersion = "210826", UiVersion = "3.4.0", YES = "1", NO = "0", NULL = "null";
}
