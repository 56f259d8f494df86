using System.Security.Cryptography;
using System.Text;

namespace Ostra.Common;

/// <summary>
/// AES in CBC mode with PKCS#7 padding over whole buffers. Key and vector are the UTF-8 bytes of the texts
/// themselves, also where such a text looks like hexadecimal digits. Safe on any thread.
/// </summary>
public static class Aes
{
    const int Block = 16;

    public static byte[] Encryptor(byte[] bs, string key, string iv)
    {
        using System.Security.Cryptography.Aes cipher = Open(key);
        return cipher.EncryptCbc(bs, Encoding.UTF8.GetBytes(iv));
    }

    public static byte[] Decryptor(byte[] bs, string key, string iv)
    {
        using System.Security.Cryptography.Aes cipher = Open(key);
        byte[] vector = Encoding.UTF8.GetBytes(iv);
        int bodyLength = bs.Length - Block;
        if (bodyLength < Block || bs.Length % Block != 0 || vector.Length != Block) return cipher.DecryptCbc(bs, vector);

        // Bundles run to tens of megabytes. The last block tells the exact length, so that the rest is
        // decrypted straight into the result and never held a third time.
        byte[] ending = cipher.DecryptCbc(bs.AsSpan(bodyLength), bs.AsSpan(bodyLength - Block, Block));
        byte[] plain = GC.AllocateUninitializedArray<byte>(bodyLength + ending.Length);
        cipher.DecryptCbc(bs.AsSpan(0, bodyLength), vector, plain, PaddingMode.None);
        ending.CopyTo(plain, bodyLength);
        return plain;
    }

    static System.Security.Cryptography.Aes Open(string key)
    {
        System.Security.Cryptography.Aes cipher = System.Security.Cryptography.Aes.Create();
        cipher.Key = Encoding.UTF8.GetBytes(key);
        return cipher;
    }
}
