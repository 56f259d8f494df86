/*
 * Wraps a list that keeps the order of adding and allows duplicates, with searches and loops over
 * it. The entity type is only a label beside the list: no entity is checked against it.
 */
namespace ryxTessolin.RovoveRidor02.Scripts.Components;

/// <summary>Things in their order, and questions about them.</summary>
public class EntityManager<T>
{
    Type? _entityType;
    readonly List<T> _entities = [];

    public EntityManager() { }

    public EntityManager(Type entityType, T entity)
    {
        _entityType = entityType;
        AddEntity(entity);
    }

    public Type? GetEntityType() => _entityType;

    /// <summary>Once; the first one stays.</summary>
    public void SetEntityType(Type type)
    {
        if (_entityType is null) _entityType = type;
        else Log.Error("the entityMananger has set type");
    }

    public void AddEntity(T entity) => _entities.Add(entity);
    public bool RemoveEntity(T entity) => _entities.Remove(entity);
    /// <summary>
    /// Later entities move down by one, so to remove several, go from the highest index to the
    /// lowest.
    /// </summary>
    public void RemoveEntity(int index) => _entities.RemoveAt(index);

    public T GetEntity(int index) => _entities[index];

    /// <summary>The first or the last one that fits.</summary>
    public T? GetEntity(Predicate<T> condition, bool firstOrLast) =>
        firstOrLast ? _entities.Find(condition) : _entities.FindLast(condition);

    public List<T> GetEntities(Predicate<T> condition) => _entities.FindAll(condition);

    public void Clear() => _entities.Clear();
    public int GetCount() => _entities.Count;
    public bool Contains(T entity) => _entities.Contains(entity);

    /// <summary>
    /// Walks the list itself, so an action that adds or removes entities makes it throw.
    /// </summary>
    public void Foreach(Action<T> action) => _entities.ForEach(action);

    /// <summary>Both ends belong to it. A stretch that isn't there is left alone.</summary>
    public void Foreach(int minIndex, int maxIndex, Action<T> action)
    {
        // Of three entities, 1 to 2 visits the last two, but 1 to 3 visits none: the stretch isn't
        // cut to fit.
        if (minIndex > maxIndex || maxIndex >= _entities.Count) return;
        for (int i = minIndex; i <= maxIndex; i++) action(_entities[i]);
    }

    public void Foreach(Action<T> action, Predicate<T>? condition)
    {
        // FindAll makes a new list, so here the action may add or remove entities. Without a
        // condition nothing is called.
        if (condition is not null) GetEntities(condition).ForEach(action);
    }

    /// <summary>
    /// Hands over the list itself, so what the function changes in it stays changed.
    /// </summary>
    public TResult Foreach<TResult>(Func<List<T>, TResult> getFunc) => getFunc(_entities);
}
