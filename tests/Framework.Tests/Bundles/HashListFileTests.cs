/*
 * Follows the saved bundle lists through AssetBundleManager and AssetsSync: how they are loaded,
 * which of them answers for a bundle, and how changes get back to disk. Each case makes a
 * BundleHouse with its own folders, writes list files there, runs the set-up or fills the static
 * lists directly, and then looks at paths, lists and files. Since the lists are static, a case has
 * to set them up before it asks for places or records downloads.
 */
using Engine;
using Ostra.Base;

namespace Framework.Tests;

public class HashListFileTests
{
    [Fact]
    public void A_bundle_is_taken_from_the_first_place_with_the_wanted_version()
    {
        using BundleHouse house = new();
        // The set-up is given the address of files.txt, but the remote list is taken from
        // files2.txt beside it.
        house.Folder.Write("server/files2.txt",
            BundleHouse.List(("a", "a2"), ("b", "b2"), ("c", "c2"), ("luascript.zip", "lua"), ("d", "d2")).ToJson());
        // Only a and b have the wanted version here. The entry c1 is out of date, so c has to come
        // from the persistent list.
        house.Folder.Write("package/AssetBundles/Android/files.txt", BundleHouse.List(("a", "a2"), ("b", "b2"), ("c", "c1")).ToJson());
        house.Folder.Write("persistent/AssetBundles/Android/files.txt", BundleHouse.List(("c", "c2"), ("luascript.zip", "lua")).ToJson());
        // The package has b in the same version too, so the expected hashCaching shows that the
        // cache is asked before the package.
        house.Folder.Write("persistent/NewCaching/ncfiles.txt", BundleHouse.List(("b", "b2")).ToJson());
        AssetBundleManager.resource_url = "http://host/$file_ver/";
        house.Run(AssetBundleManager.PrepareHashCheck("file://" + house.Folder["server/files.txt"]));

        string? PlaceOf(string name) => AssetBundleManager.GetHashCheck(name)?.name;
        Assert.Equal(["hashStreamingAssets", "hashCaching", "hashPersistent", "hashPersistent", "hashRemote", null],
            new[] { "a", "b", "c", "luascript", "d", "none" }.Select(PlaceOf));
        // Each place builds its path differently: the cache adds a folder of 32 digits and __data,
        // the scripts get their .zip, and the remote address has $file_ver replaced, here by 1. A
        // name in no list gives an empty path.
        Assert.Equal(house.BuiltIn + "a", AssetBundleManager.LocalPath("a", false));
        Assert.Equal(house.Cache + "b/0000000000000000000000000000000a/__data", AssetBundleManager.LocalPath("b", false));
        Assert.Equal(house.Saved + "luascript.zip", AssetBundleManager.LocalPath("luascript", false));
        Assert.Equal("http://host/1/d", AssetBundleManager.LocalPath("d", false));
        Assert.Equal("", AssetBundleManager.LocalPath("none", false));

        Assert.Equal((true, false), (AssetBundleManager.IsRemote("d"), AssetBundleManager.IsRemote("a")));
        Assert.Equal((false, true, false),
            (AssetBundleManager.IsLocalFile("d"), AssetBundleManager.IsLocalFile("a"), AssetBundleManager.IsLocalFile("none")));
        Assert.Equal((true, false), (AssetBundleManager.IsInRemote("luascript"), AssetBundleManager.IsInRemote("none")));
        Assert.Equal((true, false), (AssetBundleManager.IsNewCaching("b"), AssetBundleManager.IsNewCaching("a")));
        // A bundle counts as different only if no local place has the wanted version: c is old in
        // the package but right in the persistent folder, so d alone is left.
        Assert.Equal(["d"], AssetBundleManager.GetDiffList()!);

        // With this flag the package answers even for d, which its list doesn't contain.
        AssetBundleManager.s_IsLocalReviewing = true;
        Assert.Equal("hashStreamingAssets", PlaceOf("d"));
    }

    [Fact]
    public void The_remote_list_is_asked_for_on_and_on_and_its_absence_ends_the_set_up()
    {
        using BundleHouse house = new();
        List<string> events = [];
        // The handler is kept in a variable because the event is static and the same delegate is
        // needed to remove it below.
        AssetBundleManager.TrackEventHandler listener = (name, _) => events.Add(name);
        AssetBundleManager.trackEvent += listener;
        house.Run(AssetBundleManager.PrepareHashCheck("file://" + house.Folder["none/files.txt"]));
        // The set-up gives up after twelve reported failures and leaves hashPersistent unset,
        // instead of going on without a remote list.
        Assert.Equal(12, events.Count(name => name == "update_file_error"));
        Assert.True(AssetBundleManager.hashPersistent == null);

        // Under local reviewing the same missing address is no error: nothing is reported and the
        // package list alone serves the paths.
        AssetBundleManager.s_IsLocalReviewing = true;
        events.Clear();
        house.Folder.Write("package/AssetBundles/Android/files.txt", BundleHouse.List(("a", "a")).ToJson());
        house.Run(AssetBundleManager.PrepareHashCheck("file://" + house.Folder["none/files.txt"]));
        AssetBundleManager.trackEvent -= listener;
        Assert.Empty(events);
        Assert.True(AssetBundleManager.isLocal);
        Assert.Equal(house.BuiltIn + "a", AssetBundleManager.LocalPath("a", false));
    }

