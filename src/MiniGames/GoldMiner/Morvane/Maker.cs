using Scripting.Replacement;

namespace Morvane;

/// <summary>Makes objects of classes that are known by their type alone.</summary>
[Replaceable(false)]
static class Maker
{
    /// <summary>None if the class is of another kind.</summary>
    public static T? New<T>(Type type, params object[] arguments) where T : class =>
        type.IsSubclassOf(typeof(T)) ? (T?)Activator.CreateInstance(type, arguments) : null;
}
