using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Writes all that a world without a device lets hear as a WAV file of floats.</summary>
public sealed class SoundRecorder : IDisposable
{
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
        uint length = (uint)Math.Clamp(file.BaseStream.Length - WaveFile.HeadLength, 0, uint.MaxValue - WaveFile.HeadLength);
        WaveFile.WriteHead(file, 2, SoundOutput.Rate, sizeof(float), length);
    }
}
