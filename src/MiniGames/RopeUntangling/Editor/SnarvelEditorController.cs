using System.Globalization;

namespace SnarvelMiniGame;

/// <summary>Begins with a level of its own, without a host.</summary>
public sealed class SnarvelEditorController : Component
{
    public int CurLevel;

    protected override void OnStart()
    {
        if (SnarvelGame.instance is { Alive: true } game) game.LoginInToGame(CurLevel);
    }
}
