using System.IO.Hashing;
using Microsoft.Win32.SafeHandles;

namespace Engine;

/// <summary>
/// The bytes of a bundle and its table of contents: a header (mark, length of the table, its CRC-32, length of everything),
/// the table (name; kinds; for each asset its path, kind and length), then the assets in the table's order.
/// A small bundle is held in memory whole; of a large one the file stays open and assets are read when they are asked for.
/// </summary>
sealed class BundleFile : IDisposable
{
    public const uint Mark = 0x31444E42;
    public const int HeaderLength = 20;
    const int HeldInMemory = 64 * 1024;

    readonly ReadOnlyMemory<byte> memory;
    readonly SafeFileHandle? file;
    readonly long offset;

    public string Name { get; private set; } = "";
    public (string Path, AssetKind Kind, long Start, int Length)[] Assets { get; private set; } = [];

    /// <exception cref="InvalidDataException">Says why these bytes are no sound bundle.</exception>
    public BundleFile(ReadOnlyMemory<byte> bytes, uint crc)
    {
        memory = bytes;
        Open(bytes.Length, crc);
    }

    /// <summary>
    /// Opens a file from a byte on; more may follow behind the bundle. A CRC-32 other than 0 is tested over the whole bundle.
    /// </summary>
    public BundleFile(string path, long offset, uint crc, Predicate<ReadOnlyMemory<byte>>? test = null)
    {
        file = GameFiles.OpenHandle(path);
        try
        {
            this.offset = offset;
            long length = RandomAccess.GetLength(file) - offset;
            if (length >= 0 && (length <= HeldInMemory || test is not null))
            {
                memory = Read(0, checked((int)length));
                file.Dispose();
                file = null;
            }
            if (test?.Invoke(memory) == false) throw new InvalidDataException("it isn't the file that was meant");
            Open(length, crc);
        }
        catch
        {
            file?.Dispose();
            throw;
        }
    }

    void Open(long available, uint crc)
    {
        if (available < HeaderLength) throw new InvalidDataException("no bundle: it ends too early");
        PackedReader header = new(Read(0, HeaderLength).Span);
        if (header.UInt32() != Mark) throw new InvalidDataException("no bundle: it begins with something else");
        uint tableLength = header.UInt32(), tableCrc = header.UInt32();
        ulong length = header.UInt32() | (ulong)header.UInt32() << 32;
        if (length > (ulong)available) throw new InvalidDataException($"the bundle is cut off: {available} bytes of {length} are there");
        if (tableLength > length - HeaderLength) throw PackedReader.Damaged("the table is longer than the bundle");
        if (crc != 0 && Checksum((long)length) is var found && found != crc)
            throw new InvalidDataException($"its CRC-32 is {found}, expected was {crc}");

        ReadOnlySpan<byte> table = Read(HeaderLength, (int)tableLength).Span;
        if (Crc32.HashToUInt32(table) != tableCrc) throw PackedReader.Damaged("the table doesn't match its CRC-32");
        PackedReader r = new(table);
        Name = r.Text();
        AssetKind[] kinds = new AssetKind[r.Count()];
        for (int i = 0; i < kinds.Length; i++) kinds[i] = AssetKind.Find(r.Text());
        Assets = new (string, AssetKind, long, int)[r.Count(3)];
        long start = HeaderLength + tableLength;
        for (int i = 0; i < Assets.Length; i++)
        {
            Assets[i] = (r.Text(), kinds[r.Index(kinds.Length)], start, r.Int());
            start += Assets[i].Length;
        }
        if (start != (long)length) throw PackedReader.Damaged("the lengths of the assets don't add up");
    }

    /// <summary>Any thread.</summary>
    public ReadOnlyMemory<byte> Read(long start, int length)
    {
        if (file is null) return memory.Slice((int)start, length);
        byte[] bytes = GC.AllocateUninitializedArray<byte>(length);
        Read(start, bytes);
        return bytes;
    }

    void Read(long start, Span<byte> into)
    {
        for (int done = 0; done < into.Length;)
        {
            int count = RandomAccess.Read(file!, into[done..], offset + start + done);
            if (count == 0) throw new InvalidDataException("the file was cut off while it was open");
            done += count;
        }
    }

    uint Checksum(long length)
    {
        if (file is null) return Crc32.HashToUInt32(memory.Span[..(int)length]);
        Crc32 crc = new();
        byte[] part = GC.AllocateUninitializedArray<byte>((int)Math.Min(length, 1 << 20));
        for (long at = 0; at < length; at += part.Length)
        {
            Span<byte> now = part.AsSpan(0, (int)Math.Min(part.Length, length - at));
            Read(at, now);
            crc.Append(now);
        }
        return crc.GetCurrentHashAsUInt32();
    }

    public void Dispose() => file?.Dispose();
}
