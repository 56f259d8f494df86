/*
 * Runs the level editor inside the game. Open switches the game to editor mode, follows level
 * changes and sets up a hanger and plug places where there are none; the close button undoes the
 * mode through Close and EditorModeExit. Adding is left to the small panels, while removing
 * happens here, at once for a held plug or with the next tap through isCut and OnUpdate. Saving
 * and discarding go to LevelsManager under the level number in the input field.
 */
using System.Collections;
using System.Globalization;
using ryx.MiniGameBase;

namespace SnarvelMiniGame;

/// <summary>Builds levels in the running game: adds, moves and takes away what stands there, and saves it.</summary>
public sealed class MenuEditor : MenuAbs<MenuEditor>, IBackKey
{
    public SceneObject? _btns, _editorBtns;
    public InputField? _levelDirectoryInput, _numberOfStepsInput;
    /// <summary>Shown while the level has a file of the player's own.</summary>
    public SceneObject? original;
    /// <summary>Tells what came of saving.</summary>
    public Spoken? note;
    /// <summary>The next tap takes away what it hits.</summary>
    [Runtime] public bool isCut;

    protected override void OnStart()
    {
        if (_editorBtns == null && Transform.Find("EditorBtns") is { Alive: true } found) _editorBtns = found.SceneObject;
        if (_editorBtns != null) _editorBtns.Active = false;
    }

    /// <summary>
    /// The event is static and would go on calling a destroyed menu if it went without Close.
    /// </summary>
    protected override void OnDestroyed() => TarrowGameUtilities.OnChangeCurrentLevel -= ShowLevel;

    public void OpenEditor()
    {
        if (MenuMain.instance is { Alive: true } main) main.Close();
        Open();
    }

    public override void Open()
    {
        base.Open();
        ShowTools(true);
        if (SnarvelGame.instance is { Alive: true } game) game.EditorMode();
        // Removing first keeps a single subscription when Open is called twice.
        TarrowGameUtilities.OnChangeCurrentLevel -= ShowLevel;
        TarrowGameUtilities.OnChangeCurrentLevel += ShowLevel;
        // The event only reports later changes, so the present level is shown by hand.
        ShowLevel(TarrowGameUtilities.LevelCurrent);
        if (_numberOfStepsInput != null) _numberOfStepsInput.Text = TarrowGameUtilities.NumberOfStepsCurrent.ToString();
        Note("", "");
        if (HangerManager.instance is { Alive: true } hangers && hangers._curHanger == null) hangers.InstantiateNewHanger(0,
            new(0, 3.8f, 0));
        // Places are filled up to the limit only when there are none, so a level that has some
        // keeps its layout.
        if (PlugPlacesManager.instance is not { Alive: true } places || places.plugPlaces.Count > 0) return;
        for (int i = 0; i < PlugPlacesManager.Most; i++) places.AddPlugPlace(0);
    }

    public override void Close()
    {
        base.Close();
        ShowTools(false);
        TarrowGameUtilities.OnChangeCurrentLevel -= ShowLevel;
        Disarm();
    }

    void ShowTools(bool shown)
    {
        if (_btns != null) _btns.Active = shown;
        foreach (InputField? field in (InputField?[])[_levelDirectoryInput, _numberOfStepsInput])
            if (field != null) field.SceneObject.Active = shown;
    }

    void ShowLevel(int level)
    {
        if (_levelDirectoryInput != null) _levelDirectoryInput.Text = level.ToString();
        if (original != null) original.Active = LevelsManager.HasOwn(level);
    }

    void Note(string english, string chinese)
    {
        if (note != null) note.Say(english, chinese);
    }

    /// <summary>The back key closes the panel in front, then the editor.</summary>
    public bool OnBackKey()
    {
        // A closed editor does nothing with the key and returns false.
        if (!isOpened) return false;
        IMenu?[] panels = [MenuAddRope.instance, MenuAddPlugPlace.instance, MenuAddHanger.instance, MenuLockRope.instance];
        // The first open panel in the array's order is closed, and the editor itself only when
        // none is open, so one press closes one thing.
        if (Array.Find(panels, static panel => panel is Component { Alive: true } && panel.isOpened) is { } open) open.Close();
        else HandleBtnClose_Click();
        return true;
    }

    // ---- buttons ----

    public void HandleBtnClose_Click()
    {
        Close();
        if (SnarvelGame.instance is { Alive: true } game) game.EditorModeExit();
    }

    public void OnAddBtnClick() => Open(MenuAddRope.instance);
    public void OnAddPlugPlaceBtnClick() => Open(MenuAddPlugPlace.instance);
    public void OnAddHangerBtnClick() => Open(MenuAddHanger.instance);
    public void OnSetLocksClick() => Open(MenuLockRope.instance);
    public void OnCenerBtnClick() { }

