using System.Reflection;
using System.Runtime.CompilerServices;
using Scripting.Native;
using Scripting.Values;

namespace Scripting.Types;

/// <summary>
/// Methods of one name, told apart by the kinds of the arguments. A generic method takes its types first, then its
/// arguments: <c>object:Find(native.Game.Hero, "name")</c>. They may be left out where arguments tell them.
/// </summary>
sealed class Overloads
{
    readonly string name;
    readonly int first;
    readonly Candidate[] candidates;

    Overloads(string name, int first, IEnumerable<MethodBase> methods, Type? above)
    {
        this.name = name;
        this.first = first;
        candidates = [.. methods.Select(m => new Candidate(m, first, above))];
        if (candidates.Any(c => c.CanCross)) candidates = [.. candidates.Where(c => c.CanCross)];
    }

    /// <summary>
    /// A thunk for all methods together. The arguments lie from the index <paramref name="first"/> on. With <paramref name="above"/>, a
    /// class that inherits the methods, it runs what that class inherited, whatever it and the object's own class made of them.
    /// </summary>
    public static Thunk Of(string name, int first, IReadOnlyList<MethodBase> methods, Type? above = null)
    {
        Overloads all = new(name, first, methods, above);
        return methods is [{ IsGenericMethodDefinition: false }] ? all.candidates[0].Thunk : all.Call;
    }

    int Call(nint L)
    {
        Candidate? best = null;
        int bestFit = Fit.No;
        foreach (Candidate candidate in candidates)
        {
            int fit = candidate.FitOf(L);
            if (fit >= bestFit) continue;
            best = candidate;
            bestFit = fit;
        }
        return best is null ? throw new MisuseException(Explain(L)) : best.Call(L);
    }

    string Explain(nint L)
    {
        IEnumerable<string> given = Enumerable.Range(first, Math.Max(0, Api.lua_gettop(L) - first + 1)).Select(i => Text.KindAt(L, i));
        return $"no {name} takes ({string.Join(", ", given)}); there is\n  {string.Join("\n  ", candidates.Select(c => c.Signature))}";
    }

    sealed class Candidate
    {
        readonly MethodBase method;
        readonly Type? above;
        readonly ParameterInfo[] parameters; // those that take an argument
        readonly Func<nint, int, int>?[] fits;
        readonly int first; // where the arguments begin; an extension method's receiver is one of them
        readonly int firstType;
        readonly int[] tellers = []; // for each type the parameter whose argument tells it, or -1
        readonly bool takesRest;
        readonly Dictionary<(Type?, Type?, Type?), Thunk> closed = [];
        Thunk? made;

        public Candidate(MethodBase method, int first, Type? above)
        {
            this.above = above;
            this.method = method;
            this.first = first == 2 && method.IsDefined(typeof(ExtensionAttribute), false) ? 1 : first;
            firstType = first;
            parameters = [.. method.GetParameters().Where(p => !(p.IsOut && p.ParameterType.IsByRef))];
            if (method.IsGenericMethodDefinition)
                tellers = [.. method.GetGenericArguments().Select(type => Array.FindIndex(parameters, p => p.ParameterType == type))];
            takesRest = parameters is [.., { } last] && MemberThunk.TakesRest(last);
            fits = [.. parameters.Select(FitterOf)];
        }

        public string Signature => method.ToString()!;

        /// <summary>False with a pointer among the parameters, or a ref struct that is no span.</summary>
        public bool CanCross => parameters.Zip(fits).All(p => p.Second is not null || p.First.ParameterType.ContainsGenericParameters);

        /// <summary>Null for a parameter whose type is open: it takes anything.</summary>
        static Func<nint, int, int>? FitterOf(ParameterInfo parameter)
        {
            Type type = parameter.ParameterType.IsByRef ? parameter.ParameterType.GetElementType()! : parameter.ParameterType;
            return Codecs.For(type)?.GetMethod("FitOf")!.CreateDelegate<Func<nint, int, int>>();
        }

        /// <summary>The sum over the arguments; missing and surplus ones count most.</summary>
        public int FitOf(nint L)
        {
            int types = TypesGiven(L), given = Api.lua_gettop(L) - first + 1 - types;
            int plain = parameters.Length - (takesRest ? 1 : 0);
            if (types < tellers.Length && !ArgumentsTell(L)) return Fit.No;
            int sum = takesRest ? Fit.Near : Fit.Exact;
            for (int i = 0; i < plain; i++)
            {
                int index = first + i >= firstType ? first + i + types : first + i;
                if (i < given) sum += fits[i]?.Invoke(L, index) ?? Fit.Wide;
                else if (parameters[i].IsOptional) sum += Fit.Near;
                else sum += parameters[i].ParameterType.IsValueType ? Fit.No : Fit.Loose;
            }
            if (given > plain) sum += takesRest ? Fit.Wide : Fit.Loose * (given - plain);
            return sum;
        }

        public Thunk Thunk => made ??= MemberThunk.Of(method, first, above);

        public int Call(nint L) => tellers.Length == 0 ? Thunk(L) : Close(L)(L);

        /// <summary>All of the method's types where the script names them, else 0.</summary>
        int TypesGiven(nint L)
        {
            for (int i = 0; i < tellers.Length; i++)
                if (Api.lua_type(L, firstType + i) != Api.Table || !TypeCodec.TryTo(L, firstType + i, out _)) return 0;
            return tellers.Length;
        }

        bool ArgumentsTell(nint L)
        {
            foreach (int teller in tellers)
                if (teller < 0 || TypeOf(L, teller) is null) return false;
            return true;
        }

        Type? TypeOf(nint L, int parameter) => AnyCodec.At(L, first + parameter)?.GetType();

        /// <summary>Takes the types out of the arguments, or learns them from these, and gives the method closed over them.</summary>
        Thunk Close(nint L)
        {
            int types = tellers.Length;
            if (types > 3) throw new MisuseException($"{Signature} takes more types than scripts can give");
            bool named = TypesGiven(L) > 0;
            (Type?, Type?, Type?) key = (Next(L, 0), Next(L, 1), Next(L, 2));
            if (closed.TryGetValue(key, out Thunk? known)) return known;
            Type[] given = new[] { key.Item1, key.Item2, key.Item3 }.OfType<Type>().ToArray();
            return closed[key] = MemberThunk.Of(((MethodInfo)method).MakeGenericMethod(given), first);

            Type? Next(nint L, int type) => type >= types ? null : named ? TakeType(L) : TypeOf(L, tellers[type]);
        }

        Type? TakeType(nint L)
        {
            TypeCodec.TryTo(L, firstType, out Type? type);
            Api.lua_rotate(L, firstType, -1);
            Api.Pop(L);
            return type;
        }
    }
}
