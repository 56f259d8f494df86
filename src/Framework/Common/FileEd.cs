using System.Text;

namespace Ostra.Common;

/// <summary>Reads whole files, and scrambles buffers with a running XOR.</summary>
public static class FileEd
{
    public const uint MIN_BUFF_SIZE = 1024 * 1024;

    public static byte[]? fileBuff;

    /// <summary>The array can be longer than the file: only its first <paramref name="size"/> bytes count.</summary>
    public static byte[]? ReadAllBytes(string path, out int size)
    {
        size = 0;
        if (!GameFiles.Exists(path)) return null;

        using FileStream file = GameFiles.Open(path);
        int length = checked((int)file.Length);
        byte[] bytes = GetBytes(length);
        file.ReadExactly(bytes, 0, length);
        size = length;
        return bytes;
    }

    /// <summary>A byte-order mark stays in the text as its first character.</summary>
    public static string? ReadAllText(string path)
    {
        byte[]? bytes = ReadAllBytes(path, out int size);
        return bytes == null ? null : Encoding.UTF8.GetString(bytes, 0, size);
    }

    /// <summary>An array of at least this size that nobody else holds.</summary>
    public static byte[] GetBytes(int size)
    {
        if (fileBuff != null && fileBuff.Length >= size) return new byte[size];

        int length = checked((int)((size + (long)MIN_BUFF_SIZE - 1) / MIN_BUFF_SIZE * MIN_BUFF_SIZE));
        byte[] grown = new byte[length];
        fileBuff = grown;
        Log.Info("fileBuff size:" + length);
        return grown;
    }

    /// <summary>Works in place: each byte becomes the XOR value of the next. The vector is not used.</summary>
    public static byte[] Encryptor(byte[] bs, string key, string iv)
    {
        if (bs.Length == 0) return bs;
        byte last = Encoding.UTF8.GetBytes(key)[0];
        for (int i = 0; i < bs.Length; i++) bs[i] = last ^= bs[i];
        return bs;
    }

    /// <summary>The same forward chain as <see cref="Encryptor"/>, not its inverse: scripts count on that.</summary>
    public static byte[] Decryptor(byte[] bs, string key, string iv) => Encryptor(bs, key, iv);

    public static void Print(string s) => Log.Info(s);
}
