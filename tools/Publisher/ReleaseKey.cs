using System.Security.Cryptography;
using System.Text;

namespace Publisher;

/// <summary>The publisher's private key, in a file that nobody but him can read.</summary>
static class ReleaseKey
{
    public static string UsualFile { get; } = Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.ApplicationData, Environment.SpecialFolderOption.Create), "Ostra", "release-key.pem");

    /// <summary>Makes the key if there is none.</summary>
    /// <exception cref="ArgumentException">The file has something else.</exception>
    public static ECDsa Open(string file)
    {
        if (!File.Exists(file)) Make(file);
        ECDsa key = ECDsa.Create();
        key.ImportFromPem(File.ReadAllText(file));
        return key.KeySize == 256 ? key : throw new ArgumentException("it is no key of the curve P-256");
    }

    static void Make(string file)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        using ECDsa key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        FileStreamOptions own = new() { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows()) own.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        string beside = file + ".new"; // half a key would be in the way for ever
        using (FileStream output = new(beside, own))
        {
            output.Write(Encoding.ASCII.GetBytes(key.ExportPkcs8PrivateKeyPem()));
            output.Flush(flushToDisk: true);
        }
        File.Move(beside, file);
        Console.WriteLine($"A key that signs releases was made: {file}. Keep a copy: programs that know it take nothing else.");
    }
}
