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

    /// <summary>It stands where he is and looks his way, also when he lies or flies.</summary>
    void Follow()
    {
        if (animTR is not { Alive: true, Parent: { Alive: true } hips } place) return;
        Vector3 middle = hips.SeenPosition, feet = middle + new Vector3(0, place.LocalPosition.Y, 0);
        int floor = World.Current.Drawing.Layers.Mask("Water");
        if (World.Current.Physics3D.RayCast(middle, -Vector3.UnitY, out Hit3D hit, middle.Y - feet.Y, floor)) feet = hit.Point;
        Vector3 ahead = Vector3.Transform(Vector3.UnitZ, hips.SeenRotation), up = Vector3.Transform(Vector3.UnitY, hips.SeenRotation);
        ahead = (ahead - ahead.Y * up) with { Y = 0 }; // to where he fell, if he lies on his face, and from there, if on his back
        Transform.Position = feet;
        if (ahead.LengthSquared() > 1e-4f) Transform.Rotation = Angles.Looking(ahead, Vector3.UnitY);
    }

    void OnAnimCallBack(string text)
    {
        if (text == "ATK") atkAction?.Invoke();
        if (text != "Complete") return;
        completeAction?.Invoke();
        Send.SendMsg(SendType.SkillComplete);
    }
}
