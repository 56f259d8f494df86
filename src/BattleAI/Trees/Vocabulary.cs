using System.Linq.Expressions;
using System.Reflection;
using Scripting.Replacement;

namespace BattleTrees;

/// <summary>A value of a call as trees keep it: everything but texts is a number.</summary>
struct Value(double number, string? text = null)
{
    public double Number = number;
    public string? Text = text;
}

delegate double CompiledCall(object agent, Value[] values);

/// <summary>What trees can ask and do: methods of whoever thinks, by their names.</summary>
[Replaceable(false)]
public sealed class Vocabulary
{
    readonly Dictionary<string, Word> words = [];

    /// <param name="agent">A method's values and result can be numbers, enums, yes or no; values also texts.</param>
    public Vocabulary(Type agent, params ReadOnlySpan<string> methods)
    {
        foreach (string name in methods)
            words[name] = new(agent.GetMethod(name) ?? throw new ArgumentException($"{agent} has no public method {name}."));
    }

    internal IEnumerable<string> Names => words.Keys;
    internal Word? Find(string name) => words.GetValueOrDefault(name);
}

/// <summary>A method that trees call.</summary>
[Replaceable(false)]
sealed class Word(MethodInfo method)
{
    CompiledCall? call; // made when a tree first needs it

    public string Name => method.Name;
    public string Key { get; } = $"{method.ReflectedType!.Name}.{method.Name}";
    public ParameterInfo[] Parameters { get; } = method.GetParameters();
    public Type Result => method.ReturnType;
    public CompiledCall Call => call ??= Compile();

    /// <summary>Boxing nothing, and through the method itself, so that scripts can replace it.</summary>
    CompiledCall Compile()
    {
        ParameterExpression agent = Expression.Parameter(typeof(object)), values = Expression.Parameter(typeof(Value[]));
        Expression body = Expression.Call(Expression.Convert(agent, method.DeclaringType!), method, Parameters.Select((p, i) =>
        {
            Expression value = Expression.ArrayIndex(values, Expression.Constant(i));
            if (p.ParameterType == typeof(string)) return Expression.Field(value, nameof(Value.Text));
            Expression number = Expression.Field(value, nameof(Value.Number));
            if (p.ParameterType == typeof(bool)) return Expression.NotEqual(number, Expression.Constant(0.0));
            if (p.ParameterType == typeof(float) || p.ParameterType == typeof(double)) return Expression.Convert(number, p.ParameterType);
            return (Expression)Expression.Convert(Expression.Convert(number, typeof(long)), p.ParameterType);
        }));
        body = Result == typeof(void) ? Expression.Block(body, Expression.Constant(0.0))
            : Result == typeof(bool) ? Expression.Condition(body, Expression.Constant(1.0), Expression.Constant(0.0))
            : Expression.Convert(Result.IsEnum ? Expression.Convert(body, typeof(int)) : body, typeof(double));
        return Expression.Lambda<CompiledCall>(body, agent, values).Compile();
    }
}
