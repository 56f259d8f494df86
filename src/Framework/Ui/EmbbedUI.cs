using System.Reflection;

/// <summary>
/// On a field: to be filled with the scene object or component at a path, given as key or by the field's name.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public class EmbbedUI(string key) : Attribute
{
    public string key = key;

    public EmbbedUI() : this("") { }

    /// <summary>Fills the marked fields of <paramref name="c"/> from below the parent; what isn't found is a warning.</summary>
    public static void MakeEmbbedUI(object c, SceneObject? parent)
    {
        if (parent == null) return;
        const BindingFlags all = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
        FieldInfo[] marked = c.GetType().GetFields(all).Where(field => field.IsDefined(typeof(EmbbedUI))).ToArray();
        if (marked.Length == 0) return;

        List<Transform> places = parent.GetAllInChildren<Transform>(includeInactive: true).ToList();
        foreach (FieldInfo field in marked)
        {
            string path = field.GetCustomAttribute<EmbbedUI>()!.key;
            if (string.IsNullOrEmpty(path)) path = EscapePath(field.Name);
            Transform? found = TrackTransform(places, path, (name, place) => place.Find(name));
            if (found == null)
                Log.Warning($"object not found,from:{parent.Name} typeName:{field.FieldType.Name}, goName:{path},fielinfo:{field.Name}");
            else if (field.FieldType == typeof(SceneObject)) field.SetValue(c, found.SceneObject);
            else field.SetValue(c, found.SceneObject.Get(field.FieldType));
        }
    }

    /// <summary>The first answer that is not none.</summary>
    public static TResult? TrackTransform<TParam, TResult>(List<Transform> box, TParam param, Func<TParam, Transform, TResult?> predict)
        where TResult : class
    {
        foreach (Transform place in box)
            if (predict(param, place) is { } result) return result;
        return null;
    }

    /// <summary>Top_Title_txt stands for Top/Title: the last part names the kind of component.</summary>
    public static string EscapePath(string name)
    {
        int end = name.LastIndexOf('_');
        return end < 0 ? name : name[..end].Replace('_', '/');
    }
}
