namespace Kestrin;

public interface ISingleton;

/// <summary>The one object of a type, made when it is first asked for.</summary>
public abstract class Singleton<T> : ISingleton where T : new()
{
    static T? instance;
    public static T Instance => instance ??= new();
}
