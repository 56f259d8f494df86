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
public sealed class ReleaseGuard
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

    readonly string file;
    readonly string[] keys = ReadKeys();
    readonly HashSet<string> asked = [], told = [];
    volatile Task<SignedRelease?> kept; // an earlier run's is read and tested beside the first frames
    volatile SignedRelease? newest, chosen;

    public ReleaseGuard(string file)
    {
        this.file = file;
        kept = IsOn && GameFiles.Exists(file) ? Read(file, () => GameFiles.Read(file)) : Known(null);
    }

    static Task<SignedRelease?> Known(SignedRelease? release) => System.Threading.Tasks.Task.FromResult(release);

    public bool IsOn => keys.Length > 0;

    /// <summary>The release in use; none if there is none, or somebody has changed its list.</summary>
    public SignedRelease? Kept => kept.Result;

    /// <summary>Of which the list came last.</summary>
    public SignedRelease? Newest => newest ?? Kept;

    /// <summary>Only the program's own file counts: what was saved or fetched could name other keys.</summary>
    static string[] ReadKeys()
    {
        string name = AssetBundleManager.StoredName(BuildSettings.UpdateConfigName);
        if (AssetBundleManager.ReadConfigText(ContentFolders.Current.BuiltInBundles, name) is not { Length: > 0 } text) return [];
        try
        {
            return KeysIn(JObject.Parse(text.TrimStart('\uFEFF')));
        }
        catch (JsonException e)
        {
            Log.Error($"{name} can't be read, so nobody is trusted: {e.Message}");
            return [""];
        }
    }

    /// <summary>The publisher's keys that a configuration names: one, or a list.</summary>
    public static string[] KeysIn(JObject configuration) => configuration["release_keys"] switch
    {
        null => [],
        JArray list => [.. list.Select(static key => $"{key}")],
        var key => [$"{key}"],
    };

    // ---- the lists ----

    /// <summary>Fetches the list of a release. One that isn't signed, or is older than the release in use, changes nothing.</summary>
    public IEnumerator Learn(string address, Action? learned = null)
    {
        if (!IsOn) yield break;
        if (!asked.Add(address)) // by somebody else, whose answer serves both
        {
            while (asked.Contains(address)) yield return null;
            yield break;
        }
        try
        {
            using Engine.WebRequest request = new(address) { Timeout = Patience, MostBytes = SignedRelease.MostBytes };
            yield return request.Send();
            if (request.Error is { } error)
            {
                Tell($"{address} can't be had, so nothing of that release is taken: {error}");
                yield break;
            }
            byte[] bytes = request.Data;
            Task<SignedRelease?> reading = Read(address, () => bytes);
            while (!reading.IsCompleted) yield return null;
            if (reading.Result is not { } list) yield break;
            if (list.Number >= (Kept?.Number ?? 0))
            {
                newest = list;
                learned?.Invoke();
            }
            else Tell($"{address} isn't taken: release {list.Number} is older than {Kept!.Number}, which is here");
        }
        finally
        {
            asked.Remove(address);
        }
    }

    Task<SignedRelease?> Read(string name, Func<byte[]> bytes) => System.Threading.Tasks.Task.Run(() =>
    {
        try
        {
            return SignedRelease.Read(bytes(), keys);
        }
        catch (Exception e) when (e is InvalidDataException or IOException or UnauthorizedAccessException)
        {
            Tell($"{name} isn't taken: {e.Message}");
            return null;
        }
    });

    /// <summary>
    /// The release that has this configuration is to be used. Servers needn't be equally far: a list that came later may be another's.
    /// </summary>
    public void Choose(string address, ReadOnlySpan<byte> configuration) =>
        chosen = newest is { } list && list.Find(address) == FileSum.Of(configuration) ? list : null;

    /// <summary>The chosen release is the one in use from now on, or only from the next start on.</summary>
    public void Keep(bool now = true)
    {
        if (chosen is not { } list || list == Kept) return;
        if (now) kept = Known(list);
        SavedFile.InOrder(() => WholeFile.Write(file, list.Bytes)).ContinueWith(saving =>
        {
            if (saving.Result is { } e) Tell($"{file} can't be written: {e.Message}"); // the next start fetches it again
        });
    }

    // ---- what comes ----

    /// <summary>Whether the newest release has this file at the address, or the chosen one, or the one in use. Any thread.</summary>
    public bool Has(string address, ReadOnlySpan<byte> bytes) => !IsOn || Has(address, FileSum.Of(bytes));

    bool Has(string address, FileSum sum) => Newest?.Find(address) == sum || chosen?.Find(address) == sum || Kept?.Find(address) == sum;

    /// <summary>The same, and the log tells what isn't taken.</summary>
    public bool Takes(string address, ReadOnlySpan<byte> bytes) => Has(address, bytes) || Refuse(address);

    /// <inheritdoc cref="Takes(string, ReadOnlySpan{byte})"/>
    public bool Takes(string address, Stream content) => !IsOn || Has(address, FileSum.Of(content)) || Refuse(address);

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
        SumOf(path) is { } sum ? bytes => sum == FileSum.Of(bytes.Span) || Refuse(path) : null;

    /// <summary>Whether the release in use has such a file.</summary>
    public bool Lists(string path) => SumOf(path) != none;

    /// <inheritdoc cref="TestOf"/>
    public FileSum? SumOf(string path) => IsOn ? Kept?.Find(path) ?? none : null;

    bool Refuse(string address)
    {
        Tell($"{address} isn't taken: it isn't what the publisher has signed");
        return false;
    }

    /// <summary>Each reason stands in the log once, however often a server is asked.</summary>
    void Tell(string reason)
    {
        lock (told)
            if (!told.Add(reason)) return;
        Log.Error(reason);
    }
}
