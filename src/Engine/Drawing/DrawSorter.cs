namespace Engine;

/// <summary>Puts draw items in order: by sorting layer, sorting order, queue and distance, and where these are equal as they came.</summary>
sealed class DrawSorter
{
    const int FirstTransparent = 2501; // queues below are drawn from near to far, so that what is hidden costs little

    struct Key
    {
        public ulong Place;
        public uint Depth;
        public int Item;
    }

    Key[] keys = [], spare = [];
    readonly int[] starts = new int[256];

    public void Sort(ReadOnlySpan<DrawItem> items, int[] order)
    {
        int count = items.Length;
        if (keys.Length < count) (keys, spare) = (new Key[order.Length], new Key[order.Length]);
        if (count == 0) return;

        Span<Key> k = keys.AsSpan(0, count);
        ulong placeBits = 0; // those in which keys differ
        uint depthBits = 0;
        bool sorted = true;
        for (int i = 0; i < count; i++)
        {
            ref readonly DrawItem item = ref items[i];
            int queue = item.Material!.Queue;
            // 10 bits, 32 bits, 14 bits
            k[i].Place = (ulong)(Math.Clamp(item.SortingLayer, -512, 511) + 512) << 46 | (ulong)((uint)item.SortingOrder ^ 0x80000000) << 14 | (uint)Math.Clamp(queue, 0, 16383);
            int bits = BitConverter.SingleToInt32Bits(item.Distance);
            uint rising = (uint)(bits ^ (bits >> 31 | int.MinValue)); // floats in the order of whole numbers
            k[i].Depth = queue >= FirstTransparent ? ~rising : rising;
            k[i].Item = i;
            placeBits |= k[i].Place ^ k[0].Place;
            depthBits |= k[i].Depth ^ k[0].Depth;
            if (i > 0) sorted &= k[i - 1].Place < k[i].Place || k[i - 1].Place == k[i].Place && k[i - 1].Depth <= k[i].Depth;
        }

        if (!sorted)
        {
            for (int shift = 0; shift < 32; shift += 8)
                if ((depthBits >> shift & 255) != 0) Pass(count, shift, byPlace: false);
            for (int shift = 0; shift < 64; shift += 8)
                if ((placeBits >> shift & 255) != 0) Pass(count, shift, byPlace: true);
        }
        k = keys.AsSpan(0, count);
        for (int i = 0; i < count; i++) order[i] = k[i].Item;
    }

    /// <summary>Sorts by one byte and keeps the order of equal ones, so that the passes add up from the lowest byte to the highest.</summary>
    void Pass(int count, int shift, bool byPlace)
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
