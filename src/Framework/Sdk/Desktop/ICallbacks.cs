namespace Zorvo.Desktop;

// What the SDK calls back, on threads of its own. Each stands for the phone's interface of that name.

interface IZorvoSdkLoginCallback
{
    /// <param name="info">A <see cref="ZorvoUser"/>.</param>
    void onLogin(object info);
    void onError(int errorCode, string? msg);
    void onSwitch(string msg);
}

interface IZorvoBindingCallback
{
    void onSuccess(object info);
    void hasBound();
    void onError(string? msg);
}

interface SessionCallback
{
    void success(string session);
    void failure(int id, string? msg);
}

interface IZorvoSdkPayCallback
{
    void onResponse(int code, string? text);
    void onErrorResponse(int code, string? text);
}

interface IQueryDetailCallback
{
    void success(string result);
    void failed(int code);
}

interface ShareCallback
{
    void onSuccess();
    void onFailed(string? message);
    void onCancel();
}

interface IDeepLinkCallback
{
    void OnUserActivity(string msg);
}

interface IZorvoSDKCallback
{
    void onInitialized();
}

interface IZorvoSDKSupportOnMessageCountArrivedCallback
{
    void onMessageCountArrived(int msgCount);
}

interface ILogcatCallback
{
    void onReceiveLog(string info);
}
