namespace ryxTessolin.Plugins.Corvane.VemCore.Manager;

/// <summary>What "gameconfig.json" may set.</summary>
public class ServerConfig
{
    public string gameUrl = Settings.Server;
    public string source = "0";
    /// <summary>Five numbers; the second is the shop that the game came from.</summary>
    public string gameKey = "73-482-596-8-3";
    public bool checkUpdate;
}
