/*
 * Times reading and decrypting one encrypted temporary file, seven times in this process and seven
 * times with openssl, and prints the best of each and their ratio. Both sides get the same key and
 * vector, and the openssl time includes starting its process.
 */
using System.Diagnostics;
using System.Security.Cryptography;
using System.Text;
using Ostra.Common;
using Aes = Ostra.Common.Aes;

namespace Framework.Bench;

/// <summary>Reading and decrypting a bundle of 50 MB, beside what openssl takes for the same file.</summary>
static class CipherBench
{
    public static void Run()
    {
        string key = AlgorithmUtils.HashUtf8MD5("a passphrase");
        // Each character serves as one byte, so these 16 fill one AES block, the length a CBC
        // vector must have.
        string vector = AlgorithmUtils.HashUtf8MD5("luascript").Substring(8, 16);
        string path = Path.GetTempFileName();
        File.WriteAllBytes(path, Aes.Encryptor(RandomNumberGenerator.GetBytes(50_000_000), key, vector));

        double ours = Measure.Best(7, () => Aes.Decryptor(File.ReadAllBytes(path), key, vector));
        Measure.Print("read and decrypt 50 MB", $"{ours * 1000:F0} ms");
        // Process.Start throws Win32Exception when the program can't be started; our own figure is
        // printed by then.
        try
        {
            string[] arguments = ["enc", "-d", "-aes-256-cbc", "-K", Hex(key), "-iv", Hex(vector), "-in", path, "-out", "/dev/null"];
            double theirs = Measure.Best(7, () => Process.Start("openssl", arguments).WaitForExit());
            Measure.Print("  openssl", $"{theirs * 1000:F0} ms",
                $"{theirs / ours:F1} times as long; we may take at most 1.25 times its time");
        }
        catch (System.ComponentModel.Win32Exception)
        {
            Measure.Print("  openssl", "not installed");
        }
        File.Delete(path);
    }

    /// <summary>
    /// openssl takes the key and vector as hex digits of their bytes: "ab" becomes "6162".
    /// </summary>
    static string Hex(string text) => Convert.ToHexString(Encoding.UTF8.GetBytes(text));
}
