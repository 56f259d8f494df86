namespace Ulvane;

/// <summary>What games calculate, draw lots for and write again and again.</summary>
public abstract class ToolMgr<T, TCopy> : Singleton<T> where T : new() where TCopy : ICopy
{
    const string Nothing = "getrandom list is null";

    // ---- chance ----

    /// <summary>Between the first two numbers, both included; the only one, if there is one.</summary>
    public int RandomRange(List<int> list)
    {
        if (list.Count > 1) return RangeWithMax(list[0], list[1]);
        if (list.Count == 1) return list[0];
        Log.Error(Nothing);
        return 0;
    }

    public int SumList(List<int> list) => list.Sum();

    public int Range(int min, int max) => RandomSource.Shared.Range(min, max);
    public int RangeWithMax(int min, int max) => RandomSource.Shared.Range(min, max + 1);
    public bool RangeTrueOrFalse() => RandomSource.Shared.Range(0f, 1f) >= 0.5f;

    public TItem? RandomAndRemove<TItem>(List<TItem> list)
    {
        if (list.Count == 0)
        {
            Log.Error(Nothing);
            return default;
        }
        int index = Range(0, list.Count);
        TItem item = list[index];
        list.RemoveAt(index);
        return item;
    }

    /// <summary>The greater an item's weight, the more often it is drawn.</summary>
    public TItem? RandomWithWeight<TItem>(List<TItem> list, List<int> weights)
    {
        if (list.Count == 0)
        {
            Log.Error(Nothing);
            return default;
        }
        if (list.Count == 1) return list[0];
        if (list.Count != weights.Count)
        {
            Log.Error("list and weight count is unique");
            return list[0];
        }
        int drawn = Range(0, weights.Sum()), sum = 0;
        for (int i = 0; i < list.Count; i++)
            if (drawn < (sum += weights[i])) return list[i];
        return default;
    }

    // ---- time and text ----

    /// <param name="time">In seconds of game time.</param>
    public void DelayCallBack(Action? callback, float time)
    {
        TCopy.Run(Call());

        IEnumerator Call()
        {
            yield return Wait.Seconds(time);
            callback?.Invoke();
        }
    }

    /// <summary>Hides and shows an object, once more than the number says.</summary>
    public void FlashGo(SceneObject go, int flashNum)
    {
        TCopy.Run(Flash());

        IEnumerator Flash()
        {
            for (int i = 0; i <= flashNum * 2 + 1 && go; i++)
            {
                go.Active = i % 2 == 1;
                yield return Wait.Seconds(0.05f);
            }
        }
    }

    /// <summary>Minutes and seconds, "01:05". Nothing left is "--:--" unless zeros are wanted.</summary>
    public string GetTimeDesc(float seconds, bool containZero = false)
    {
        if (seconds == 0 && !containZero) return "--:--";
        int whole = (int)seconds;
        return $"{whole / 60:00}:{whole % 60:00}";
    }

    /// <summary>A language's name in its own script, by its number among the system's languages.</summary>
    public string GetLangDesc(int language) => (SystemLanguage)language switch
    {
        SystemLanguage.Chinese => "中文",
        SystemLanguage.Dutch => "Nederlands",
        SystemLanguage.French => "Français",
        SystemLanguage.German => "Deutsch",
        SystemLanguage.Greek => "Ελληνικά",
        SystemLanguage.Italian => "Italiano",
        SystemLanguage.Japanese => "日本語",
        SystemLanguage.Korean => "한국의",
        SystemLanguage.Portuguese => "Português (BR)",
        SystemLanguage.Romanian => "Português (PT)",
        SystemLanguage.Russian => "Русский",
        SystemLanguage.SerboCroatian => "Español (AL)",
        SystemLanguage.Spanish => "Español (ES)",
        SystemLanguage.Turkish => "Türk",
        SystemLanguage.Ukrainian => "Українська",
        _ => "English",
    };

    public long Lerp(long a, long b, float t) => t <= 0 ? a : t >= 1 ? b : (long)(a + (b - a) * t);
    public int Lerp(int a, int b, float t) => t <= 0 ? a : t >= 1 ? b : (int)(a + (b - a) * t);

    /// <summary>Moves a value towards another, the faster the farther it is, and at least <paramref name="minStep"/> a second.</summary>
    public float Dampen(float current, float target, float dampening, float elapsed, float minStep)
    {
        float way = target - current, step = elapsed * minStep + MathF.Abs(way) * DampenFactor(dampening, elapsed);
        return step >= MathF.Abs(way) ? target : current + MathF.CopySign(step, way);
    }

    public float DampenFactor(float dampening, float elapsed) => 1 - MathF.Exp(-dampening * elapsed);

    // ---- pictures ----

    protected static Sprite? Picture(string name, string atlas, string complaint)
    {
        Sprite? sprite = TCopy.Assets.Load_UISprite(atlas, name);
        if (sprite == null) Log.Error($"{complaint}{atlas}/{name}");
        return sprite;
    }

    public void SetSprite(Image? image, string spriteName, string atlasName, bool setNative = false)
    {
        if (image is not { Alive: true } target) return;
        target.Sprite = Picture(spriteName, atlasName, "setsprite is null");
        if (setNative) target.SetNativeSize();
    }

    // ---- curves and rays ----

    public Vector3 GetPoint(Vector3 start, Vector3 mid, Vector3 end, float t) =>
        (1 - t) * (1 - t) * start + 2 * t * (1 - t) * mid + t * t * end;

    /// <summary>Points of a curve from one end to the other.</summary>
    public List<Vector3> Bezier(Vector3 start, Vector3 mid, Vector3 end, float vertexCount)
    {
        List<Vector3> points = [];
        for (int i = 0; i < vertexCount; i++) points.Add(GetPoint(start, mid, end, i * (1 / vertexCount)));
        if (points.Count > 0) points[^1] = end;
        return points;
    }

    /// <summary>Points of a circle, from the top clockwise.</summary>
    public List<Vector2> GetCirclePoint(Vector2 center, float r, int count)
    {
        List<Vector2> points = [];
        float angle = 0;
        for (int i = 0; i < count; i++, angle += 360f / count)
            points.Add(center + r * new Vector2(MathF.Sin(angle * Angles.ToRadians), MathF.Cos(angle * Angles.ToRadians)));
        return points;
    }

    /// <summary>What lies on one layer below a point of the screen.</summary>
    public Vector3? RayToPoint(Vector2 pos, float distance, string layerName, Camera camera)
    {
        Ray ray = camera.ScreenToRay(pos);
        return World.Current.Physics3D.RayCast(ray.Origin, ray.Direction, out Hit3D hit, distance, LayerMask(layerName)) ? hit.Point : null;
    }

    /// <summary>Of one layer; the last one if there is none of this name.</summary>
    protected static int LayerMask(string layerName) => 1 << (World.Current.Drawing.Layers.Number(layerName) & 31);
}
