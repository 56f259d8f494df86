/*
 * Turns the authored list of named pictures into a map when the asset is enabled, and answers
 * lookups from it, with null for a null or unknown name. Entries added to the list later aren't
 * found until it is enabled again.
 */
namespace Ostra.Battle;

/// <summary>Pictures that floating texts show beside their words, by name.</summary>
public class BattleAssetIdentifyCollection : DataAsset
{
    [Authored]
    public class IdentifyingInfo
    {
        public string name = "";
        public Sprite? sprite;
    }

    public List<IdentifyingInfo> identifyingSet = [];
    [Runtime] public Dictionary<string, IdentifyingInfo> identifyingMap = [];

    protected override void OnEnabled()
    {
        identifyingMap = new(identifyingSet.Count);
        // Of two entries with the same name the later one wins; Add would throw instead.
        foreach (IdentifyingInfo info in identifyingSet) identifyingMap[info.name] = info;
    }

    public IdentifyingInfo? GetAssetByName(string? name) => name is null ? null : identifyingMap.GetValueOrDefault(name);
}
