/*
 * Runs a level from loading to its one reported result. LoginInToGame loads it, StartGame opens
 * play, and taps lift a rope in OnRodPluggerClicked and set it down in OnPlugSlotClicked, where
 * SwapPlugPlace counts the move. IsFree counts ropes until WellDone reports a win; spent moves or
 * a spent bomb start a routine that may report a loss. Both paths meet in GameOver, which lets
 * only the first result through. The two routines outlive the call that starts them, so
 * StopEndings has to run before another level is loaded.
 */
using System.Collections;
using ryx.MiniGameBase;
using static SnarvelMiniGame.GameConfig;

namespace SnarvelMiniGame;

/// <summary>
/// The referee: turns taps into moves, counts moves, bombs and ropes that came free, and tells how a level ended. The first result of a
/// level counts.
/// </summary>
public sealed class SnarvelGame : PembleSingleton<SnarvelGame>, IEventSink
{
    /// <summary>
    /// LoginInGame stands both for a level that waits for its start and for a paused one. In
    /// EditorGame moves aren't counted and GameOver sends nothing.
    /// </summary>
    public enum GameStaus { LoginInGame, PlayGameing, GameOver, EditorGame }

    /// <summary>
    /// OnStart and OnDestroyed both walk this array, so a code that is added here is registered and
    /// released alike. What it does is decided in OnExcute.
    /// </summary>
    static readonly SnarvelEnter_MsgCode[] heard =
    [
        SnarvelEnter_MsgCode.STAGE_OPEM, SnarvelEnter_MsgCode.STAGE_RESET, SnarvelEnter_MsgCode.STAGE_PAUSE,
        SnarvelEnter_MsgCode.STAGE_RESUME, SnarvelEnter_MsgCode.STAGE_FAIL, SnarvelEnter_MsgCode.STAGE_CLOSE,
    ];

    public static GameStaus curGameStaus;

    /// <summary>
    /// The plug of the lifted rope, or null. While it is set, no other rope can be lifted.
    /// </summary>
    [Runtime] public RopePlugger? _activeRopePlugger;
    /// <summary>
    /// _numberOfRope comes from LevelsManager.LoadRopes and counts the ropes it made. _totalFree
    /// goes up when a rope is found free, _totalFreeDone when SetFree calls back, so the second
    /// trails the first while ropes are leaving.
    /// </summary>
    [Runtime] public int _totalFree, _totalFreeDone, numberOfSteps, _numberOfRope, _levelCurrent;
    bool _isPlayable, reported;
    Routine? wellDone, ending; // waits for the last rope; finds out whether the level is lost

    public bool isPlayable => _isPlayable;

    static RopeManager ropeManager => RopeManager.instance!;
    static PlugPlacesManager plugPlacesManager => PlugPlacesManager.instance!;
    static LevelsManager levelsManager => LevelsManager.instance!;
    static HangerManager hangerManager => HangerManager.instance!;
    static LockManager lockManager => LockManager.instance!;

    // ---- what the host tells ----

    protected override void OnStart()
    {
        foreach (SnarvelEnter_MsgCode code in heard) EventMessager.RegisterEvent((int)code, this);
    }

    protected override void OnDestroyed()
    {
        foreach (SnarvelEnter_MsgCode code in heard) EventMessager.UnRegisterEvent((int)code, this);
    }

    public void OnExcute(int code, object? context)
    {
        switch ((SnarvelEnter_MsgCode)code)
        {
            case SnarvelEnter_MsgCode.STAGE_RESET:
                ResetGame();
                break;
            case SnarvelEnter_MsgCode.STAGE_PAUSE:
                // Pause stops taps and the search for free ropes together, so nothing comes free
                // behind the menu. Resume undoes the same steps.
                curGameStaus = GameStaus.LoginInGame;
                LetPlay(false);
                Watch(false);
                Show(MenuMain.instance, true);
                break;
            case SnarvelEnter_MsgCode.STAGE_RESUME:
                curGameStaus = GameStaus.PlayGameing;
                LetPlay(true);
                Watch(true);
                Show(MenuMain.instance, false);
                break;
            case SnarvelEnter_MsgCode.STAGE_CLOSE:
                ResetAllData();
                ResetAllScene();
                ResetAllUI();
                break;
        }
    }