    static void Open<T>(MenuAbs<T>? panel) where T : MenuAbs<T>
    {
        if (panel != null) panel.Open();
    }

    /// <summary>Takes away the rope whose plug is in the hand, or else what is tapped next.</summary>
    public void OnMinusBtnClick()
    {
        if (SnarvelGame.instance is { Alive: true, _activeRopePlugger: { Alive: true } held } game)
        {
            // Let go of the plug before its rope is removed, so the game doesn't keep holding a
            // part of it.
            game._activeRopePlugger = null;
            RopeManager.instance!.RemoveRope(held.rodHost.ID);
            return;
        }
        isCut = true;
        // Paired with RestDeleteRopeStatus in Disarm, which runs after the next tap or when the
        // editor closes.
        RopeManager.instance!.DeleteRopeStatus();
        Note("Tap what is to go", "点要删除的东西");
    }

    void Disarm()
    {
        // Close calls this even when nothing is armed; the check then leaves the note and the
        // ropes alone.
        if (!isCut) return;
        isCut = false;
        Note("", "");
        if (RopeManager.instance is { Alive: true } ropes) ropes.RestDeleteRopeStatus();
    }

    protected override void OnUpdate()
    {
        // Waits, armed, for the next press; without a living controller it stays armed.
        if (!isCut || !Input.ButtonPressed(0) || GameController.instance is not { Alive: true } controller) return;
        if (controller.Tapped(out Hit3D hit))
        {
            if (hit.Collider.Get<RopeChecker>() is { Alive: true } checker) RopeManager.instance!.RemoveRope(checker.hostRope.ID);
            if (hit.Collider.Get<PlugPlace>() is { Alive: true } place) PlugPlacesManager.instance!.RemovePlugPlace(place.ID);
        }
        // Reached after a miss or a tap on the menus too, so one press ends the mode whatever it
        // hit.
        Disarm();
    }

    /// <summary>A level without ropes could never be won, and would lock all behind it.</summary>
    public void SaveCurMeshState()
    {
        if (RopeManager.instance!.ropes.Count == 0)
        {
            Note("Add a rope first", "请先加一根绳子");
            return;
        }
        int level = _levelDirectoryInput.ReadInt();
        // Both numbers are parsed before saving starts, so unreadable text saves nothing. The
        // routine then waits for the task without blocking the frame.
        StartRoutine(Tell(LevelsManager.instance!.SaveCurMeshState(level, _numberOfStepsInput.ReadInt())));
        if (original != null) original.Active = true;
    }

    /// <summary>
    /// Looks at the task once a frame, so Result is read only when it is complete and can't block.
    /// A null result means that no exception was handed back.
    /// </summary>
    IEnumerator Tell(Task<Exception?> saving)
    {
        while (!saving.IsCompleted) yield return null;
        if (saving.Result is null) Note("Saved", "已保存");
    }

    /// <summary>Gives up the player's own level for the one that came with the game.</summary>
    public void OnOriginalBtnClick()
    {
        // The own level is dropped before the editor closes, so EditorModeExit runs when it is
        // already gone.
        LevelsManager.ForgetOwn(_levelDirectoryInput.ReadInt());
        HandleBtnClose_Click();
    }

    public void OnBackBtnClick() => SnarvelEnter.Send(GameConfig.SnarvelEnter_MsgCode.GAME_CLOSE);
    public void OnRestBtnClick() => SnarvelEnter.Send(GameConfig.SnarvelEnter_MsgCode.STAGE_RESET);
}

/// <summary>Fields hold numbers; what isn't one ends the operation, and the log says so.</summary>
static class FieldNumbers
{
    /// <summary>
    /// The invariant culture makes "1.5" read alike whatever the device's language.
    /// </summary>
    public static int ReadInt(this InputField? field) => int.Parse(field!.Text, CultureInfo.InvariantCulture);
    public static float ReadFloat(this InputField? field) => float.Parse(field!.Text, CultureInfo.InvariantCulture);
    /// <summary>
    /// "1, 3" gives 1 and 3, since spaces around a number are allowed. Empty text still splits into
    /// one empty piece, which Parse refuses with an exception.
    /// </summary>
    public static List<int> ReadInts(this InputField? field) =>
        [.. field!.Text.Split(',').Select(s => int.Parse(s, CultureInfo.InvariantCulture))];
    public static float[] ReadFloats(this InputField? field) =>
        [.. field!.Text.Split(',').Select(s => float.Parse(s, CultureInfo.InvariantCulture))];
}
