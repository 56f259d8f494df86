using System.Security.Cryptography;
using System.Text;

namespace SnarvelMiniGame;

/// <summary>Texts sealed with a password and a salt that both sides know. For new files there is <see cref="SealedText"/>.</summary>
public static class EncryptionHelper
{
    const int LeastSalt = 8, Iterations = 1000;

    /// <summary>Nothing if it fails, which the log tells.</summary>
    public static byte[]? Encrypt(string text, string password, string salt)
    {
        try
        {
            using Aes aes = Prepare(password, salt);
            return aes.EncryptCbc(Encoding.Unicode.GetBytes(text), aes.IV);
        }
        catch (Exception e)
        {
            Log.Warning(e.ToString());
            return null;
        }
    }

    /// <summary>An empty text if it fails, which the log tells.</summary>
    public static string Decrypt(byte[] bytes, string password, string salt)
    {
        try
        {
            using Aes aes = Prepare(password, salt);
            return Encoding.Unicode.GetString(aes.DecryptCbc(bytes, aes.IV));
        }
        catch (Exception e)
        {
            Log.Warning(e.ToString());
            return "";
        }
    }

    static Aes Prepare(string password, string salt)
    {
        byte[] salted = Encoding.Unicode.GetBytes(salt);
        if (salted.Length < LeastSalt) throw new ArgumentException($"a salt has at least {LeastSalt} bytes", nameof(salt));
        Aes aes = Aes.Create();
        aes.Key = Rfc2898DeriveBytes.Pbkdf2(Encoding.UTF8.GetBytes(password), salted, Iterations, HashAlgorithmName.SHA1, 32);
        aes.IV = aes.Key[..16]; // the other side begins the same stream again for it
        return aes;
    }
}

/// <summary>A text that a password opens and nobody changes unnoticed: salt, nonce, tag and cipher text, as Base64.</summary>
static class SealedText
{
    const int Salt = 16, Nonce = 12, Tag = 16, Head = Salt + Nonce + Tag, Iterations = 200_000;

    public static string Seal(string text, string password)
    {
        byte[] plain = Encoding.UTF8.GetBytes(text), all = new byte[Head + plain.Length];
        RandomNumberGenerator.Fill(all.AsSpan(0, Salt + Nonce));
        using AesGcm aes = Prepare(all, password);
        aes.Encrypt(all.AsSpan(Salt, Nonce), plain, all.AsSpan(Head), all.AsSpan(Salt + Nonce, Tag));
        return Convert.ToBase64String(all);
    }

    /// <summary>None if it is damaged or the password another one.</summary>
    public static string? Open(string text, string password)
    {
        try
        {
            byte[] all = Convert.FromBase64String(text);
            if (all.Length < Head) return null;
            byte[] plain = new byte[all.Length - Head];
            using AesGcm aes = Prepare(all, password);
            aes.Decrypt(all.AsSpan(Salt, Nonce), all.AsSpan(Head), all.AsSpan(Salt + Nonce, Tag), plain);
            return Encoding.UTF8.GetString(plain);
        }
        catch (Exception e) when (e is FormatException or CryptographicException)
        {
            Log.Warning($"A sealed text can't be opened: {e.Message}");
            return null;
        }
    }

    static AesGcm Prepare(byte[] all, string password) =>
        new(Rfc2898DeriveBytes.Pbkdf2(Encoding.UTF8.GetBytes(password), all.AsSpan(0, Salt), Iterations, HashAlgorithmName.SHA256, 32),
            Tag);
}