    /// <summary>Who goes on while the last ropes still fly away has won all the same.</summary>
    internal bool TellWin()
    {
        // wellDone runs only between the last rope's count and the end of its departure, so this
        // is true just when the win is certain but not yet sent.
        if (reported || wellDone is not { Running: true }) return false;
        GameOver(true);
        return true;
    }

    void LetPlay(bool play)
    {
        _isPlayable = play;
        if (GameController.instance is { Alive: true } controller) controller.isControllable = play;
    }

    /// <summary>Whether ropes that are clear come free.</summary>
    static void Watch(bool on)
    {
        // Ropes that are already free are skipped, since a second find would count them twice in
        // IsFree.
        foreach (Rope rope in ropeManager.ropes.Values)
            if (!rope.isFree) rope.ropeChecker.isCheckFree = on;
    }

    static void Show(IMenu? menu, bool open)
    {
        // The menu may be missing or destroyed, so it is tested as a live Component before it is
        // called.
        if (menu is not Component { Alive: true }) return;
        if (open) menu.Open();
        else menu.Close();
    }

    // ---- a level's life ----

    public void LoginInToGame(int level)
    {
        curGameStaus = GameStaus.LoginInGame;
        (reported, _totalFree, _totalFreeDone, _activeRopePlugger) = (false, 0, 0, null); // the host may not have closed the last one
        // A routine left from the last level would otherwise go on and report its result for the
        // new one, now that reported is false again.
        StopEndings();
        // The level may be built later than this call returns, when the loader answers.
        levelsManager.LoadLevel(level);
        TarrowGameUtilities.LevelCurrent = level;
        Show(MenuMain.instance, true);
    }

    /// <summary>
    /// MenuMain.PlayGame calls this once its fade is done. Watch reaches the ropes that exist by
    /// now; later ones go by WatchesNewRopes.
    /// </summary>
    public void StartGame()
    {
        curGameStaus = GameStaus.PlayGameing;
        LetPlay(true);
        Watch(true);
        Clock.TargetFrameRate = 60;
    }

    /// <summary>For ropes that are made while play runs.</summary>
    internal static bool WatchesNewRopes => curGameStaus == GameStaus.PlayGameing;

    public void LoadNextLevel()
    {
        Log.Info("@LOG LoadNextLevel");
        (_totalFree, _totalFreeDone, _isPlayable) = (0, 0, false);
        foreach (Rope rope in ropeManager.ropes.Values) rope.OnNextLevel();
        SnarvelEnter.Instance.BeginNext();
        TarrowGameUtilities.LevelCurrent++;
        // LoginInToGame clears the result and the routines, so they needn't be cleared above.
        LoginInToGame(TarrowGameUtilities.LevelCurrent);
    }

    public void ResetGame()
    {
        ResetAllData();
        ResetAllScene();
        ResetAllUI();
        LoginInToGame(TarrowGameUtilities.LevelCurrent);
    }

    /// <summary>
    /// Leaves reported as it is: after a result, no second one can be sent until LoginInToGame
    /// opens the next level.
    /// </summary>
    public void ResetAllData()
    {
        LetPlay(false);
        (_totalFree, _totalFreeDone, _activeRopePlugger) = (0, 0, null);
        StopEndings();
    }

    void StopEndings()
    {
        wellDone?.Stop();
        ending?.Stop();
        (wellDone, ending) = (null, null);
    }

    public void ResetAllScene()
    {
        ropeManager.RemoveAll();
        plugPlacesManager.RemoveAll();
        hangerManager.RemoveAll();
        lockManager.RemoveAll();
    }

    public void ResetAllUI()
    {
        foreach (IMenu? menu in (IMenu?[])[MenuMain.instance, MenuEditor.instance, MenuWellDone.instance, MenuAddPlugPlace.instance,
            MenuAddRope.instance, MenuAddHanger.instance, MenuLockRope.instance]) Show(menu, false);
    }

    /// <summary>
    /// Plugs can be moved, but ropes aren't watched, so none comes free while a level is being laid
    /// out.
    /// </summary>
    public void EditorMode()
    {
        LetPlay(true);
        Watch(false);
        curGameStaus = GameStaus.EditorGame;
    }

    public void EditorModeExit()
    {
        ResetAllData();
        ResetAllScene();
        // Loading also sets the state back to LoginInGame, which ends the editor's exemption from
        // counting.
        LoginInToGame(TarrowGameUtilities.LevelCurrent);
    }

