
namespace Olmeth;

public partial class LevelConfig
{
    /// <summary>What all of its ores are worth together.</summary>
    public int GetTotalValue() => OreDataBases.Sum(static o => GI.Data.OreConfig!.OreDatas[o.Type - 1].Value);

    /// <summary>Saves it to the player's own folder.</summary>
    public void WriteToDirectory(int level)
    {
        string path = $"{ContentFolders.Current.Persistent}/CasualGame/Olmeth/Config/LevelConfig/{level}.json";
        WholeFile.Write(path, TableText.Write(this));
    }
}

public static partial class LevelCreater
{
    /// <summary>Makes a level and saves it.</summary>
    /// <param name="isEditor">Shows nothing; otherwise its ores appear in the running game.</param>
    public static void CreateConfigByLevel(int level, bool isEditor)
    {
        LevelConfig made = Create(level, GI.Data.SummaryLevelConfig!, GI.Data.OreConfig!, isEditor);
        Log.Warning("数量为" + oreList!.Count);
        made.WriteToDirectory(level);
    }

    static partial void Show(OreCtrl ore) => OreObjectFactory.AddView(ore, GameManager.Instance!.gameCanvas!.OrePool);

    static partial void Place(OreCtrl ore)
    {
        if (ore.view != null) ore.view.rectTransform.AnchoredPosition = new(ore.data.X, ore.data.Y);
    }
}
