using System.Text;

namespace Morvane;

public static partial class Utility
{
    public static class File
    {
        /// <exception cref="MorvaneFrameworkException">There is no such file.</exception>
        public static string ReadFileAllText(string path) => ReadTextRegular(ReadFileAllBytes(path));

        /// <summary>Also while others write it.</summary>
        public static byte[] ReadFileAllBytes(string path)
        {
            if (!GameFiles.Exists(path)) throw new MorvaneFrameworkException("File Not Found");
            using FileStream file = GameFiles.Open(path);
            byte[] bytes = new byte[file.Length];
            file.ReadExactly(bytes);
            return bytes;
        }

        /// <summary>UTF-8, with a byte-order mark or without.</summary>
        public static string ReadTextRegular(byte[] bytes) =>
            Encoding.UTF8.GetString(bytes.AsSpan().StartsWith(Encoding.UTF8.Preamble) ? bytes.AsSpan(3) : bytes);

        /// <summary>As UTF-8 behind a byte-order mark. Whoever reads meanwhile finds the old text or the new one.</summary>
        public static void WriteFileAllText(string path, string text) => WholeFile.Write(path, BytesOf(text));

        internal static byte[] BytesOf(string text) => [.. Encoding.UTF8.Preamble, .. Encoding.UTF8.GetBytes(text)];
    }

    /// <summary>
    /// Paths as lists of names, with either slash between them. What is put together is relative and has no slash at its ends.
    /// </summary>
    public static class Path
    {
        public static List<string>? GetUnits(string? path) =>
            path is null ? null : [.. path.Split(['/', '\\'], StringSplitOptions.RemoveEmptyEntries)];

        public static string? BuildString(params List<string>?[]? units) =>
            units is null ? null : string.Join('/', units.SelectMany(static u => u ?? []));

        public static string? RegularPath(string? path) => string.IsNullOrEmpty(path) ? path : BuildString(GetUnits(path));

        public static string Combine(string? a, string? b) => BuildString(GetUnits(a), GetUnits(b))!;
        public static string Combine(string? a, string? b, string? c) => BuildString(GetUnits(a), GetUnits(b), GetUnits(c))!;
        public static string Combine(string? a, string? b, string? c, string? d) =>
            BuildString(GetUnits(a), GetUnits(b), GetUnits(c), GetUnits(d))!;

        public static string? Last(string? path) => GetUnits(path) is { } units ? units.LastOrDefault("") : null;
        public static string? Back(string? path) => Back(path, 1);
        public static string? Back(string? path, int count) => GetUnits(path) is { } units ? BuildString([.. units.SkipLast(count)]) : null;
    }
}
