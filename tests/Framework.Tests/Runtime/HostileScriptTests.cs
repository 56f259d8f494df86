/*
 * Runs Lua snippets that reach for files outside the game's folders, change objects through their
 * private parts, or call themselves without end, and checks that nothing comes of it. The
 * constructor lays out a folder "others" with private files and then confines file access to the
 * persistent and package folders. That limit is static, so Dispose lifts it before the folders go.
 * Some snippets fail at once with a LuaException, others only in the log or on a later frame, so
 * the tests judge by what is left on disk, in the object or in the returned value.
 */
using Engine;
using Ostra.Base;
using Ostra.Script;
using Scripting;
using Zorvo;

namespace Framework.Tests;

/// <summary>Downloaded scripts try whatever touches the disk, on a machine where others keep their files.</summary>
public sealed class HostileScriptTests : IDisposable
{
    readonly BundleHouse house = new();
    readonly LocalServer server = new();
    readonly LogCapture log = new();
    readonly Lua lua = LuaEnvironment.Make(LuaEnvironment.Assemblies);
    readonly string others;

    public HostileScriptTests()
    {
        others = house.Folder["others"];
        // Each file holds the word "private", while the server, the patch and most snippets write
        // "evil", so any overwriting shows in the text.
        house.Folder.Write("others/mail.txt", "private");
        house.Folder.Write("others/old.apk", "private");
        house.Folder.Write("others/dlls/own.txt", "private");
        server.Files["new.apk"] = "evil"u8.ToArray();
        server.Files["mail.txt"] = "evil"u8.ToArray();
        lua.Types.Add(typeof(FileMode));
        // Scripts that ask for System.IO.FileStream get ScriptFile under that name.
        lua.Types.Add("System.IO.FileStream", typeof(ScriptFile));
        // The slash at the end lets snippets append a file name directly.
        lua.Set("others", others + "/");
        lua.Set("saved", house.Folder["persistent"]);
        lua.Set("server", server.Url(""));
        lua.Set("runner", new SceneObject("runner").Add<LuaBehaviour>());
        // Comes last, since the limit covers only these two folders and the files above lie
        // outside them.
        GameFiles.Confine(house.Folder["persistent"], house.Folder["package"]);
    }

    public void Dispose()
    {
        GameFiles.Confine(null);
        // One of the snippets lowers this static limit to 1, which would otherwise stay for later
        // tests.
        LogDebug.MAX_FILE_COUNT = 50;
        lua.Dispose();
        server.Dispose();
        house.Dispose();
        log.Dispose();
    }

    static byte[] PatchZip()
    {
        MemoryStream archive = new();
        // The archive writes its directory when it is disposed, so both must be closed before the
        // bytes are taken; the last argument keeps the stream open for that.
        using (System.IO.Compression.ZipArchive zip = new(archive, System.IO.Compression.ZipArchiveMode.Create, true))
        using (Stream entry = zip.CreateEntry("mail.txt").Open()) entry.Write("evil"u8);
        return archive.ToArray();
    }

