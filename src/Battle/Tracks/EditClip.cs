#if !GAME_TRACKS
namespace Ostra.Hotfix;
#endif

/// <summary>A clip's settings that are filed under a name.</summary>
public interface iEditClip
{
    string configId { get; set; }
}

/// <summary>Settings of a clip in a file of their own.</summary>
public class TimelineConfig<T> : DataAsset
{
    public T? config;
}

/// <summary>A clip that carries settings and plays nothing.</summary>
public abstract class EditClip<T, ConfigAsset> : TimelineClip where T : TimelineBehaviour, iEditClip, new()
    where ConfigAsset : TimelineConfig<T>
{
    protected virtual T? Template { get; set; }
    public string ConfigId { get => Template!.configId; set => Template!.configId = value; }
    protected virtual string GroupId() => "default";
    public override TimelineNode? CreateNode(TimelineGraph graph, SceneObject owner) => null;
}
