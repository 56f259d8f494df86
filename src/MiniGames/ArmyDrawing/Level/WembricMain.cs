namespace Kestrin;

/// <summary>The root of a level: puts its layers in drawing order and lets the camera follow the leading soldier.</summary>
public class WembricMain : Component
{
    const float LeadToFollow = 0.5f; // how much further down another soldier has to be before the camera turns to him

    public Camera? camera;
    /// <summary>The layers, from the back to the front. New soldiers hang under <see cref="sodiersRoot"/>.</summary>
    public Transform? basicRoot, blockRoot, topBlockRoot, sodiersRoot, enemyRoot;
    /// <summary>Soldiers that are so far behind the camera along x vanish; below 1 none do.</summary>
    public int ClearSodierDistance = -1;
    public bool openAudio = true;

    [Runtime] public ZelmCameraFollow? cameraFollow;
    [Runtime] public GrassGameController? gameController;
    [Runtime] public List<ZelmPlayerDogface> playerDogfaces = [];

    GrassGameController Controller =>
        Get<GrassGameController>() is { Alive: true } own
            ? own
            : throw new InvalidOperationException(
                $"{SceneObject.Path}: a level needs a {nameof(GrassGameController)} beside its {nameof(WembricMain)}");

    protected override void OnCreated() => ZelmAudioManager.GetSingleton().SetAudioState(openAudio);
    protected override void OnStart() => Init();

    public void Init()
    {
        if (camera is { Alive: true }) cameraFollow = camera.SceneObject.GetOrAdd<ZelmCameraFollow>();
        gameController = Controller;
        SetCameraFllower();
        SortAllOrder();
    }

    protected override void OnUpdate()
    {
        SetCameraFllower();
        CheckClearSodier();
    }

    public void SetResultCallback(Action<bool> callback) => Controller.SetResultCallBack(callback);
    public void SetFirstSliderCallBack(Action callback) => Controller.SetFirstSliderCallBack(callback);

    public void SetCameraFllower()
    {
        if (cameraFollow is not { Alive: true } follow || gameController is not { Alive: true } game
            || game.GetFirstSodier() is not { Alive: true } leader) return;
        if (follow.target is { Alive: true } target && leader.Transform.LocalPosition.Y - target.Transform.LocalPosition.Y <= LeadToFollow)
            return;
        follow.SetTraget(leader.SceneObject);
    }

    public void CheckClearSodier()
    {
        if (ClearSodierDistance < 1 || cameraFollow is not { Alive: true } follow || gameController is not { Alive: true } game) return;
        float limit = follow.Transform.Position.X - ClearSodierDistance;
        foreach (GrassSodier soldier in game.GetAllSodier().ToArray())
        {
            if (soldier.Transform.Position.X > limit) continue;
            game.RecreaceSodier(soldier);
            DestroyNow(soldier.SceneObject);
        }
    }

    // ---- drawing order ----

    public void SortAllOrder()
    {
        SetTransOrder(basicRoot, 1);
        SetTransOrder(blockRoot, 500);
        SetTransOrder(topBlockRoot, 1700);
        SetTransOrder(sodiersRoot, 2000);
        SetTransOrder(enemyRoot, 2000);
        foreach (Transform? root in (ReadOnlySpan<Transform?>)[basicRoot, blockRoot, topBlockRoot, sodiersRoot, enemyRoot])
            SortOrderTrans(root);
    }

    public void SetTransOrder(Transform? root, int order)
    {
        if (root is { Alive: true }) RendererOf(root).SortingOrder = order;
    }

    /// <summary>Draws everything below a root one after the other, in the order of the tree.</summary>
    public void SortOrderTrans(Transform? root)
    {
        if (root is not { Alive: true }) return;
        int order = RendererOf(root).SortingOrder;
        foreach (Renderer renderer in root.SceneObject.GetAllInChildren<Renderer>()) renderer.SortingOrder = ++order;
    }

    static Renderer RendererOf(Transform root) =>
        root.SceneObject.Get<Renderer>() is { Alive: true } own ? own : root.SceneObject.Add<SpriteRenderer>();
}
