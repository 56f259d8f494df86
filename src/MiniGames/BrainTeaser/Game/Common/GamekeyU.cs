namespace ryxTessolin.Scripts.Common;

/// <summary>The shops' editions of the game, told apart by the game's key.</summary>
public static class GamekeyU
{
    const string IOSKollo = "86-357-924-7";

    /// <summary>What the shops call playing without advertisements.</summary>
    public static string getSubsProductId() => Settings.Subscription;

    static bool Is(string key) => UrlManager.Instance.GetGameKey() == key;

    public static bool IsAndroidZephra() => Is("86-539-539-7");
    public static bool IsAndroidKollo() => Is("86-539-539-2");
    public static bool IsiOSKollo() => Is(IOSKollo);
    public static bool ShowSubscription() => Is(IOSKollo);
}
