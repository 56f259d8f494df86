namespace ryxTessolin.Scripts.Common;

using ryxTessolin.RovoveRidor02.Scripts.Manager;
using ryxTessolin.Scripts.BC;

/// <summary>Opens and closes levels. Whatever was asked for before, the latest wish is what appears.</summary>
public class LevelMgr : BaseManager<LevelMgr>
{
    /// <summary>How many levels the content has. Until its table has come, for the first game, there is no limit.</summary>
    public static int maxLevel { get; internal set; } = int.MaxValue;

    public SceneObject? curLevel;
    Dictionary<int, SceneObject> levels = []; // their templates
    SceneObject? last; // the template that was played last
    int miss, wish; // how often one had to be loaded in vain; which wish is the latest

    public int MaxLevel => maxLevel;

    /// <summary>Before anything is saved: a wrong number would pass all levels before it.</summary>
    public static void Check(int level) =>
        ArgumentOutOfRangeException.ThrowIfNotEqual(level, Math.Clamp(level, 1, maxLevel), nameof(level));

    public void Init() => (levels, last, miss) = ([], null, 0);

    /// <summary>As the content knows it.</summary>
    internal static string TemplateOf(int level) => $"casualgame/tessolin/res/level/level{level}.prefab";

    static string PathOf(int index) => $"Level/Level{LevelConfig.Instance.Of(index)?.Index ?? index}";

    void Load(int index, Action<SceneObject> done)
    {
        int mine = ++wish;
        ResMgr.Instance.LoadAsync<SceneObject>(PathOf(index), template =>
        {
            if (template is { Alive: true }) levels[index] = template;
            if (mine != wish) return;
            if (template is { Alive: true }) done(template);
            else
            {
                Log.Error($"There is no object template '{PathOf(index)}'");
                if (TessolinEnter.Instance.state == ryx.GAME_STATE.LOADING) TessolinEnter.Instance.Close(); // there is nothing to see yet
            }
        });
    }

    /// <summary>All templates stay, but not what they show: ninety levels' pictures would fill a phone.</summary>
    void Place(SceneObject template)
    {
        if (last is { Alive: true } before && before != template)
            foreach (Texture picture in PicturesOf(before).Except(PicturesOf(template))) picture.Rest();
        last = template;
        curLevel = EngineObject.Copy(template, Home);
    }

    static IEnumerable<Texture> PicturesOf(SceneObject template) =>
        template.GetAllInChildren<SpriteRenderer>(includeInactive: true).Select(static shown => shown.Sprite).OfType<Sprite>()
            .Select(static sprite => sprite.Texture);

    public void Open(int index)
    {
        Check(index);
        World.Current.Pointers.Leave();
        CloseNow();
        GameDataMgr.Instance.LevelIndex = index;
        if (levels.TryGetValue(index, out SceneObject? known))
        {
            miss = 0;
            Begin(known);
        }
        else
        {
            TessolinEnter.Instance.state = ryx.GAME_STATE.LOADING; // the host tells the player
            Load(index, template =>
            {
                TessolinEnter.Instance.state = ryx.GAME_STATE.PLAYING;
                Begin(template);
            });
        }

        void Begin(SceneObject template)
        {
            Place(template);
            EventManager.Instance.TriggerEvent(EventDefine.START_LEVEL);
        }
    }

    /// <summary>Begins a level again, which stays in sight until the new one is there. Its time goes on.</summary>
    public void AsyncOpen(int index)
    {
        Check(index);
        if (miss > 2) Log.Error("not find level");
        if (levels.TryGetValue(index, out SceneObject? known))
        {
            CloseCur();
            miss = 0;
            GameDataMgr.Instance.LevelIndex = index;
            Place(known);
            return;
        }
        miss++;
        Load(index, _ => AsyncOpen(index));
    }

    public void OpenNext()
    {
        GameDataMgr data = GameDataMgr.Instance;
        if (data.LevelIndex == maxLevel) data.PassedIndex = maxLevel;
        Open(data.LevelIndex % maxLevel + 1);
    }

    /// <summary>Goes on to the next level, which whoever hears of it opens; from one that isn't passed nothing leads on.</summary>
    public void ContinueNext()
    {
        GameDataMgr data = GameDataMgr.Instance;
        if (data.LevelIndex == maxLevel) data.PassedIndex = maxLevel;
        int passed = data.LevelIndex % maxLevel;
        data.LevelIndex = data.PassedIndex >= passed ? passed + 1 : passed;
    }

    /// <summary>At the end of the frame. What was on its way no longer appears.</summary>
    public void CloseCur()
    {
        wish++;
        EngineObject.Destroy(curLevel);
        curLevel = null;
    }

    public void CloseNow()
    {
        wish++;
        SceneObject? level = curLevel;
        curLevel = null;
        EngineObject.DestroyNow(level);
    }

    /// <summary>Whether something belongs to the level that is played. What ends late asks this before it touches the course.</summary>
    public bool Holds(Component part) => part.Alive && curLevel is { Alive: true } level && part.Transform.IsChildOf(level.Transform);

    /// <summary>The number of the level that a template is of, or -1.</summary>
    public int GetIndex(SceneObject level)
    {
        foreach ((int index, SceneObject template) in levels)
            if (template == level) return index;
        return -1;
    }

    public void PreloadFirst()
    {
        int index = GameDataMgr.Instance.LevelIndex;
        ResMgr.Instance.LoadAsync<SceneObject>(PathOf(index), template =>
        {
            if (template is { Alive: true }) levels[index] = template;
            EventManager.Instance.TriggerEvent(EventDefine.LEVELLOAD);
        });
    }
}
