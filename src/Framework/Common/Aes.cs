using System.Text;

namespace Ostra.Common;

/// <summary>
/// <see cref="Cipher"/> with texts for key and vector: their UTF-8 bytes, also where such a text looks like hexadecimal digits.
/// </summary>
public static class Aes
{
    public static byte[] Encryptor(byte[] bs, string key, string iv) =>
        Cipher.Encrypt(bs, Encoding.UTF8.GetBytes(key), Encoding.UTF8.GetBytes(iv));

    public static byte[] Decryptor(byte[] bs, string key, string iv) =>
        Cipher.Decrypt(bs, Encoding.UTF8.GetBytes(key), Encoding.UTF8.GetBytes(iv));
}
