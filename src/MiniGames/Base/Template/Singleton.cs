namespace Ulvane;

public interface ISingleton;

/// <summary>The one object of a type, made when it is first asked for. It outlives every opening of its game.</summary>
public abstract class Singleton<T> : ISingleton where T : new()
{
    static T? _instance;
    public static T Instance => _instance ??= new();
}
