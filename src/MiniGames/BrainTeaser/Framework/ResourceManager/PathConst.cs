/*
 * Holds the folder and file names of the game's content; ResourceLoad joins the record names to
 * the update and package folders to read them.
 */
namespace ryxTessolin.Plugins.Corvane.VemCore.ResourceManager;

public static class PathConst
{
    public static readonly string PLUGIN_PATH = ContentFolders.Current.Program + "/CasualGame/Tessolin/Plugins";
    public const string AB_DIR_WITH_ASSETS = "Assets/CasualGame/Tessolin/Resource/Resources";
    public const string APP_INFO_FILE_NAME = "appinfo.json", ASSET_INFO_FILE_NAME = "assetinfo.json", GAME_CONFIG_FILE_NAME = "gameconfig.json";
    public const string AB_DIR_NAME = "ResAssetbundle";
}
