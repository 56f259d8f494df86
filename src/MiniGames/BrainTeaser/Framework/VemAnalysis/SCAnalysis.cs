namespace ryxTessolin.Plugins.Corvane.VemCore.VemAnalysis;

/// <summary>The place of another service for reports. It ignores them all.</summary>
public class SCAnalysis : AnalysisSDK
{
    public const string LevelStart = "_LevelStart", DedupLevelStart = "_DedupLevelStart", LevelPass = "_LevelPass",
        DedupLevelPass = "_DedupLevelPass", LevelPassTime = "_LevelPassTime", LevelLose = "_LevelLose", DedupLevelLose = "_DedupLevelLose",
        GameOverUIShow = "_GameOverUIShow", Replay = "_Replay", DedupReplay = "_DedupReplay";

    public string appName = "";

    public override void Clear() { }
}
