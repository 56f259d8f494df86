using System.Text.Json;
using System.Text.Json.Serialization;

namespace Engine;

public enum BatteryStatus { Unknown, Charging, Discharging, NotCharging, Full }

/// <summary>
/// The phone that this program stands for, as the game may ask about it. Read from a settings file, in which everything is optional:
/// what it leaves out is taken from this machine, or is what an ordinary phone answers.
/// </summary>
public sealed record DeviceProfile
{
    public string Model { get; init; } = "Ostra Desktop";
    /// <summary>As phones write it: the game reads the system's version behind "API-".</summary>
    public string OperatingSystem { get; init; } = "Android OS 13 / API-33 (desktop)";
    public string Processor { get; init; } = $"{System.Runtime.InteropServices.RuntimeInformation.ProcessArchitecture}";
    public int MemoryMegabytes { get; init; } = (int)Math.Min(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20, int.MaxValue);

    /// <summary>Language and country, such as "zh-CN".</summary>
    public string Locale { get; init; } = Device.MachineLocale;

    public float BatteryLevel { get; init; } = 1;
    public BatteryStatus BatteryStatus { get; init; } = BatteryStatus.Full;

    /// <summary>The screen's diagonal in inches, from which the density follows.</summary>
    public float Inches { get; init; } = 6.1f;
    /// <summary>How much of the screen's long side a cut-out takes at its upper end, from 0 to 1.</summary>
    public float CutOut { get; set; }
    /// <summary>The phone's owner wants no app beside the cut-out: the system shows the game below it.</summary>
    public bool CutOutHidden { get; set; }
    /// <summary>How much of the screen's height a keyboard covers while a text is being written, from 0 to 1.</summary>
    public float KeyboardHeight { get; init; }

    public LocationProfile Location { get; init; } = new();
    public PushProfile Push { get; init; } = new();

    /// <summary>The system's properties by name, such as "ro.miui.ui.version.name".</summary>
    public Dictionary<string, string> Properties { get; init; } = [];
    /// <summary>Names of features that the phone says it has.</summary>
    public string[] Features { get; init; } = [];
    /// <summary>Package names of other apps on the phone.</summary>
    public string[] InstalledApps { get; init; } = [];
    /// <summary>What the game's own package says of itself, by name.</summary>
    public Dictionary<string, JsonElement> AppProperties { get; init; } = [];
    /// <summary>
    /// Classes of the phone's system and makers, with what their methods answer; reached through <see cref="PhoneObject"/>.
    /// </summary>
    public Dictionary<string, Dictionary<string, JsonElement>> Classes { get; init; } = [];

    /// <exception cref="FormatException">Names the file, the place and what is wrong.</exception>
    public static DeviceProfile Load(string file)
    {
        try
        {
            return JsonSerializer.Deserialize<DeviceProfile>(GameFiles.ReadText(file), format) ?? new();
        }
        catch (JsonException e)
        {
            throw new FormatException($"{file}, line {e.LineNumber + 1}: {e.Message.Split(" Path:")[0]}");
        }
    }

    static readonly JsonSerializerOptions format = new()
    {
        PropertyNameCaseInsensitive = true, UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true, Converters = { new JsonStringEnumConverter() },
    };
}

/// <summary>What the phone's location service answers.</summary>
public sealed record LocationProfile
{
    /// <summary>Whether the phone's owner allows it.</summary>
    public bool Allowed { get; init; }
    /// <summary>How long the service takes until it knows where it is.</summary>
    public float StartSeconds { get; init; } = 1;
    /// <summary>Whether it gives up then.</summary>
    public bool Fails { get; init; }
    public float Latitude { get; init; }
    public float Longitude { get; init; }
}

/// <summary>What the phone's push service delivers while the game runs.</summary>
public sealed record PushProfile
{
    /// <summary>The phone's address for such messages; without one there is no service.</summary>
    public string Token { get; init; } = "";
    public PushMessage[] Messages { get; init; } = [];
}

public sealed record PushMessage
{
    /// <summary>Seconds after the one before, or after the game began to listen.</summary>
    public float After { get; init; } = 5;
    public string Title { get; init; } = "";
    public string Body { get; init; } = "";
    public string From { get; init; } = "";
    public string Link { get; init; } = "";
    public string Data { get; init; } = "";
}
