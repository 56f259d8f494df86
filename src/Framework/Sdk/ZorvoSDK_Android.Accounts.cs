/*
 * Passes account calls on to the SDK's Java side and brings its answers back to the game. A login
 * names the SDK method to call; its answer reaches OnLogin on the SDK's thread, which reads the
 * session and posts the result through ZorvoHelper. The user's id is remembered there for
 * UserBind's later answer. Init must run before SetRegion, because it finds out whether the
 * channel may set a region.
 */
using System.Globalization;
using AssetLoadCfg;
using Ostra.Script;

namespace Zorvo;

// Who plays: logins, further accounts, the last session, the region.
public partial class ZorvoSDK_Android
{
    readonly Dictionary<string, string> userContextData = [];
    /// <summary>
    /// Volatile because OnLogin writes it on the SDK's thread while UserBind's answer reads it on
    /// the game's. It is "0" until a login has set it.
    /// </summary>
    volatile string userIDStr = "0";
    bool isMajia;

    /// <summary>Hears when the player has changed accounts outside the game, whichever login the SDK tells it to.</summary>
    internal Action<string>? SwitchListener { get; private set; }

    /// <exception cref="Exception">The program came without its configuration, or that names no channel.</exception>
    public bool Init()
    {
        string channel = $"{ChannelCfg.Read(ReadResource("game_config"))["CHANNEL_ID"]}";
        // True when the channel is a key in distrib_channels; SetRegion then does nothing.
        isMajia = ChannelCfg.Read(ReadResource("distrib_channels")).ContainsKey(channel);
        RegisterAndroidDeepLink();
        return true;
    }

    public void CallSDKInit() => Wrapper.Call<bool>("init", CurrrentActivity);

    public void SetDebug(bool on)
    {
        Wrapper.Call("setLogcat", on);
        Log.Warning($"Zorvo SDK set Logcat: {on}");
    }

    public void ExtLogin(LoginAction callback) => Login(callback, "extLogin");
    public void ThirdLogin(LoginAction callback) => Login(callback, "thridLogin");

    /// <summary>
    /// The text in ways is the name of the SDK method that is called. If the call itself fails, no
    /// answer will come from the SDK, so the error is given to the callback here.
    /// </summary>
    public void Login(LoginAction callback, string ways)
    {
        ZorvoSDKLoginCallback answer = new(this)
        {
            callback = (success, errCode, msg, info) => OnLogin(callback, ways, success, errCode, msg, info),
        };
        if (TryCall(() => Wrapper, nameof(PluginInstCallStatic), ways, answer) is { } error) Answer(callback, LoginErrorCode.Error, error);
    }

    /// <summary>On the SDK's thread.</summary>
    void OnLogin(LoginAction callback, string ways, bool success, int errCode, string? msg, PhoneObject? info)
    {
        Log.Info($"Zorvo Login: {success} - {errCode}");
        if (!success)
        {
            Answer(callback, errCode == ZORVO_LOGIN_CANCEL ? LoginErrorCode.Cancel : LoginErrorCode.Error, msg);
            return;
        }
        string? token, userID, openInfo;
        try
        {
            // A success without info throws here too, so the game hears of an error instead of
            // waiting; the exception then goes on to the SDK's caller.
            token = info!.Call<string>("getSession");
            userID = info.Call<int>("getUserId").ToString(CultureInfo.InvariantCulture);
            openInfo = info.Call<string>("getOpenInfo");
        }
        catch (Exception e)
        {
            Answer(callback, LoginErrorCode.Error, e.Message);
            throw;
        }
        // These are SDK method names, compared letter for letter: "thridLogin" must stay as
        // ThirdLogin passes it. Other ways, such as one for a further account, leave the
        // remembered id alone.
        if (ways is "guestLogin" or "extLogin" or "thridLogin") userIDStr = userID;
        if (token == null) Answer(callback, LoginErrorCode.Error, "Failed to get token");
        else ZorvoHelper.RunOnGameThread(() => callback((int)LoginErrorCode.OK, null, token, userID, openInfo));
    }

