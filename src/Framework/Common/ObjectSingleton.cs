namespace Ostra.Base;

/// <summary>The one plain object of its type, made on first use. Main thread.</summary>
public class Singleton<T> where T : class, new()
{
    static T? _instance;

    public static T Instance => _instance ??= new T();
}
