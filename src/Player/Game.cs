using System.Collections;
using AssetLoadCfg;
using Engine;
using Ostra.Base;
using Ostra.Script;

namespace Ostra.Player;

/// <summary>The game itself. Its scene is one of the program's own; what stands in it starts bundles, scripts and all else.</summary>
static class Game
{
    const string Scene = "Game", Cover = "StartupCanvas";
    const float LongestHurry = 3; // seconds: who waits for a slow server may rest

    /// <summary>What the window shows before there is any picture: the sky of the start-up screen.</summary>
    public static readonly Color Dusk = new(0.2f, 0.15f, 0.35f);

    static bool started, covered;

    /// <summary>
    /// From the program's start until the scripts lift the cover. Nobody watches anything that moves by frames, so frames needn't rest.
    /// </summary>
    public static bool Starting
    {
        get
        {
            if (!started || Clock.RealTime > LongestHurry) return false;
            bool wasCovered = covered;
            covered = SceneObject.Find(Cover) != null;
            return started = covered || !wasCovered;
        }
    }

    /// <summary>The mini-games that come with the program: named here, they are known to scripts and to content.</summary>
    static readonly Type[] miniGames =
    [
        typeof(ryx.IFGame),
        typeof(DovrikEnter.DovrikEnter),
        typeof(Kestrin.KestrinEnter),
        typeof(SnarvelMiniGame.SnarvelEnter),
        typeof(TraxenEnter.TraxenEnter),
        typeof(VelkorEnter.VelkorEnter),
    ];

    /// <summary>Before any script runs.</summary>
    public static void AddMiniGames() => LuaEnvironment.Assemblies.AddRange(miniGames.Select(game => game.Assembly));

    /// <param name="play">A game of the home screen and its level: content/lua/play.lua opens it as soon as home is there.</param>
    public static void Start((string Game, int Level)? play)
    {
        if (play is { } asked)
        {
            LuaEnvironment.LuaEnv!.Set("AskedGame", asked.Game);
            LuaEnvironment.LuaEnv.Set("AskedLevel", asked.Level);
        }
        started = true;
        Dispatcher.Run(Open());
    }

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
