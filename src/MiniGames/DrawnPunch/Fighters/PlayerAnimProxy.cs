namespace DovrikEnter;

/// <summary>An animated copy of the hero that plays his skills in his place.</summary>
public class PlayerAnimProxy : Component
{
    public List<TriggerSkill> skillList = [];
    public List<Transform> boxList = [];

    [Runtime] public Animator? animator;
    [Runtime] public Transform? rootRT, animTR;
    [Runtime] public AnimCallBack? animCallBack;
    [Runtime] public SkinnedMeshRenderer? mr;
    [Runtime] public Action? atkAction, completeAction;

    /// <summary>A skill struck something.</summary>
    public event Action<SceneObject>? TriggerStay;

    protected override void OnCreated()
    {
        if (Transform.Find("char") is not { Alive: true } figure)
        {
            Log.Error($"{SceneObject.Path} has no child 'char'");
            return;
        }
        (rootRT, animator) = (figure, figure.Get<Animator>());
        animCallBack = figure.SceneObject.GetOrAdd<AnimCallBack>();
        animCallBack.OnAnimCallBack += OnAnimCallBack;
        mr = Util.GetChildControl<SkinnedMeshRenderer>(SceneObject, "char/body01");
        SceneObject.Active = false;
    }

    protected override void OnEnabled()
    {
        foreach (TriggerSkill zone in skillList)
        {
            zone.TriggerStay += OnTriggerStay;
            zone.SceneObject.Active = false;
        }
    }

    protected override void OnDisabled()
    {
        foreach (TriggerSkill zone in skillList) zone.TriggerStay -= OnTriggerStay;
    }

    void OnTriggerStay(SceneObject struck) => TriggerStay?.Invoke(struck);

    public void SetData(float size, Material? skin, string trigger, Action? atk, Action? complete)
    {
        SceneObject.Active = true;
        if (mr is { Alive: true } body && skin is { Alive: true }) body.SharedMaterial = skin;
        (atkAction, completeAction) = (atk, complete);
        foreach (Transform glove in boxList) glove.LocalScale = new(size);
        Follow();
        Send.SendMsg(SendType.SkillStart);
        StartRoutine(Begin(trigger));
    }

    /// <summary>The animator begins with its first state when it is shown, and would forget a trigger that is set at once.</summary>
    IEnumerator Begin(string trigger)
    {
        yield return null;
        if (animator is { Alive: true } moves) moves.SetTrigger(trigger);
    }

    public void ClearData()
    {
        atkAction = completeAction = null;
        if (rootRT is { Alive: true } root) root.LocalAngles = default;
        SceneObject.Active = false;
    }

    protected override void OnUpdate() => Follow();

    void Follow()
    {
        if (animTR is { Alive: true } place) (Transform.Position, Transform.Rotation) = (place.SeenPosition, place.SeenRotation);
    }

    void OnAnimCallBack(string text)
    {
        if (text == "ATK") atkAction?.Invoke();
        if (text != "Complete") return;
        completeAction?.Invoke();
        Send.SendMsg(SendType.SkillComplete);
    }
}
