using System.Reflection;
using Engine;
using Ostra.Script;
using Zorvo;

namespace Ostra.Player;

/// <summary>
/// The game itself. Its first scene brings the content up to date; the next one starts bundles, scripts and all else. Both are the
/// program's own.
/// </summary>
static class Game
{
    const string Scene = "Launcher", Cover = "StartupCanvas";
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

    /// <summary>
    /// Makes what comes with the program besides the framework known to scripts and to content: all projects that this one refers to.
    /// Before any script runs.
    /// </summary>
    public static void AddParts()
    {
        foreach (AssemblyMetadataAttribute known in typeof(Game).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>())
            if (known.Value == "part" && Assembly.Load(known.Key) is var part && !LuaEnvironment.Assemblies.Contains(part))
                LuaEnvironment.Assemblies.Add(part);
    }

    /// <param name="page">A script that opens a screen in home's place, as the workshop's.</param>
    /// <param name="play">A game of the home screen and its level: content/lua/play.lua opens it as soon as home is there.</param>
    /// <param name="servers">Addresses of a release's configuration, in place of those that the content names.</param>
    public static void Start((string Game, int Level)? play, string? page, string[] servers)
    {
        Screen.Orientation = ScreenOrientation.Portrait; // also in a window that was asked to be wide
        LuaEnvironment.LuaEnv!.Set("AskedPage", page);
        if (play is { } asked)
        {
            LuaEnvironment.LuaEnv.Set("AskedGame", asked.Game);
            LuaEnvironment.LuaEnv.Set("AskedLevel", asked.Level);
        }
        started = true;
        ZorvoSDK_Android.UpdateAddresses = servers;
        World.Current.Scenes.Load(Scene);
    }
}
