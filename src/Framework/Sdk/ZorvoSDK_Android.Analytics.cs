/*
 * Sends the game's counting events to the publisher's SDK by method name, along paths that differ
 * in what a failure does. Player events go through Tell or straight to Wrapper, and an exception
 * there reaches the caller. Partner and channel reports run inside Try, which logs the exception
 * and goes on. The advertisers' events go through PluginLogInstCallStatic to the EventsLogger
 * class, and a failure there comes back here as a TrackEvent call, by way of Report. The SDK's
 * method names are string literals, so renaming a C# method doesn't change what is called.
 */
namespace Zorvo;

// What players do, for those who count it: one way, nothing is answered. Properties are JSON objects, which are passed on as they are.
public partial class ZorvoSDK_Android
{
    const string NoMessage = "msg is null"; // in the log only

    public void InitAnalytics(string analyticsAppId, string serverUrl) =>
        Tell($"initAnalytics: {analyticsAppId} {serverUrl}", "initAnalytics", analyticsAppId, serverUrl);
    public void StartEvent(string action, string? msg) => Tell($"startEvent: {action} {msg ?? NoMessage}", "startEvent", action, msg);
    public void UserEvent(int serverId, int roleId, string roleName, int roleLevel, string user, string action, string? msg) =>
        Tell($"userEvent: {serverId} {roleId} {roleName} {roleLevel} {user} {action} {msg ?? NoMessage}",
            "userEvent", serverId, roleId, roleName, roleLevel, user, action, msg);
    /// <summary>
    /// Calls Wrapper without a log line, as RoleLogin and TrackEvent do; an exception reaches the
    /// caller just as it does from Tell.
    /// </summary>
    public void RoleCreate(int serverId, int roleId, string roleName, int level, string user) =>
        Wrapper.Call("roleCreate", serverId, roleId, roleName, level, user);
    public void RoleLogin(int serverId, int roleId, string roleName, int level, string user) =>
        Wrapper.Call("roleLogin", serverId, roleId, roleName, level, user);
    /// <summary>
    /// Six of these nine values are ints, and Tell takes them as plain objects, so the compiler
    /// won't notice two that have changed places. Keep the order of the call.
    /// </summary>
    public void TrackCreateRole(int serverId, string serverName, int roleId, string roleName, int level, int vipLevel, int num,
        int gameUserId, string user) =>
        Tell($"trackCreateRole: {serverId} {serverName} {roleId} {roleName} {level} {vipLevel} {num} {gameUserId} {user}",
            "trackCreateRole", serverId, serverName, roleId, roleName, level, vipLevel, num, gameUserId, user);
    /// <summary>
    /// The log line and the call order their values differently: gameUserId comes last in the log
    /// but first in the call. Don't copy one order to the other.
    /// </summary>
    public void StartTrack(int gameUserId, int roleId, string roleName, int level, int vipLevel, int serverID) =>
        Tell($"startTrack: {roleId} {roleName} {level} {vipLevel} {serverID} {gameUserId}",
            "startTrack", gameUserId, roleId, roleName, level, vipLevel, serverID);
    /// <summary>
    /// The first string is for the log and the second is the SDK's method. With nothing after them,
    /// Tell passes on an empty argument array.
    /// </summary>
    public void EndTrack() => Tell("endTrack", "endTrack");
    public void EndTrackWithoutEvent() => Tell("endTrackWithoutEvent", "endTrackWithoutEvent");
    public void TrackUpdateTotalRevenue(int num) => Tell($"trackUpdateTotalRevenue: {num}", "trackUpdateTotalRevenue", num);
    public void TrackUpdateName(string newName) => Tell($"trackUpdateName: {newName}", "trackUpdateName", newName);
    public void TrackLevelUp(int level) => Tell($"trackLevelUp: {level}", "trackLevelUp", level);
    public void LevelUp(int serverId, int roleId, string roleName, int roleLevel, string user) =>
        Tell($"LevelUp: {serverId}  {roleId}  {roleName}  {roleLevel}  {user}", "levelUp", serverId, roleId, roleName, roleLevel, user);
    public void TrackVipLevelUp(int vipLevel) => Tell($"trackVipLevelUp: {vipLevel}", "trackVipLevelUp", vipLevel);
    /// <summary>
    /// Report sends its errors through here, from inside a catch of its own, so this must stay a
    /// plain call that may throw. If it went through TryCall instead, a failing SDK would make
    /// TryCall and Report call each other without end.
    /// </summary>
    public void TrackEvent(string eventName, string properties) => Wrapper.Call("trackEvent", eventName, properties);
    public void UserSetOnce(string properties) => Tell($"UserSetOnce: {properties}", "userSetOnce", properties);
    /// <summary>
    /// Calls the same SDK method as UserSetOnce, with a name and a value in place of one JSON text;
    /// only the arguments tell the two apart. UserSetSingle and UserAddSingle do likewise.
    /// </summary>
    public void UserSetOnceSingle(string propertyName, string propertyValue) =>
        Tell($"UserSetOnceSingle: {propertyName} {propertyValue}", "userSetOnce", propertyName, propertyValue);
    public void SetSuperProperties(string properties) => Tell($"setSuperProperties: {properties}", "setSuperProperties", properties);
    public void UserSet(string properties) => Tell($"userSet: {properties}", "userSet", properties);
    public void UserSetSingle(string propertyName, string propertyValue) =>
        Tell($"userSet: {propertyName} {propertyValue}", "userSet", propertyName, propertyValue);
    public void UserAdd(string properties) => Tell($"userAdd: {properties}", "userAdd", properties);
    /// <summary>
    /// The value goes on as a long, not as text, whereas UserSetSingle passes a string.
    /// </summary>
    public void UserAddSingle(string propertyName, long propertyValue) =>
        Tell($"userAdd: {propertyName} {propertyValue}", "userAdd", propertyName, propertyValue);

