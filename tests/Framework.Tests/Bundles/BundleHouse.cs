/*
 * Gives a test a bundle manager with its paths inside a temporary folder and its static state
 * reset. The constructor sets the folders, forgets what earlier tests left, and only then sets the
 * manager's base paths; Dispose forgets everything again before the folder goes. Entry and List
 * make file lists that match given contents, and Run drives a start-up routine by stepping the
 * world.
 */
using System.Collections;
using System.IO.Hashing;
using System.Text;
using Engine;
using Ostra.Base;

namespace Framework.Tests;

/// <summary>A world with empty content folders, and a bundle manager that knows nothing yet.</summary>
sealed class BundleHouse : IDisposable
{
    public readonly TempFolder Folder = new();
    public readonly World World = new();

    public BundleHouse()
    {
        ContentFolders.Current = ContentFolders.Below(Folder.Path);
        Preferences.Open(null);
        Forget();
        AssetBundleManager.BaseDownloadingURL = BaseLoader.GetBasePersistentUrl();
        AssetBundleManager.BaseInternalPath = BaseLoader.GetStreamingAssetsPath();
        AssetBundleManager.SetEncryptSets();
        Directory.CreateDirectory(Saved);
    }

    public string Saved => AssetBundleManager.BaseDownloadingPath;
    public string BuiltIn => AssetBundleManager.BaseInternalPath;
    public string Cache => Folder["persistent/NewCaching/"];

    public void Dispose()
    {
        // Saves still under way are finished first, while their folder exists.
        SavedFile.Finish();
        Forget();
        World.Dispose();
        Folder.Dispose();
    }

    public static string[] Entry(string content, string version = "1", string hash = "0000000000000000000000000000000a")
    {
        byte[] bytes = Encoding.UTF8.GetBytes(content);
        // Size and CRC-32 come from the UTF-8 bytes, not the characters, so "é" counts as 2.
        return [version, hash, bytes.Length.ToString(), Crc32.HashToUInt32(bytes).ToString(), "0"];
    }

    public static hashCheck List(params (string Name, string Content)[] files) =>
        new() { list = files.ToDictionary(file => file.Name, file => (string[]?)Entry(file.Content)) };

    /// <summary>Runs a start-up routine to its end.</summary>
    public void Run(IEnumerator steps, double frame = 0.01)
    {
        Routine routine = Dispatcher.Run(steps);
        // Each poll steps the world once and then looks at the routine. The assertion fails after
        // 10 seconds of real time, whatever the world's clock says.
        Assert.True(SpinWait.SpinUntil(() =>
        {
            World.Step(frame);
            return !routine.Running;
        }, 10_000));
    }

    static void Forget()
    {
        BgDownloadMgr.instance?.Dispose();
        BgDownloadFileMgr.rootPath = null;
        FSMgr.Instance.Dispose();
        AssetBundleManager.ForgetLists();
        AssetBundleManager.s_IsLocalReviewing = false;
        AssetBundleManager.DNS_LIST = null;
        AssetBundleManager.URL_LENGTH = 2;
    }
}
