namespace ryxTessolin.Plugins.Corvane.VemCore.ResourceManager;

/// <summary>What the game knows about itself from one start to the next.</summary>
public class AppInfo
{
    public string appVersion = "1.0";
    /// <summary>Over the whole content; equal ones need no update.</summary>
    public string? assetTotalHash;
    /// <summary>Content above it waits.</summary>
    public int curLevel;
    public LanguageType curLanguage = LanguageType.zh_cn;
    /// <summary>Shown before content is downloaded.</summary>
    public string updateNotice = "";
    /// <summary>The package's files have been copied to where updates lie.</summary>
    public bool isReleaseOk;
    public long assetFileSize = 2 << 20;
    /// <summary>What the program came with when the updates beside this record began. With another program they go.</summary>
    public string? packageHash;

    public void CopyFrom(AppInfo other) =>
        (appVersion, assetTotalHash, curLevel, curLanguage) = (other.appVersion, other.assetTotalHash, other.curLevel, other.curLanguage);
}
