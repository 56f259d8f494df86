using System.IO.Hashing;
using System.Runtime.InteropServices;

namespace ContentBuilder;

/// <summary>Tells whether something changed between two runs.</summary>
static class Hash
{
    public static long Of(ReadOnlySpan<byte> data) => (long)XxHash3.HashToUInt64(data);
    public static long Of(string text) => Of(MemoryMarshal.AsBytes(text.AsSpan()));
}
