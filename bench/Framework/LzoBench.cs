/*
 * Builds about 2 MB of record-like text, packs it once for the unpacking test, and prints the best
 * speed of 50 runs each way.
 */
using System.Text;
using Ostra.Common;

namespace Framework.Bench;

/// <summary>Packing and unpacking a battle record of 2 MB.</summary>
static class LzoBench
{
    public static void Run()
    {
        // The fixed seed keeps the text, and so the packed size, alike from start to start.
        System.Random random = new(1);
        StringBuilder text = new();
        while (text.Length < 2_000_000)
            text.Append($"{{\"hero\":{random.Next(12)},\"skill\":{random.Next(400)},\"hit\":{random.Next(100_000)}}},");
        byte[] plain = Encoding.UTF8.GetBytes(text.ToString());
        byte[] packed = Lzo.Compress(plain);
        // Reused by all unpacking runs, so their time holds no allocation of a result this large.
        byte[] buffer = new byte[plain.Length];

        double packing = Measure.Best(50, () => Lzo.Compress(plain));
        double unpacking = Measure.Best(50, () => Lzo.Decompress(packed, buffer));
        // Both speeds count unpacked bytes: 2 MB in 10 ms is 200 MB/s.
        Measure.Print("LZO pack", $"{plain.Length / packing / 1e6:F0} MB/s", $"to {100.0 * packed.Length / plain.Length:F0} %");
        Measure.Print("LZO unpack", $"{plain.Length / unpacking / 1e6:F0} MB/s");
    }
}
