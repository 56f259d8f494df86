/*
 * Turns the SDK's answers, which arrive as method calls on these objects, into a call of the
 * delegate that the owner put in the callback field. Login and binding answers run it straight on
 * the calling thread; session, payment, detail, share and support answers go through
 * ZorvoHelper.RunOnGameThread first. The field is read only once an answer has come, so it has to
 * be set before the SDK is asked. Guard wraps these steps to log what they throw, and some also
 * report it through the SDK object.
 */
using Zorvo.Desktop;

namespace Zorvo;

// What the SDK calls when it has an answer, on threads of its own. Each passes it on to one caller; whatever fails here is logged,
// because on those threads nobody else would catch it.

public class ZorvoSDKLoginCallback(ZorvoSDK_Android sdk) : IZorvoSdkLoginCallback
{
    /// <summary>
    /// Gets success, code, message and player. A login gives 0, no message and the SDK's object
    /// wrapped as a PhoneObject; an error gives the SDK's code and message, and no player.
    /// </summary>
    public Action<bool, int, string?, PhoneObject?>? callback;

    public void onLogin(object info) => Guard.Run("onLogin", () => callback?.Invoke(true, 0, null, new PhoneObject(info)));
    public void onError(int errorCode, string? msg) => Guard.Run("onError", () => callback?.Invoke(false, errorCode, msg, null));
    /// <summary>
    /// Goes past callback to the SDK object's own listener, so a change of account is heard even
    /// when no login is waiting.
    /// </summary>
    public void onSwitch(string msg) => Guard.Run("onSwitch", () => sdk.SwitchListener?.Invoke(msg));
}

public class ZorvoBindingCallback : IZorvoBindingCallback
{
    public Action<bool, int, string?, PhoneObject?>? callback;

    public void onSuccess(object info) => Guard.Run("onLogin", () => callback?.Invoke(true, 0, null, new PhoneObject(info)));
    /// <summary>
    /// An account that is already bound counts as a failure, but with code 0 and an empty text. An
    /// error has -1, as the SDK sends no code with it, so the code tells the two apart.
    /// </summary>
    public void hasBound() => Guard.Run("hasBound", () => callback?.Invoke(false, 0, "", null));
    public void onError(string? msg) => Guard.Run("onError", () => callback?.Invoke(false, -1, msg, null));
}

public class ZorvoSdkLastSessionCallback(ZorvoSDK_Android sdk) : SessionCallback
{
    public Action<bool, int, string>? callback;

    public void success(string session)
    {
        Log.Warning("Session success");
        Answer("getLatestSession", true, 0, session);
    }

    public void failure(int id, string? msg)
    {
        Log.Warning("Session failure");
        Answer("getLatestSession Error", false, id, msg ?? "");
    }

    /// <summary>
    /// Guard stands inside the step for the game's thread, so that it also catches what the
    /// callback throws when it runs there later.
    /// </summary>
    void Answer(string words, bool success, int id, string text) => ZorvoHelper.RunOnGameThread(() =>
        Guard.Run(words, () => callback?.Invoke(success, id, text), e => sdk.Report("last_session_valid", e)));
}

public class ZorvoSdkPayCallback(ZorvoSDK_Android sdk) : IZorvoSdkPayCallback
{
    public Action<bool, int, string?>? callback;

    /// <summary>
    /// The text goes on as it came and may be null; onErrorResponse turns null into an empty text.
    /// </summary>
    public void onResponse(int code, string? text) => Guard.Run("onPay", () =>
    {
        Log.Warning("ZorvoCallback onPay success");
        ZorvoHelper.RunOnGameThread(() => callback?.Invoke(true, code, text));
    }, e => sdk.Report("pay_success_catch_e", e));

    public void onErrorResponse(int code, string? text) => Guard.Run("onPay Error", () =>
    {
        Log.Warning("ZorvoCallback onPay error");
        ZorvoHelper.RunOnGameThread(() => callback?.Invoke(false, code, text ?? ""));
    }, e => sdk.Report("pay_failure_catch_e", e));
}

public class QueryDetailCallback : IQueryDetailCallback
{
    public Action<bool, int, string>? callback;

    public void success(string result) => ZorvoHelper.RunOnGameThread(() => callback?.Invoke(true, 0, result));
    public void failed(int code) => ZorvoHelper.RunOnGameThread(() => callback?.Invoke(false, code, ""));
}

public class ZorvoSDKShareCallback : ShareCallback
{
    public Action<bool, int, string?>? callback;

    public void onSuccess() => Answer("success", "onSuccess", true, null);
    public void onFailed(string? message) => Answer("failed", "onFailed", false, message);
    /// <summary>
    /// Gives false and 0 like a failure; only the null message marks it, so a failure without a
    /// message looks the same.
    /// </summary>
    public void onCancel() => Answer("cancel", "onCancel", false, null);

    void Answer(string end, string words, bool success, string? message)
    {
        Log.Warning("ZorvoCallback socialNetwork share " + end);
        ZorvoHelper.RunOnGameThread(() => Guard.Run(words, () => callback?.Invoke(success, 0, message)));
    }
}

public class DeepLinkCallback : IDeepLinkCallback
{
    /// <summary>
    /// Looks for the SDK's instance only when the posted step runs, and drops the link if that is
    /// no ZorvoSDK_Android.
    /// </summary>
    public void OnUserActivity(string msg)
    {
        Log.Info("## ZorvoSDK_Android OnUserActivty ##" + msg);
        Dispatcher.Post(() => (ZorvoSDK.Instance as ZorvoSDK_Android)?.OnUserActivity(msg));
    }
}

public class ZorvoSdkSupportInitCallBack(ZorvoSDK_Android sdk) : IZorvoSDKCallback
{
    public Action? callback;

    public void onInitialized() => Guard.Run("ZorvoSdkSupportInitCallBack", () =>
    {
        Log.Warning("ZorvoCallback ZorvoSdkSupportInitCallBack success");
        ZorvoHelper.RunOnGameThread(callback);
    }, e => sdk.Report("ZorvoSdkSupportInitCallBack_success_catch_e", e));
}

public class ZorvoSdkSupportUnReadMsgCallBack(ZorvoSDK_Android sdk) : IZorvoSDKSupportOnMessageCountArrivedCallback
{
    public Action<int>? callback;

    public void onMessageCountArrived(int msgCount) => Guard.Run("aihelpUnReadMsgCallback", () =>
    {
        Log.Warning("ZorvoCallback ZorvoSdkSupportUnReadMsgCallBack success");
        ZorvoHelper.RunOnGameThread(() => callback?.Invoke(msgCount));
    }, e => sdk.Report("ZorvoSdkSupportUnReadMsgCallBack_success_catch_e", e));
}

static class Guard
{
    /// <summary>
    /// Covers what the step does before it returns, not work that it queues for later. The report
    /// runs outside the try, so it must not throw.
    /// </summary>
    public static void Run(string words, Action step, Action<Exception>? report = null)
    {
        try
        {
            step();
        }
        catch (Exception e)
        {
            Log.Error($"ZorvoCallback {words}: {e.Message}");
            report?.Invoke(e);
        }
    }
}
