using System.Reflection;
using Scripting.Replacement;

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
        List<Transform> places = parent.GetAllInChildren<Transform>(includeInactive: true).ToList();
        MarkedFields.Fill(c, (mark, field) =>
        {
            string path = string.IsNullOrEmpty(mark.key) ? EscapePath(field.Name) : mark.key;
            Transform? found = TrackTransform(places, path, (name, place) => place.Find(name));
            if (found == null)
                Log.Warning($"object not found,from:{parent.Name} typeName:{field.FieldType.Name}, goName:{path},fielinfo:{field.Name}");
            return found != null ? found.SceneObject : null;
        });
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

[Replaceable(false)]
static class MarkedFields
{
    /// <summary>Each field gets the object that is found for it, or its component of the field's type.</summary>
    public static void Fill(object owner, Func<EmbbedUI, FieldInfo, SceneObject?> find)
    {
        foreach (FieldInfo field in owner.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic))
            if (field.GetCustomAttribute<EmbbedUI>() is { } mark && find(mark, field) is { Alive: true } found)
                field.SetValue(owner, field.FieldType == typeof(SceneObject) ? found : found.Get(field.FieldType));
    }
}
