/*
 * Keeps lives, gems and a boost flag in static fields; creating the component reads lives from the
 * preferences and refills gems, and Ball.OnThrew clears the flag until the component is destroyed.
 */
namespace BrylloEnter;

/// <summary>What the player owns besides levels.</summary>
public sealed class InitScript : Component
{
    public static int Lifes, Gems;
    public static bool BoostActivated;

    /// <summary>For the boosts of each level.</summary>
    public int gems = 3;

    public static int CapOfLife => LevelEditorBase.Instance is { Alive: true } settings ? settings.CapOfLife : 0;

    protected override void OnCreated()
    {
        Lifes = Preferences.GetInt("Lifes", CapOfLife);
        (Gems, BoostActivated) = (gems, false);
        Ball.OnThrew += ForgetBoost;
    }

    protected override void OnDestroyed() => Ball.OnThrew -= ForgetBoost;

    static void ForgetBoost() => BoostActivated = false;

    public static void AddLife(int count)
    {
        // With a cap of 5, adding 3 to 4 lives gives 5, not 7.
        Lifes = Math.Min(Lifes + count, CapOfLife);
        Preferences.SetInt("Lifes", Lifes);
        Preferences.Save();
    }
}
