namespace Olmeth;

/// <summary>The hook on its line: it swings, shoots out where it points, and winds in what it has met.</summary>
public class MachineCtrl : Component
{
    const float SwingAngle = 60, SwingStep = 0.9f; // degrees, and the seconds that it takes through them
    internal const float AtRest = -190, FullyOut = -1450;

    public static MachineCtrl? instance;

    /// <summary>The pivot.</summary>
    public Transform lineRoot = null!;
    /// <summary>Its y is how far the hook is out.</summary>
    public LayoutRect line = null!;
    public Image? hook_left, hook_right;
    /// <summary>What was caught hangs here.</summary>
    public Transform oreHookRoot = null!;
    /// <summary>Shows where the hook will go.</summary>
    public SceneObject? guideLine;
    public Image? leftHook, rightHook, centerHook;

    internal HookBehaviour? Hook => line.GetInChildren<HookBehaviour>();

    MachineStateBase? curState;
    Tween? swingSeq;

    public MachineStateBase? CurState { get => curState; set => curState = value; }
    public OreCtrl? GrabOre { get; set; }

    protected override void OnCreated()
    {
        instance = this;
        if (GI.Data.Level != 1) InitSequence(-1, null);
    }

    protected override void OnDestroyed()
    {
        swingSeq?.Kill();
        curState?.Drop();
    }

    /// <param name="state">A class of states; it is made with the machine, and the parameter if there is one.</param>
    public void SetState(Type state, object? parameter = null)
    {
        if (!state.IsSubclassOf(typeof(MachineStateBase))) throw new ArgumentException($"{state.Name} is no state of the machine");
        MachineStateBase? last = curState;
        last?.OnDestory();
        object[] given = parameter is null ? [this] : [this, parameter];
        curState = Maker.New<MachineStateBase>(state, given)!;
        curState.Init();
        last?.OnLeft();
    }

    /// <summary>Ends whatever it does, without money or a result. It waits for its next state.</summary>
    internal void Rest()
    {
        curState?.Drop();
        curState = null;
        line.AnchoredPosition = new(0, AtRest);
        if (guideLine != null) guideLine.Active = false;
    }

    // ---- swinging ----

    /// <summary>Swings from where the pivot is: to the left, to the right and back.</summary>
    /// <param name="times">-1 for ever.</param>
    public void InitSequence(int times, Action? done)
    {
        swingSeq?.Kill();
        float from = 4 - Angles.Difference(0, lineRoot.LocalAngles.Z) / SwingAngle;
        swingSeq = Tween.Number(from, from + 4, SwingStep * 4, Turn).Eased(Ease.Linear).Repeat(times).For(lineRoot);
        if (done is not null) swingSeq.OnDone(done);

        void Turn(float step) => lineRoot.LocalAngles = new(0, 0, SwingAngle * (MathF.Abs((step + 1) % 4 - 2) - 1));
    }

    public bool AnimIsPlaying() => swingSeq is { Playing: true };
    public void PauseSwingAnim() => swingSeq?.Pause();

    public void PlayForwardSwingAnim()
    {
        if (swingSeq is { Alive: true }) swingSeq.Resume();
        else InitSequence(-1, null);
    }

    // ---- looks ----

    /// <summary>The plain hook, or the golden one, which reaches further around it.</summary>
    public void ChangeHook(bool plain)
    {
        Show(leftHook, plain ? "jz_left" : "jz_gold_left");
        Show(rightHook, plain ? "jz_right" : "jz_gold_right");
        Show(centerHook, plain ? "handle2" : "handle");
        if (leftHook != null && leftHook.GetInParents<BoxCollider2D>() is { Alive: true } box) box.EdgeRadius = plain ? 30 : 50;

        static void Show(Image? image, string sprite)
        {
            if (image != null && GI.SpriteMgr.GetSprite(sprite) is { Alive: true } found) image.Sprite = found;
        }
    }
}
