namespace datatools;

/// <summary>Where the library reads its files: a folder, or the text assets of a bundle.</summary>
public interface IExternalFileSystem
{
    /// <summary>Null on failure; <see cref="GetLastError"/> then has the reason.</summary>
    byte[]? ReadAllBytes(string strFilePath);
    bool IsFileExist(string strFilePath);
    string GetLastError();
}

/// <summary>The device's own files.</summary>
public class CDefaultFileSystem : IExternalFileSystem
{
    string m_strLastError = "";

    public byte[]? ReadAllBytes(string strFilePath)
    {
        try
        {
            return GameFiles.Read(strFilePath);
        }
        catch (Exception e)
        {
            m_strLastError = $"读取文件时发生异常({e.Message}) .  File:{strFilePath}";
            return null;
        }
    }

    public bool IsFileExist(string strFilePath) => GameFiles.Exists(strFilePath);
    public string GetLastError() => m_strLastError;
}
