namespace Olmeth;

/// <summary>Small functions of the game itself.</summary>
public static class Utils
{
    /// <summary>An index by its share of the weights; -1 if all of them are 0.</summary>
    public static int RandomIndex(int[] weights)
    {
        int sum = weights.Sum();
        return sum > 0 ? Morvane.Utility.AtWeight(weights, RandomSource.Shared.Range(0, sum)) : -1;
    }

    /// <summary>Shuffles the list itself.</summary>
    public static List<T> GetDisorderList<T>(List<T> list)
    {
        Random.Shared.Shuffle(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(list));
        return list;
    }

    /// <summary>The components of that type on the direct children.</summary>
    public static List<T> FindChildrenComponent<T>(Transform root) where T : class
    {
        List<T> found = [];
        foreach (Transform child in root.Children)
            if (child.Get<T>() is { } component) found.Add(component);
        return found;
    }

    /// <summary>The direct children that have such a component.</summary>
    public static List<Transform> FindChildrenComponent<T>(Transform root, bool includeInactive) where T : class
    {
        List<Transform> found = [];
        foreach (Transform child in root.Children)
            if ((includeInactive || child.SceneObject.Active) && child.Get<T>() is not null) found.Add(child);
        return found;
    }

    /// <summary>Where the main camera sees the object, in pixels from the middle of the screen.</summary>
    public static Vector3 WorldToScreenPos(SceneObject o)
    {
        if (Camera.Main is not { Alive: true } camera) throw new MorvaneFrameworkException("there is no main camera");
        return camera.WorldToScreen(o.Transform.Position) - new Vector3(Screen.Width / 2, Screen.Height / 2, 0);
    }
}
