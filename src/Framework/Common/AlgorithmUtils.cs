using System.Diagnostics.CodeAnalysis;
using System.Security.Cryptography;
using System.Text;

namespace Ostra.Common;

/// <summary>MD5 digests as 32 lower-case hexadecimal digits, and the one-byte scrambling of downloaded texts.</summary>
public static class AlgorithmUtils
{
    public static string HashUtf8MD5(string text) => HashTextMD5(text, Encoding.UTF8);

    public static string HashTextMD5(string text, Encoding encoder) => HashMD5(encoder.GetBytes(text));

    public static string HashMD5(byte[] bs) => Convert.ToHexStringLower(MD5.HashData(bs));

    /// <summary>Answers a new array; the same call undoes itself.</summary>
    [return: NotNullIfNotNull(nameof(bytes))]
    public static byte[]? XorEncrypt(byte[]? bytes, byte xor)
    {
        if (bytes == null) return null;
        byte[] result = new byte[bytes.Length];
        for (int i = 0; i < bytes.Length; i++) result[i] = (byte)(bytes[i] ^ xor);
        return result;
    }
}
