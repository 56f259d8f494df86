using System.Buffers;
using System.Buffers.Text;
using System.ComponentModel;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Scripting.Replacement;

namespace Ostra.Common;

/// <summary>By what a file is known: its length and its SHA-256 in small letters.</summary>
[Browsable(false), Replaceable(false)]
public readonly record struct FileSum(long Length, string Sha256)
{
    public static FileSum Of(ReadOnlySpan<byte> bytes) => new(bytes.Length, Convert.ToHexStringLower(SHA256.HashData(bytes)));

    /// <summary>Of the stream from its beginning to its end.</summary>
    public static FileSum Of(Stream file)
    {
        file.Position = 0;
        return new(file.Length, Convert.ToHexStringLower(SHA256.HashData(file)));
    }
}

/// <summary>
/// What belongs to a release, signed by its publisher. The first line is the signature (ECDSA, P-256, SHA-256) of all bytes after it: a
/// line with the release's number, and one for each file with its SHA-256, its length and its path in the release's folder.
/// </summary>
[Browsable(false), Replaceable(false)]
public sealed class SignedRelease
{
    public const int MostBytes = 16 << 20;
    const int SignatureLength = 64, SignatureLetters = 88; // in bytes, and in base 64
    const string Heading = "release ";

    static readonly UTF8Encoding strict = new(encoderShouldEmitUTF8Identifier: false, throwOnInvalidBytes: true);

    readonly Dictionary<string, FileSum> files = [];

    SignedRelease(byte[] bytes) => Bytes = bytes;

    public byte[] Bytes { get; }

    /// <summary>Later releases have higher ones.</summary>
    public long Number { get; private set; }

    public IReadOnlyDictionary<string, FileSum> Files => files;

    /// <summary>Where the list of a release lies in the folder that it is published from.</summary>
    public static string PathOf(long number) => $"resource/{number}/signed.txt";

    public static byte[] Sign(long number, IReadOnlyDictionary<string, FileSum> files, ECDsa key)
    {
        StringBuilder text = new($"{Heading}{number}\n");
        foreach ((string path, FileSum sum) in files.OrderBy(static file => file.Key, StringComparer.Ordinal))
            text.Append($"{sum.Sha256} {sum.Length} {path}\n");
        byte[] signed = strict.GetBytes(text.ToString());
        return [.. Encoding.ASCII.GetBytes(Convert.ToBase64String(key.SignData(signed, HashAlgorithmName.SHA256))), (byte)'\n', .. signed];
    }

    /// <summary>As programs name a key: the public half, in base 64.</summary>
    public static string NameOf(ECDsa key) => Convert.ToBase64String(key.ExportSubjectPublicKeyInfo());

    /// <param name="keys">Whose signatures count, as <see cref="NameOf"/> gives them.</param>
    /// <exception cref="InvalidDataException">None of them has signed these bytes, or they are no such list.</exception>
    public static SignedRelease Read(byte[] bytes, IEnumerable<string> keys)
    {
        if (bytes.Length > MostBytes) throw new InvalidDataException($"it has {bytes.Length} bytes");
        byte[] signature = new byte[SignatureLength];
        if (bytes.Length <= SignatureLetters || bytes[SignatureLetters] != '\n'
            || Base64.DecodeFromUtf8(bytes.AsSpan(0, SignatureLetters), signature, out _, out int length) != OperationStatus.Done
            || length != SignatureLength) throw new InvalidDataException("it doesn't begin with a signature");
        byte[] signed = bytes[(SignatureLetters + 1)..];
        if (!keys.Any(key => HasSigned(key, signed, signature))) throw new InvalidDataException("no key that this program knows has signed it");

        SignedRelease release = new(bytes);
        try { release.Read(strict.GetString(signed)); }
        catch (Exception e) when (e is FormatException or OverflowException or ArgumentException)
        {
            throw new InvalidDataException($"it is damaged: {e.Message}", e);
        }
        return release;
    }

    static bool HasSigned(string name, byte[] signed, byte[] signature)
    {
        using ECDsa key = ECDsa.Create();
        try { key.ImportSubjectPublicKeyInfo(Convert.FromBase64String(name), out _); }
        catch (Exception e) when (e is FormatException or CryptographicException)
        {
            Log.Error($"'{name}' is no key for releases: {e.Message}");
            return false;
        }
        return key.KeySize == 256 && key.VerifyData(signed, signature, HashAlgorithmName.SHA256);
    }

    void Read(string text)
    {
        string[] lines = text.Split('\n');
        if (!lines[0].StartsWith(Heading, StringComparison.Ordinal) || lines[^1] != "") throw new FormatException("a line is missing");
        Number = long.Parse(lines[0].AsSpan(Heading.Length), NumberStyles.None, CultureInfo.InvariantCulture);
        foreach (string line in lines.AsSpan(1..^1))
        {
            if (line.Split(' ', 3) is not [{ Length: 64 } sum, var length, { Length: > 0 } path]) throw new FormatException($"'{line}'");
            files.Add(path, new(long.Parse(length, NumberStyles.None, CultureInfo.InvariantCulture), sum));
        }
    }

    /// <param name="address">A path in the release's folder, or an address that ends in one.</param>
    /// <returns>None for what the release doesn't have.</returns>
    public FileSum? Find(string address)
    {
        string path = address.Split('?')[0];
        for (int start = 0; ; start++)
        {
            if (files.TryGetValue(path[start..], out FileSum sum)) return sum;
            start = path.IndexOf('/', start);
            if (start < 0) return null;
        }
    }
}
