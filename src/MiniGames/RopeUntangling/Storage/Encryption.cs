using System.Security.Cryptography;
using System.Text;

namespace SnarvelMiniGame;

/// <summary>Texts sealed with a password and a salt that both sides know. For new files there is <see cref="Cipher.Seal"/>.</summary>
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
