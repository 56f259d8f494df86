namespace Ostra.Battle;

/// <summary>When an entry of the report is shown, in seconds from the battle's beginning.</summary>
public class BattleReportTimeData
{
    public int reportIndex;
    public double startTime, endTime;
}

// How long a battle will take, and which entry of the report is shown when. Kept for each type of stage.
public partial class BattlePlayer
{
    /// <summary>For the scripts' own use.</summary>
    [Runtime] public double predictTimeOfBattle, startTime;
    /// <summary>Seconds that skills, rounds and the prelude really took, of all battles together.</summary>
    [Runtime] public double realTimeOfBattle;
    [Runtime] public int battleStageType;
    /// <summary>The next loading ends with a prediction.</summary>
    [Runtime] public bool needSaveTimeDataDic;
    [Runtime] public Dictionary<int, List<BattleReportTimeData>> reportTimeDataDic = [];
    [Runtime] public Dictionary<int, double> battlePredictTimes = [];
    [Runtime] public string? realTimeDataOutPut;

    public void SetNeedSaveTimeDataDic(bool value) => needSaveTimeDataDic = value;
    public double GetBattlePredictTime(int battleStageType) => battlePredictTimes.GetValueOrDefault(battleStageType);
    public double GetBttaleTime() => Clock.Now - startTime; // scripts spell it so

    public void ExecuteBattleDuration()
    {
        List<BattleReportTimeData> times = reportTimeDataDic[battleStageType] = [];
        double sum = prelude.Sum(static episode => episode.GetDuration());
        foreach (Episode episode in episodes)
        {
            double start = Math.Round(sum, 2), duration = episode.GetDuration();
            sum += duration;
            if (duration > 0) times.Add(new() { reportIndex = episode.reportIndex, startTime = start, endTime = sum });
        }
        battlePredictTimes[battleStageType] = sum + postlude.Sum(static episode => episode.GetDuration());
    }

    /// <summary>An entry behind the last one begins with that; one in between that takes no time, at 0.</summary>
    public double GetTimeByTargetReportIndex(int stageType, int reportIndex)
    {
        if (reportTimeDataDic.GetValueOrDefault(stageType) is not { Count: > 0 } times) return 0;
        BattleReportTimeData? found = times.Find(time => time.reportIndex == reportIndex);
        return found?.startTime ?? (times[^1].reportIndex < reportIndex ? times[^1].startTime : 0);
    }

    public int GetReportIndexByTime(int stageType, double targetTime) =>
        reportTimeDataDic.GetValueOrDefault(stageType)?.Find(time => time.startTime <= targetTime && targetTime < time.endTime)?.reportIndex
            ?? 0;

    public void ClearMultipleBattleDatas()
    {
        battlePredictTimes.Clear();
        reportTimeDataDic.Clear();
    }

    public void WriteRealTimeData(string? res, double duration, double startTime, double endTime, string? typeName, int reportIndex) =>
        realTimeDataOutPut += $"{res}\t{duration}\t{startTime}\t{endTime}\t{typeName}\t{reportIndex}\n";
}