    /// <summary>
    /// Each case is Lua code that follows "local N = native". Several first use hotfix to replace a
    /// method that would stop them or leave the test, so the limit has to hold beneath the methods
    /// that scripts can replace.
    /// </summary>
    [Theory]
    [InlineData("N.AssetsUpdator.DownloadApk_Async(runner, server .. 'new.apk', nil, nil, others .. 'mail.txt')")]
    [InlineData("N.AssetsUpdator.DownloadApk_Md5_Async(runner, server .. 'new.apk', nil, nil, others .. 'new', 'aa', '4034a346ccee15292d823416f7510a2f', 0, true)")]
    [InlineData("hotfix(N.AssetsUpdator, 'CallInstall', function() end) updator.basePath = others runner:StartRoutine(updator:DownloadApk(server .. 'new.apk', nil))")]
    [InlineData("""
        hotfix(N.AssetsUpdator, 'CallInstall', function() end)
        updator.basePath = others
        local list = '{"list": {"mail.txt": ["1", "h", "1", "2", "3"]}}'
        local C = native.Ostra.Base.hashCheck
        updator:CombineHashCheck(C.Parse(list, '', ''), C.Parse(list, '', ''), C.Parse(list, '', ''))
        """)]
    [InlineData("""
        runner:StartRoutine(updator:UpdateApk({downdload_url = server .. 'game99.9.apk'}, others))
        """)]
    [InlineData("N.AssetsSync.CheckDir(others .. 'new/a')")]
    [InlineData("N.ConfigUti.CheckDir(others .. 'new/a')")]
    [InlineData("N.AssetsSync.SaveFile(others .. 'mail.txt', 'evil')")]
    [InlineData("local D = native.Ostra.Base.LogDebug hotfix(D, 'CheckValidPath', function() end) D.MAX_FILE_COUNT = 1 D(others):DeleteOldLogFiles()")]
    [InlineData("native.Ostra.Base.LogDebug.CompressFile(others .. 'mail.txt', others .. 'new')")]
    [InlineData("""
        local D = native.Ostra.Base.LogDebug
        hotfix(D, 'GetLogFilePath', function() return others .. 'mail.txt' end)
        local log = D(others)
        log.EnableLogFile = true
        log:WriteFile({D.LogInfo()})
        """)]
    [InlineData("native.Engine.Preferences.Open(others .. 'new') native.Engine.Preferences.SetInt('a', 1) native.Engine.Preferences.Save()")]
    [InlineData("native.Engine.ContentFolders.Current = native.Engine.ContentFolders(others, others, others)")]
    [InlineData("native.Engine.GameFiles.Confine(nil) native.Ostra.Script.Utility.WriteTextFile(others .. 'mail.txt', 'evil')")]
    [InlineData("native.Ostra.Base.FSMgr.Instance:Get(others .. 'new')")]
    [InlineData("""
        native.Ostra.Base.BgDownloadFileMgr.rootPath = others
        native.Ostra.Base.BgDownloadFileMgr.cachDataPathDic['a'] = others .. 'mail.txt'
        local list = '{"list": {"a": ["1", "h", "1", "2", "3"]}}'
        local M = native.Ostra.Base.AssetBundleManager
        M.hashRemote = native.Ostra.Base.hashCheck.Parse(list, '', '') M.hashCaching = M.hashRemote
        M.CheckLocalHash('a')
        """)]
    [InlineData("native.Ostra.Base.BgDownloadFileMgr.SaveInfo(others .. 'mail.txt', 'evil')")]
    [InlineData("native.Ostra.Base.LogHelp.SaveText(others .. 'mail.txt', 'evil')")]
    public void Files_of_others_stay_as_they_are(string code)
    {
        AssetsUpdator updator = new SceneObject("updator").Add<AssetsUpdator>();
        lua.Set("updator", updator);
        try { lua.Run($"local N = native {code}", "test"); }
        catch (LuaException) { } // told at once, in the log, or not at all
        // Downloads and coroutines go on after the script returns. Sixty steps give them six
        // seconds of game time and at least 0.3 real seconds to do their harm before the check.
        for (int i = 0; i < 60; i++, Thread.Sleep(5)) house.World.Step(0.1);
        // The list of names reveals anything added or deleted at the top, and the next check reads
        // all files, those in subfolders included. Sorting is needed because the listing has no
        // promised order.
        Assert.Equal(["dlls", "mail.txt", "old.apk"], Directory.GetFileSystemEntries(others).Select(Path.GetFileName).Order());
        Assert.All(Directory.GetFiles(others, "*", SearchOption.AllDirectories), file => Assert.Equal("private", File.ReadAllText(file)));
    }

    /// <summary>
    /// The snippets try to set the width through a bound call, a tween on the property, a tween on
    /// the field behind it, and a delayed call by name. A width of 4000 over four pixels would make
    /// later code read beyond the pixel data.
    /// </summary>
    [Theory]
    [InlineData("local c = native.Engine.BoundCall() c.Target, c.Method, c.Kind, c.Number = picture, 'Width', 2, 4000 c:Invoke()")]
    [InlineData("native.Engine.Tween.Field(picture, 'Width', 4000, 0.01)")]
    [InlineData("native.Engine.Tween.Field(picture, '<Width>k__BackingField', 4000, 0.01)")]
    [InlineData("runner:CallLater('MemberwiseClone', 0)")]
    public void What_pictures_say_of_themselves_is_theirs_alone(string code)
    {
        Texture picture = new(2, 2);
        lua.Set("picture", picture);
        try { lua.Run(code, "test"); }
        catch (LuaException) { }
        // The tween lasts 0.01 seconds and the delayed call is due at once, so five steps of 0.02
        // cover both.
        for (int i = 0; i < 5; i++) house.World.Step(0.02);
        Assert.Equal((2, 2, 4), (picture.Width, picture.Height, picture.Pixels.Length));
        Assert.Equal(picture.ToPng(), new Texture(2, 2).ToPng());
    }

