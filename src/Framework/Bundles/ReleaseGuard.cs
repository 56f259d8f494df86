using System.Collections;
using System.ComponentModel;
using System.Text;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Ostra.Common;
using Scripting.Replacement;

namespace Ostra.Base;

/// <summary>
/// Lets in what the publisher has signed, and nothing else, if the configuration that the program came with names his keys. Without keys
/// it lets everything in. The list of the release that is in use is kept in a file: by it the next start knows what was saved.
/// </summary>
[Browsable(false), Replaceable(false)]
public sealed class ReleaseGuard(string file)
{
    const int Patience = 20; // seconds
    static readonly FileSum none = new(-1, "");
    static (ContentFolders Folders, ReleaseGuard Guard)? game;

    /// <summary>For the game's own content; the brain-teaser as a program of its own has another one.</summary>
    public static ReleaseGuard Game
    {
        get
        {
            if (game is not { } made || !ReferenceEquals(made.Folders, ContentFolders.Current))
                game = made = (ContentFolders.Current, new(ContentFolders.Current.SavedBundles + "signed.txt"));
            return made.Guard;
        }
    }

    readonly string[] keys = ReadKeys();
    readonly HashSet<string> asked = [];
    volatile SignedRelease? kept, newest;
    bool looked;

    public bool IsOn => keys.Length > 0;

    /// <summary>Only the program's own file counts: what was saved or fetched could name other keys.</summary>
    static string[] ReadKeys()
    {
        string name = AssetBundleManager.StoredName(BuildSettings.UpdateConfigName);
        if (AssetBundleManager.ReadConfigText(ContentFolders.Current.BuiltInBundles, name) is not { Length: > 0 } text) return [];
        try
        {
            return JObject.Parse(text)["release_keys"] switch
            {
                null => [],
                JArray list => [.. list.Select(static key => $"{key}")],
                var key => [$"{key}"],
            };
        }
        catch (JsonException e)
        {
            Log.Error($"{name} can't be read: {e.Message}");
            return [];
        }
    }

    // ---- the lists ----

    /// <summary>To be run before anything else is asked: it reads the list that an earlier run has kept.</summary>
    public IEnumerator Open()
    {
        if (!IsOn || looked) yield break;
        looked = true;
        if (!GameFiles.Exists(file)) yield break;
        yield return Read(file, () => GameFiles.Read(file), list => kept = newest = list);
    }

    /// <summary>Fetches the list of a release. One that isn't signed, or is older than the release in use, changes nothing.</summary>
    public IEnumerator Learn(string address)
    {
        if (!IsOn || !asked.Add(address)) yield break;
        try
        {
            using Engine.WebRequest request = new(address) { Timeout = Patience, MostBytes = SignedRelease.MostBytes };
            yield return request.Send();
            if (request.Error is { } error)
            {
                Log.Error($"{address} can't be had, so nothing of that release is taken: {error}");
                yield break;
            }
            byte[] bytes = request.Data;
            yield return Read(address, () => bytes, list =>
            {
                if (kept is { } last && last.Number > list.Number)
                    Log.Error($"{address} isn't taken: release {list.Number} is older than {last.Number}, which is here");
                else newest = list;
            });
        }
        finally
        {
            asked.Remove(address);
        }
    }

    /// <summary>Reads and tests a list beside the frames.</summary>
    IEnumerator Read(string name, Func<byte[]> bytes, Action<SignedRelease> done)
    {
        Task<SignedRelease> reading = System.Threading.Tasks.Task.Run(() => SignedRelease.Read(bytes(), keys));
        while (!reading.IsCompleted) yield return null;
        if (reading.Exception is null) done(reading.Result);
        else Log.Error($"{name} isn't taken: {reading.Exception.InnerException!.Message}");
    }

    /// <summary>The release that was learned of last is the one in use from now on.</summary>
    public void Keep()
    {
        if (newest is not { } list || list == kept) return;
        kept = list;
        try
        {
            WholeFile.Write(file, list.Bytes);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{file} can't be written: {e.Message}"); // the next start fetches it again
        }
    }

    // ---- what comes ----

    /// <summary>Whether the newest release has this file at the address. Any thread.</summary>
    public bool Has(string address, ReadOnlySpan<byte> bytes) => Expected(newest, address) is not { } sum || sum == FileSum.Of(bytes);

    /// <summary>The same, and the log tells what isn't taken.</summary>
    public bool Takes(string address, ReadOnlySpan<byte> bytes) => Has(address, bytes) || Refuse(address);

    /// <inheritdoc cref="Takes(string, ReadOnlySpan{byte})"/>
    public bool Takes(string address, Stream content) =>
        Expected(newest, address) is not { } sum || sum == FileSum.Of(content) || Refuse(address);

    /// <summary>The same beside the frames, for what is large.</summary>
    public IEnumerator Test(string address, Func<Stream> open, Action<bool> done)
    {
        if (!IsOn)
        {
            done(true);
            yield break;
        }
        Task<bool> testing = System.Threading.Tasks.Task.Run(() =>
        {
            using Stream content = open();
            return Takes(address, content);
        });
        while (!testing.IsCompleted) yield return null;
        done(testing is { IsCompletedSuccessfully: true, Result: true });
    }

    /// <summary>The test for a saved file of the release in use; null lets everything in.</summary>
    /// <param name="path">In the release's folder.</param>
    public Predicate<ReadOnlyMemory<byte>>? TestOf(string path) =>
        Expected(kept, path) is { } sum ? bytes => sum == FileSum.Of(bytes.Span) || Refuse(path) : null;

    /// <inheritdoc cref="TestOf"/>
    public FileSum? SumOf(string path) => Expected(kept, path);

    FileSum? Expected(SignedRelease? list, string address) => IsOn ? list?.Find(address) ?? none : null;

    static bool Refuse(string address)
    {
        Log.Error($"{address} isn't taken: it isn't what the publisher has signed");
        return false;
    }
}