    /// <summary>
    /// The words go to the log only; the method name and the arguments go to Wrapper in the order
    /// given. Nothing is caught, so the caller sees a failure to open the SDK class as well as one
    /// of the call.
    /// </summary>
    void Tell(string words, string method, params object?[] args)
    {
        // Logged before the call, so that the line is there even if the call throws.
        Log.Warning(words);
        Wrapper.Call(method, args);
    }

    // ---- partners and channels ----

    public void ThirdAdReport(string adid, int status, string adType, string adPlatform, string adPlace, int adTime, string actionType,
        string adsData) =>
        Try("ThirdAdReport: ", () => Wrapper.Call("thirdAdReport", adid, status, adType, adPlatform, adPlace, adTime, actionType, adsData));
    /// <summary>
    /// Wrapper is read inside the lambda, so Try also catches a failure to open the class on first
    /// use. Read outside it, that exception would reach the caller.
    /// </summary>
    public void ThirdGameReport(string reportType, int level, long time, long regTime, string serverID, string roleId, string ext) =>
        Try("ThirdGameReport: ", () => Wrapper.Call("thirdGameReport", reportType, level, time, regTime, serverID, roleId, ext));
    public void PlatformEventReport(string eventName, string extra) =>
        Try("PlatformEventReport: ", () => Wrapper.Call("platformEventReport", eventName, extra));
    /// <summary>
    /// The channel reports are methods of the activity, not of Wrapper, so they need no SDK class
    /// to be opened first.
    /// </summary>
    public void ChannelSDKReport(string eventName) =>
        Try("ChannelSDKReport error: ", () => CurrrentActivity.Call("channelSDKReport", eventName));
    public void ChannelAppReport(string eventName, string properties) =>
        Try("ChannelAppReport error: ", () => CurrrentActivity.Call("channelAppReport", eventName, properties));
    public void ChannelAdReport(string eventName, string properties) =>
        Try("ChannelAdReport error: ", () => CurrrentActivity.Call("channelAdReport", eventName, properties));

    // ---- events of apps, as advertisers know them ----