    static void Answer(LoginAction callback, LoginErrorCode code, string? message) =>
        ZorvoHelper.RunOnGameThread(() => callback((int)code, message, null, null, null));

    public void Logout() => Wrapper.Call("logout");
    public void ClearPlatformAccountCache() => Wrapper.Call("clearCache");
    public bool Visitor() => Wrapper.Call<bool>("visitor");

    public void UserBind(int platform, BindAction callback)
    {
        ZorvoBindingCallback answer = new() { callback = OnBound };
        Wrapper.Call("userBind", platform - 1, answer); // the SDK counts from 0

        void OnBound(bool success, int errCode, string? msg, PhoneObject? info)
        {
            Log.Info($"Zorvo Login: {success} - {errCode}");
            ZorvoHelper.RunOnGameThread(() =>
            {
                // The id is read when the task runs, and stands without quotes, as a number: user
                // 42 binding platform 3 gives {"user":42,"partner_id":3}, though the SDK was
                // called with 2.
                if (success) callback(true, 0, "", $$"""{"user":{{userIDStr}},"partner_id":{{platform}}}""");
                else callback(false, errCode == 0 ? 1 : 2, null, null);
            });
        }
    }

    public void getLatestSession(Action<bool, int, string> callback)
    {
        ZorvoSdkLastSessionCallback answer = new(this) { callback = callback };
        if (TryCall(() => Wrapper, nameof(getLatestSession), nameof(getLatestSession), answer) is { } error)
            ZorvoHelper.RunOnGameThread(() => callback(false, 0, error));
    }

    public string GetCurrentUser()
    {
        try
        {
            // Without a current user the result is empty, the same as after an exception.
            return OpenApi.Call<PhoneObject>("currentUser")?.Call<string>("getOpenInfo") ?? "";
        }
        catch (Exception e)
        {
            Log.Warning("currentUser:" + e.Message);
            return "";
        }
    }

    public string GetThirdUserInfo() => Try("GetThirdUserInfo: ", "", () => Wrapper.Call<string>("getThirdUserInfo"));

    public void ChannelInitCallback(Action<string> _switchCallback) => Try("ChannelInitCallback error: ", () =>
    {
        // Set before the SDK gets its callback, so that a switch reported at once finds its
        // listener. A later call replaces it.
        SwitchListener = msg => ZorvoHelper.RunOnGameThread(() => _switchCallback(msg));
        Wrapper.Call("initSDKCallback", new ZorvoSDKLoginCallback(this));
    });

    public void ChannelSwitchAccount() => Try("ChannelSwitchAccount: ", () => Wrapper.Call("channelSwitchAccount"));
    public void SetIsChannel(bool value) => Try("isChannel: ", () => Wrapper.Call("isChannel", value));

    public void SetRegion(int regionCode)
    {
        if (isMajia) return;
        Log.Warning($"setRegion: {regionCode}");
        Wrapper.Call("setRegion", regionCode);
        CurrrentActivity.Call("saveLocalRegionID", regionCode);
    }

    public int GetLocalRegionID() => Try("GetLocalRegionID: ", 0, () => CurrrentActivity.Call<int>("getSaveRegionID"));

    public void SaveLocalRegionID(int regionCode) =>
        Try("saveLocalRegionID: ", () => CurrrentActivity.Call("saveLocalRegionID", regionCode));

    public void CallSDKonPauseonResume(string onPauseonResume) => Wrapper.Call(onPauseonResume);
    /// <summary>
    /// A missing key counts as 1, so a game without the consent page is not held up. PrivacyConsent
    /// writes 0 while it asks and 1 once the player agrees.
    /// </summary>
    public bool GetIsAgreePri() => Preferences.GetInt(ConsentKey, 1) != 0;
    public void SetContext(string key, string value) => userContextData[key] = value;
}
