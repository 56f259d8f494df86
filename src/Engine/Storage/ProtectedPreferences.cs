using System.Buffers.Text;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace Engine;

/// <summary>
/// Numbers among the <see cref="Preferences"/> that nobody changes by accident: neither key nor value can be read there, and a value that
/// was changed by hand counts as none. That keeps honest people honest; it is no secret.
/// </summary>
public static class ProtectedPreferences
{
    public static void SetInt(string key, int value)
    {
        byte[] mask = Mask(key);
        string text = value.ToString(CultureInfo.InvariantCulture);
        byte[] plain = [.. Check(key, text), .. Encoding.ASCII.GetBytes(text)];
        for (int i = 0; i < plain.Length; i++) plain[i] ^= mask[i];
        Preferences.SetText(NameOf(key), Convert.ToBase64String(plain));
    }

    public static int GetInt(string key, int otherwise = 0)
    {
        Span<byte> plain = stackalloc byte[32];
        byte[] mask = Mask(key);
        if (!Convert.TryFromBase64String(Preferences.GetText(NameOf(key)), plain, out int length) || length <= 4) return otherwise;
        for (int i = 0; i < length; i++) plain[i] ^= mask[i];
        string text = Encoding.ASCII.GetString(plain[4..length]);
        return plain[..4].SequenceEqual(Check(key, text)) && int.TryParse(text, CultureInfo.InvariantCulture, out int value) ? value
            : otherwise;
    }

    static string NameOf(string key) => Base64Url.EncodeToString(Hash("name", key).AsSpan(0, 12));
    static byte[] Mask(string key) => Hash("mask", key);
    static ReadOnlySpan<byte> Check(string key, string text) => Hash("check", key + "=" + text).AsSpan(0, 4);
    static byte[] Hash(string use, string text) => SHA256.HashData(Encoding.UTF8.GetBytes($"ostra {use} {text}"));
}
