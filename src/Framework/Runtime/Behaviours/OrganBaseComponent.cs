namespace Ostra.Script;

/// <summary>A word of data on an obstacle, with what it means.</summary>
[Authored]
public class OrganComponentData
{
    /// <summary>For whoever sets the fields.</summary>
    public const string tips = "componentType: what runners ask for; data: for the scripts";

    public string componentType = "Unknown";
    public string data = "";
}

/// <summary>Sits on an obstacle: its data for scripts, and its animation events.</summary>
public class OrganBaseComponent : Component
{
    /// <summary>The first one's type decides which runners report a touch.</summary>
    public List<OrganComponentData> componentSet = [];
    [Runtime] public Action<AnimationEvent>? NotifyLuaEventHandler;

    /// <summary>The method that animation clips call.</summary>
    public void NotifyLuaEvent(AnimationEvent animationEvent) => NotifyLuaEventHandler?.Invoke(animationEvent);
}
