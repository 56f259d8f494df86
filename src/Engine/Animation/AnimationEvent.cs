using System.Reflection;

namespace Engine;

/// <summary>
/// A call at a time of a clip: the method of that name of every component on the animated object, as for a <see cref="BoundCall"/>. It
/// takes what it is interested in: nothing, the text, the number, the object, or the event itself.
/// </summary>
[Authored]
public sealed class AnimationEvent
{
    static readonly Dictionary<(Type Receiver, string Method, ArgumentKind Given),
        (MethodInvoker Call, ArgumentKind Wanted, Type? Parameter)?> methods = [];

    public float time;
    public string method = "";
    public string text = "";
    public double number;
    public EngineObject? @object;

    object? asParameter; // the number, as the last method wanted it

    public AnimationEvent() { }

    public AnimationEvent(float time, string method, string text = "")
    {
        this.time = time;
        this.method = method;
        this.text = text;
    }

    /// <summary>Code added it for some object of its own; others that play the clip need not know the method.</summary>
    internal bool Added { get; set; }

    internal void Call(SceneObject target)
    {
        bool heard = false;
        Component[] components = target.components;
        int count = target.componentCount;
        for (int i = 0; i < count; i++)
        {
            Component c = components[i];
            if (c.dead || Find(c.GetType()) is not var (call, wanted, parameter)) continue;
            heard = true;
            try
            {
                if (parameter is null) call.Invoke(c);
                else call.Invoke(c, Argument(wanted, parameter));
            }
            catch (Exception e) { Log.Exception(e is TargetInvocationException { InnerException: { } inner } ? inner : e, c); }
            if (!target.activeInHierarchy) return;
        }
        if (heard || Added) return;
        Log.Warning($"{target.Path}: no component has the method '{method}' that its animation calls at {time} s");
        Added = true; // once is enough
    }

    object? Argument(ArgumentKind wanted, Type parameter) => wanted switch
    {
        ArgumentKind.None => this,
        ArgumentKind.Text => text,
        ArgumentKind.Object => @object,
        _ when asParameter?.GetType() == parameter => asParameter,
        _ => asParameter = parameter.IsEnum ? Enum.ToObject(parameter, (long)number) : Convert.ChangeType(number, parameter),
    };

    ArgumentKind Given => text.Length > 0 ? ArgumentKind.Text : @object != null ? ArgumentKind.Object
        : number == 0 ? ArgumentKind.None : number == Math.Truncate(number) ? ArgumentKind.Whole : ArgumentKind.Number;

    /// <summary>
    /// Of several methods of the name, the one that takes what the event carries, then one that takes the event or nothing.
    /// </summary>
    (MethodInvoker Call, ArgumentKind Wanted, Type? Parameter)? Find(Type receiver)
    {
        ArgumentKind given = Given;
        if (methods.TryGetValue((receiver, method, given), out (MethodInvoker Call, ArgumentKind Wanted, Type? Parameter)? found))
            return found;
        if (Find(receiver, method, given) is var (m, kind))
            found = (MethodInvoker.Create(m), kind, m.GetParameters().FirstOrDefault()?.ParameterType);
        return methods[(receiver, method, given)] = found;
    }

    static (MethodInfo Method, ArgumentKind Wanted)? Find(Type receiver, string method, ArgumentKind given)
    {
        foreach (ArgumentKind kind in (ReadOnlySpan<ArgumentKind>)[given, ArgumentKind.None, ArgumentKind.Text, ArgumentKind.Whole,
            ArgumentKind.Number, ArgumentKind.Flag, ArgumentKind.Object])
            if (BoundCall.Find(receiver, method, kind, kind == ArgumentKind.None ? typeof(AnimationEvent) : null) is { } found)
                return (found, kind);
        return null;
    }

    /// <summary>Whether events that call a method reach this type of component.</summary>
    internal static bool Reaches(Type receiver, string method) => Find(receiver, method, ArgumentKind.None) is not null;
}
