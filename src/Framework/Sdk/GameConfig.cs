using System.Globalization;
using AssetLoadCfg;

namespace Zorvo;

/// <summary>The program's own configuration, by key.</summary>
public class GameConfig
{
    internal static GameConfig? instance;

    /// <summary>Empty when the program came without its configuration.</summary>
    public readonly Dictionary<string, object?> gameConfig = [];

    public static GameConfig Instance => instance ??= new();

    public GameConfig()
    {
        try
        {
            gameConfig = ChannelCfg.Read(ZorvoSDK_Android.ReadResource("game_config"));
        }
        catch (Exception e)
        {
            Log.Error("game_config can't be read: " + e.Message);
        }
    }

    /// <exception cref="FormatException">The value is neither true nor false.</exception>
    public bool TryGetBool(string key, bool defaultValue) =>
        gameConfig.TryGetValue(key, out object? value) ? Convert.ToBoolean(value, CultureInfo.InvariantCulture) : defaultValue;

    /// <summary>A value of nothing is an empty text.</summary>
    public string TryGetString(string key, string defaultValue) =>
        gameConfig.TryGetValue(key, out object? value) ? Convert.ToString(value, CultureInfo.InvariantCulture) ?? "" : defaultValue;
}
