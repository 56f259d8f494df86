using System.IO.Hashing;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace ContentBuilder;

/// <summary>The files of the bundle package in the form that the content update reads.</summary>
static class PackageFiles
{
    /// <summary>
    /// AES-256-CBC: the key is the MD5 text of the passphrase, the vector is the middle of the MD5 text of the bundle's name.
    /// </summary>
    public static byte[] Encrypt(byte[] bundle, string name, string passphrase)
    {
        using Aes aes = Aes.Create();
        aes.Key = Encoding.ASCII.GetBytes(Md5(passphrase));
        return aes.EncryptCbc(bundle, Encoding.ASCII.GetBytes(Md5(name)[8..24]));

        static string Md5(string text) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(text)));
    }

    /// <summary>
    /// An entry of the hash list: version, content hash, size, CRC-32 of the stored file, and the CRC-32 that the engine tests
    /// when it opens the bundle.
    /// </summary>
    public static string[] Listed(string version, byte[] stored, byte[] bundle) =>
        [version, Convert.ToHexStringLower(MD5.HashData(stored)), $"{stored.Length}", $"{Crc32.HashToUInt32(stored)}",
            $"{Crc32.HashToUInt32(bundle)}"];

    public static byte[] HashList(IEnumerable<(string Name, string[] Entry)> files)
    {
        MemoryStream memory = new();
        using (Utf8JsonWriter json = new(memory))
        {
            json.WriteStartObject();
            json.WriteBoolean("isDirty", false);
            json.WriteStartObject("list");
            foreach ((string name, string[] entry) in files)
            {
                json.WriteStartArray(name);
                foreach (string element in entry) json.WriteStringValue(element);
                json.WriteEndArray();
            }
            json.WriteEndObject();
            json.WriteNull("key2mark");
            json.WriteNull("mark2list");
            json.WriteNull("acc");
            json.WriteEndObject();
        }
        return memory.ToArray();
    }

    /// <summary>The bundle that says what every other one needs.</summary>
    public static byte[] Manifest(string name, Element content)
    {
        Problems problems = new();
        Draft draft = new MarkupReader(new(new(), problems), new(), problems).Read(name, content);
        if (problems.Count > 0) throw new InvalidOperationException(string.Join('\n', problems.Lines()));
        MemoryStream bundle = new();
        BundleWriter.Write(bundle, name, [("AssetBundleManifest", AssetKind.Tree, DraftPacker.Pack(draft, out _))]);
        return bundle.ToArray();
    }
}
