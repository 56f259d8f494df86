namespace ryxTessolin.Scripts.Common;

using ryxTessolin.RovoveRidor02.Scripts.Activity;
using ryxTessolin.RovoveRidor02.Scripts.Components;
using ryxTessolin.RovoveRidor02.Scripts.Manager;
using ryxTessolin.RovoveRidor02.Scripts.PostEffect;
using ryxTessolin.RovoveRidor02.Scripts.UI;
using ryxTessolin.Scripts.BC;
using ryxTessolin.Scripts.UI;

/// <summary>
/// The game's root: it boots what the game stands on, and takes it down again. Riddles and panels ask it for marks, sounds and the title,
/// and tell it when a riddle is solved.
/// </summary>
public partial class GameMgr : Component
{
    static GameMgr? I;

    /// <summary>The picture's camera. The music plays on its object, effects on its children "Sound" and "Sound2", and "Voices".</summary>
    public Camera? MainCamera;
    /// <summary>As long as this is set, no level begins.</summary>
    public bool onLoadLevel;
    /// <summary>What is seen of the world from left to right, whatever the window's shape.</summary>
    public float designWidth = 7.5f;

    [Runtime] public SoundSource? Sound, Sound2;
    /// <summary>What is touched answers here, so that it needn't make way for other sounds, nor end with the thing.</summary>
    [Runtime] public SoundSource? Voices;
    [Runtime] public Text? Title;
    /// <summary>Runs at a riddle's end effect, and once more before the result.</summary>
    [Runtime] public Action? ParticleCallback;
    /// <summary>A riddle is solved, and its result not seen yet.</summary>
    internal bool Won { get; private set; }
    /// <summary>The riddle that was won last hadn't been passed before.</summary>
    internal bool WonAnew { get; private set; }

    /// <summary>The player went on, or left a screen, so often since the last advertisement.</summary>
    [Runtime] public int count, count2;
    [Runtime] public string interstitialAdKey = "";

    static readonly Color day = new(1, 0.96f, 0.88f, 0.94f), night = new(0.17f, 0.13f, 0.3f, 0.8f); // plates of titles
    static readonly string[] tables = ["global_config", "i18n", "level", "sign", "store"];

    SceneObject? errorX, trueAni; // templates of the marks
    FlyAni? fly; // the reward that flies
    SceneObject? solved; // the level that was won last
    int titles; // how often one was asked for or taken away
    bool titleComes, revealed, seen;
    DateTime timer;

    /// <summary>None before the game and after it.</summary>
    public static GameMgr? Instance => I is { Alive: true } ? I : null;

    protected override void OnCreated()
    {
        if (Instance is { Alive: true })
        {
            Log.Warning("The brain-teaser's root stands already");
            Destroy(SceneObject);
            return;
        }
        I = this;
        SceneObject.Name = "GameMgr";
        SceneObject.KeepAcrossScenes();
        BaseManager.Root = SceneObject;
        GameManager.Instance.Init(GameConst.GameName, GameConst.GameFrameRate, GameConst.designWidth, GameConst.designHeight, null, true);
        if (MainCamera is not { Alive: true } camera) return;
        Sound = Source("Sound");
        Sound2 = Source("Sound2");
        Voices = Source("Voices");
        // now, before the music begins
        if (Music is { Alive: true } music) music.Mute = GameDataMgr.Instance.MuteMusic == 0;
        MuteEffects(GameDataMgr.Instance.MuteSound == 0);
        camera.Enabled = false; // until there is a riddle to see

        SoundSource? Source(string name) =>
            camera.Transform.Find(name) is { Alive: true } child ? child.SceneObject.Get<SoundSource>() : null;
    }

    static (string Name, Action Call)[] Handlers(GameMgr game) =>
    [
        (EventDefine.LEVELLOAD, game.OnLevelLoad), (EventDefine.START_NEXT_LEVEL, game.StartNextLevel),
        (EventDefine.START_GAME, game.StartGame), (EventDefine.RES_LOADED, game.OnResLoaded), (EventDefine.SHOW_TITLE, game.ShowTitle),
        (EventDefine.HIDE_TITLE, game.HideTitle), (EventDefine.START_LEVEL, game.OnLevelStart),
        (EventDefine.LEVEL_PASSED, game.OnLevelPassed), (EventDefine.CANCEL_LEVEL, game.OnLevelCancel),
    ];

