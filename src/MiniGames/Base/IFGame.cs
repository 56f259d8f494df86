namespace ryx;

/// <summary>
/// How the host's scripts drive a mini-game, on the main thread. The game answers through its messager alone: "Finish" with an array
/// when a play has ended, "Close" without one when the host has closed it.
/// </summary>
public interface IFGame
{
    /// <param name="loader">Takes an asset's path, and whom to call with the asset: at once or in a later frame, with none if there isn't
    /// any.</param>
    void Open(int levelId, Action<string, Action<EngineObject?>> loader, Action<string, object[]?> messager);
    GAME_STATE State();
    void Reset();
    void Pause();
    void Resume();
    void Fail();
    void Close();
}

public enum GAME_STATE { NONE, LOADING, PLAYING, PAUSE, FINISH, SUSPEND }
