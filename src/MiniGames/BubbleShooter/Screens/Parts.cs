namespace BrylloEnter;

/// <summary>What the player owns besides levels.</summary>
public sealed class InitScript : Component
{
    public static int Lifes, Gems;
    public static bool BoostActivated;

    /// <summary>For the boosts of each level.</summary>
    public int gems = 3;

    public static int CapOfLife => LevelEditorBase.Instance is { Alive: true } settings ? settings.CapOfLife : 0;

    protected override void OnCreated()
    {
        Lifes = Preferences.GetInt("Lifes", CapOfLife);
        (Gems, BoostActivated) = (gems, false);
        Ball.OnThrew += ForgetBoost;
    }

    protected override void OnDestroyed() => Ball.OnThrew -= ForgetBoost;

    static void ForgetBoost() => BoostActivated = false;

    public static void AddLife(int count)
    {
        Lifes = Math.Min(Lifes + count, CapOfLife);
        Preferences.SetInt("Lifes", Lifes);
        Preferences.Save();
    }
}

/// <summary>Large letters that grow into sight, and leave by themselves if a time is given.</summary>
public sealed class Banner : Component
{
    public float seconds;

    protected override void OnEnabled()
    {
        Transform.LocalScale = new(0.3f);
        Tween.KillAll(SceneObject);
        Tween.Scale(SceneObject, 1, 0.35f).Eased(Ease.OutBack);
        if (seconds > 0) CallLater(nameof(Hide), seconds);
    }

    protected override void OnDisabled() => CancelCalls();

    void Hide() => SceneObject.Active = false;
}

/// <summary>The mother of the cubs: glad about each that comes home, and most when all are there.</summary>
public sealed class MotherBear : Component
{
    Tween? jumping;

    protected override void OnEnabled() => GameEvent.OnStatus += Look;
    protected override void OnDisabled() => GameEvent.OnStatus -= Look;

    void Look(GameState status)
    {
        if (status == GameState.WinProccess) Jump(8);
    }

    public void Jump(int times)
    {
        if (jumping is { Alive: true }) return;
        Vector3 top = Transform.LocalPosition + new Vector3(0, 0.4f, 0);
        jumping = Tween.MoveLocal(SceneObject, top, 0.16f).Repeat(times * 2, backAndForth: true);
    }
}

/// <summary>Makes the level's canvas known.</summary>
public sealed class CanvasRoot : Component
{
    protected override void OnCreated() => GameEvent.canvasRoot = Transform;

    protected override void OnDestroyed()
    {
        if (ReferenceEquals(GameEvent.canvasRoot, Transform)) GameEvent.canvasRoot = null;
    }
}

/// <summary>Shows a number of the game; which one, its object's name tells.</summary>
[WrittenInFull]
public sealed class Counter : Component
{
    const int Few = 5; // moves

    public Color calm = Color.White, warning = Color.White;

    string shown = "";

    protected override void OnUpdate()
    {
        string now = Value();
        if (now == shown) return;
        Text text = Get<Text>()!;
        text.text = now;
        if (Name == "Moves") text.Color = LevelData.LimitAmount <= Few ? warning : calm;
        if (shown != "")
        {
            Transform.LocalScale = new(1.3f);
            Tween.KillAll(SceneObject);
            Tween.Scale(SceneObject, 1, 0.2f);
        }
        shown = now;
    }

    string Value() => Name switch
    {
        "Moves" => $"{LevelData.LimitAmount:0}",
        "Score" => $"{mainscript.Score}",
        "Level" => $"{Preferences.GetInt("OpenLevel", 1)}",
        "Target" => LevelData.IsTargetCubs() ? "" : $"{LevelData.GetTargetCount()}/{LevelData.GetTotalTargetCount()}",
        "Cubs" => $"{LevelData.GetTargetCount()}/{LevelData.GetTotalTargetCount()}",
        "Lifes" => $"{InitScript.Lifes}",
        "Gems" => $"{InitScript.Gems}",
        "PriceRefill" => $"{LevelEditorBase.Instance!.CostIfRefill}",
        "FailedExtraMoves" => $"+{LevelEditorBase.Instance!.ExtraFailedMoves}",
        _ => "",
    };
}

/// <summary>A bar that fills from the left.</summary>
[WrittenInFull]
public sealed class ProgressBar : Component
{
    public LayoutRect? fill;

    float shown;

    public void UpdateDisplay(float part)
    {
        shown += (Math.Clamp(part, 0, 1) - shown) * MathF.Min(Clock.Delta * 8, 1);
        fill!.AnchorMax = new(shown, 1);
    }
}

/// <summary>Destroys its object some time after it appeared.</summary>
public sealed class AutoDestroy : Component
{
    public float sec = 1;

    protected override void OnEnabled() => CallLater(nameof(End), sec);
    protected override void OnDisabled() => CancelCalls();
    void End() => Destroy(SceneObject);
    public void Hide() => SceneObject.Active = false;
}

/// <summary>How many levels have been begun since the game was opened.</summary>
public sealed class LevelCounter : Component
{
    public static LevelCounter? Instance { get; private set; }

    [Runtime] public int Count;

    protected override void OnCreated()
    {
        if (Instance is { Alive: true }) Destroy(SceneObject);
        else Instance = this;
    }
}

/// <summary>Writes its object's text in the player's language.</summary>
public sealed class Spoken : Component
{
    public string en = "", zh = "";

    protected override void OnCreated() => Say(en, zh);

    public void Say(string english, string chinese)
    {
        (en, zh) = (english, chinese);
        string language = Preferences.GetText("language", Device.Profile.Locale);
        Get<Text>()!.text = language.StartsWith("zh", StringComparison.Ordinal) ? chinese : english;
    }
}

/// <summary>Keeps the width of the field in sight: a narrow window shows more above and below.</summary>
public sealed class FieldCamera : Component
{
    public float width = 9, height = 16;

    protected override void OnLateUpdate()
    {
        Camera camera = Get<Camera>()!;
        camera.OrthographicSize = MathF.Max(height, width / MathF.Max(camera.Aspect, 0.1f)) / 2;
    }
}