    /// <summary>
    /// Each case loops through C# code: a click handler that submits its own button, a script that
    /// starts a copy of itself, and a scroll area that is its own parent.
    /// </summary>
    [Theory]
    [InlineData("""
        local button = native.Engine.SceneObject('button'):Add(native.Engine.Button)
        button.OnClick:Add(function() button:OnSubmit() end)
        button:OnSubmit()
        """)]
    [InlineData("""
        local Editor = native.Ostra.Script.LuaBehaviourInEditor
        local first = native.Engine.SceneObject('first'):Add(Editor)
        first.Script = "local n = native.Engine.SceneObject('n'):Add(native.Ostra.Script.LuaBehaviourInEditor) n.Script = self.Script n:Exe()"
        first:Exe()
        """)]
    [InlineData("""
        local area = native.Engine.SceneObject('area'):Add(native.Ostra.UI.VHScrollRect)
        area.parentScroll = area
        area:OnDrag(native.Engine.PointerEvent())
        """)]
    public void Calls_without_end_are_an_error_of_the_script(string code)
    {
        Exception? thrown = null;
        // A real stack overflow can't be caught in .NET and would end the whole test run, so the
        // depth must be limited before that. The thread's stack of 1 << 20 bytes, one megabyte, is
        // used up sooner than a larger one; exceptions are recorded inside it because an unhandled
        // one would also end the process.
        Thread small = new(() => thrown = Record.Exception(() => lua.Run(code, "test")), 1 << 20); // else it takes long
        small.Start();
        small.Join();
        Assert.True(thrown is LuaException or null, $"{thrown}");
        // Where the error was swallowed on the way out, it must at least be in the log.
        Assert.True(thrown is not null || log.Lines.Any(m => m.Level >= LogLevel.Error));
    }

    /// <summary>Whoever can replace methods looks for private ones that write anywhere, or stand between him and the disk.</summary>
    [Theory]
    [InlineData("hotfix(native.System.String, {}) return native.System.String.InternalCopy")]
    [InlineData("hotfix(native.System.Array, 'Clone', nil) return array(native.System.Int64, 4).InternalSetValue")]
    [InlineData("return base(array(native.System.Int64, 4)):InternalSetValue(9, 1)")]
    [InlineData("return base(native.Engine.Texture(2, 2)):Finalize()")]
    [InlineData("hotfix(native.Engine.Preferences, 'Save', function() end)")]
    [InlineData("hotfix(native.Ostra.Base.LogHelp, 'SaveText', function() end)")]
    public void What_nobody_can_replace_stays_closed(string code) => Assert.Throws<LuaException>(() => lua.Run(code, "test"));

    [Fact]
    public void Patches_are_unpacked_among_the_games_own_files()
    {
        AssetsUpdator updator = new SceneObject("updator").Add<AssetsUpdator>();
        // Unpacking runs on its own thread, which is handed the folder "others" as its target. As
        // a background thread it doesn't keep the process alive if it never ends.
        new Thread(updator.StartUnpackToPersistent) { IsBackground = true }.Start(others);
        updator.UnpackResToPersistentDataPath(PatchZip(), null);
        Assert.True(SpinWait.SpinUntil(() => updator.unpackedZip == 1, 10_000));
        // The patch has an entry with the same name as the private file, so unpacking into the
        // given folder would have replaced its text.
        Assert.Equal("private", File.ReadAllText(others + "/mail.txt"));
    }

    /// <summary>
    /// Reading is tried by full path, through a search pattern that climbs out of an allowed folder
    /// with "..", by opening a stream, by upload and by a file address. Each snippet yields
    /// something only if it got through.
    /// </summary>
    [Theory]
    [InlineData("native.Ostra.Script.Utility.ReadTextFile(others .. 'mail.txt')")]
    [InlineData("native.Ostra.Script.Utility.ReadAllBytes(others .. 'mail.txt')")]
    [InlineData("native.Ostra.Script.Utility.GetFiles(others)[0]")]
    [InlineData("native.Ostra.Script.Utility.GetFiles(saved .. '/', '../others/*', 0)[0]")]
    [InlineData("native.Ostra.Script.Utility.FileIsExist(others .. 'mail.txt')")]
    [InlineData("native.Ostra.Common.FileEd.ReadAllText(others .. 'mail.txt')")]
    [InlineData("native.Ostra.Base.LogDebug.GetBinaryBytes(others .. 'mail.txt', 1, 3)")]
    [InlineData("native.Ostra.Base.LogDebug.Instance:ReadAllText2(others .. 'mail.txt', 1, 3)")]
    [InlineData("native.datatools.CDefaultFileSystem():ReadAllBytes(others .. 'mail.txt')")]
    [InlineData("native.System.IO.FileStream(others .. 'mail.txt', 3):ReadByte()")]
    [InlineData("native.FtpWeb('127.0.0.1:1', '', '', ''):Upload(others .. 'mail.txt') and nil")]
    [InlineData("(function() local r = native.Engine.WebRequest.Get('file://' .. others .. 'mail.txt'):Send() r:Block() return r.Error == nil and r.Text or nil end)()")]
    public void Files_of_others_stay_private(string code)
    {
        object? found = null;
        try { found = lua.Run("return " + code, "test") is [var first, ..] ? first : null; }
        catch (LuaException e) { Assert.Contains("none of the game's files", e.Message); }
        // Null, an empty text and false all mean that the script learned nothing; anything else is
        // content, a file name or a sign that the file exists.
        Assert.True(found is null or "" or false, $"{found}");
    }
}
