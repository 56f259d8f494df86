/// <summary>The links that led into the game, in the order in which they were followed.</summary>
public static class DeepLink
{
    public static List<string> deeplinkSet = [];

    public static void AddDeepLink(string link) => deeplinkSet.Add(link);

    /// <returns>The list itself.</returns>
    public static List<string> GetDeepLink() => deeplinkSet;
}
