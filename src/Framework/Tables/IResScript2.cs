namespace datatools;

/// <summary>A tree of named objects with text properties, read from XML.</summary>
public interface IResScript2
{
    /// <summary>Reads through the device's own files when no file system is given.</summary>
    bool LoadResScript(string strFileName, IExternalFileSystem? pFileSystem);
    IResObject2 GetResObjectRoot();
    string GetLastError();
}

public interface IResObject2
{
    string GetObjectName();
    uint GetID();
    int GetSubObjectCount();
    /// <summary>The first child of that name, or null.</summary>
    IResObject2? GetSubObjectByName(string strObjectName);
    IResObject2? GetSubObjectByIndex(int iIndex);
    string GetPropertyString(string strPropertyName, string strDefaultVal);
    /// <summary>Throws <see cref="FormatException"/> or <see cref="OverflowException"/> for text that is no whole number.</summary>
    int GetPropertyInt(string strPropertyName, int iDefaultValue);
}
