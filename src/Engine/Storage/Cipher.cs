using System.ComponentModel;
using System.Security.Cryptography;
using System.Text;

namespace Engine;

/// <summary>
/// AES in CBC mode with PKCS#7 padding, which the game's files and servers speak: it hides, but doesn't tell whether somebody changed the
/// bytes. New files are better <see cref="Seal">sealed</see>. Safe on any thread.
/// </summary>
[Browsable(false)]
public static class Cipher
{
    const int Block = 16, Salt = 16, Nonce = 12, Tag = 16, Head = Salt + Nonce + Tag, Iterations = 200_000;

    /// <param name="key">16, 24 or 32 bytes.</param>
    /// <param name="vector">16 bytes.</param>
    public static byte[] Encrypt(byte[] plain, byte[] key, byte[] vector)
    {
        using Aes aes = Open(key);
        return aes.EncryptCbc(plain, vector);
    }

    /// <exception cref="CryptographicException">The bytes are damaged, or the key is another one.</exception>
    public static byte[] Decrypt(byte[] bytes, byte[] key, byte[] vector)
    {
        using Aes aes = Open(key);
        int bodyLength = bytes.Length - Block;
        if (bodyLength < Block || bytes.Length % Block != 0 || vector.Length != Block) return aes.DecryptCbc(bytes, vector);

        // Bundles run to tens of megabytes. The last block tells the exact length, so that the rest is
        // decrypted straight into the result and never held a third time.
        byte[] ending = aes.DecryptCbc(bytes.AsSpan(bodyLength), bytes.AsSpan(bodyLength - Block, Block));
        byte[] plain = GC.AllocateUninitializedArray<byte>(bodyLength + ending.Length);
        aes.DecryptCbc(bytes.AsSpan(0, bodyLength), vector, plain, PaddingMode.None);
        ending.CopyTo(plain, bodyLength);
        return plain;
    }

    /// <summary>A text that the password opens and nobody changes unnoticed: salt, nonce, tag and cipher text, as Base64.</summary>
    public static string Seal(string text, string password)
    {
        byte[] plain = Encoding.UTF8.GetBytes(text), all = new byte[Head + plain.Length];
        RandomNumberGenerator.Fill(all.AsSpan(0, Salt + Nonce));
        using AesGcm aes = Open(all, password);
        aes.Encrypt(all.AsSpan(Salt, Nonce), plain, all.AsSpan(Head), all.AsSpan(Salt + Nonce, Tag));
        return Convert.ToBase64String(all);
    }

    /// <summary>None if the sealed text is damaged or the password another one.</summary>
    public static string? Unseal(string text, string password)
    {
        try
        {
            byte[] all = Convert.FromBase64String(text);
            if (all.Length < Head) return null;
            byte[] plain = new byte[all.Length - Head];
            using AesGcm aes = Open(all, password);
            aes.Decrypt(all.AsSpan(Salt, Nonce), all.AsSpan(Head), all.AsSpan(Salt + Nonce, Tag), plain);
            return Encoding.UTF8.GetString(plain);
        }
        catch (Exception e) when (e is FormatException or CryptographicException)
        {
            Log.Warning($"A sealed text can't be opened: {e.Message}");
            return null;
        }
    }

    static Aes Open(byte[] key)
    {
        Aes aes = Aes.Create();
        aes.Key = key;
        return aes;
    }

    static AesGcm Open(byte[] all, string password) =>
        new(Rfc2898DeriveBytes.Pbkdf2(Encoding.UTF8.GetBytes(password), all.AsSpan(0, Salt), Iterations, HashAlgorithmName.SHA256, 32),
            Tag);
}
