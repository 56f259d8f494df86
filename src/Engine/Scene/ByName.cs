using System.ComponentModel;
using System.Reflection;

namespace Engine;

/// <summary>
/// What events, clips, tweens, delayed calls and routines may reach by a mere name: every member of the games' own types, private ones
/// included, but of the engine what scripts see and no more. It takes its own lengths and handles at their word.
/// </summary>
static class ByName
{
    public static bool Reaches(MethodInfo m) => Reaches(m, m.IsPublic)
        && (!m.IsSpecialName || !m.DeclaringType!.GetProperties(AllOwn).Any(p => p.SetMethod == m && Hidden(p)));

    public static bool Reaches(PropertyInfo p) =>
        p is { GetMethod: not null, SetMethod: { IsPublic: true } set } && Reaches(p, true) && !Hidden(set);

    public static bool Reaches(FieldInfo f) => !f.IsInitOnly && Reaches(f, f.IsPublic);

    public const BindingFlags AllOwn = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    static bool Reaches(MemberInfo member, bool isPublic)
    {
        Type type = member.DeclaringType!;
        bool ofGames = type.Assembly != typeof(ByName).Assembly && type.IsSubclassOf(typeof(EngineObject));
        return (isPublic || ofGames) && !Hidden(member) && !Hidden(type);
    }

    static bool Hidden(MemberInfo member) => member.IsDefined(typeof(BrowsableAttribute), false);
}
