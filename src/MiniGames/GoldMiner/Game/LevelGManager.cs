namespace Olmeth;

/// <summary>
/// Builds levels and clears them. How one ends is the hook machine's business. What was asked for a level, or timed in it, finds it by its
/// number: after that level it does nothing.
/// </summary>
public class LevelGManager
{
    const string configRoot = "casualgame/olmeth/config/levelconfig/{0}.json";
    const int LastFile = 600, FirstReplayed = 300, FirstSquirrels = 9, FirstRichSquirrels = 26, SpareHooks = 4;

    /// <summary>All that is on the field, squirrels too; none while a level is being built.</summary>
    public List<OreCtrl>? oreList;
    /// <summary>The types of those that wait to run.</summary>
    public Queue<int> SquirrelQueue = new();
    GuidePanel? panel;
    int building; // counts levels: what an earlier one still waits for is void

    /// <summary>What the level can't begin without isn't there yet.</summary>
    internal bool IsComing { get; private set; }

    /// <summary>Won or lost, and told or about to be.</summary>
    internal bool Ended { get; private set; }
    bool won;

    /// <summary>A newcomer is being shown when to shoot: until then nobody shoots.</summary>
    internal bool Guides => panel is { Alive: true };

    public int TargetMoney { get; set; }

    public void SetLevel(int level)
    {
        ClearLevel();
        Ended = false;
        GI.Data.CurState = CurState.Play;
        IsComing = true;
        if (level == 1)
            Ask(PrefabConfig.GuidePanel_path, guide => WithOres([OreType.Diamond], () =>
            {
                CreateGuidePool();
                After(1, guide is SceneObject ? SetGuide : Start);
            }));
        else if (level > LastFile) LoadLevelConfig(RandomSource.Shared.Range(FirstReplayed, LastFile + 1));
        else LoadLevelConfigA(level);
    }

    public void ClearLevel()
    {
        building++;
        IsComing = false;
        if (MachineCtrl.instance is { Alive: true } machine) machine.Rest();
        if (panel != null) panel.Close();
        panel = null;
        ClearPool();
        if (GameManager.Instance!.gameCanvas is not { Alive: true } canvas) return;
        foreach (MoneyFly money in canvas.GetAllInChildren<MoneyFly>()) EngineObject.Destroy(money.SceneObject); // its level is over
    }

    public void ClearPool()
    {
        oreList?.ForEach(static ore => ore.ClearSelf());
        oreList = null;
    }

    /// <summary>The play has ended, which is told once for each start of a level: hooks may still come up.</summary>
    internal void End(bool won)
    {
        if (Ended) return;
        (Ended, this.won) = (true, won);
        Tell();
    }

    /// <summary>Whoever looks at a panel hears of it afterwards.</summary>
    void Tell()
    {
        if (GI.UIMgr.GetAllPanelList().Exists(static p => p is not GuidePanel)) After(0.2f, Tell);
        else if (!TellWin()) OlmethyEnter.Instance.Fail();
    }

    internal bool TellWin()
    {
        if (!Ended || !won) return false;
        OlmethyEnter.Instance.Success();
        return true;
    }

    void After(float seconds, Action call)
    {
        int mine = building;
        GI.TimerMgr.StartOnceTimer(_ =>
        {
            if (mine == building) call();
        }, seconds);
    }

    // ---- levels from files ----

    public void LoadLevelConfigA(int level) => Load(level, () =>
    {
        Start();
        CreateSquirrel(level);
        CheckQueue();
    });

    /// <summary>Without squirrels.</summary>
    public void LoadLevelConfig(int level) => Load(level, Start);

    void Load(int level, Action begin)
    {
        string path = string.Format(configRoot, level);
        Ask(path, asset =>
        {
            LevelConfig config;
            try { config = TableText.Read<LevelConfig>(GameTable.TextOf(asset)); }
            catch (InvalidDataException e)
            {
                Log.Error($"{path} can't be played: {e.Message}");
                return;
            }
            IEnumerable<int> types = config.OreDataBases.Select(static ore => ore.Type);
            WithOres([.. types, .. level >= FirstSquirrels ? (int[])[OreType.Squirrel] : []], () =>
            {
                CreateOrePool(config);
                After(0.1f, begin);
            });
        });
    }