    // ---- taps ----

    static void PlayPlugSound() => SnarvelEnter.PlaySound("chainupdown3");

    public void OnRodPluggerClicked(RopePlugger ropePlugger)
    {
        PlayPlugSound();
        Log.Info("OnRodPluggerClicked: " + ropePlugger.Name);
        Rope rope = ropePlugger.rodHost;
        if (rope.curRodState == RopeState.unplugged)
        {
            Log.Info("绳子放下");
            // Only the plug that was lifted by a tap can be put back by one.
            if (_activeRopePlugger != ropePlugger) return;
            PutBack(rope);
        }
        else
        {
            Log.Info("绳子抬起");
            if (_activeRopePlugger != null || rope.isFree) return;
            rope.SetUnPlugged();
            _activeRopePlugger = ropePlugger;
        }
    }

    /// <summary>Into the place that it came from, which is no move.</summary>
    void PutBack(Rope rope)
    {
        if (!rope.isFree) rope.SetPlugged();
        _activeRopePlugger = null;
        if (curGameStaus != GameStaus.EditorGame) ropeManager.HangBombsWhenStill(); // they may have looked while it was lifted
    }

    /// <summary>
    /// A tap on the rope's own place puts it back for free, a tap on an empty place is a move, and
    /// a tap on a taken place does nothing, so the rope stays lifted.
    /// </summary>
    public void OnPlugSlotClicked(PlugPlace plugPlace)
    {
        Log.Info("OnPlugSlotClicked: " + plugPlace.Name);
        if (_activeRopePlugger == null) return;
        Rope rope = _activeRopePlugger.rodHost;
        if (rope.curPlugPlace == plugPlace)
        {
            Log.Info("相同地方");
            PutBack(rope);
        }
        else if (plugPlace.curRopePlugger == null)
        {
            Log.Info("不同地方,交换");
            // The rope may have come free since it was lifted; then it is let go without costing a
            // move.
            if (!rope.isFree) SwapPlugPlace(_activeRopePlugger, plugPlace);
            _activeRopePlugger = null;
        }
    }

    public void SwapPlugPlace(RopePlugger ropePlugger, PlugPlace plugPlace)
    {
        PlayPlugSound();
        Rope rope = ropePlugger.rodHost;
        // The old place has to forget the plug before the new one takes it, or it would go on
        // looking taken and refuse other ropes.
        if (rope.curPlugPlace != null) rope.curPlugPlace.curRopePlugger = null;
        (rope.curPlugPlace, plugPlace.curRopePlugger) = (plugPlace, ropePlugger);
        rope.SetPlugged();
        if (curGameStaus == GameStaus.EditorGame) return;
        ropeManager.HangBombsWhenStill();

        TarrowGameUtilities.NumberOfStepsCurrent--;
        // With 1 move left this one makes it 0: play stops, and OutOfMoves decides whether the
        // level is lost. The rope's bomb isn't counted down then, so only one ending starts.
        if (TarrowGameUtilities.NumberOfStepsCurrent < 1)
        {
            LetPlay(false);
            End(OutOfMoves());
            return;
        }
        // Ropes without a bomb have -1 and leave here. A bomb at 2 goes to 1 and waits; one at 1
        // goes to 0 and has its rope checked below.
        if (rope.ExplosionCountdownCurrent < 1) return;
        rope.ExplosionCountdownCurrent--;
        if (rope.ExplosionCountdownCurrent >= 1) return;
        Log.Info("炸弹次数为0 开始检测当前绳子会不会消除");
        // The first callback is for a rope that is still caught, the second for one that is clear.
        rope.ropeChecker.ChecIsFreeForGameOver(() =>
        {
            // The answer can come after the rope is gone, a result was sent or the editor was
            // opened, so all three are checked again.
            if (rope == null || reported || curGameStaus == GameStaus.EditorGame) return;
            Log.Info("检测没有消除并且炸弹次数为0 触碰炸弹 结束游戏");
            if (rope._boomer != null) rope._boomer.Explosion();
            LetPlay(false);
            End(Explode());
        }, static () => Log.Info("绳子消除了 不引爆炸弹"));
    }

    // ---- how it ends ----

