using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Writes all that a world without a device lets hear as a WAV file of floats.</summary>
public sealed class SoundRecorder : IDisposable
{
    const int Head = 44;

    readonly BinaryWriter file;
    readonly List<float> heard = [];

    public SoundRecorder(SoundOutput sound, Stream file)
    {
        this.file = new(file);
        sound.Heard = heard;
        WriteHead();
    }

    /// <summary>Writes the frame that was just stepped.</summary>
    public void Advance()
    {
        file.Write(MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(heard)));
        heard.Clear();
    }

    public void Dispose()
    {
        file.Seek(0, SeekOrigin.Begin);
        WriteHead(); // now the length is known
        file.Dispose();
    }

    void WriteHead()
    {
        const int moment = 2 * sizeof(float);
        uint length = (uint)Math.Clamp(file.BaseStream.Length - Head, 0, uint.MaxValue - Head);
        file.Write("RIFF"u8);
        file.Write(length + Head - 8);
        file.Write("WAVEfmt "u8);
        file.Write(16);
        file.Write((short)3); // floats
        file.Write((short)2);
        file.Write(SoundOutput.Rate);
        file.Write(SoundOutput.Rate * moment);
        file.Write((short)moment);
        file.Write((short)32);
        file.Write("data"u8);
        file.Write(length);
    }
}
