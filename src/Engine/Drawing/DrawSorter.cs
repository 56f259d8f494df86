namespace Engine;

/// <summary>Orders what is drawn: by sorting layer, sorting order, queue and distance, and where these are equal as it came.</summary>
sealed class DrawSorter
{
    const int FirstTransparent = 2501; // queues below are drawn from near to far, so that what is hidden costs little

    public struct Key
    {
        public ulong Place;
        public uint Depth;
        public int Piece;
    }

    Key[] keys = new Key[256], spare = [];
    readonly int[] starts = new int[256];
    int count;
    ulong lastPlace, placeBits; // those bits in which keys differ
    uint lastDepth, depthBits;
    bool sorted;

    public void Clear() => (count, placeBits, depthBits, sorted) = (0, 0, 0, true);

    public void Add(int layer, int order, int queue, float distance)
    {
        if (count == keys.Length) Array.Resize(ref keys, count * 2);
        int bits = BitConverter.SingleToInt32Bits(distance);
        uint depth = (uint)(bits ^ (bits >> 31 | int.MinValue)); // floats in the order of whole numbers
        if (queue >= FirstTransparent) depth = ~depth;
        // 10 bits, 32 bits, 14 bits
        ulong place = (ulong)(Math.Clamp(layer, -512, 511) + 512) << 46 | (ulong)((uint)order ^ 0x80000000) << 14
            | (uint)Math.Clamp(queue, 0, 16383);
        if (count > 0)
        {
            sorted &= lastPlace < place || lastPlace == place && lastDepth <= depth;
            placeBits |= place ^ lastPlace;
            depthBits |= depth ^ lastDepth;
        }
        ref Key key = ref keys[count];
        key.Place = lastPlace = place;
        key.Depth = lastDepth = depth;
        key.Piece = count++;
    }

    public ReadOnlySpan<Key> Sort()
    {
        if (!sorted)
        {
            if (spare.Length < keys.Length) spare = new Key[keys.Length];
            for (int shift = 0; shift < 32; shift += 8)
                if ((depthBits >> shift & 255) != 0) Pass(shift, byPlace: false);
            for (int shift = 0; shift < 64; shift += 8)
                if ((placeBits >> shift & 255) != 0) Pass(shift, byPlace: true);
        }
        return keys.AsSpan(0, count);
    }

    /// <summary>
    /// Sorts by one byte and keeps the order of equal ones, so that the passes add up from the lowest byte to the highest.
    /// </summary>
    void Pass(int shift, bool byPlace)
    {
        Array.Clear(starts);
        ReadOnlySpan<Key> from = keys.AsSpan(0, count);
        Span<Key> to = spare;
        if (byPlace) foreach (ref readonly Key k in from) starts[(byte)(k.Place >> shift)]++;
        else foreach (ref readonly Key k in from) starts[(byte)(k.Depth >> shift)]++;
        int sum = 0;
        foreach (ref int start in starts.AsSpan()) (start, sum) = (sum, sum + start);
        if (byPlace) foreach (ref readonly Key k in from) to[starts[(byte)(k.Place >> shift)]++] = k;
        else foreach (ref readonly Key k in from) to[starts[(byte)(k.Depth >> shift)]++] = k;
        (keys, spare) = (spare, keys);
    }
}
