/*
 * Passes customer service, link and device requests to the SDK classes or the activity. Customer
 * service calls depend on isEnableSupport, and apart from SupportUnReadMsgListen their failures
 * are logged by Try. Links into the game arrive at OnUserActivity, which stores them before it
 * tells the one registered handler. The device queries answer at once and turn a missing text into
 * an empty one, or into "not support" for GetExtParams.
 */
namespace Zorvo;

// Help for players, links into and out of the game, and what tells one device from another.
public partial class ZorvoSDK_Android
{
    /// <summary>Without it the whole customer service does nothing.</summary>
    readonly bool isEnableSupport = true;
    /// <summary>
    /// Made at the first SupportInit and used again at later ones, which only exchange the callback
    /// inside. An SDK that still holds the object therefore reaches the newest callback.
    /// </summary>
    ZorvoSdkSupportInitCallBack? aihelpInitCallback;
    ZorvoSdkSupportUnReadMsgCallBack? aihelpUnReadMsgCallback;
    /// <summary>
    /// Null until RegisterOnUserActivity is called; links that come before that are stored without
    /// a notice.
    /// </summary>
    Action? onUserActivity;

    /// <param name="callback">The customer service is ready.</param>
    /// <param name="msgCallback">So many of its messages are unread.</param>
    public bool SupportInit(string _appKey, string _domain, string _appId, Action callback, Action<int> msgCallback) =>
        isEnableSupport && Try("Support Init: ", false, () =>
        {
            (aihelpInitCallback ??= new(this)).callback = callback;
            (aihelpUnReadMsgCallback ??= new(this)).callback = msgCallback;
            // Both callbacks are set before this call, so an answer that comes while it runs finds
            // them.
            Wrapper.Call("supportInit", CurrrentActivity, _appKey, _domain, _appId, aihelpInitCallback, aihelpUnReadMsgCallback);
            // Reached only if the call didn't throw. True means that the start was requested; that
            // the service is ready is told by the callback.
            return true;
        });

    public void SupportShowConversation(int type, string storyNodeUserSay, string welcomeHelp,
        bool alwaysShowHumanSupportButtonInBotPage) =>
        Support("ShowConversation", "supportShowConversation", type, storyNodeUserSay, welcomeHelp, alwaysShowHumanSupportButtonInBotPage);

    /// <summary>
    /// Same SDK method as SupportShowConversation, with the type as its only argument.
    /// </summary>
    public void SupportConversation(int type) => Support("supportShowConversation", "supportShowConversation", type);
    public void SupportUpdateUserInfo(string userId) => Support("supportUpdateUserInfo", "supportUpdateUserInfo", userId);

    public void SupportUserInfo(string gameUserId, int roleId, string roleName, int vipLevel, int serverId, string ip, string device,
        string totalRecharge, string tag) =>
        Support("supportUserInfo", "supportUserInfo", gameUserId, roleId, roleName, vipLevel, serverId, ip, device, totalRecharge, tag);

    public void SupportCreateRole(string gameUserId, int roleId, string roleName, int serverId, string ip, string device,
        string createRoleTime, string tag) =>
        Support("supportCreateRole", "supportCreateRole", gameUserId, roleId, roleName, serverId, ip, device, createRoleTime, tag);

    public void SupportLogin(string gameUserId, int roleId, string roleName, int vipLevel, int serverId, string ip, string device,
        string tag) =>
        Support("supportLogin", "supportLogin", gameUserId, roleId, roleName, vipLevel, serverId, ip, device, tag);

    public void SupportHelpEnableDebug(bool isDebug) => Support("supportEnableDebug", "supportEnableDebug", isDebug);

    public void SupportUnReadMsgListen(string userId)
    {
        // Called without Try, so a failure reaches the caller, unlike in the methods that use
        // Support.
        if (isEnableSupport) Wrapper.Call("supportInitializedCallback", userId);
    }

    /// <summary>
    /// The words only mark the log line: a failed SupportLogin logs "Support supportLogin: " and
    /// the message. With the service switched off, nothing is called or logged.
    /// </summary>
    void Support(string words, string method, params object?[] args)
    {
        if (isEnableSupport) Try($"Support {words}: ", () => Wrapper.Call(method, args));
    }

    // ---- links ----

    public void RegisterAndroidDeepLink() => CurrrentActivity.Call("RegisterDeepLink", new DeepLinkCallback());

    /// <summary>Hears that a link into the game was followed, which <see cref="DeepLink"/> then has. Replaces the one before.</summary>
    public void RegisterOnUserActivity(Action callback) => onUserActivity = callback;

    public void OnUserActivity(string msg)
    {
        // Added first, because the handler takes no argument and has to look the link up in
        // DeepLink.
        DeepLink.AddDeepLink(msg);
        onUserActivity?.Invoke();
    }

    /// <summary>How it ended is told to the log only.</summary>
    public void ShareSocial(string url)
    {
        Log.Warning($"ShareSocial: {url}");
        OpenApi.Call("socialShareUrL", url, new ZorvoSDKShareCallback());
    }

    public void OpenUrl(string url) => Wrapper.Call("openUrl", url);
    public void OpenUrlLoading(string url, bool closable, bool loadable) => Wrapper.Call("openUrlAddLoading", url, closable, loadable);
    public void RunOnUIThread(Action runnable) => CurrrentActivity.Call("runOnUiThread", runnable);

    // ---- this device ----

    public string GetUUID() => Wrapper.Call<string>("uuid") ?? "";
    public string GetImeiMD5() => Wrapper.Call<string>("imeiMD5") ?? "";
    public string GetInstallId() => Wrapper.Call<string>("installId") ?? "";
    public string GetSourceId() => Wrapper.Call<string>("sourceId") ?? "";
    /// <summary>
    /// Gives an empty text on an exception, too, whereas the four getters above replace only a null
    /// and let exceptions through.
    /// </summary>
    public string GetPackageName() => Try("GetPackageName error: ", "", () => CurrrentActivity.Call<string>("getPackageName"));
    /// <summary>
    /// Reads the field, not CurrrentActivity, so it doesn't create the activity: the answer is
    /// false until an SDK class has been opened or CurrrentActivity read.
    /// </summary>
    public bool CheckDevicePermission(string permissionStr) => activity?.Call<bool>("checkDevicePermission", permissionStr) ?? false;

    public void GetExtParams(Action<string> callback)
    {
        string? text = null;
        try
        {
            text = OpenApi.Call<string>("getSPUtils", "extKeys");
        }
        catch (Exception e)
        {
            Log.Warning($"ZorvoSDK_Android_overseas GetExtParams Exception : {e.Message}");
        }
        // Outside the try, so that an exception from the callback isn't taken for a failed query.
        // It runs once, before the method returns, also when the query failed.
        callback(string.IsNullOrEmpty(text) ? "not support" : text);
    }
}
