namespace ryxTessolin.Plugins.Corvane.VemCore.Pool;

/// <summary>One of a kind, made when it is first asked for.</summary>
public class SingletonBase<T> where T : class, new()
{
    static T? s_instance;

    public static T Instance => s_instance ??= new();

    /// <summary>The next question makes a new one.</summary>
    public static void ClearInstance() => s_instance = null;
}
