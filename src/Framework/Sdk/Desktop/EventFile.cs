using System.Runtime.CompilerServices;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;
using Ostra.Base;
using Task = System.Threading.Tasks.Task;

namespace Zorvo.Desktop;

/// <summary>
/// The events that a phone would send to the publisher, each a line in JSON, written beside the game. When the file is full, it begins
/// anew.
/// </summary>
static class EventFile
{
    const long MostBytes = 4 << 20;
    static readonly TimeSpan patience = TimeSpan.FromSeconds(2);

    static readonly Lock gate = new();
    static readonly JsonSerializerOptions format = new()
    {
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping, // this is no web page, and people read it
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
        Converters = { new GameJson() },
    };
    static Task last = Task.CompletedTask;
    static bool failed;

    static EventFile() => AppDomain.CurrentDomain.ProcessExit += static (_, _) => Flush();

    public static string Folder => ContentFolders.Current.Persistent + "/Publisher";

    /// <param name="with">An object whose properties are what the event tells.</param>
    public static void Write(object with, [CallerMemberName] string @event = "")
    {
        (DateTimeOffset time, string folder) = (DateTimeOffset.Now, Folder);
        lock (gate) last = last.ContinueWith(_ => Append(folder, new { time, @event, with }));
    }

    /// <summary>Waits a moment for what is still to be written.</summary>
    public static void Flush()
    {
        Task written;
        lock (gate) written = last;
        written.Wait(patience);
    }

    static void Append(string folder, object line)
    {
        try
        {
            string path = folder + "/events.jsonl";
            if (new FileInfo(path) is { Exists: true, Length: > MostBytes }) GameFiles.Move(path, folder + "/events.old.jsonl");
            GameFiles.Append(path, JsonSerializer.Serialize(line, format) + "\n");
            failed = false;
        }
        catch (Exception e)
        {
            if (!failed) Log.Warning("Events for the publisher are lost: " + e.Message);
            failed = true;
        }
    }

    /// <summary>What the game gives as an object in JSON becomes a part of the line.</summary>
    public readonly record struct Properties(string? Json);

    sealed class GameJson : JsonConverter<Properties>
    {
        public override void Write(Utf8JsonWriter writer, Properties value, JsonSerializerOptions options)
        {
            try
            {
                using JsonDocument sound = JsonDocument.Parse(value.Json ?? "");
                if (sound.RootElement.ValueKind == JsonValueKind.Object)
                {
                    sound.RootElement.WriteTo(writer);
                    return;
                }
            }
            catch (JsonException)
            {
                // written as the text that it is
            }
            Log.Warning($"The publisher takes only objects in JSON, not: {value.Json}");
            writer.WriteStringValue(value.Json);
        }

        public override Properties Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            throw new NotSupportedException();
    }
}
