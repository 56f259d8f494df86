/*
 * Links the game to the account service and keeps the player's number on this device. The game
 * binds its listeners, then asks for login or logout; the requests go to the default adapter,
 * whose answers come back through the CallDid methods to the listeners. The number is apart from
 * this and needs no account adapter: it is made on first request, stored in Preferences and
 * reported as a registration.
 */
namespace ryxTessolin.Plugins.Corvane.VemCore.Sdk.Center;

/// <summary>Accounts.</summary>
public class AccountCenter : BaseCenter<AccountCenter>
{
    const string UDIDKey = "account_udid";

    public enum ECustomEvent
    {
        SwitchAccount, GotoUserCenter, GotoBBS, GotoAPPCenter, ShowToolbar, ShowSDKExitWindow, BindingAccount, ShowDealView,
        GotoServiceCenter, GotoComment, Other,
    }

    public static class AccountConst
    {
        public const string NativeParamUserName = nameof(NativeParamUserName), NativeParamOpenId = nameof(NativeParamOpenId),
            NativeParamAuthToken = nameof(NativeParamAuthToken), NativeParamHasUserCenter = nameof(NativeParamHasUserCenter),
            NativeParamHasServiceCenter = nameof(NativeParamHasServiceCenter), NativeParamHasExitWindow = nameof(NativeParamHasExitWindow);
    }

    Action<Error?>? m_didLoginFinished;
    Action? m_didLoginCancel;
    Action<int>? m_didLogoutFinished;
    Action<ECustomEvent>? m_didOtherFinished;

    public override void OnEnter() { }

    public void BindCallBack(Action<Error?>? loginFinished, Action? loginCancel, Action<int>? logoutFinished,
        Action<ECustomEvent>? otherFinished)
    {
        // A null listener is skipped, so a caller may bind just some of the four. Binding one
        // again moves it to the end instead of having it called twice.
        Bind(ref m_didLoginFinished, loginFinished);
        Bind(ref m_didLoginCancel, loginCancel);
        Bind(ref m_didLogoutFinished, logoutFinished);
        Bind(ref m_didOtherFinished, otherFinished);
    }

    public void UnBindCallBack(Action<Error?>? loginFinished, Action? loginCancel, Action<int>? logoutFinished,
        Action<ECustomEvent>? otherFinished)
    {
        // Delegates are equal if target and method are, so the same method of the same object is
        // found even through a new delegate.
        UnBind(ref m_didLoginFinished, loginFinished);
        UnBind(ref m_didLoginCancel, loginCancel);
        UnBind(ref m_didLogoutFinished, logoutFinished);
        UnBind(ref m_didOtherFinished, otherFinished);
    }

    /// <summary>
    /// Takes away everybody's listeners, not just the caller's. Clear of the base class leaves them
    /// in place.
    /// </summary>
    public void ClearCallBack() =>
        (m_didLoginFinished, m_didLoginCancel, m_didLogoutFinished, m_didOtherFinished) = (null, null, null, null);

    // For adapters to call.
    public void CallDidLoginFinished(Error? error) => m_didLoginFinished?.Invoke(error);
    public void CallDidLoginCancel() => m_didLoginCancel?.Invoke();
    public void CallDidLogoutFinished(int from) => m_didLogoutFinished?.Invoke(from);
    public void CallDidOtherFinished(ECustomEvent customEvent) => m_didOtherFinished?.Invoke(customEvent);

    /// <summary>
    /// Does nothing if the default adapter is missing or no AccountSDK; then no listener is called
    /// either.
    /// </summary>
    public void Login() => (GetDefault() as AccountSDK)?.Login();
    public void Logout() => (GetDefault() as AccountSDK)?.Logout();
    public void ShowExitWindow() => (GetDefault() as AccountSDK)?.OnCustomEvent((int)ECustomEvent.ShowSDKExitWindow);
    /// <summary>
    /// Relies on what was handed to MergeDiffInfo; a key that is not there reads as "".
    /// </summary>
    public bool HasExitWindow() => GetSDKInfo(AccountConst.NativeParamHasExitWindow) == FrameworkConst.YES;

    /// <summary>The player's number on this device.</summary>
    public string GetAccountUDID()
    {
        // An empty stored text counts as none, and a new number is made.
        if (Preferences.GetText(UDIDKey) is { Length: > 0 } known) return known;
        string made = Guid.NewGuid().ToString();
        Preferences.SetText(UDIDKey, made);
        Preferences.Save();
        // Reached just when a number was made, so later calls, which return above, don't report a
        // registration again. The number serves as both guid and openid.
        AnalysisCenter.Instance.OnRegisterSuccess(made, made, "auto");
        return made;
    }
}
