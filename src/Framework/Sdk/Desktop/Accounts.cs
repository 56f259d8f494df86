/*
 * Plays the SDK's account server on a desktop: it asks the person at the screen what should happen
 * and answers the callback accordingly, after a delay through SdkThreads. Current holds the player
 * between login and logout, and the session, binding and switch answers depend on it. Bindings are
 * kept apart from it in bound, under gate, and last until Forget.
 */
using System.IO.Hashing;
using System.Text;

namespace Zorvo.Desktop;

/// <summary>A player as the SDK hands him out.</summary>
[PhoneClass]
sealed record ZorvoUser(Accounts.Kind Kind, int Id, string Session)
{
    public string getSession() => Session;
    public int getUserId() => Id;
    /// <summary>
    /// With two dollar signs only double braces are filled in, so a guest 123456 gives
    /// {"kind":"Guest","id":123456}.
    /// </summary>
    public string getOpenInfo() => $$"""{"kind":"{{Kind}}","id":{{Id}}}""";
}

/// <summary>Logins of this run. Each kind of account has one player on this device, who keeps his number.</summary>
static class Accounts
{
    public enum Kind { Guest, Channel, Other }

    const int NoAnswer = 504, NobodyHere = 401;
    static readonly string[] platforms = ["an e-mail address|电子邮箱", "a phone number|手机号", "another account|其他账号"];

    static readonly Lock gate = new();
    static readonly HashSet<int> bound = [];

    public static volatile ZorvoUser? Current;
    public static volatile IZorvoSdkLoginCallback? SwitchListener;

    public static void LogIn(IZorvoSdkLoginCallback callback, Kind kind)
    {
        // From 100,000 to 999,999: a hash of 1,234,567 leaves 334,567 and gives 434,567. The hash
        // must be one that is equal in each run, or the player would lose his number;
        // string.GetHashCode isn't.
        int id = 100_000 + (int)(XxHash32.HashToUInt32(Encoding.UTF8.GetBytes(ZorvoSDKWrapper.uuid() + kind)) % 900_000);
        Question.Ask("Log in|登录", Question.Say($"Play as {NameOf(kind)} {id}?|以{NameOf(kind)} {id} 的身份进入游戏？"),
            ("Log in|登录", () => SdkThreads.After(1, () =>
            {
                // Set before the callback is told, so that whoever it calls already finds the
                // player. Each login gets a new session.
                Current = new(kind, id, Guid.NewGuid().ToString("N"));
                callback.onLogin(Current);
            })),
            (Question.Cancel, () => SdkThreads.After(0.2, () => callback.onError(ZorvoCallBackCode.ZORVO_LOGIN_CANCEL, "cancelled"))),
            ("Let it fail|让它失败", () => SdkThreads.After(2, () => callback.onError(NoAnswer, "the login server doesn't answer"))));
    }

    static string NameOf(Kind kind) => Question.Say(kind == Kind.Guest ? "guest|游客" : "player|玩家");

    public static void LogOut() => Current = null;

    public static void Forget()
    {
        LogOut();
        lock (gate) bound.Clear();
    }

    public static void Switch() => SdkThreads.After(1, () =>
    {
        // Logs out first, so the listener finds nobody logged in.
        LogOut();
        SwitchListener?.onSwitch("the account was changed");
    });

    /// <summary>
    /// Looks at Current after the delay, so a logout in that half second makes it a failure.
    /// </summary>
    public static void TellSession(SessionCallback callback) => SdkThreads.After(0.5, () =>
    {
        if (Current is { } user) callback.success(user.Session);
        else callback.failure(NobodyHere, "nobody is logged in");
    });

    /// <summary>
    /// A missing login is answered before an existing binding. The player is taken before the
    /// question, so success hands out that one even if Current has changed since. Bindings count by
    /// platform, whoever made them.
    /// </summary>
    public static void Bind(int platform, IZorvoBindingCallback callback)
    {
        bool known;
        lock (gate) known = bound.Contains(platform);
        if (Current is not { } user) SdkThreads.After(0.5, () => callback.onError("nobody is logged in"));
        else if (known) SdkThreads.After(0.5, callback.hasBound);
        else
            Question.Ask("Keep your account|绑定账号",
                Question.Say($"Bind it to {NameOf(platform, 0)}, and play on?|将账号绑定到{NameOf(platform, 1)}，继续游戏？"),
                ("Bind|绑定", () => SdkThreads.After(1, () =>
                {
                    lock (gate) bound.Add(platform);
                    callback.onSuccess(user);
                })),
                (Question.Cancel, () => SdkThreads.After(0.2, () => callback.onError("cancelled"))),
                ("Let it fail|让它失败", () => SdkThreads.After(2, () => callback.onError("the other side refused"))));
    }

    /// <summary>
    /// Numbers outside the list take the nearest name: -1 is the e-mail address, 7 another account.
    /// Language 0 is the English half, 1 the Chinese. Only the name is clamped; bound keeps the
    /// number as given.
    /// </summary>
    static string NameOf(int platform, int language) => platforms[Math.Clamp(platform, 0, platforms.Length - 1)].Split('|')[language];
}
