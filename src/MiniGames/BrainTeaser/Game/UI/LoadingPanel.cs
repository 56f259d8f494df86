/*
 * Loads in a chain: all textures, then all sounds, then LevelPanel, each stage started by the last
 * callback of the one before. LoadComplete then waits for the tables, initialises the managers,
 * triggers RES_LOADED and closes the panel. completeCount is shared by all stages and drives both
 * the chain and the progress bar.
 */
namespace ryxTessolin.Scripts.UI;

using ryxTessolin.RovoveRidor02.Scripts.Manager;
using ryxTessolin.RovoveRidor02.Scripts.UI;
using ryxTessolin.Scripts.Common;

/// <summary>Loads what panels and riddles share: pictures, sounds, the level list. Then the game begins. It isn't seen.</summary>
public class LoadingPanel : BasePanel
{
    Slider? process;
    Image? icon;
    Text? processTxt;
    Vector3 initPos, targetPos;
    int completeCount, total;
    float realProcess;
    bool complete;

    public float Speed = 1;

    readonly string[] resTexture =
    [
        "img_q_02", "img_q_03", "Tex_Blue", "Tex_Gray", "Tex_Yellow", "Heart", "Img_Pow", "help05", "help17", "help22", "help25", "help40",
        "help41", "help42", "help43", "help44", "help50", "help53", "SignInSleep", "SignInAwake",
    ];
    readonly string[] resSound =
    [
        "Click", "Coins", "Endlihua", "Failure", "Success01", "Success02", "Success03", "Success04", "Success05", "Tips", "win",
    ];

    public override void InitComponents()
    {
        FindComponent<Slider>();
        FindComponent<Image>();
        FindComponent<Text>();
        process = GetUIComponent<Slider>("Process");
        icon = GetUIComponent<Image>("Img_Icon");
        processTxt = GetUIComponent<Text>("Txt_Precent");
        // 20 textures, 11 sounds and one step for LevelPanel make 32.
        total = resTexture.Length + resSound.Length + 1;
    }

    public override void Show(object? info = null)
    {
        base.Show(info);
        if (icon) initPos = icon!.Transform.LocalPosition;
        if (Transform.Find("IconTarget") is { Alive: true } target) targetPos = target.LocalPosition;
        AnalysisCenter.Instance.OnFirstEnterLoading();
        // Hidden before the loading begins; the callbacks carry the work on regardless.
        UIManager.Instance.Hide(UIDefine.LoadingPanel);
        foreach (string name in resTexture) Pool.Instance.LoadResAsync<Texture>("Texture/", name, OnTexCompleted);
    }

    public override void Hide(object? info = null)
    {
        base.Hide(info);
        AnalysisCenter.Instance.OnFirstEnterMain();
    }

    void Count()
    {
        completeCount++;
        // The cast keeps the fraction, as whole-number division would give 0 until the last step.
        realProcess = (float)completeCount / total;
    }

    void OnTexCompleted()
    {
        Count();
        // Only the last texture goes on, so the sounds are requested once. Sounds count on from
        // here, which is why the stages must not overlap.
        if (completeCount != resTexture.Length) return;
        DebugLog.Write($"LoadingPanel OnTexCompleted===================================:{completeCount}");
        foreach (string name in resSound) Pool.Instance.LoadResAsync<SoundClip>("Audio/", name, OnSoundCompleted);
    }

    void OnSoundCompleted()
    {
        Count();
        // The count includes the textures, so the last sound brings it to 31.
        if (completeCount != resTexture.Length + resSound.Length) return;
        DebugLog.Write($"LoadingPanel OnSoundCompleted----------------------------:{completeCount}");
        UIManager.Instance.LoadAsync<LevelPanel>(UIDefine.LevelPanel, UILayer.mid, _ =>
        {
            DebugLog.Write("Load LevelPanel success");
            Count();
            LoadComplete();
        });
    }

    /// <summary>Levels need the tables, which may still be on their way.</summary>
    public void LoadComplete()
    {
        // Both the callback of LevelPanel and OnUpdate can call this; the flag lets the managers
        // be initialised once.
        if (complete) return;
        complete = true;
        LevelConfig.Prepare(() =>
        {
            LevelConfig.Instance.Init();
            UIManager.Instance.Init();
            ParticleMgr.Instance.Init();
            LevelMgr.Instance.Init();
            // Comes after the managers' Init calls, so listeners find them ready.
            EventManager.Instance.TriggerEvent(EventDefine.RES_LOADED);
            UIManager.Existing?.Close(UIDefine.LoadingPanel);
        });
    }

    public void OnInitAd() { }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (process is not { Alive: true } bar) return;
        // Moves a share of the remaining gap per frame: at Speed 1 and 0.02 seconds, 2% of it. The
        // limit of 1 keeps a long frame from overshooting.
        bar.Value = float.Lerp(bar.Value, realProcess, MathF.Min(Speed * Clock.Delta, 1));
        if (processTxt is { Alive: true } text) text.text = $"{MathF.Round(bar.Value * 100)}%";
        if (icon is { Alive: true } mark) mark.Transform.LocalPosition = initPos + (targetPos - initPos) * Math.Clamp(bar.Value, 0, 1);
        // 31 of 32 steps are about 0.97, so the second condition holds only when all steps are
        // done.
        if (bar.Value >= 0.99f && realProcess >= 0.99f) LoadComplete();
    }
}