    /// <summary>
    /// The word whole in a row is replaced by the JSON of a good list. The rows cover a missing
    /// file, a cut file with a good backup, and a good file with a cut backup; a must be found in
    /// each.
    /// </summary>
    [Theory]
    [InlineData(null, "whole")] // cut off by a crash before the file was renamed
    [InlineData("{\"list\":{", "whole")]
    [InlineData("whole", "{\"list\":{")]
    public void A_damaged_list_is_read_from_its_backup(string? file, string backup)
    {
        using BundleHouse house = new();
        string whole = BundleHouse.List(("a", "a")).ToJson();
        if (file != null) File.WriteAllText(house.Saved + "files.txt", file.Replace("whole", whole));
        File.WriteAllText(house.Saved + "files.txtbackup", backup.Replace("whole", whole));
        house.Run(AssetBundleManager.PrepareHashCheck(""));
        Assert.True(AssetBundleManager.hashLocal!.Contains("a"));

        AssetBundleManager.hashLocal.Update("b", ["1"]);
        AssetBundleManager.UpdateFileTxt();
        Assert.False(AssetBundleManager.hashLocal.isDirty);
        // A finished write leaves files.txt alone in the folder, so the backup must be gone by
        // then, whichever of the two was read.
        Assert.Equal([house.Saved + "files.txt"], Directory.GetFiles(house.Saved));
        Assert.Contains("\n    \"b\": [\n      \"1\"\n    ]", File.ReadAllText(house.Saved + "files.txt"));
    }

    [Fact]
    public void The_start_up_keeps_what_another_program_has_saved()
    {
        using BundleHouse house = new();
        File.WriteAllText(house.Saved + "files.txt", BundleHouse.List(("a", "a")).ToJson());
        hashCheck own = new();
        // The list in memory knows only b. The entry a exists just on disk, so UpdateFileTxt has
        // to merge with the file rather than overwrite it.
        own.Update("b", BundleHouse.Entry("b"));
        AssetsSync.Instance.m_BaseDownloadingPath = house.Saved;
        AssetsSync.Instance.UpdateFileTxt(own);
        Assert.Equal(["a", "b"], hashCheck.Parse(File.ReadAllText(house.Saved + "files.txt"), "", "")!.Names().Order());
    }

    [Fact]
    public void Finished_downloads_are_recorded_with_the_remote_entry()
    {
        using BundleHouse house = new();
        house.Run(AssetBundleManager.PrepareHashCheck(""));
        AssetBundleManager.hashRemote = BundleHouse.List(("luascript.zip", "lua"), ("a", "a"));
        // The scripts are recorded under their file name luascript.zip, while none has no remote
        // entry to copy and leaves no trace.
        AssetBundleManager.SaveLocalHash("luascript");
        AssetBundleManager.SaveLocalHash("none");
        AssetBundleManager.SaveCachingHash("a");
        Assert.Equal(["luascript.zip"], AssetBundleManager.hashLocal!.Names());
        Assert.Equal(["a"], AssetBundleManager.hashCaching!.Names());

        AssetBundleManager.UpdateCachingFileTxt();
        Assert.Equal(AssetBundleManager.hashCaching.ToJson(), File.ReadAllText(house.Cache + "ncfiles.txt"));

        // Another program has fetched something meanwhile, and lost what this one changed.
        File.WriteAllText(house.Cache + "ncfiles.txt", BundleHouse.List(("a", "other"), ("b", "b"), ("c", "c")).ToJson());
        // The name c was never in this list, yet its removal must be remembered, or the merge
        // would bring c back from the file.
        AssetBundleManager.hashCaching.Remove("c");
        AssetBundleManager.UpdateCachingFileTxt();
        hashCheck written = hashCheck.Parse(File.ReadAllText(house.Cache + "ncfiles.txt"), "", "")!;
        Assert.Equal(["a", "b"], written.Names().Order());
        // For a the own entry wins over the one on disk, and b, which only the file had, is taken
        // over into memory as well.
        Assert.True(written.CheckSame("a", BundleHouse.Entry("a")) && AssetBundleManager.hashCaching.Contains("b"));

        Directory.Delete(house.Cache, true);
        // A plain file where the folder should be makes the write fail. The call must not throw,
        // and the list stays dirty so that a later call can try again.
        File.WriteAllText(house.Cache.TrimEnd('/'), "in the folder's place");
        AssetBundleManager.hashCaching.isDirty = true;
        AssetBundleManager.UpdateCachingFileTxt();
        Assert.True(AssetBundleManager.hashCaching.isDirty);
    }

    /// <summary>
    /// The remote entry describes "right", five bytes. "wrong" has the same length and fails only
    /// by its checksum, "longer" has six bytes and fails by its length, and a missing file is
    /// refused without an error in the log.
    /// </summary>
    [Theory]
    [InlineData("right", true, "")]
    [InlineData("wrong", false, "crc error-")]
    [InlineData("longer", false, "len error-")]
    [InlineData(null, false, "")]
    public void A_cached_file_is_tested_before_it_is_fetched_again(string? content, bool good, string complaint)
    {
        using BundleHouse house = new();
        AssetBundleManager.InitHashCachingCheck();
        AssetBundleManager.hashRemote = BundleHouse.List(("a", "right"));
        AssetBundleManager.hashCaching!.Update("a", ["old"]);
        string path = BgDownloadFileMgr.GetNewCachingDataPath("a");
        if (content != null) house.Folder.Write(Path.GetRelativePath(house.Folder.Path, path), content);

        using LogCapture log = new();
        Assert.Equal(good, AssetBundleManager.CheckLocalHash("a"));
        Assert.Equal(good, File.Exists(path));
        // A good file gets the remote entry in place of "old". A bad one loses both its file and
        // its entry, so nothing claims that it is there.
        Assert.Equal(good, AssetBundleManager.hashCaching.CheckSame("a", BundleHouse.Entry("right")));
        Assert.Equal(good, AssetBundleManager.hashCaching.Contains("a"));
        Assert.Equal(complaint != "",
            log.Lines.Any(line => line.Level == LogLevel.Error && line.Text.StartsWith("CheckHash:a check " + complaint)));
    }
}