    public void logAchieveLevelEvent(string level) => PluginLogInstCallStatic("logAchieveLevelEvent", level);
    /// <summary>
    /// If this throws, TryCall catches it and Report sends a TrackEvent named
    /// PluginLogInstCallStatic. For an exception "x" its properties hold "message" with the value
    /// "x"; the name of the failed method isn't among them.
    /// </summary>
    public void logAdClickEvent(string adType) => PluginLogInstCallStatic("logAdClickEvent", adType);
    public void logAdImpressionEvent(string adType) => PluginLogInstCallStatic("logAdImpressionEvent", adType);
    public void logAddPaymentInfoEvent(bool success, double sumCents) =>
        PluginLogInstCallStatic("logAddPaymentInfoEvent", success, sumCents);
    public void logAddToCartEvent(string contentData, string contentId, string contentType, string currency, double price) =>
        PluginLogInstCallStatic("logAddToCartEvent", contentData, contentId, contentType, currency, price);
    /// <summary>
    /// Overload without a currency: the SDK gets four arguments, where the one above sends five
    /// under the same name.
    /// </summary>
    public void logAddToCartEvent(string contentData, string contentId, string contentType, double price) =>
        PluginLogInstCallStatic("logAddToCartEvent", contentData, contentId, contentType, price);
    /// <summary>
    /// This overload leaves out contentType, not the currency, so its third string is the currency;
    /// in the one below, the third is contentType and the fourth the currency.
    /// </summary>
    public void logAddToWishlistEvent(string contentData, string contentId, string currency, double price) =>
        PluginLogInstCallStatic("logAddToWishlistEvent", contentData, contentId, currency, price);
    public void logAddToWishlistEvent(string contentData, string contentId, string contentType, string currency, double price) =>
        PluginLogInstCallStatic("logAddToWishlistEvent", contentData, contentId, contentType, currency, price);
    public void logCompleteRegistrationEvent(string registrationMethod) =>
        PluginLogInstCallStatic("logCompleteRegistrationEvent", registrationMethod);
    public void logCompleteTutorialEvent(string contentData, string contentId, bool success) =>
        PluginLogInstCallStatic("logCompleteTutorialEvent", contentData, contentId, success);
    public void logContactEvent() => PluginLogInstCallStatic("logContactEvent");
    public void logCustomizeProductEvent() => PluginLogInstCallStatic("logCustomizeProductEvent");
    public void logDonateEvent() => PluginLogInstCallStatic("logDonateEvent");
    public void logFindLocationEvent() => PluginLogInstCallStatic("logFindLocationEvent");
    public void logInitiateCheckoutEvent(string contentData, string contentId, string contentType, int numItems,
        bool paymentInfoAvailable, string currency, double totalPrice) =>
        PluginLogInstCallStatic("logInitiateCheckoutEvent", contentData, contentId, contentType, numItems, paymentInfoAvailable,
            currency, totalPrice);
    /// <summary>
    /// Here, as in logSearchEvent and logViewContentEvent, contentType comes first; the cart and
    /// checkout events put it third. All are strings, so a mix-up compiles and sends values in the
    /// wrong places.
    /// </summary>
    public void logRateEvent(string contentType, string contentData, string contentId, int maxRatingValue, double ratingGiven) =>
        PluginLogInstCallStatic("logRateEvent", contentType, contentData, contentId, maxRatingValue, ratingGiven);
    public void logScheduleEvent() => PluginLogInstCallStatic("logScheduleEvent");
    public void logSearchEvent(string contentType, string contentData, string contentId, string searchstring, bool success) =>
        PluginLogInstCallStatic("logSearchEvent", contentType, contentData, contentId, searchstring, success);
    public void logSpendCreditsEvent(string contentData, string contentId, string contentType, double totalValue) =>
        PluginLogInstCallStatic("logSpendCreditsEvent", contentData, contentId, contentType, totalValue);
    public void logStartTrialEvent(string orderId, string currency, double price) =>
        PluginLogInstCallStatic("logStartTrialEvent", orderId, currency, price);
    public void logSubmitApplicationEvent() => PluginLogInstCallStatic("logSubmitApplicationEvent");
    public void logSubscribeEvent(string orderId, string currency, double price) =>
        PluginLogInstCallStatic("logSubscribeEvent", orderId, currency, price);
    public void logUnlockAchievementEvent(string description) => PluginLogInstCallStatic("logUnlockAchievementEvent", description);
    public void logViewContentEvent(string contentType, string contentData, string contentId, string currency, double price) =>
        PluginLogInstCallStatic("logViewContentEvent", contentType, contentData, contentId, currency, price);
    /// <summary>
    /// The currency is an argument here; in the two methods below it is only in the name of the SDK
    /// method, and they send just amount and id.
    /// </summary>
    public void logPurchase(double amount, string currency, string id) => PluginLogInstCallStatic("logPurchase", amount, currency, id);
    public void logPurchaseWithRMB(double amount, string id) => PluginLogInstCallStatic("logPurchaseWithRMB", amount, id);
    public void logPurchaseWithUSD(double amount, string id) => PluginLogInstCallStatic("logPurchaseWithUSD", amount, id);
    /// <summary>
    /// Goes to EventsLogger, whereas TrackEvent takes a similar pair of strings to Wrapper; sending
    /// one doesn't send the other.
    /// </summary>
    public void logCustomEvent(string eventName, string data) => PluginLogInstCallStatic("logCustomEvent", eventName, data);
}
