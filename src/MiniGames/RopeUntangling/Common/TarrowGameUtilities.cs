
/*
 * Gives coins, rope material, the level and the moves left one place to be read and set, with an
 * event for each. Coins and material are stored through ProtectedPreferences, while level and
 * moves belong to the living SnarvelGame. A setter stores first and raises its event afterwards,
 * so a listener that reads the property back during a game finds the new value.
 */
namespace SnarvelMiniGame;

/// <summary>The game's numbers that others watch.</summary>
public static class TarrowGameUtilities
{
    const string Coin = "SNV_COIN", MaterialRope = "SNV_MaterialRopeCurrent";

    /// <summary>
    /// The empty handler keeps the event from being null, so setters raise it unchecked. Being
    /// static, the events hold on to their listeners until these unsubscribe.
    /// </summary>
    public static event Action<int> OnChangeCoin = static _ => { };
    public static event Action<int> OnChangeCurrentLevel = static _ => { };
    public static event Action<int> OnChangeMaterialRope = static _ => { };
    public static event Action<int> OnChangeCurrentNumberOfSteps = static _ => { };

    public static int CoinGame
    {
        get => ProtectedPreferences.GetInt(Coin, 0);
        set
        {
            ProtectedPreferences.SetInt(Coin, value);
            OnChangeCoin(value);
        }
    }

    public static int MaterialRopeCurrent
    {
        get => ProtectedPreferences.GetInt(MaterialRope, 0);
        set
        {
            ProtectedPreferences.SetInt(MaterialRope, value);
            OnChangeMaterialRope(value);
        }
    }

    /// <summary>The number of the level that is shown; 0 without a game.</summary>
    public static int LevelCurrent
    {
        get => SnarvelGame.instance is { Alive: true } game ? game._levelCurrent : 0;
        set
        {
            // Without a living game nothing is stored, but listeners still receive the value.
            if (SnarvelGame.instance is { Alive: true } game) game._levelCurrent = value;
            OnChangeCurrentLevel(value);
        }
    }

    /// <summary>Moves that are left.</summary>
    public static int NumberOfStepsCurrent
    {
        get => SnarvelGame.instance is { Alive: true } game ? game.numberOfSteps : 0;
        set
        {
            if (SnarvelGame.instance is { Alive: true } game) game.numberOfSteps = value;
            OnChangeCurrentNumberOfSteps(value);
        }
    }
}
