/*
 * Ends each of these operations at the log: nothing here reaches the phone's SDK or changes a
 * field. Operations that take a callback drop it, so a caller that waits for its answer gets none.
 * Most log through Missing, which adds the name of the operation, while the tracking methods log
 * the bare text. SessionValid and GetIdAuth must return something, and give the same value each
 * time.
 */
using System.Runtime.CompilerServices;
using Ostra.Script;

namespace Zorvo;

// What other markets have. Scripts of theirs run here, too: the log tells them what is missing, and nobody is called back.
public partial class ZorvoSDK_Android
{
    /// <summary>
    /// Says "not supported overseas". It stands before an operation's name in Missing and
    /// SessionValid, and alone in the tracking methods.
    /// </summary>
    const string Lacks = "overseas 不支持";

    public void OneKeyLogin(string username, string pwd, LoginAction callback) => Missing();
    public void CheckRetrieveAccount(string account, Action<int> callback) => Missing();
    public void CheckRetrieveCaptcha(string account, string captcha, Action<bool, string> callback) => Missing();
    public void RetrievePwd(string account, string captcha, string newPwd, Action<bool, string> callback) => Missing();
    public void RequestRegisterCaptcha(string phone, Action<bool, string> callback) => Missing();
    public void CheckRegisterCaptcha(string phone, string captcha, int isBind, Action<bool, string> callback) => Missing();
    public void RegisterByPhone(string phone, string captcha, string pwd, int isBind, Action<bool, string> callback) => Missing();
    public void CheckUsernameExists(string account, Action<bool, string> callback) => Missing();
    public void RegisterByUsername(string account, string pwd, int isBind, Action<bool, string> callback) => Missing();
    public void SessionLogin(LoginAction callback) => Missing();
    public void BindPhone(string phone, Action<bool, string> callback) => Missing();
    public void BindPhoneConfirm(string phone, string captcha, Action<bool, string> callback) => Missing();
    public void LoginWithBind(string account, string pwd, int isBind, LoginAction callback) => Missing();
    public void IdAuth(string name, string idNumber, Action<bool, string> callback) => Missing();
    public void Pay(int serverID, string userId, int payNum, string orderItem, string orderNO, string orderSign, bool noLoginPay,
        Action<bool, int, string> callback) =>
        Missing();
    public void PrepareBind(string account, Action<bool, int, int, string> callback) => Missing();
    public void BindCheck(string account, string captcha, Action<bool, string> callback) => Missing();
    public void BindConfirm(string account, string captcha, string pw, Action<bool, string> callback) => Missing();

    /// <summary>
    /// The compiler fills in the name of the calling method, so callers pass nothing: BindPhone
    /// logs this text followed by "BindPhone". A helper put between them would have its own name
    /// logged instead.
    /// </summary>
    static void Missing([CallerMemberName] string operation = "") => Log.Warning($"{Lacks} {operation}");

    public bool SessionValid()
    {
        // Logged as an error, where Missing gives a warning; the caller then gets false, as if
        // there were no valid session.
        Log.Error($"{Lacks} {nameof(SessionValid)}");
        return false;
    }

    public int GetIdAuth()
    {
        Log.Warning("nothing to do");
        return 0;
    }

    /// <summary>
    /// Unlike the overload with a name and a number, this one doesn't go through Missing, so its
    /// log line doesn't name the operation.
    /// </summary>
    public void IdAuth(bool closeable, Action<bool> callback) => Log.Warning("nothing to do");

    public void TrackUserLoginSession(string userId) => Log.Warning(Lacks);
    public void TrackUserLoginSessionError(string userId, string error) => Log.Warning(Lacks);
    public void TrackUpdateBegin() => Log.Warning(Lacks);
    public void TrackUpdateEnd() => Log.Warning(Lacks);
    public void TrackUpdateError(string error) => Log.Warning(Lacks);
    public void TrackSelectServer(int serverId, string userId) => Log.Warning(Lacks);
}
