/*
 * Gives a desktop's answers to the SDK's open calls. The account and product lookups go straight
 * on to Accounts and Store, sharing becomes a question whose chosen button decides which callback
 * is called, and the settings are built from the update addresses in ZorvoSDK_Android.
 */
using Ostra.Base;
using Scripting.Replacement;

namespace Zorvo.Desktop;

/// <summary>com.zorvo.sdk.ZorvoSdkOpenApi</summary>
[PhoneClass, Replaceable(false)]
static class ZorvoSdkOpenApi
{
    public static object? currentUser() => Accounts.Current;
    public static void queryStoreProductInfoById(string? id, IQueryDetailCallback callback) => Store.Describe(id, callback);

    /// <summary>What a desktop can share everywhere: the link, to be pasted.</summary>
    public static void socialShareUrL(string? url, ShareCallback callback) => Question.Ask("Share|分享", url ?? "",
        ("Copy the link|复制链接", () =>
        {
            Device.Clipboard = url ?? "";
            SdkThreads.After(0.3, callback.onSuccess);
        }),
        (Question.Cancel, () => SdkThreads.After(0.2, callback.onCancel)),
        ("Let it fail|让它失败", () => SdkThreads.After(1, () => callback.onFailed("no network"))));

    /// <summary>What the publisher keeps for this player; a developer can choose the update servers so.</summary>
    public static string? getSPUtils(string? key)
    {
        // Index 0 below needs at least one address.
        if (key != "extKeys" || ZorvoSDK_Android.UpdateAddresses.Length == 0) return null;
        // Written to text first, because "Value" carries JSON inside JSON: a reader parses the
        // outer text, then this one.
        string update = Json.Write(new Dictionary<string, object?>
        {
            ["update_url"] = ZorvoSDK_Android.UpdateAddresses[0],
            ["update_urls"] = ZorvoSDK_Android.UpdateAddresses,
        }, JsonModule.Compact);
        return Json.Write(new Dictionary<string, object?>
        {
            ["extConfig"] = new[] { new Dictionary<string, object?> { ["Key"] = "update", ["Value"] = update } },
        }, JsonModule.Compact);
    }
}
