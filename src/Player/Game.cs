using System.Collections;
using AssetLoadCfg;
using Engine;
using Ostra.Base;
using Ostra.Script;

namespace Ostra.Player;

/// <summary>The game itself. Its scene is one of the program's own; what stands in it starts bundles, scripts and all else.</summary>
static class Game
{
    const string Scene = "Game";

    /// <summary>The mini-games that come with the program: named here, they are known to scripts and to content.</summary>
    static readonly Type[] miniGames = [typeof(ryx.IFGame), typeof(Kestrin.KestrinEnter)];

    /// <summary>Before any script runs.</summary>
    public static void AddMiniGames() => LuaEnvironment.Assemblies.AddRange(miniGames.Select(game => game.Assembly));

    public static void Start() => Dispatcher.Run(Open());

    static IEnumerator Open()
    {
        LoadChannelCfg.LoadConfig(_ => { });
        ChannelCfg channel = LoadChannelCfg.channelCfg!;
        yield return Wait.While(() => channel.loadState == LoadState.LOADING);

        // A configuration that names no server says that the content which came with the program is all there is.
        Dictionary<string, object?> config = channel.assetsUpdateInfo ?? [];
        if (!config.ContainsKey("update_url") && !config.ContainsKey("update_urls"))
        {
            AssetBundleManager.s_IsLocalReviewing = true;
            AssetBundleManager.serverUpdateJson = AssetBundleManager.ToJson(config);
        }
        World.Current.Scenes.Load(Scene);
    }
}
