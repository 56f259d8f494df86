/*
 * Checks that a class whose methods scripts may replace is reported when its code uses unmanaged
 * memory, reflection that calls or looks up members, or native methods. Said compiles each snippet
 * behind the shared Start text and cuts the messages down to the part that names class and member.
 */
using Ostra.Analyzers;

namespace Analyzers.Tests;

public class GuardTests
{
    /// <summary>
    /// The attribute is declared here, in the global namespace, so the snippets need no reference
    /// for it.
    /// </summary>
    const string Start = """
        using System; using System.Reflection; using System.Runtime.InteropServices;
        class ReplaceableAttribute(bool replaceable) : Attribute { public bool Replaceable => replaceable; }
        """;

    /// <summary>
    /// Method groups and calls within lambdas count like direct calls. Reading a name, counting
    /// parameters or asking for an attribute is no finding.
    /// </summary>
    [Theory]
    [InlineData("Marshal.AllocHGlobal(3);", "Marshal.AllocHGlobal")]
    [InlineData("Func<int, nint> make = Marshal.AllocHGlobal;", "Marshal.AllocHGlobal")]
    [InlineData("System.Runtime.CompilerServices.Unsafe.SizeOf<int>();", "Unsafe.SizeOf")]
    [InlineData("new System.Diagnostics.Process();", "Process..ctor")]
    [InlineData("o.GetType().GetMethod(text);", "Type.GetMethod")]
    [InlineData("member.Invoke(o, null);", "MethodBase.Invoke")]
    [InlineData("Assembly.LoadFrom(text);", "Assembly.LoadFrom")]
    [InlineData("Action later = () => Delegate.CreateDelegate(typeof(Action), o, text);", "Delegate.CreateDelegate")]
    [InlineData("_ = o.GetType().Name + member.GetParameters().Length + typeof(int).IsDefined(typeof(FlagsAttribute));", null)]
    public async Task Ways_past_the_type_system_stand_in_guards(string code, string? refused)
    {
        string method = $"void Test(object o, string text, MethodInfo member) {{ {code} }}";
        string[] found = await Said($"class C {{ {method} }}");
        Assert.Equal(refused is null ? [] : [$"scripts that replace a method of C get hold of {refused}"], found);
        // The attribute stands on the outer class, and the forbidden call in the nested one: the
        // exemption has to reach inwards.
        Assert.Empty(await Said($"[Replaceable(false)] class C {{ class Inner {{ {method} }} }}"));
        Assert.Empty(await Said($"class C {{ {method} }}", woven: ""));
    }

    [Fact]
    public async Task Native_methods_stand_in_guards()
    {
        const string native = """[DllImport("libc")] static extern int getpid();""";
        // The declaration alone is reported; nothing calls getpid. Replaceable(true) exempts
        // nothing, unlike false.
        Assert.Equal(["scripts that replace a method of C get hold of getpid"], await Said($"[Replaceable(true)] class C {{ {native} }}"));
        Assert.Empty(await Said($"[Replaceable(false)] class C {{ {native} }}"));
    }

    /// <summary>
    /// The namespaces reach the rule as a build property, just as a project file would hand them
    /// over.
    /// </summary>
    static async Task<string[]> Said(string source, string woven = "*") =>
        [.. (await Analysis.Of(new GuardAnalyzer(), Start + source, ("build_property.ReplaceableNamespaces", woven)))
            .Select(static message => message.Split(':')[0])];
}
