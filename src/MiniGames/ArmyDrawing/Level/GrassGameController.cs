using System.Collections;

namespace Kestrin;

/// <summary>Knows who lives and who leads on both sides, makes new soldiers, and decides the level.</summary>
public class GrassGameController : Component
{
    const float ResultDelay = 1; // seconds, in which the last blow is seen

    public Camera? MainCamera;
    public SceneObject? SodierPrefab;

    /// <summary>
    /// The leading ones: the soldier furthest down, the enemy furthest to the right among those who fight or are met first.
    /// </summary>
    [Runtime] public GrassSodier? FristSodier;
    [Runtime] public GrassEnemy? FristEnemy;
    [Runtime] public bool IsGameOver;
    [Runtime] public Action<bool>? resultCallback;
    [Runtime] public Action? firstSlideCallback;
    [Runtime] public WembricMain? ZelmMain;

    readonly List<GrassSodier> _allSodiers = [];
    readonly List<GrassEnemy> _allEnermys = [];
    GrassEntity[] grounds = [];
    bool _fristSlide;
    bool won;
    Tween? ending; // waits to tell the result

    protected override void OnStart() => StartGame();
    protected override void OnDestroyed() => ZelmAudioManager.GetSingleton().StopZelmBgMusic();

    public void StartGame()
    {
        ZelmMain = Get<WembricMain>();
        IsGameOver = false;
        _allSodiers.Clear();
        _allEnermys.Clear();
        foreach (GrassEnemyGroup group in GetAllInChildren<GrassEnemyGroup>()) group.Controller = this;
        foreach (GrassEnemy enemy in GetAllInChildren<GrassEnemy>())
        {
            enemy.Controller = this;
            AddEnemy(enemy);
        }
        foreach (GrassSodier soldier in GetAllInChildren<GrassSodier>())
        {
            soldier.Controller = this;
            AddSodier(soldier);
        }
        grounds = GetAllInChildren<GrassEntity>();
        foreach (GrassEntity ground in grounds) (ground.Controller, ground.MainCamera) = (this, MainCamera);
        ZelmAudioManager.GetSingleton().PlayZelmBgMusic();
    }

    // ---- who lives ----

    public List<GrassSodier> GetAllSodier() => _allSodiers;

    public int EnemyCount => _allEnermys.Count;

    public void AddSodier(GrassSodier soldier)
    {
        if (!_allSodiers.Contains(soldier)) _allSodiers.Add(soldier);
        FristSodier = GetFirstSodier();
    }

    public void AddEnemy(GrassEnemy enemy)
    {
        if (!_allEnermys.Contains(enemy)) _allEnermys.Add(enemy);
        FristEnemy = GetFirstEnemy();
    }

    public void RemoveSodier(GrassSodier soldier)
    {
        _allSodiers.Remove(soldier);
        FristSodier = GetFirstSodier();
    }

    public void RemoveEnmy(GrassEnemy enemy)
    {
        _allEnermys.Remove(enemy);
        FristEnemy = GetFirstEnemy();
    }

    public void RecreaceSodier(GrassSodier soldier)
    {
        RemoveSodier(soldier);
        CheckGameOver();
    }

    public void RecreaceEnemy(GrassEnemy enemy)
    {
        RemoveEnmy(enemy);
        CheckGameOver();
    }

    public GrassSodier? GetFirstSodier()
    {
        GrassSodier? first = null;
        float most = float.NegativeInfinity;
        foreach (GrassSodier soldier in _allSodiers)
            if (soldier.Transform.Position.Y is var y && y > most) (first, most) = (soldier, y);
        return first;
    }

    public GrassEnemy? GetFirstEnemy()
    {
        GrassEnemy? first = null;
        float least = float.PositiveInfinity;
        foreach (GrassEnemy enemy in _allEnermys)
            if ((enemy.isFighting || enemy.BelongGroup is { Alive: true, EnemyGroupMain: true }) && enemy.Transform.Position.X is var x
                && x < least) (first, least) = (enemy, x);
        return first;
    }

    /// <summary>The enemy nearest to a place; the next ones with higher numbers, and then the nearest again.</summary>
    public GrassEnemy? EnemyNear(Vector3 place, int number)
    {
        if (_allEnermys.Count == 0) return null;
        return EnemiesFrom(place.AsVector2()).ElementAt(number % _allEnermys.Count);
    }

    /// <summary>The enemies, the nearest to a place first.</summary>
    internal IEnumerable<GrassEnemy> EnemiesFrom(Vector2 place) =>
        _allEnermys.OrderBy(e => Vector2.DistanceSquared(e.Transform.Position.AsVector2(), place));

    /// <summary>Whether a place of the world lies in ground that nobody has dug away.</summary>
    public bool IsInGround(Vector3 place) => Array.Exists(grounds, g => g.Alive && g.Holds(place));

    /// <summary>Makes soldiers at a place of the world, one in each step. They have been through the trigger already.</summary>
    public void CloneSodier(SceneObject trigger, int count, Vector3 position)
    {
        if (count > 0) StartRoutine(Clone(trigger, count, position));
    }

    IEnumerator Clone(SceneObject trigger, int count, Vector3 position)
    {
        if (trigger == null) yield break;
        for (int i = 0; i < count; i++)
        {
            SceneObject made = Copy(SodierPrefab!, position, Quaternion.Identity, ZelmMain!.sodiersRoot);
            if (made.Get<GrassSodier>() is { Alive: true } soldier)
            {
                soldier.triggered.Add(trigger);
                soldier.Controller = this;
                AddSodier(soldier);
                if (IsGameOver) soldier.Cheer(); // with the others
            }
            yield return Wait.PhysicsStep;
        }
    }

    // ---- how it ends ----

    public void CheckGameOver()
    {
        if (IsGameOver || _allEnermys.Count > 0 && _allSodiers.Count > 0) return;
        (IsGameOver, won) = (true, _allEnermys.Count == 0);
        foreach (GrassSodier soldier in _allSodiers) soldier.Cheer();
        ending = Tween.After(ResultDelay, Tell).For(this);
    }

    void Tell()
    {
        ending = null;
        ZelmAudioManager.GetSingleton().StopZelmBgMusic();
        resultCallback?.Invoke(won);
    }

    /// <summary>Whoever goes on while the last blow is still seen has won all the same.</summary>
    internal bool TellWin()
    {
        if (ending is null || !won) return false;
        ending.Kill();
        Tell();
        return true;
    }

    public void SetResultCallBack(Action<bool> callback) => resultCallback = callback;
    public void SetFirstSliderCallBack(Action callback) => firstSlideCallback = callback;

    /// <summary>Whether the player has dug. The first time it is set, the callback runs.</summary>
    public bool fristSlide
    {
        get => _fristSlide;
        set
        {
            if (!value || _fristSlide) return;
            firstSlideCallback?.Invoke();
            _fristSlide = true;
        }
    }
}
