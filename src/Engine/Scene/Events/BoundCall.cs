using System.Reflection;

namespace Engine;

public enum ArgumentKind : byte { None, Flag, Whole, Number, Text, Object }

/// <summary>
/// A call that content binds to an event: a method by name, with one fixed argument or none. Private methods of games count,
/// and a settable property counts as a method of its name.
/// </summary>
[Authored]
public sealed class BoundCall
{
    public EngineObject? Target;

    /// <summary>The full type name of the target's component that is meant, when only the running program adds it; else empty.</summary>
    public string Component = "";
    public string Method = "";
    public ArgumentKind Kind;
    public double Number; // of a flag, a whole number or a number
    public string Text = "";
    public EngineObject? Object;

    // What the last call found out; a repeated call looks nothing up.
    Type? knownType, knownOffer;
    MethodInfo? known;
    object?[]? fixedArguments;

    /// <summary>Calls the bound target; a destroyed one is passed over. The event's own value goes to a method that takes it.</summary>
    public void Invoke<T>(T value) => CallTarget(typeof(T), value);
    public void Invoke() => CallTarget(null, null);

    void CallTarget(Type? offer, object? value)
    {
        if (Target is not { dead: false } target) return;
        if (Component.Length > 0 && target is SceneObject o) target = FindComponent(o);
        if (target is null) Log.Error($"{Target} has no {Component} to call '{Method}' of");
        else if (!Call(target, offer, value)) Log.Error($"{target} has no method '{Method}' {Wanted}");
    }

    EngineObject? FindComponent(SceneObject o)
    {
        foreach (Component c in o.Components)
            for (Type? t = c.GetType(); t is not null; t = t.BaseType)
                if (t.FullName == Component) return c;
        return null;
    }

    string Wanted => Kind == ArgumentKind.None ? "without arguments" : $"that takes a {Kind}";

    bool Call(EngineObject target, Type? offer, object? offered)
    {
        if (knownType != target.GetType() || knownOffer != offer)
        {
            (knownType, knownOffer) = (target.GetType(), offer);
            known = Find(knownType, Method, Kind, offer);
            fixedArguments = known?.GetParameters() switch
            {
                null or [] => [],
                [var p] when Kind != ArgumentKind.None => [Argument(p.ParameterType)],
                _ => null, // the event's own value
            };
        }
        if (known is not { } method) return false;
        Nesting.Guard(target, (method, target, arguments: fixedArguments ?? [offered]),
            static c => c.method.Invoke(c.target, BindingFlags.DoNotWrapExceptions, null, c.arguments, null));
        return true;
    }

    object? Argument(Type type) => Kind switch
    {
        ArgumentKind.Text => Text,
        ArgumentKind.Object => Object,
        ArgumentKind.Flag => Number != 0,
        _ when type.IsEnum => Enum.ToObject(type, (long)Number),
        _ => Convert.ChangeType(Number, type == typeof(object) ? typeof(double) : type),
    };

    /// <summary>
    /// The method that fits best: with a fixed argument one that takes it, else one that takes the event's value, else one without
    /// parameters.
    /// </summary>
    public static MethodInfo? Find(Type type, string name, ArgumentKind kind, Type? offer)
    {
        MethodInfo? best = null;
        int bestFit = 0;
        for (Type? t = type; t is not null; t = t.BaseType)
            foreach (MethodInfo m in t.GetMethods(ByName.AllOwn))
                if (m.Name == name || m.IsSpecialName && m.Name.StartsWith("set_") && m.Name.AsSpan(4).SequenceEqual(name))
                {
                    int fit = m.IsGenericMethodDefinition ? 0 : Fit(m.GetParameters(), kind, offer);
                    if (fit > bestFit && ByName.Reaches(m)) (best, bestFit) = (m, fit);
                }
        return best;
    }

    static int Fit(ParameterInfo[] parameters, ArgumentKind kind, Type? offer)
    {
        if (parameters.Length == 0) return kind == ArgumentKind.None ? 1 : 0;
        if (parameters.Length > 1) return 0;
        Type type = parameters[0].ParameterType;
        if (kind == ArgumentKind.None) return offer is null ? 0 : type == offer ? 3 : type.IsAssignableFrom(offer) ? 2 : 0;
        if (type == typeof(object)) return 1;
        TypeCode code = Type.GetTypeCode(type);
        bool whole = code is >= TypeCode.SByte and <= TypeCode.UInt64, broken = code is >= TypeCode.Single and <= TypeCode.Decimal;
        return kind switch
        {
            ArgumentKind.Flag => code == TypeCode.Boolean ? 3 : 0,
            ArgumentKind.Text => code == TypeCode.String ? 3 : 0,
            ArgumentKind.Whole => code == TypeCode.Int32 ? 4 : whole ? 3 : broken ? 2 : 0,
            ArgumentKind.Number => broken ? 3 : 0,
            _ => typeof(EngineObject).IsAssignableFrom(type) ? 3 : type.IsInterface ? 2 : 0,
        };
    }
}
