/*
 * Keeps the asset paths of the mini game and the object templates loaded from them. InitOrefabs
 * asks the host for the ore, squirrel and blast templates, and InitEffectPrefabs for the flying
 * money. Both end in Load, whose callback stores the template, or null when there is none. Ores go
 * through LoadOre as well, which notes in awaited what the host has yet to answer, so that
 * IsComing can tell a late template from a missing one.
 */
namespace Olmeth;

/// <summary>Where the game's templates lie, and those that were brought.</summary>
public static class PrefabConfig
{
    const string Prefabs = "casualgame/olmeth/prefabs/", Ores = Prefabs + "oreprefabs/";

    public const string Diamond_path = Ores + "diamond.prefab", SmallGold_path = Ores + "smallgold.prefab",
        MidGold_path = Ores + "midgold.prefab", BigGold_path = Ores + "biggold.prefab", SmallStone_path = Ores + "smallstone.prefab",
        MidStone_path = Ores + "midstone.prefab", BigStone_path = Ores + "bigstone.prefab", SmallBone_path = Ores + "smallbone.prefab",
        MidBone_path = Ores + "midbone.prefab", LargeBone_path = Ores + "largebone.prefab", TNT_path = Ores + "tnt.prefab",
        Squirrel_path = Ores + "squirrel.prefab";
    public const string GoldCoinBlast_path = Prefabs + "goldcoinblast.prefab", SmallExplosionFire_path = Prefabs + "starfogyellow.prefab",
        Boom11_path = Prefabs + "boom11.prefab", MoneyFlyPrefab_path = Prefabs + "moneyfly.prefab", FlyGiftPrefab_path = "Prefabs/FlyGift";

    /// <summary>
    /// Static fields rather than constants, so these can be replaced at run time, but can't serve
    /// as patterns as the effect paths do in IsEffect.
    /// </summary>
    public static string SuccessPanel_path = Prefabs + "successpanel.prefab", FailPanel_path = Prefabs + "failpanel.prefab",
        SettingPanel_path = Prefabs + "settingpanel.prefab", BuyPropPanel_path = Prefabs + "buyproppanel.prefab",
        ExchangePanel_path = Prefabs + "exchangepanel.prefab", LucklySpinPanel_path = Prefabs + "lucklyspinsanel.prefab",
        MysteryPanel_path = Prefabs + "mysterypanel.prefab", RewardPanel_path = Prefabs + "rewardpanel.prefab",
        GuidePanel_path = Prefabs + "guidepanel.prefab";

    /// <summary>The template of each type, type 1 first.</summary>
    public static readonly SceneObject?[] OreObjects = new SceneObject?[OreType.Count];
    public static SceneObject? GoldCoinBlast, SmallExplosionFire, Boom11, MoneyFlyPrefab;

    /// <summary>
    /// The order is a rule: entry i belongs to type i + 1, so type 1 finds Diamond_path at 0 and
    /// type 11 TNT_path at 10. The squirrel path is left out because two types share it; IsComing
    /// takes any type above 11 for one of them.
    /// </summary>
    static readonly string[] orePaths =
    [
        Diamond_path, SmallGold_path, MidGold_path, BigGold_path, SmallStone_path, MidStone_path, BigStone_path, SmallBone_path,
        MidBone_path, LargeBone_path, TNT_path,
    ];

    static readonly HashSet<string> awaited = [];

    /// <summary>Whether the host still has to answer for the ores of a type. Nobody waits for effects.</summary>
    internal static bool IsComing(int type) => awaited.Contains(type > orePaths.Length ? Squirrel_path : orePaths[type - 1]);

    internal static bool IsEffect(string path) =>
        path is GoldCoinBlast_path or SmallExplosionFire_path or Boom11_path or MoneyFlyPrefab_path;

    public static void InitOrefabs()
    {
        awaited.Clear(); // an earlier play may have left without its answers
        for (int i = 0; i < orePaths.Length; i++)
        {
            // The callbacks may run after the loop, when the shared i is already 11, so each one
            // needs its own copy.
            int index = i;
            LoadOre(orePaths[i], o => OreObjects[index] = o);
        }
        // One answer fills both squirrel slots with the same object.
        LoadOre(Squirrel_path, static o => OreObjects[OreType.Squirrel - 1] = OreObjects[OreType.RichSquirrel - 1] = o);
        Load(GoldCoinBlast_path, static o => GoldCoinBlast = o);
        Load(SmallExplosionFire_path, static o => SmallExplosionFire = o);
        Load(Boom11_path, static o => Boom11 = o);
    }

    public static void InitEffectPrefabs() => Load(MoneyFlyPrefab_path, static o => MoneyFlyPrefab = o);

    static void LoadOre(string path, Action<SceneObject?> keep)
    {
        // Must come before Load: if the host answers at once, the callback would otherwise remove
        // the path first and it would stay awaited.
        awaited.Add(path);
        Load(path, ore =>
        {
            // Also reached when loading failed, so a type that is no longer coming and still has a
            // null slot has no template.
            awaited.Remove(path);
            keep(ore);
        });
    }

    static void Load(string path, Action<SceneObject?> keep) => HostAssets.Load(path, asset =>
    {
        // Covers null as well as an asset of another kind; either way keep is still called, with
        // null.
        if (asset is not SceneObject) Log.Error($"There is no object template '{path}'");
        keep(asset as SceneObject);
    });
}
