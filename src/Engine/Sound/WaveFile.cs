using System.ComponentModel;

namespace Engine;

/// <summary>Sounds as they are written.</summary>
[Browsable(false)]
public static class WaveFile
{
    public const int HeadLength = 44;

    /// <summary>What stands before the samples, which take turns: one of each channel.</summary>
    /// <param name="bytes">Of a sample: 4 is a float, 2 and 1 are whole numbers.</param>
    /// <param name="length">Of all samples, in bytes.</param>
    public static void WriteHead(BinaryWriter file, int channels, int rate, int bytes, uint length)
    {
        file.Write("RIFF"u8);
        file.Write(length + HeadLength - 8);
        file.Write("WAVEfmt "u8);
        file.Write(16);
        file.Write((short)(bytes == 4 ? 3 : 1));
        file.Write((short)channels);
        file.Write(rate);
        file.Write(rate * channels * bytes);
        file.Write((short)(channels * bytes));
        file.Write((short)(bytes * 8));
        file.Write("data"u8);
        file.Write(length);
    }
}
