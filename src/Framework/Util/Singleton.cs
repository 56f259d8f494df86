namespace Ostra.Base;

/// <summary>The one plain object of its type, made on first use. Main thread.</summary>
public class Singleton<T> where T : class, new()
{
    static T? _instance;

    public static T Instance => _instance ??= new T();
}

public static class Utility
{
    public static void Swap<T>(ref T t1, ref T t2) => (t1, t2) = (t2, t1);
}