    void End(IEnumerator steps)
    {
        // One verdict is pending at a time: a new one replaces the old.
        ending?.Stop();
        ending = StartRoutine(steps);
    }

    /// <summary>
    /// The wait leaves time to see the explosion, whose effect lasts half a second, before the host
    /// hears of the loss.
    /// </summary>
    IEnumerator Explode()
    {
        yield return Wait.Seconds(1);
        Log.Info("BoomerOverGameOver---------------------------------");
        GameOver(false);
    }

    /// <summary>
    /// Running out of moves isn't yet a loss, as the last move may have cleared the remaining
    /// ropes. Each caught rope is asked, and only if one of them can't come free is the loss sent;
    /// otherwise the win is left to IsFree and WellDone.
    /// </summary>
    IEnumerator OutOfMoves()
    {
        yield return Wait.Seconds(0.5f);
        Log.Info("检测当前绳子有没有消除完毕");
        Rope[] caught = [.. ropeManager.ropes.Values.Where(rope => !rope.isFree)];
        Log.Info("还剩下:" + caught.Length);
        HashSet<Rope> clear = [];
        int answered = 0;
        foreach (Rope rope in caught)
            rope.ropeChecker.ChecIsFreeForGameOver(() => answered++, () =>
            {
                clear.Add(rope);
                // Both callbacks count, so the wait below ends when each rope has answered,
                // whichever way.
                answered++;
            });
        while (answered < caught.Length) yield return null;

        int solved = caught.Count(rope => CanComeFree(rope, clear, []));
        Log.Info("成功消除的有:" + solved);
        // With 3 ropes caught and 2 that can come free, 2 >= 3 fails and the level is lost. With
        // none caught, 0 >= 0 holds and nothing is sent.
        if (solved >= caught.Length)
        {
            Log.Info("消除完毕");
            yield break;
        }
        Log.Info("当前绳子没有消除完毕且步骤没了 结束游戏");
        GameOver(false);
    }

    /// <summary>Clear alone doesn't do: its colour has to fit, and if it is locked, its key rope has to come free.</summary>
    static bool CanComeFree(Rope rope, HashSet<Rope> clear, HashSet<Rope> asked)
    {
        if (rope == null || rope.isFree) return true; // on its way out, or gone
        // asked ends the search when ropes lock each other in a ring: a rope met again counts as
        // unable to come free. Each outer call needs its own empty set.
        if (!clear.Contains(rope) || !rope.IsSameColor() || !asked.Add(rope)) return false;
        return !rope.IsLocking()
            || ropeManager.ropes.Values.Any(key => key.ropeLock?.indexs?.Contains(rope.ID) == true && CanComeFree(key, clear, asked));
    }

    /// <summary>
    /// Counts the rope at once but lets it leave in its own time. The last one starts the wait for
    /// the win, which ends only when each departure has called back.
    /// </summary>
    public void IsFree(Rope rope)
    {
        if (curGameStaus == GameStaus.EditorGame) return;
        _totalFree++;
        Log.Info($"@LOG IsFree: {_totalFree}/{_numberOfRope}");
        if (_totalFree == _numberOfRope)
        {
            Log.Info("绳子全部解开 结束游戏");
            DelayGameOver();
        }
        rope.SetFree(() => _totalFreeDone++);
    }

    public void DelayGameOver()
    {
        wellDone?.Stop();
        wellDone = StartRoutine(WellDone());
    }

    IEnumerator WellDone()
    {
        Log.Info("@LOG LoadNextLevel");
        while (_totalFreeDone < _numberOfRope) yield return null;
        GameOver(true);
    }

    public void GameOver(bool isWin)
    {
        if (curGameStaus == GameStaus.EditorGame || reported) return;
        // Set before anything is sent, so a call that comes back here during the send is turned
        // away.
        reported = true;
        LetPlay(false);
        curGameStaus = GameStaus.GameOver;
        SnarvelEnter.Send(isWin ? SnarvelEnter_MsgCode.GAME_SUCCESS : SnarvelEnter_MsgCode.GAME_FAIL);
    }

    public static void DestroyObj(SceneObject? obj) => Destroy(obj);

    /// <summary>
    /// Does nothing by itself; the caller has to run it as a routine.
    /// </summary>
    public IEnumerator DelayDo(float delay, Action? callback)
    {
        yield return Wait.Seconds(delay);
        callback?.Invoke();
    }
}