    protected override void OnStart()
    {
        if (!ReferenceEquals(I, this)) return;
        foreach ((string name, Action call) in Handlers(this)) EventManager.Instance.AddListener(name, call);
        EventManager.Instance.AddListener<LanguageType>(EventDefine.CHANGE_LANGUAGE, OnLanguageChanged);
        ResMgr.Instance.LoadAsync<SceneObject>("Level/ErrorX", template => errorX = template);
        ResMgr.Instance.LoadAsync<SceneObject>("Level/Right", template => trueAni = template);
        GameDataMgr data = GameDataMgr.Instance;
        DebugLog.Write("OnLoginSuccess");
        string account = AccountCenter.Instance.GetAccountUDID();
        AnalysisCenter.Instance.OnLoginSuccess(account, account, data.LevelIndex, data.Money);
        I18nUtil.Instance.init();
        DoDB();
        UIManager.Instance.OpenSafe<LoadingPanel>(UIDefine.LoadingPanel, UILayer.mid);
        SceneObject.Add<DownloadView>().SetDownloadListener(this);
    }

    /// <summary>
    /// Puts the tables that the game came with among its updates, where readers look first. Once: newer ones may take their place. Until
    /// then they are read where they lie.
    /// </summary>
    static void DoDB()
    {
        if (ResourceLoad.GetLocalAppInfo().isReleaseOk) return;
        string update = ResourceLoad.GetUpdateResPath();
        List<Task<Exception?>> saving = [];
        try
        {
            GameFiles.DeleteFolder(update + "/db"); // of earlier versions
            foreach (string table in tables)
            {
                string path = $"/Release/DB/{table}.db";
                if (ApkReader.Instance.ReadAll(ResourceLoad.GetPackageResPath() + path) is not { } content) return;
                saving.Add(SavedFile.Save(update + path, there => there ?? content));
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            saving.Add(Task.FromResult<Exception?>(e));
        }
        Task.WhenAll(saving).ContinueWith(static all => Dispatcher.Post(() =>
        {
            FileUtils.Instance.PurgeCachedEntries();
            if (Array.Find(all.Result, static error => error is not null) is { } error)
            {
                Log.Warning($"The tables can't be copied, and are read where they lie: {error.Message}");
                return;
            }
            AppInfo record = ResourceLoad.GetLocalAppInfo();
            record.isReleaseOk = true;
            ResourceLoad.KeepLocalAppInfo(record);
        }));
    }

    protected override void OnAppQuit() => CountWin();

    protected override void OnDestroyed()
    {
        if (!ReferenceEquals(I, this)) return;
        LevelMgr.Existing?.CloseNow(); // first: levels know all that follows
        LevelMgr.Existing?.Init(); // nobody needs their templates any more
        foreach ((string name, Action call) in Handlers(this)) EventManager.Instance.RemoveListener(name, call);
        EventManager.Instance.RemoveListener<LanguageType>(EventDefine.CHANGE_LANGUAGE, OnLanguageChanged);
        RecoverFly();
        ParticleMgr.Existing?.Clear();
        InputMgr.Forget();
        if (CursorMgr.Existing is { } cursor)
        {
            cursor.ReSet();
            CursorMgr.Forget();
        }
        MonoMgr.Existing?.Clear();
        UIManager.Existing?.Clear();
        Pool.Existing?.Clear();
        GameManager.Shutdown();
        BaseManager.Root = null;
        I = null;
    }

    protected override void OnUpdate()
    {
#if DEBUG
        if (Input.KeyPressed(KeyCode.Space)) GameDataMgr.Instance.Bulb += 10;
#endif
    }

    // The window may change its shape.
    protected override void OnLateUpdate()
    {
        Camera? particles = ParticleMgr.Existing?.particleCamera;
        Fit(MainCamera);
        Fit(particles);
        // Until there is something to see nothing at all may be drawn: the window keeps its last picture.
        seen |= revealed && !LacksPanels;
        foreach (Camera? each in (ReadOnlySpan<Camera?>)[MainCamera, particles, UIManager.Existing?.UICamera])
            if (each is { Alive: true } camera) camera.Enabled = seen;

        void Fit(Camera? camera)
        {
            if (camera is { Alive: true }) camera.OrthographicSize = designWidth / MathF.Max(camera.Aspect, 0.1f) / 2;
        }
    }

    /// <summary>Blurs the riddle's picture, not the panels.</summary>
    public void GaussianBlur(bool open)
    {
        if (MainCamera is { Alive: true } camera && camera.Get<GaussianPost>() is { Alive: true } blur) blur.Enabled = open;
    }

    // ---- the game's course ----

    void OnLevelLoad() => onLoadLevel = false;
    void OnResLoaded() => EventManager.Instance.TriggerEvent(EventDefine.START_GAME);
    void OnLanguageChanged(LanguageType language) => LevelConfig.Instance.ChangeLanguage();

    void StartNextLevel()
    {
        LevelMgr.Instance.Open(GameDataMgr.Instance.LevelIndex);
        UIManager.Instance.OpenSafe<GamePanel>(UIDefine.GamePanel, UILayer.mid);
    }

    void StartGame()
    {
        if (onLoadLevel) return;
        LevelMgr.Instance.Open(GameDataMgr.Instance.LevelIndex);
        if (UIManager.Existing is not { } panels) return; // there was no level, and the game has closed
        panels.Hide(UIDefine.MainPanel);
        panels.OpenSafe<GamePanel>(UIDefine.GamePanel, UILayer.mid);
    }

    /// <summary>There is something to see now, a riddle or the menu.</summary>
    public void Reveal()
    {
        revealed = true;
        if (TessolinEnter.Instance.state == ryx.GAME_STATE.LOADING) TessolinEnter.Instance.state = ryx.GAME_STATE.PLAYING;
    }

    void OnLevelStart()
    {
        Won = false;
        Reveal();
        AnalysisCenter.Instance.OnLevelStart(GameDataMgr.Instance.LevelIndex);
        timer = DateTime.Now;
    }

    void OnLevelPassed() => AnalysisCenter.Instance.OnLevelEnd(GameDataMgr.Instance.LevelIndex, true, GetTimeCost());
    void OnLevelCancel() => AnalysisCenter.Instance.OnLevelEnd(GameDataMgr.Instance.LevelIndex, false, GetTimeCost());

    /// <summary>Whole seconds since the level began.</summary>
    public int GetTimeCost() => (int)(DateTime.Now - timer).TotalSeconds;

    /// <summary>Without question, ways out or result nobody can go on.</summary>
    internal bool LacksPanels => titleComes || UIManager.Existing is { } panels
        && (panels.IsAwaited(UIDefine.GamePanel) || panels.IsAwaited(UIDefine.ResultPanel));

    // ---- the title ----

    /// <summary>There is one title: it takes the place of the last one, and one that comes too late isn't shown.</summary>
    public void ShowTitle()
    {
        HideTitle();
        int mine = titles;
        titleComes = true;
        UIManager.Instance.Create("Text_Title", UILayer.mid, made =>
        {
            if (mine == titles) titleComes = false;
            if (made is not { Alive: true }) return;
            if (mine != titles || made.GetInChildren<Text>(true) is not { Alive: true } text)
            {
                Pool.Instance.Push(made);
                return;
            }
            Title = text;
            if (GameDataMgr.Instance.LevelInfo is not { } level) return;
            DebugLog.Write("show:" + level.Title);
            text.text = level.Title;
            text.Color = level.TitleColor;
            if (made.Get<Image>() is { Alive: true } plate) plate.Color = text.Color == Color.White ? night : day;
        });
    }

    public void HideTitle()
    {
        titles++;
        titleComes = false;
        if (Title is not { Alive: true } text) return;
        DebugLog.Write("hide:" + text.text);
        Title = null;
        Transform shown = text.Transform;
        while (shown.Parent is { Alive: true } above && shown.Name != "Text_Title") shown = above;
        Pool.Existing?.Push(shown.SceneObject);
    }

    // ---- right and wrong ----

    /// <summary>Shows a tick or a cross that swells, and back as often as <paramref name="count"/> says.</summary>
    /// <param name="autoDestory">It vanishes at its end.</param>
    /// <param name="callBack">Runs at its end; at once if there is no mark to show.</param>
    public SceneObject? PlayErrorX(bool TorF, Vector3 pos, int count, bool autoDestory, Action? callBack)
    {
        if (!TorF) PlayFailure();
        if ((TorF ? trueAni : errorX) is not { Alive: true } template)
        {
            callBack?.Invoke();
            return null;
        }
        SceneObject mark = Copy(template, Transform);
        mark.Active = true;
        mark.Transform.Position = pos;
        ComponentMgr behaviours = mark.Add<ComponentMgr>();
        ScaleComp scale = new(behaviours) { ScaleTime = 0.5f };
        scale.SetFromScale(mark.Transform.LocalScale);
        scale.SetToScale(new(1.8f, 1.8f, 1));
        scale.SetCount(count);
        scale.SetCallBack(() =>
        {
            callBack?.Invoke();
            if (autoDestory) Destroy(mark);
        });
        behaviours.AddComponent(scale);
        return mark;
    }

    /// <summary>From now on the riddle that is played is won, whatever its picture still shows.</summary>
    internal void Decide()
    {
        if (Won) return;
        GameDataMgr data = GameDataMgr.Instance;
        (Won, WonAnew) = (true, data.PassedIndex < data.LevelIndex);
        data.Pass();
    }

    /// <summary>
    /// The player goes on while a solved riddle cheers, or from its result: tells whether there is one. What the result would have brought
    /// is the player's; one that is seen pays when it goes.
    /// </summary>
    internal bool CountWin()
    {
        if (!Won) return UIManager.Existing?.GetPanel<ResultPanel>(UIDefine.ResultPanel) is { ActiveAndEnabled: true };
        Won = false;
        GameDataMgr.Instance.Money += ResultPanel.Reward();
        return true;
    }

    /// <summary>The riddle is solved: cheers, and then the result. A level can be won once.</summary>
    public void PlayEndParticle()
    {
        if (LevelMgr.Instance.curLevel is not { Alive: true } level || ReferenceEquals(level, solved)) return;
        solved = level;
        Decide();
        PlaySound(false, $"Success0{RandomSource.Shared.Range(1, 6)}", 1);
        if (GameDataMgr.Instance.Shake == 1) ParticleMgr.Instance.PlayRandomCaiDai();
        StartRoutine(PlayEffect(GameDataMgr.Instance.LevelInfo?.EndEffect ?? "", 0.5f, null));
        DebugLog.Write($"Passed Level: {GameDataMgr.Instance.LevelIndex}");
    }

    /// <summary>Another level began meanwhile, or the same one again.</summary>
    bool Over(SceneObject? level) => !ReferenceEquals(level, LevelMgr.Instance.curLevel);

    public IEnumerator PlayEffect(string lName, float delay, Action? CallBack)
    {
        SceneObject? level = LevelMgr.Instance.curLevel;
        yield return Wait.Seconds(delay);
        if (Over(level)) yield break;
        if (lName.Length > 0) ParticleMgr.Instance.Play(lName, Vector3.Zero);
        PlaySound(false, "win", 0);
        if (CallBack is not null)
        {
            CallBack();
            yield break;
        }
        ParticleCallback?.Invoke();
        StartRoutine(OpenResultPanel(2));
    }

    public IEnumerator OpenResultPanel(float delay)
    {
        SceneObject? level = LevelMgr.Instance.curLevel;
        yield return Wait.Seconds(MathF.Max(0, delay));
        if (Over(level)) yield break;
        if (GameDataMgr.Instance.LevelInfo is { EndEffect.Length: > 0 } info) ParticleMgr.Instance.Stop(info.EndEffect);
        Action? last = ParticleCallback;
        ParticleCallback = null;
        last?.Invoke();
        ShowResult();
    }

    /// <summary>The result takes the riddle's place.</summary>
    internal void ShowResult()
    {
        Decide(); // the panel may be on its way for a while
        HideTitle();
        LevelMgr.Instance.CloseCur();
        UIManager.Instance.Hide(UIDefine.GamePanel);
        UIManager.Instance.OpenSafe<ResultPanel>(UIDefine.ResultPanel, UILayer.mid);
    }

    /// <summary>The result is there, and counts by itself.</summary>
    internal void ResultShown() => Won = false;

    // ---- rewards and advertisements ----

    /// <summary>Copies of an icon fly from its place to another one.</summary>
    /// <param name="targetPos">Below <paramref name="parent"/>, as they are while they fly.</param>
    public void PlayFlyAni(SceneObject obj, Vector3 targetPos, int count, float speed, Action<int> callback, Transform? initParent,
        Transform parent)
    {
        RecoverFly();
        fly = new(targetPos, true) { Speed = speed, ReachBack = callback };
        for (int i = 0; i < count; i++)
        {
            if (Pool.Instance.Get("", obj.Name, obj, initParent) is not { Alive: true } icon) continue;
            icon.Transform.Position = obj.Transform.Position;
            icon.Transform.SetParent(parent, true);
            fly.anis.Add(icon.Transform);
        }
        fly.Init();
        fly.Burst();
    }

    public void RecoverFly() => fly?.Recover();

    public void PlayInterstitial(string key)
    {
        UIManager.Instance.OpenImmediately<AdLoadingPanel>(UIDefine.AdLoadingPanel, UILayer.top);
        interstitialAdKey = key;
        AdU.PlayInterstitialAd(key, false);
    }

    /// <summary>Now and then an advertisement follows when the player leaves a screen.</summary>
    public void CountReturn()
    {
        count2++;
        if (count2 + RandomSource.Shared.Range(0, 3) <= 7 || GameDataMgr.Instance.Subs) return;
        PlayInterstitial(GameDataMgr.AD_In03);
        count2 = 0;
    }

    /// <summary>The player has bought playing without advertisements.</summary>
    public void DidPurchaseFinish(Error? error)
    {
        if (GamekeyU.ShowSubscription() || error is not null) return;
        GameDataMgr.Instance.Subs = true;
        ADCenter.Instance.RemoveBannerAD(GameDataMgr.AD_Banner01, false);
        if (UIManager.Instance.GetPanel<ResultPanel>(UIDefine.ResultPanel) is { Alive: true } result) result.DidPurchaseFinish();
        if (UIManager.Instance.GetPanel<MainPanel>(UIDefine.MainPanel) is { Alive: true } menu) menu.DidPurchaseFinish();
    }

    public void OnLoadInterstitialADCallback(Error? error) => UIManager.Existing?.Hide(UIDefine.AdLoadingPanel);

    // ---- sounds ----

    SoundSource? Music => MainCamera is { Alive: true } camera ? camera.Get<SoundSource>() : null;

    /// <param name="replay">Plays the channel's last sound once more.</param>
    public void PlaySound(bool replay, string sound, int channel)
    {
        if ((channel == 0 ? Sound : Sound2) is not { Alive: true } source) return;
        if (replay) source.Play();
        else
            ResMgr.Instance.LoadAsync<SoundClip>(sound, clip =>
            {
                if (clip is not { Alive: true }) Log.Error("not find sound: " + sound);
                else if (source)
                {
                    source.Stop();
                    source.Clip = clip;
                    source.Play();
                }
            });
    }

    /// <summary>Heard if the player wants to hear wrong touches.</summary>
    internal void PlayFailure()
    {
        if (GameDataMgr.Instance.Shake == 1) PlaySound(false, "Failure", 0);
    }

    public void StopMusic(bool mute)
    {
        if (Music is { Alive: true } music) music.Mute = mute;
        GameDataMgr.Instance.MuteMusic = mute ? 0 : 1;
    }

    public void MuteSound(bool mute)
    {
        MuteEffects(mute);
        GameDataMgr.Instance.MuteSound = mute ? 0 : 1;
    }

    void MuteEffects(bool mute)
    {
        foreach (SoundSource? source in (ReadOnlySpan<SoundSource?>)[Sound, Sound2, Voices])
            if (source is { Alive: true } one) one.Mute = mute;
    }
}
