using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace ryxTessolin.Plugins.Corvane.VemCore.VemAnalysis;

public static class VemDataGAApi
{
    /// <summary>The game's server, unless its configuration names another.</summary>
    public static string URL = Settings.Server;
    public static string REPROT => URL + "/api/report/log";
}

/// <summary>
/// Makes reports and sends them, each with the time that was spent in the game since the last one. One that gets lost stays lost.
/// </summary>
public class VemDataGA
{
    public const float SaveOLTEveryTime = 5, ReportOLTEveryTime = 30;
    public const string OLTSaveKey = "vemdata_online_time";

    static VemDataGA? s_instance;

    string _gamekey = "";
    string? _appVersion;
    JObject _tmp = []; // the next report
    SceneObject? _timerGO;
    float _onlineTime;

    public static VemDataGA Instance => s_instance ??= new();

    /// <summary>Hears what the server said to a report, or why it said nothing.</summary>
    public Action<HTTPResponse>? Answered { private get; set; }

    public void Init(string gamekey)
    {
        VemDataGAApi.URL = UrlManager.Instance.GetGameUrl();
        (_gamekey, _appVersion, _tmp) = (gamekey, ResourceLoad.GetLocalAppInfo().appVersion, []);
        _onlineTime = Preferences.GetFloat(OLTSaveKey);
        if (_timerGO is not { Alive: true })
        {
            _timerGO = new("VemData_Timer");
            _timerGO.KeepAcrossScenes();
            _timerGO.Add<VemTimerBehaviour>();
        }
        Commit(EVemGAType.Init);
    }

    internal void End() => EngineObject.Destroy(_timerGO);

    public void AddData(string key, string value) => _tmp[key] = value;

    public void Commit(EVemGAType type)
    {
        int seconds = (int)_onlineTime;
        AddData(VemGAParam.Type, $"{(int)type}");
        AddData(VemGAParam.GameKey, _gamekey);
        _tmp[VemGAParam.AppVersion] = _appVersion;
        AddData(VemGAParam.Timestap, $"{GetTimestap()}");
        AddData(VemGAParam.OnlineTime, $"{seconds}");
        AddData(VemGAParam.NET, "1"); // a desk has a cable, or something as good
        if (seconds > 0) Keep(_onlineTime - seconds);

        HttpData data = new(VemDataGAApi.REPROT) { method = EHttpMethod.Post, isEncrypt = false };
        data.AddPostData("version", 1);
        data.AddPostData("message", _tmp.ToString(Formatting.None));
        _tmp = [];
        new HTTPRequest(data, response =>
        {
            if (!string.IsNullOrEmpty(response.Response)) DebugLog.Write("VemReport:" + response.Response);
            Answered?.Invoke(response);
        }).Start();
    }

    public void AddOnlineTime(float seconds)
    {
        _onlineTime += seconds;
        if (_onlineTime > ReportOLTEveryTime) Commit(EVemGAType.OnlineTime);
        else Keep(_onlineTime);
    }

    void Keep(float seconds)
    {
        _onlineTime = seconds;
        Preferences.SetFloat(OLTSaveKey, seconds);
    }

    /// <summary>Seconds since 1970.</summary>
    public static int GetTimestap() => ParseUtil.GetTimestap();
}

/// <summary>Counts the time that is spent in the game.</summary>
public class VemTimerBehaviour : Component
{
    float _elpaseTime;

    protected override void OnUpdate()
    {
        _elpaseTime += Clock.Delta;
        if (_elpaseTime <= VemDataGA.SaveOLTEveryTime) return;
        VemDataGA.Instance.AddOnlineTime(_elpaseTime);
        _elpaseTime = 0;
    }
}
