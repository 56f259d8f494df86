using Scripting.Replacement;
using static Zorvo.Desktop.EventFile;

namespace Zorvo.Desktop;

/// <summary>com.zorvo.support.ZorvoSDKWrapper</summary>
[PhoneClass, Replaceable(false)]
static class ZorvoSDKWrapper
{
    public static bool init(object activity) => true;

    /// <summary>Phones then write all that the SDK does into their log; here pages show it.</summary>
    public static void setLogcat(bool on) { }

    // ---- accounts ----

    public static void guestLogin(IZorvoSdkLoginCallback callback) => Accounts.LogIn(callback, Accounts.Kind.Guest);
    public static void extLogin(IZorvoSdkLoginCallback callback) => Accounts.LogIn(callback, Accounts.Kind.Channel);
    public static void thridLogin(IZorvoSdkLoginCallback callback) => Accounts.LogIn(callback, Accounts.Kind.Other);
    public static void logout() => Accounts.LogOut();
    public static void clearCache() => Accounts.Forget();
    public static bool visitor() => Accounts.Current is { Kind: Accounts.Kind.Guest };
    public static void userBind(int platform, IZorvoBindingCallback callback) => Accounts.Bind(platform, callback);
    public static void getLatestSession(SessionCallback callback) => Accounts.TellSession(callback);
    public static string getThirdUserInfo() => Accounts.Current is { Kind: Accounts.Kind.Other } user ? user.getOpenInfo() : "";
    public static void initSDKCallback(IZorvoSdkLoginCallback callback) => Accounts.SwitchListener = callback;
    public static void channelSwitchAccount() => Accounts.Switch();
    public static void isChannel(bool value) => Write(new { value });
    public static void setRegion(int regionCode) => Write(new { regionCode });
    public static void onPause() => Write(new { });
    public static void onResume() => Write(new { });

    // ---- payment ----

    public static void pay(int serverID, string? userId, string? payNum, string? orderItem, string? orderNO, string? orderSign,
        string? roleId, string? currencyType, string? extParams, IZorvoSdkPayCallback callback) =>
        Store.Sell(orderItem, orderNO, callback);

    public static void extPay(int serverID, string? userId, string? payNum, string? orderItem, string? orderNO, string? orderSign,
        string? roleId, string? currencyType, IZorvoSdkPayCallback callback, string? notifyUrl) =>
        Store.Sell(orderItem, orderNO, callback);

    public static void reportPayment(int serverID, string? userId, int payNum, string? orderItem, string? orderNO, string? orderSign) =>
        Write(new { serverID, userId, payNum, orderItem, orderNO });

    // ---- events ----

    public static void initAnalytics(string? appId, string? serverUrl) => Write(new { appId, serverUrl });
    public static void startEvent(string? action, string? msg) => Write(new { action, msg });

    public static void userEvent(int serverId, int roleId, string? roleName, int roleLevel, string? user, string? action, string? msg) =>
        Write(new { serverId, roleId, roleName, roleLevel, user, action, msg });

    public static void roleCreate(int serverId, int roleId, string? roleName, int level, string? user) =>
        Write(new { serverId, roleId, roleName, level, user });

    public static void roleLogin(int serverId, int roleId, string? roleName, int level, string? user) =>
        Write(new { serverId, roleId, roleName, level, user });

    public static void trackCreateRole(int serverId, string? serverName, int roleId, string? roleName, int level, int vipLevel, int num,
        int gameUserId, string? user) =>
        Write(new { serverId, serverName, roleId, roleName, level, vipLevel, num, gameUserId, user });

    public static void startTrack(int gameUserId, int roleId, string? roleName, int level, int vipLevel, int serverId) =>
        Write(new { gameUserId, roleId, roleName, level, vipLevel, serverId });

    public static void endTrack() => Write(new { });
    public static void endTrackWithoutEvent() => Write(new { });
    public static void trackUpdateTotalRevenue(int num) => Write(new { num });
    public static void trackUpdateName(string? newName) => Write(new { newName });
    public static void trackLevelUp(int level) => Write(new { level });
    public static void trackVipLevelUp(int vipLevel) => Write(new { vipLevel });

    public static void levelUp(int serverId, int roleId, string? roleName, int roleLevel, string? user) =>
        Write(new { serverId, roleId, roleName, roleLevel, user });

    public static void trackEvent(string? eventName, string? properties) =>
        Write(new { eventName, properties = new Properties(properties) });

    public static void setSuperProperties(string? properties) => Write(new { properties = new Properties(properties) });
    public static void userSetOnce(string? properties) => Write(new { properties = new Properties(properties) });
    public static void userSetOnce(string? name, string? value) => Write(new { name, value });
    public static void userSet(string? properties) => Write(new { properties = new Properties(properties) });
    public static void userSet(string? name, string? value) => Write(new { name, value });
    public static void userAdd(string? properties) => Write(new { properties = new Properties(properties) });
    public static void userAdd(string? name, long value) => Write(new { name, value });

    public static void thirdAdReport(string? adid, int status, string? adType, string? adPlatform, string? adPlace, int adTime,
        string? actionType, string? adsData) =>
        Write(new { adid, status, adType, adPlatform, adPlace, adTime, actionType, adsData });

    public static void thirdGameReport(string? reportType, int level, long time, long regTime, string? serverID, string? roleId,
        string? ext) =>
        Write(new { reportType, level, time, regTime, serverID, roleId, ext });

    public static void platformEventReport(string? eventName, string? extra) => Write(new { eventName, extra });

    // ---- help ----

    public static void supportInit(object activity, string? appKey, string? domain, string? appId, IZorvoSDKCallback ready,
        IZorvoSDKSupportOnMessageCountArrivedCallback unread) =>
        HelpDesk.Open(ready, unread);

    public static void supportShowConversation(int type) => HelpDesk.Talk(null);

    public static void supportShowConversation(int type, string? said, string? welcome, bool alwaysShowHumanSupportButton) =>
        HelpDesk.Talk(welcome);

    public static void supportInitializedCallback(string? userId) => HelpDesk.TellUnread();
    public static void supportUpdateUserInfo(string? userId) => Write(new { userId });

    public static void supportUserInfo(string? userId, int roleId, string? roleName, int vipLevel, int serverId, string? ip, string? device,
        string? totalRecharge, string? tag) =>
        Write(new { userId, roleId, roleName, vipLevel, serverId, ip, device, totalRecharge, tag });

    public static void supportCreateRole(string? userId, int roleId, string? roleName, int serverId, string? ip, string? device,
        string? createRoleTime, string? tag) =>
        Write(new { userId, roleId, roleName, serverId, ip, device, createRoleTime, tag });

    public static void supportLogin(string? userId, int roleId, string? roleName, int vipLevel, int serverId, string? ip, string? device,
        string? tag) =>
        Write(new { userId, roleId, roleName, vipLevel, serverId, ip, device, tag });

    public static void supportEnableDebug(bool isDebug) { }

    // ---- pages, and what tells this device from others ----

    public static void openUrl(string? url) => Dispatcher.Post(() => Device.OpenPage(url ?? ""));
    public static void openUrlAddLoading(string? url, bool closable, bool loadable) => openUrl(url);

    /// <summary>The same for as long as the player's folder lives.</summary>
    public static string uuid()
    {
        const string Key = "device_uuid";
        if (!Preferences.Has(Key)) Preferences.SetText(Key, Guid.NewGuid().ToString("N"));
        return Preferences.GetText(Key);
    }

    // A desktop has none of these numbers.
    public static string imeiMD5() => "";
    public static string installId() => "";
    public static string sourceId() => "";
}
