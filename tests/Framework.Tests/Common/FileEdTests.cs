/*
 * Pins down the exact bytes of the digests and simple ciphers and the way files are read through a
 * shared buffer, so that a change of format or of buffer size shows up here.
 */
using System.Text;
using Ostra.Common;

namespace Framework.Tests;

public class FileEdTests
{
    [Fact]
    public void Digests_are_lower_case_and_the_one_byte_cipher_undoes_itself()
    {
        Assert.Equal("d41d8cd98f00b204e9800998ecf8427e", AlgorithmUtils.HashUtf8MD5(""));
        byte[] bytes = [0, 1, 255];
        Assert.Equal([0x5A, 0x5B, 0xA5], AlgorithmUtils.XorEncrypt(bytes, 0x5A));
        Assert.Equal(bytes, AlgorithmUtils.XorEncrypt(AlgorithmUtils.XorEncrypt(bytes, 0x5A), 0x5A));
        Assert.Null(AlgorithmUtils.XorEncrypt(null, 1));
    }

    [Fact]
    public void The_chained_cipher_runs_forward_in_both_directions()
    {
        byte[] bytes = [1, 2, 3];
        // The array is changed in place. The first byte is combined with the key, each later one
        // with the output before it: 1^0x41=0x40, 2^0x40=0x42, 3^0x42=0x41.
        Assert.Same(bytes, FileEd.Encryptor(bytes, "A", ""));
        Assert.Equal([0x40, 0x42, 0x41], bytes);
        // Decryptor chains on its own output too, so it doesn't give 1, 2, 3 back: 0x40^0x41=0x01,
        // 0x42^0x01=0x43, 0x41^0x43=0x02.
        Assert.Equal([0x01, 0x43, 0x02], FileEd.Decryptor(bytes, "A", ""));
        Assert.Empty(FileEd.Encryptor([], "", ""));
        Assert.ThrowsAny<Exception>(() => FileEd.Encryptor(bytes, "", ""));
    }

    [Fact]
    public void Reads_whole_files_into_arrays_of_at_least_their_size()
    {
        using TempFolder folder = new();
        string path = folder.Write("a.txt", "\uFEFFgrüße");
        FileEd.fileBuff = null;
        for (int i = 0; i < 2; i++)
        {
            byte[]? bytes = FileEd.ReadAllBytes(path, out int size);
            // The array may be longer than the file, so only the first size bytes count. The byte
            // order mark is kept.
            Assert.Equal("\uFEFFgrüße", Encoding.UTF8.GetString(bytes!, 0, size));
        }
        Assert.Equal("\uFEFFgrüße", FileEd.ReadAllText(path));
        Assert.Null(FileEd.ReadAllText(folder["missing"]));

        FileEd.fileBuff = null;
        // Without a shared buffer 10 bytes get a whole MiB; with one present they get exactly 10.
        // One byte above 1 MiB gives 2 MiB.
        Assert.Equal(1 << 20, FileEd.GetBytes(10).Length);
        Assert.Equal(10, FileEd.GetBytes(10).Length);
        Assert.Equal(2 << 20, FileEd.GetBytes((1 << 20) + 1).Length);
    }
}
