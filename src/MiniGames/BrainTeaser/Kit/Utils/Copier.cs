using System.Reflection;
using System.Runtime.CompilerServices;
using Ostra.Base;
using Scripting.Replacement;

namespace ryxTessolin.RovoveRidor02.Scripts.Utils;

/// <summary>
/// A copy with copies of all that it consists of. Texts and whatever belongs to the engine are shared; what can't be made anew, such as
/// an array or an object of a library, which alone knows its fields, is left out. What stood in one object twice does so in the copy.
/// </summary>
[Replaceable(false)]
static class Copier
{
    public static object CopyOf(object old, Dictionary<object, object> known)
    {
        RuntimeHelpers.EnsureSufficientExecutionStack();
        if (old is string or ValueType or EngineObject) return old;
        if (known.TryGetValue(old, out object? made)) return made;
        Type type = old.GetType();
        if (!JsonData.IsOfTheGame(type.Assembly)) throw new ArgumentException($"a {type.Name} can't be copied");
        object copy = known[old] = Activator.CreateInstance(type)!;
        // What all objects of the class share isn't part of this one.
        foreach (FieldInfo field in type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic))
            try
            {
                if (field.GetValue(old) is { } value && value is not nint) field.SetValue(copy, CopyOf(value, known));
            }
            catch (Exception e) when (e is MemberAccessException or TargetInvocationException or ArgumentException) { }
        return copy;
    }
}
