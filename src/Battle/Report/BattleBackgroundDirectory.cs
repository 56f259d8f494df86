namespace Ostra.Battle;

/// <summary>The backgrounds to choose from when a battle names none.</summary>
public class BattleBackgroundDirectory : DataAsset
{
    public List<string> names = [];

    /// <summary>By the shared chance: the battle's own draws don't depend on it.</summary>
    public string? SelectBackround() => // scripts spell it so
        names.Count > 0 ? names[RandomSource.Shared.Range(0, names.Count)] : null;
}
