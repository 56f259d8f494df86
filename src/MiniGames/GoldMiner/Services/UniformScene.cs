namespace Olmeth;

/// <summary>What all scenes of the game have: canvases for panels, and a controller of timed steps. Its end empties the pools.</summary>
public class UniformScene : BaseScene
{
    public override void Init()
    {
        base.Init();
        UIManager.Instance.InitCanvas();
        ClownController.Instance = new();
    }

    protected override void OnDestroy()
    {
        EngineObjectPoolManager.Instance.DestroyAllPool();
        ClownController.Instance = null;
        base.OnDestroy();
    }
}

public class SampleScene : UniformScene;
