using System.Globalization;

namespace BrylloEnter;

public enum LIMIT { MOVES }

/// <summary>
/// The level that is played, as its text tells it:
/// <code>
/// MODE 2                 the goal: free the cubs
/// SIZE 11/70             columns and rows
/// LIMIT 0/25             moves
/// COLOR LIMIT 4
/// STARS 50/900/1500      scores
/// POWERUPS 0/0/0/0
/// 1 1 3 3 7 7 7 3 3 1 1  from here on rows of balls, by their numbers in the catalogue
/// </code>
/// </summary>
public static class LevelData
{
    public const int Columns = 11, Rows = 70;

    public static readonly int[] map = new int[Columns * Rows];
    public static TargetManager? targetManager;
    /// <summary>The level's colours, by numbers from 0 on.</summary>
    public static readonly Dictionary<int, ItemColor> colorsDict = [];
    public static int colors, star1, star2, star3, maxCols, maxRows;
    public static readonly int[] powerups = new int[4];

    static float limitAmount = 40;

    /// <summary>Moves that are left.</summary>
    public static float LimitAmount { get => limitAmount; set => limitAmount = MathF.Max(value, 0); }

    static int OpenLevel => Preferences.GetInt("OpenLevel") is var level and > 0 ? level : 1;

    /// <summary>Only reads what a level asks for.</summary>
    public static bool LoadLevel(int level)
    {
        colorsDict.Clear();
        foreach (string line in Lines(level)) ReadMode(line);
        return true;
    }

    /// <summary>Reads the whole level that is to be played.</summary>
    /// <param name="done">Gets the number of its rows and columns.</param>
    public static void LoadLevel(Action<int, int> done)
    {
        int level = OpenLevel;
        if (mainscript.Instance is { Alive: true } main) main.currentLevel = level;
        Log.Info($"LoadLevel  -----------------  currentLevel:{level}");
        LoadDataFromLocal(level);
        done(maxRows, maxCols);
    }

    public static void LoadDataFromLocal(int level)
    {
        Array.Clear(map);
        colorsDict.Clear();
        int row = 0, cubs = 0;
        foreach (string line in Lines(level))
        {
            if (ReadMode(line)) continue;
            if (Numbers(line, "SIZE ") is [int columns, int rows]) (maxCols, maxRows) = (columns, rows);
            else if (Numbers(line, "LIMIT ") is [_, int moves]) LimitAmount = moves;
            else if (Numbers(line, "COLOR LIMIT ") is [int count]) colors = count;
            else if (Numbers(line, "STARS ") is [int one, int two, int three]) (star1, star2, star3) = (one, two, three);
            else if (Numbers(line, "POWERUPS ") is { Length: 4 } counts) counts.CopyTo(powerups, 0);
            else cubs += ReadRow(line, row++);
        }
        if (colorsDict.Count == 0) ChooseColors();
        targetManager?.SetTotalTargetCount(GetTarget() switch { TargetType.Top => 6, TargetType.Round => 1, _ => cubs });
    }

    static string[] Lines(int level) =>
        BrylloEnter.Instance.GetLevelMapText(level).Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);

    static bool ReadMode(string line)
    {
        if (Numbers(line, "MODE ") is not [int mode]) return false;
        targetManager = new(mode);
        return true;
    }

    /// <summary>None for a line of another kind.</summary>
    static int[]? Numbers(string line, string head) => line.StartsWith(head, StringComparison.Ordinal)
        ? [.. line[head.Length..].Split('/').Select(n => int.Parse(n, CultureInfo.InvariantCulture))] : null;

    /// <summary>Answers how many cubs lie in it.</summary>
    static int ReadRow(string line, int row)
    {
        int cubs = 0, column = 0;
        foreach (string text in line.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            int number = int.Parse(text, CultureInfo.InvariantCulture), at = column++ + maxCols * row;
            if (number == 0) continue;
            if (at >= map.Length || LevelEditorBase.Instance!.Item(number) is not { } item)
            {
                Log.Warning($"There is no place or no such thing for item {number}, number {column} in row {row} of the level");
                continue;
            }
            map[at] = number;
            if (item.itemType == ItemTypes.Cub) cubs++;
            if (item.Matches && item.color != ItemColor.random && !colorsDict.ContainsValue(item.color))
                colorsDict.Add(colorsDict.Count, item.color);
        }
        return cubs;
    }

    /// <summary>For a level whose balls have no colours of their own.</summary>
    static void ChooseColors()
    {
        List<ItemColor> others = [ItemColor.BLUE, ItemColor.GREEN, ItemColor.VIOLET];
        (colorsDict[0], colorsDict[1]) = (ItemColor.YELLOW, ItemColor.RED);
        for (int i = 2; i < colors && others.Count > 0; i++)
        {
            int chosen = RandomSource.Shared.Range(0, others.Count);
            colorsDict[i] = others[chosen];
            others.RemoveAt(chosen);
        }
    }

    public static TargetType GetTarget()
    {
        if (targetManager is null) LoadLevel(OpenLevel);
        return targetManager?.GetTarget() ?? TargetType.Top;
    }

    public static TargetType GetTargetOnLevel(int level)
    {
        LoadLevel(level);
        return GetTarget();
    }

    public static bool IsTargetCubs() => targetManager?.GetTarget() == TargetType.RescuePets;
    public static void AddTargetCount(int count) => targetManager?.AddTargetCount(count);
    public static void SetTotalTargetCount(int count) => targetManager?.SetTotalTargetCount(count);
    public static int GetTargetCount() => targetManager?.GetTargetCount() ?? 0;
    public static int GetTotalTargetCount() => targetManager?.GetTotalTargetCount() ?? 0;

    /// <summary>The goal is reached, and there is a star for it.</summary>
    public static bool CheckTargetComplete() =>
        targetManager?.CheckTargetComplete() == true && mainscript.Instance is { Alive: true, stars: > 0 };
}
