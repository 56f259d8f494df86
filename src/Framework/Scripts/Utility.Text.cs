using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Ostra.Common;
using Scripting;
using Aes = Ostra.Common.Aes;

namespace Ostra.Script;

/// <summary>
/// What scripts can't do in Lua itself. All of it is static, runs on the main thread and is called by its given name.
/// This part: texts, numbers and digests.
/// </summary>
public partial class Utility
{
    static readonly DateTime baseTime = DateTime.UnixEpoch;
    static readonly string pwd_key = AlgorithmUtils.HashUtf8MD5(BuildSettings.TextPassphrase);
    static ulong nNext = 1;

    /// <summary>Below 32749.</summary>
    public static uint BKDRHash(string strToHash)
    {
        uint hash = 0u;
        foreach (char unit in strToHash) hash = (hash * 131 + unit) % 32749;
        return hash;
    }

    public static string Md5(string val) => AlgorithmUtils.HashUtf8MD5(val);

    public static string SHA1(string content) => SHA1(content, Encoding.UTF8);

    /// <summary>In upper case, unlike <see cref="Md5"/>.</summary>
    public static string SHA1(string content, Encoding encode)
    {
        try
        {
            return Convert.ToHexString(System.Security.Cryptography.SHA1.HashData(encode.GetBytes(content)));
        }
        catch (Exception e)
        {
            throw new CryptographicException("SHA1加密出错：" + e.Message, e);
        }
    }

    /// <summary>Compares piece by piece as numbers; 1.2.0 is higher than 1.2. A piece that is no number is an error.</summary>
    public static bool VersionIsHigher(string left, string right)
    {
        string[] a = left.Split('.', StringSplitOptions.RemoveEmptyEntries);
        string[] b = right.Split('.', StringSplitOptions.RemoveEmptyEntries);
        for (int i = 0; i < Math.Min(a.Length, b.Length); i++)
        {
            int difference = int.Parse(a[i]).CompareTo(int.Parse(b[i]));
            if (difference != 0) return difference > 0;
        }
        return a.Length > b.Length;
    }

    /// <summary>The longest beginning that takes no more than this many UTF-8 bytes; characters stay whole.</summary>
    public static string LimitString(int maxLength, string str)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(maxLength);
        for (int i = 0, end; i < str.Length; i = end)
        {
            end = Skip(str, i, 1);
            maxLength -= Encoding.UTF8.GetByteCount(str.AsSpan(i, end - i));
            if (maxLength < 0) return str[..i];
        }
        return str;
    }

    public static int GetStringByteLen(string str) => Encoding.UTF8.GetByteCount(str);

    /// <summary>Counts from 1; none past the end.</summary>
    public static string? GetCharInString(string str, int index) => Cut(str, index, 1);

    /// <summary>Counts from 1; none when the text ends before the last character asked for.</summary>
    public static string? GetSubString(string str, int index, int count) => Cut(str, index, count);

    static string? Cut(string str, int index, int count)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(index, 1);
        ArgumentOutOfRangeException.ThrowIfNegative(count);
        int start = Skip(str, 0, index - 1), end = start < 0 ? -1 : Skip(str, start, count);
        return end < 0 ? null : str[start..end];
    }

    /// <summary>
    /// Over some characters as readers count them: an emoji is one, whatever it is made of, and so is a letter with its marks. The two
    /// signs of a line break stay two. -1 if there are fewer.
    /// </summary>
    static int Skip(string str, int from, int count)
    {
        for (; count > 0; count--)
        {
            if (from == str.Length) return -1;
            from += str[from] == '\r' ? 1 : StringInfo.GetNextTextElementLength(str.AsSpan(from));
        }
        return from;
    }

    public static string[] GetCharArray(string str)
    {
        List<string> all = [];
        for (int i = 0, end; i < str.Length; i = end) all.Add(str[i..(end = Skip(str, i, 1))]);
        return [.. all];
    }

    public static string NewGUID() => Guid.NewGuid().ToString();

    public static void SetSeed(ulong seed) => nNext = seed;

    /// <summary>0 to 32767.</summary>
    public static double GenerateNum()
    {
        nNext = nNext * 214013 + 2531011;
        return (nNext >> 16) & 0x7FFF;
    }

    /// <summary>
    /// The lowest 32 bits under the keys 0 to 31. Key 31 stands for all bits from there on, and is 0 for negative numbers.
    /// </summary>
    public static LuaTable IntToBiteArray(long num)
    {
        LuaTable bits = LuaEnvironment.LuaEnv!.NewTable();
        for (int i = 0; i < 32; i++) bits.Set(i, (num & (1 << i)) > 0 ? 1 : 0);
        return bits;
    }

    public static double GetNowMiliseconds() => (DateTime.UtcNow - baseTime).Ticks / TimeSpan.TicksPerMillisecond;

    /// <summary>Lua can't make typed arrays itself.</summary>
    public static Array CreateInstance(Type T, int size) => Array.CreateInstance(T, size);

    /// <summary>Base64 of the encrypted text; the vector has 16 characters.</summary>
    public static string Encryptor(string plain, string iv) =>
        Convert.ToBase64String(Aes.Encryptor(Encoding.UTF8.GetBytes(plain), pwd_key, iv));

    public static string Decryptor(string encrypted, string iv) =>
        Encoding.UTF8.GetString(Aes.Decryptor(Convert.FromBase64String(encrypted), pwd_key, iv));
}