    /// <summary>Builds a level as soon as the templates of its ores are there.</summary>
    void WithOres(int[] types, Action build)
    {
        if (Array.Exists(types, PrefabConfig.IsComing))
        {
            After(0.05f, () => WithOres(types, build));
            return;
        }
        build();
        IsComing = false; // if it failed, there is nothing to play
    }

    void Ask(string path, Action<EngineObject?> done)
    {
        int mine = building;
        HostAssets.Load(path, asset =>
        {
            if (mine == building) done(asset);
        });
    }

    static void Start() => MachineCtrl.instance!.SetState(typeof(MachineState_Normal));

    public void CreateOrePool(LevelConfig config)
    {
        CreateOreObject(config.OreDataBases);
        UpdatePos(config);
        Announce(config.GetTotalValue());
    }

    public void CreateOreObject(OreDataBase[] ores) => oreList = [.. ores.Select(static o => OreObjectFactory.Create(o.Clone()))];

    public void UpdatePos(LevelConfig config)
    {
        foreach ((OreCtrl ore, OreDataBase entry) in oreList!.Zip(config.OreDataBases))
        {
            (ore.data.X, ore.data.Y) = (entry.X, entry.Y);
            ore.view!.rectTransform.AnchoredPosition = new(entry.X, entry.Y);
        }
    }

    /// <param name="worth">Of all that lies there; half of it is wanted.</param>
    void Announce(int worth)
    {
        GI.Data.LevelMoney = 0;
        GI.Data.TargetMoney = TargetMoney = worth / 2;
        Log.Warning("数量为" + oreList!.Count);
        GI.Data.HookCount = oreList.Count + SpareHooks;
        GI.EventCtrl?.SendEvent(new EventConfig.RefreshLevelEvent());
    }

    // ---- the first level, which shows how it is done ----

    void SetGuide()
    {
        int mine = building;
        if (GI.UIMgr.Create(PrefabConfig.GuidePanel_path, 1, PanelMaskMode.None, GI.UIMgr.AlertCanvas, static _ => Log.Info("====close==="),
            _ =>
            {
                Log.Info("====open===");
                if (mine == building) Show(GI.UIMgr.GetPanel());
            }) is { } there && mine == building) Show(there);

        void Show(IUIPanelBehaviour? opened)
        {
            if (opened is not GuidePanel guide || ReferenceEquals(panel, guide)) return;
            panel = guide;
            MachineCtrl.instance!.lineRoot.LocalAngles = default; // at the end of the swing the hook points to the diamond
            MachineCtrl.instance!.InitSequence(1, () =>
            {
                if (guide.Alive) guide.CanClick = true;
            });
            Start();
        }
    }

    public void CreateGuidePool()
    {
        OreCtrl ore = OreObjectFactory.Create(OreType.Diamond);
        Transform place = ore.view!.Transform;
        place.SetParent(GameManager.Instance!.gameCanvas!.OrePool, keepWorldPlacement: false);
        (place.LocalPosition, place.LocalScale, place.LocalRotation) = (Vector3.Zero, Vector3.One, Quaternion.Identity);
        oreList = [ore];
        Announce(ore.data.Value);
    }

    // ---- squirrels ----

    public void CreateSquirrel(int level)
    {
        SquirrelQueue = new();
        if (level >= FirstSquirrels) Draw(OreType.Squirrel);
        if (level >= FirstRichSquirrels) Draw(OreType.RichSquirrel);

        void Draw(int type)
        {
            int chance = RandomSource.Shared.Range(0, 100);
            if (chance >= 51) SquirrelQueue.Enqueue(type);
            if (chance >= 76) SquirrelQueue.Enqueue(type);
        }
    }

    /// <summary>Lets the next one run, and those behind it a little later.</summary>
    public void CheckQueue()
    {
        if (oreList is null || !SquirrelQueue.TryDequeue(out int type)) return;
        oreList.Add(OreObjectFactory.CreateSquirrel(RandomSource.Shared.Range(0, 8), type == OreType.RichSquirrel));
        After(RandomSource.Shared.Range(1, 3), CheckQueue);
    }
}
