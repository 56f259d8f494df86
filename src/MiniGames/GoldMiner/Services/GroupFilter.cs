namespace Olmeth;

public interface IFilter<T> { bool Accept(T item); }
public interface ICollectionFilter<T> { T Get(T list); }

public interface IGroupFilter<T>
{
    void AddFilter(IFilter<T> filter);
    void AddColletionFilter(ICollectionFilter<List<T>> filter);
}

/// <summary>Lets through the items that all filters accept, and then what the filters of lists make of them.</summary>
public class GroupFilter<T> : IGroupFilter<T>
{
    readonly List<IFilter<T>> filter1 = [];
    readonly List<ICollectionFilter<List<T>>> filter2 = [];

    public void AddFilter(IFilter<T> filter) => filter1.Add(filter);
    public void AddColletionFilter(ICollectionFilter<List<T>> filter) => filter2.Add(filter);

    public List<T> Get(List<T> list)
    {
        List<T> rest = list.FindAll(item => filter1.TrueForAll(f => f.Accept(item)));
        foreach (ICollectionFilter<List<T>> filter in filter2)
        {
            if (rest.Count == 0) break;
            rest = filter.Get(rest);
        }
        return rest;
    }
}
