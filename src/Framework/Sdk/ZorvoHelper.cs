namespace Zorvo;

/// <summary>
/// The publisher's services answer on threads of their own. This brings their answers to the main thread; without a living one they
/// are dropped.
/// </summary>
public class ZorvoHelper : Component
{
    static ZorvoHelper? instance_;

    /// <summary>Does nothing while there is one.</summary>
    public static void CreateObject()
    {
        if (!instance_) instance_ = new SceneObject("ZorvoHelper").Add<ZorvoHelper>();
    }

    /// <summary>Callable from any thread. What one task gets wrong doesn't stop the next.</summary>
    public static void RunOnGameThread(Action? task)
    {
        if (task == null || !instance_) return;
        Dispatcher.Post(() =>
        {
            try
            {
                task();
            }
            catch (Exception e)
            {
                Log.Warning("Failed to invoke callback: " + e.Message);
            }
        });
    }

    protected override void OnCreated() => SceneObject.KeepAcrossScenes();

    protected override void OnDisabled()
    {
        if (instance_ == this) instance_ = null;
    }
}
