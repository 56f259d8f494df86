/*
 * Writes a bundle as header, table and then the bytes of all assets in the order of the list; the
 * table holds lengths and no offsets, so the order must be the same in both.
 */
using System.IO.Hashing;

namespace ContentBuilder;

/// <summary>Writes the format that <see cref="BundleFile"/> reads.</summary>
static class BundleWriter
{
    public static void Write(Stream file, string name, IReadOnlyList<(string Path, string Kind, ReadOnlyMemory<byte> Data)> assets)
    {
        Table<string> kinds = new();
        // Entries are collected apart, because the names of the kinds stand before them but are
        // only complete after the last asset.
        PackedWriter entries = new(), table = new();
        long length = 0;
        foreach ((string path, string kind, ReadOnlyMemory<byte> data) in assets)
        {
            entries.Text(path);
            entries.Int(kinds[kind]);
            entries.Int(data.Length);
            length += data.Length;
        }
        table.Text(name);
        table.Int(kinds.Items.Count);
        foreach (string kind in kinds.Items) table.Text(kind);
        table.Int(assets.Count);
        table.Bytes(entries.Written);

        // The length covers the whole file, header included, and goes out as two halves, the lower
        // one first.
        length += BundleFile.HeaderLength + table.Written.Length;
        PackedWriter header = new();
        header.UInt32(BundleFile.Mark);
        header.UInt32((uint)table.Written.Length);
        header.UInt32(Crc32.HashToUInt32(table.Written));
        header.UInt32((uint)length);
        header.UInt32((uint)(length >> 32));
        file.Write(header.Written);
        file.Write(table.Written);
        foreach ((string Path, string Kind, ReadOnlyMemory<byte> Data) asset in assets) file.Write(asset.Data.Span);
    }
}
