namespace Ostra.Script;

[Flags]
public enum UPDATE_FLAG
{
    UPDATE_FLAG_NON = 0,
    UPDATE_FLAG_UPDATE = 1,
    UPDATE_FLAG_FIXEDUPDATE = 2,
    UPDATE_FLAG_LATEDUPDATE = 4,
    UPDATE_FLAG_TYPE_MAX = 5,
}

public enum TRIGGER_TYPE
{
    TRIGGER_TYPE_NON = 0,
    TRIGGER_TYPE_UPDATE = 0,
    TRIGGER_TYPE_FIXEDUPDATE = 1,
    TRIGGER_TYPE_LATEDUPDATE = 2,
    TRIGGER_TYPE_TYPE_MAX = 3,
}

/// <summary>Calls the updatable objects of scripts in their phases. An object is on a phase's list only while it has work there.</summary>
public class ObjectManager
{
    readonly PhaseList[] m_triggerObjects = [new(0), new(1), new(2)];

    public static ObjectManager? Instance { get; private set; }

    public ObjectManager() => Instance = this;

    public void RegisterTrigger(TRIGGER_TYPE type, BaseObject obj) => m_triggerObjects[(int)type].Insert(obj);
    public void UnregisterTrigger(TRIGGER_TYPE type, BaseObject obj) => m_triggerObjects[(int)type].Remove(obj);

    public void Update(float deltaTime)
    {
        PhaseList list = m_triggerObjects[0];
        list.ApplyRemovals();
        for (int i = list.Head; i >= 0; i--) list[i].Update(deltaTime);
    }

    public void FixedUpdate(float fixedDeltaTime)
    {
        PhaseList list = m_triggerObjects[1];
        list.ApplyRemovals();
        for (int i = list.Head; i >= 0; i--) list[i].FixedUpdate(fixedDeltaTime);
    }

    public void LateUpdate()
    {
        PhaseList list = m_triggerObjects[2];
        list.ApplyRemovals();
        for (int i = list.Head; i >= 0; i--) list[i].LateUpdate();
    }

    /// <summary>Disposes every registered object and ends the manager.</summary>
    public void Destroy()
    {
        foreach (PhaseList list in m_triggerObjects)
        {
            list.ApplyRemovals();
            for (int i = list.Head; i >= 0; i--) list[i].Dispose();
            list.Clear();
        }
        if (Instance == this) Instance = null;
    }

    /// <summary>Kept for scripts that print it: nothing is counted here.</summary>
    public static int Count() => 0;

    /// <summary>The entries of all phases, with those that are about to leave.</summary>
    public static int RunCount() => Instance is { } manager ? manager.m_triggerObjects.Sum(list => list.Count) : 0;

    public void OnObjectCreate(BaseObject obj) { }
    public void OnObjectDestroy(BaseObject obj) { }
}
