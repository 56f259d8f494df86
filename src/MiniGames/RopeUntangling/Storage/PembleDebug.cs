namespace SnarvelMiniGame;

public static class PembleDebug
{
    public static bool isDebug => GameSettings.isDebug;
}
