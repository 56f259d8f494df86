namespace Ostra.Script;

/// <summary>How a login ended: 0 with the token and the user's id, 1 when it was cancelled, 2 when it failed.</summary>
public delegate void LoginAction(int errorCode, string? errMsg, string? token, string? userID, string? openInfo);

/// <summary>How the binding of an account ended. The information is an object in JSON with "user" and "partner_id".</summary>
public delegate void BindAction(bool success, int errCode, string? msg, string? userInfo);

/// <summary>Passes on what the phone's push service delivers. Scripts register, or write the fields to drop what is there.</summary>
public static class PushLuaBridge
{
    public delegate void OnTokenReceivedHandler(string token);
    public delegate void OnMessageReceivedHandler(string title, string body, string from, string link, string data);
    public delegate void StartHandler();

    public static OnTokenReceivedHandler? HandleTokenReceived;
    public static OnMessageReceivedHandler? HandleMessageReceived;
    public static StartHandler? HandleStart;

    public static void RegisterTokenHandler(OnTokenReceivedHandler handler) => HandleTokenReceived += handler;
    public static void RegisterMessageHandler(OnMessageReceivedHandler handler) => HandleMessageReceived += handler;

    public static void OnTokenReceived(string token) => HandleTokenReceived?.Invoke(token);

    public static void OnMessageReceived(string title, string body, string from, string link, string data) =>
        HandleMessageReceived?.Invoke(title, body, from, link, data);

    public static void Start() => HandleStart?.Invoke();
}
