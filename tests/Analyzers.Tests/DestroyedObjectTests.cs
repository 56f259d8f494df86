/*
 * Checks that null tests which bypass the == operator are refused on engine objects, and that the
 * message offers a replacement written with the tested expression itself. Each snippet becomes the
 * body of a generic method that has two widgets and a T at hand.
 */
using Ostra.Analyzers;

namespace Analyzers.Tests;

public class DestroyedObjectTests
{
    /// <summary>
    /// The static type decides: the same operators pass on the string w.Name and on a widget held
    /// as object. Also let through are == null, ReferenceEquals and a pattern that asks for a
    /// property's value.
    /// </summary>
    [Theory]
    [InlineData("var n = w?.Name;",
        "'?.' takes a destroyed Widget for a living one; write \"if (w != null)\" or \"w != null ? ... : ...\"")]
    [InlineData("var n = w ?? other;", "'??' takes a destroyed Widget for a living one; write \"w != null ? w : other\"")]
    [InlineData("w ??= other;", "'??=' takes a destroyed Widget for a living one; write \"if (w == null) w = other\"")]
    [InlineData("var n = w is null;", "'is null' takes a destroyed Widget for a living one; write \"== null\"")]
    [InlineData("var n = w is not null;", "'is not null' takes a destroyed Widget for a living one; write \"!= null\"")]
    [InlineData("var n = w is { };", "'{ }' takes a destroyed Widget for a living one; write \"{ Alive: true }\"")]
    [InlineData("var n = w switch { null => 1, _ => 2 };", "'is null' takes a destroyed Widget for a living one; write \"== null\"")]
    [InlineData("var n = t?.Name;", "'?.' takes a destroyed T for a living one; write \"if (t != null)\" or \"t != null ? ... : ...\"")]
    [InlineData("var n = w.Next?.Name;",
        "'?.' takes a destroyed Widget for a living one; write \"if (w.Next != null)\" or \"w.Next != null ? ... : ...\"")]
    [InlineData("var n = w == null || w.Next is Widget { Name: \"a\" } || ReferenceEquals(w, null);", null)]
    [InlineData("var n = w.Name?.Length ?? 0;", null)]
    [InlineData("object o = w; var n = o is null ? \"none\" : o?.ToString();", null)]
    public async Task Null_tests_that_overlook_destruction_are_refused(string code, string? message)
    {
        // Widget derives from EngineObject and T is only constrained to it, so the rule must
        // follow base types and constraints alike. The code is compiled but not run.
        string source = $$"""
            namespace Engine { public class EngineObject { public string Name; } }
            class Widget : Engine.EngineObject
            {
                public Widget Next;
                void Test<T>(Widget w, Widget other, T t) where T : Engine.EngineObject { {{code}} }
            }
            """;
        Assert.Equal(message is null ? [] : [message], await Analysis.Of(new DestroyedObjectAnalyzer(), source));
    }
}
