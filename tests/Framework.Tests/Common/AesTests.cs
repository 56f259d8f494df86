/*
 * Compares Aes with the openssl tool, which has to produce the same bytes for AES-256 in CBC mode,
 * and checks that damaged input raises an error instead of returning bytes.
 */
using System.Security.Cryptography;
using System.Text;
using Ostra.Common;
using Aes = Ostra.Common.Aes;

namespace Framework.Tests;

public class AesTests
{
    /// <summary>
    /// The digest's hex digits are used as text: 32 characters make the 32 bytes of the key, 16 of
    /// them the vector.
    /// </summary>
    static readonly string Key = AlgorithmUtils.HashUtf8MD5("a passphrase");
    static readonly string Vector = AlgorithmUtils.HashUtf8MD5("luascript").Substring(8, 16);

    [ToolFact("openssl")]
    public void Openssl_reads_our_files_and_we_read_its()
    {
        // The lengths lie around the 16-byte block, where padding changes: 15 bytes fill up to 16,
        // but 16 grow to 32.
        foreach (int length in new[] { 0, 1, 15, 16, 17, 31, 32, 33, 100_000 })
        {
            byte[] plain = RandomNumberGenerator.GetBytes(length);
            byte[] ours = Aes.Encryptor(plain, Key, Vector);
            Assert.Equal(ours, Openssl(plain, "-e"));
            Assert.Equal(plain, Openssl(ours, "-d"));
            Assert.Equal(plain, Aes.Decryptor(ours, Key, Vector));
        }
    }

    [Fact]
    public void Damaged_text_and_wrong_keys_raise_a_cipher_error()
    {
        // 40 bytes are padded to 48, three blocks; the cuts to 47 and 17 leave a broken block.
        byte[] text = Aes.Encryptor(new byte[40], Key, Vector);
        Assert.ThrowsAny<CryptographicException>(() => Aes.Decryptor(text[..^1], Key, Vector));
        Assert.ThrowsAny<CryptographicException>(() => Aes.Decryptor(text[..17], Key, Vector));
        Assert.ThrowsAny<CryptographicException>(() => Aes.Decryptor([], Key, Vector));
        Assert.ThrowsAny<Exception>(() => Aes.Decryptor(text, "short", Vector));
        Assert.ThrowsAny<Exception>(() => Aes.Decryptor(text, Key, "short"));
        Assert.ThrowsAny<Exception>(() => Aes.Encryptor(text, Key, "short"));

        // A zero block decrypts to a padding that no text has, for this key and vector.
        Assert.ThrowsAny<CryptographicException>(() => Aes.Decryptor([.. text[..32], .. new byte[16]], Key, Vector));
    }

    /// <summary>
    /// A key given with -K is used as it is, so openssl derives nothing from a passphrase and
    /// writes no salt header.
    /// </summary>
    static byte[] Openssl(byte[] input, string direction) => Tool.Run("openssl", input,
        "enc", "-aes-256-cbc", direction, "-K", Hex(Key), "-iv", Hex(Vector));

    static string Hex(string text) => Convert.ToHexString(Encoding.UTF8.GetBytes(text));
}
