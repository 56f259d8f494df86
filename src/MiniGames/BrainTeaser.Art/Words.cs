namespace ryxTessolin.Art;

/// <summary>A text in the game's languages.</summary>
readonly record struct Words(string Chinese, string English, string Spanish, string Portuguese)
{
    /// <summary>The key of a text that the game itself knows.</summary>
    public string? Known { get; private init; }

    public static Words Of(string key) => new() { Known = key };
}
