namespace ryxTessolin.Scripts.BC;

using ryxTessolin.Scripts.Common;

/// <summary>Starts the brain-teaser as a program of its own, and is its host: whoever leaves the game finds it open again.</summary>
public class GameMain : Component
{
    /// <summary>What is seen until the game has something to show.</summary>
    public SceneObject cover = null!;

    LocalLoader? content;

    protected override void OnCreated()
    {
        GameManager.Instance.Init(GameConst.GameName, GameConst.GameFrameRate, GameConst.designWidth, GameConst.designHeight, null, true);
        content = new();
        content.Open(content.Left);
        Play();
    }

    /// <summary>At the first riddle that isn't solved.</summary>
    void Play()
    {
        GameDataMgr.Instance.Init();
        TessolinEnter.Instance.Open(GameDataMgr.Instance.LevelIndex, content!.Load, Hear);
    }

    void Hear(string message, object[]? results)
    {
        if (message == "Finish") TessolinEnter.Instance.Close();
        else if (Alive) Play();
    }

    protected override void OnUpdate() => cover.Active = TessolinEnter.Instance.State() == ryx.GAME_STATE.LOADING;

    protected override void OnDestroyed()
    {
        TessolinEnter.Instance.Close();
        content?.Dispose();
    }
}
