namespace Ostra.Script;

/// <summary>A named row of meshes.</summary>
[Authored]
public struct ActionInfo
{
    public string name;
    public List<EngineObject> frameList;
}

/// <summary>Where a group of runners stands that show the same frames together.</summary>
public class ActionFrameInfo
{
    /// <summary>The engine's frame in which the group last moved on.</summary>
    public int frameCount;
    public int frameIndex;
    public float spaceTime;
}

/// <param name="otherCollision">Of contacts.</param>
/// <param name="otherCollider">Of triggers.</param>
public delegate void MemberEventHandler(string eventName, SceneObject member, SceneObject target, OrganBaseComponent? targetOrgan,
    Contact? otherCollision, Collider? otherCollider);

/// <summary>
/// Sits on a runner: shows its meshes one after the other, in step with its group if it likes, and tells scripts which obstacles it
/// touches.
/// </summary>
public class ActionInfoList : Component, IContactBegin, IContactEnd, ITriggerBegin
{
    static readonly Dictionary<int, ActionFrameInfo> staticActionInfoSet = [];

    /// <summary>For scripts to choose from.</summary>
    public ActionInfo[] actionList = [];
    [Runtime] public MemberEventHandler? OnMemberEvent;
    public bool isPlayInComponent;
    [Runtime] public List<EngineObject>? playingFrames;
    [Runtime] public MeshRenderer? filter;
    /// <summary>Seconds; more than 0.</summary>
    public float perFrameTime;
    [Runtime] public float spaceTime;
    [Runtime] public int frameIndex;
    public int groupId = -1;
    public bool enableGroupAction;
    public bool isTriggerCollide = true;
    /// <summary>Only obstacles with an <see cref="OrganBaseComponent"/> count.</summary>
    public bool isTriggerCollideByHasOrganBase;
    public List<string>? excludeTriggerOrganTypes = [];

    // ---- frames ----

    public static void AddGroupId(int groupId) => staticActionInfoSet.TryAdd(groupId, new());

    /// <summary>Forgets all groups; their members go on by themselves.</summary>
    public static void ClearGroup() => staticActionInfoSet.Clear();

    protected override void OnUpdate()
    {
        if (!isPlayInComponent || playingFrames == null) return;
        if (!filter) filter = Get<MeshRenderer>();
        if (!enableGroupAction || !staticActionInfoSet.TryGetValue(groupId, out ActionFrameInfo? group))
        {
            if (UpdateFrameIndex(ref spaceTime, ref frameIndex, perFrameTime) != frameIndex) ShowFrame();
            return;
        }
        if (group.frameCount != Clock.Frame) // the first member of each frame moves the group on
        {
            group.frameCount = Clock.Frame;
            UpdateFrameIndex(ref group.spaceTime, ref group.frameIndex, perFrameTime);
        }
        if (frameIndex != group.frameIndex)
        {
            frameIndex = group.frameIndex;
            ShowFrame();
        }
    }

    /// <summary>Moves on by the frame's time; behind the last one comes the first. Time left over is lost.</summary>
    /// <returns>The index before.</returns>
    public int UpdateFrameIndex(ref float spaceTime, ref int currentFrameIndex, float perFrameTime)
    {
        int before = currentFrameIndex;
        spaceTime += Clock.Delta;
        int steps = (int)(spaceTime / perFrameTime);
        if (steps < 1) return before;
        spaceTime = 0;
        if (currentFrameIndex < playingFrames!.Count)
            currentFrameIndex = steps < playingFrames.Count - currentFrameIndex ? currentFrameIndex + steps : 0;
        return before;
    }

    void ShowFrame()
    {
        if (filter) filter.SharedMesh = frameIndex < playingFrames!.Count ? playingFrames[frameIndex] as Mesh : null;
    }

    // ---- touches ----

    public void RegisterMemberEventHandler(MemberEventHandler handler) => OnMemberEvent += handler;
    public void UnRegisterMemberEventHandler(MemberEventHandler handler) => OnMemberEvent -= handler;

    public void OnContactBegin(Contact contact)
    {
        if (Reports(contact.Other, out SceneObject target, out OrganBaseComponent? organ))
            OnMemberCollisionEnter(SceneObject, target, organ, contact, null);
    }

    public void OnContactEnd(Contact contact)
    {
        if (Reports(contact.Other, out SceneObject target, out OrganBaseComponent? organ))
            OnMemberCollisionExit(SceneObject, target, organ, contact, null);
    }

    public void OnTriggerBegin(Collider other)
    {
        if (Reports(other, out SceneObject target, out OrganBaseComponent? organ))
            OnMemberTriggerEnter(SceneObject, target, organ, null, other);
    }

    bool Reports(Collider other, out SceneObject target, out OrganBaseComponent? organ)
    {
        target = other.SceneObject;
        organ = null;
        if (!isTriggerCollide || OnMemberEvent == null) return false;
        organ = target.GetInParents<OrganBaseComponent>(includeInactive: true); // at the end of a contact it may be hidden
        return (organ || !isTriggerCollideByHasOrganBase) && IsNeedTrigerComponent(organ);
    }

    public void OnMemberCollisionEnter(SceneObject runner, SceneObject target, OrganBaseComponent? targetOrgan, Contact? otherCollision,
        Collider? otherCollider) =>
        OnMemberEvent?.Invoke("OnCollisionEnter", runner, target, targetOrgan, otherCollision, otherCollider);

    public void OnMemberCollisionExit(SceneObject runner, SceneObject target, OrganBaseComponent? targetOrgan, Contact? otherCollision,
        Collider? otherCollider) =>
        OnMemberEvent?.Invoke("OnCollisionExit", runner, target, targetOrgan, otherCollision, otherCollider);

    public void OnMemberTriggerEnter(SceneObject runner, SceneObject target, OrganBaseComponent? targetOrgan, Contact? otherCollision,
        Collider? otherCollider) =>
        OnMemberEvent?.Invoke("OnTriggerEnter", runner, target, targetOrgan, otherCollision, otherCollider);

    /// <summary>Whether touches with such an obstacle are reported; one without data always is.</summary>
    public bool IsNeedTrigerComponent(OrganBaseComponent? component) =>
        !component || component.componentSet is not [{ } first, ..] || IsNeedTrigerCollide(first.componentType);

    public bool IsNeedTrigerCollide(string componentType) => excludeTriggerOrganTypes?.Contains(componentType) != true;
}
