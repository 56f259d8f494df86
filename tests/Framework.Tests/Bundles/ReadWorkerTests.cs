/*
 * Exercises the worker that reads bundle files in the background and decrypts them on demand. Load
 * queues a job and waits for the worker to fill in its bytes, isDone or error. Decryptor is static
 * and shared by the workers, so a case sets it before queuing encrypted jobs.
 */
using System.Text;
using Engine;
using Ostra.Base;
using Ostra.Common;

namespace Framework.Tests;

public class ReadWorkerTests
{
    static EncryptResourceLoader Load(EncryptResourceWorker worker, string name, string path, bool encrypted, byte[]? bytes = null)
    {
        EncryptResourceLoader job = new(name, path, encrypted) { bytes = bytes };
        worker.RequestLoad(job);
        // A job ends in one of two ways: isDone, or an error with isDone still false. Waiting for
        // just one of them would run into the five seconds.
        Assert.True(SpinWait.SpinUntil(() => job.error != null || job.isDone, 5000));
        return job;
    }

    [Fact]
    public void Bundles_are_read_and_decrypted_wherever_they_lie()
    {
        using BundleHouse house = new();
        // Turning the bytes round and adding the name shows that both reach the decryptor: "abc"
        // for luascript becomes "cbaluascript".
        EncryptResourceWorker.Decryptor = (content, name) => [.. content.Reverse(), .. Encoding.UTF8.GetBytes(name)];
        EncryptResourceWorker worker = new(0);
        house.Folder.Write("persistent/AssetBundles/Android/luascript.zip", "abc");
        Assert.Equal("cbaluascript"u8, Load(worker, "luascript", house.Saved + "luascript.zip", true).bytes!);
        Assert.Equal("abc"u8, Load(worker, "luascript", house.Saved + "luascript.zip", false).bytes!);
        // Bytes that the job brings along are used as they are, and the path is not read.
        Assert.Equal("yxlua"u8, Load(worker, "lua", "no such file", true, "xy"u8.ToArray()).bytes!);

        EncryptResourceLoader missing = Load(worker, "ui", house.Saved + "none", false);
        // A missing file is no error for a plain job, which ends with null bytes, but it is one
        // for an encrypted job.
        Assert.Equal((true, null, null), (missing.isDone, missing.error, missing.bytes));
        missing = Load(worker, "ui", house.Saved + "none", true);
        Assert.Equal((false, true), (missing.isDone, missing.error!.Contains("none")));

        EncryptResourceWorker.Decryptor = (_, _) => throw new InvalidOperationException("wrong passphrase");
        EncryptResourceLoader failed = Load(worker, "lua", house.Saved + "luascript.zip", true);
        Assert.Equal((false, "wrong passphrase"), (failed.isDone, failed.error));
        // The worker must outlive a decryptor that throws and go on with the next job.
        Assert.Equal("abc"u8, Load(worker, "lua", house.Saved + "luascript.zip", false).bytes!);
        worker.Close();
    }

    [Fact]
    public void Files_of_the_program_can_be_scrambled_and_renamed()
    {
        using BundleHouse house = new();
        house.Folder.Write("package/AssetBundles/Android/q7", "\0\0\0\0\0\0\0\0");
        house.Folder.Write("package/flat", "\0");
        ABPathKey table = DataAsset.Create<ABPathKey>();
        // The table is searched by the path below the bundle folder, not by the job's name main.
        // The file q7 lies in that folder, while flat, whose key has no folder, lies at the root
        // of the package.
        table.keys = [new() { key = "ui/main", value = "q7" }, new() { key = "bare", value = "flat" }];
        EncryptResourceWorker worker = new(3) { ins = table };
        // With 3, the zeros at positions 0, 3 and 6 come out as 255 and the others stay.
        Assert.Equal([255, 0, 0, 255, 0, 0, 255, 0], Load(worker, "main", house.BuiltIn + "ui/main", false).bytes!);
        Assert.Equal([255], Load(worker, "bare", house.BuiltIn + "bare", false).bytes!);
        worker.Close();
    }

    [Fact]
    public void Closing_drops_what_waits()
    {
        using BundleHouse house = new();
        using ManualResetEventSlim reading = new();
        using ManualResetEventSlim goOn = new();
        EncryptResourceWorker.Decryptor = (content, _) =>
        {
            reading.Set();
            goOn.Wait();
            return content;
        };
        EncryptResourceWorker worker = new(0);
        EncryptResourceLoader first = new("a", null, true) { bytes = [1] };
        EncryptResourceLoader second = new("b", null, false) { bytes = [1] };
        worker.RequestLoad(first);
        worker.RequestLoad(second);
        // Only once the first job is inside the decryptor can Close no longer drop it. Close must
        // also return while that job is held, because goOn is set afterwards.
        reading.Wait();
        worker.Close();
        goOn.Set();
        Assert.True(SpinWait.SpinUntil(() => first.isDone, 5000));
        // A short wait gives the worker time to take up the second job, in case it had wrongly
        // been kept.
        Thread.Sleep(50);
        Assert.False(second.isDone);
    }
}
