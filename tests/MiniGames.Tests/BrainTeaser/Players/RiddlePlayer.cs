/*
 * Chooses the player for the open level by the type of its rules component, then hands the rules
 * to it. The static Tempt and Solve search the current level on each call, so they work on the
 * rules that are there now. The generic class casts them to the type the player knows; Find has
 * matched that type before, so the cast holds.
 */
using ryxTessolin.Scripts.Common;

namespace MiniGames.Tests.BrainTeaser.Players;

/// <summary>Knows one kind of riddle, and plays it with the pointer.</summary>
public abstract class RiddlePlayer
{
    /// <summary>
    /// One instance of each concrete player, made by reflection with a parameterless constructor,
    /// so a new class needs no registration. The instances are shared by the tests and must keep
    /// nothing of one game.
    /// </summary>
    static readonly RiddlePlayer[] all = [.. typeof(RiddlePlayer).Assembly.GetTypes()
        .Where(static type => type.IsSubclassOf(typeof(RiddlePlayer)) && !type.IsAbstract)
        .Select(static type => (RiddlePlayer)Activator.CreateInstance(type)!)];

    protected abstract Type Kind { get; }

    /// <summary>The first idea, or half of the solution. It must not win.</summary>
    protected abstract void Tempt(RiddleTable table, Component rules);

    protected abstract void Solve(RiddleTable table, Component rules);

    public static void Tempt(RiddleTable table) => Find(out Component rules).Tempt(table, rules);
    public static void Solve(RiddleTable table) => Find(out Component rules).Solve(table, rules);

    /// <summary>
    /// Types are compared exactly, so a player of the base rules isn't taken for derived ones.
    /// Inactive components count too, and the first match is used.
    /// </summary>
    static RiddlePlayer Find(out Component rules)
    {
        foreach (Component component in LevelMgr.Instance.curLevel!.GetAllInChildren<Component>(includeInactive: true))
            foreach (RiddlePlayer player in all)
                if (player.Kind == component.GetType())
                {
                    rules = component;
                    return player;
                }
        throw new InvalidOperationException($"nobody knows how to play level {GameDataMgr.Instance.LevelIndex}");
    }
}

/// <typeparam name="T">The riddle's rules.</typeparam>
public abstract class RiddlePlayer<T> : RiddlePlayer where T : Component
{
    protected override Type Kind => typeof(T);

    protected abstract void Tempt(RiddleTable table, T rules);
    protected abstract void Solve(RiddleTable table, T rules);

    protected override void Tempt(RiddleTable table, Component rules) => Tempt(table, (T)rules);
    protected override void Solve(RiddleTable table, Component rules) => Solve(table, (T)rules);
}
