/*
 * Puts each snippet into a component class, Slime, and compares all that the build says with the
 * one expected message, or with silence. The source brings its own small Engine namespace, so no
 * engine assembly is needed.
 */
using Ostra.Analyzers;

namespace Analyzers.Tests;

/// <summary>What somebody meets who writes a first component.</summary>
public class ComponentTests
{
    /// <summary>
    /// A private method with a hook's old name and fitting parameters is told of. One that is
    /// called, is public or takes other parameters passes.
    /// </summary>
    [Theory]
    [InlineData("void Update() { }", "nothing calls 'Update'; did you mean 'protected override void OnUpdate()'?")]
    [InlineData("void Awake() { }", "nothing calls 'Awake'; did you mean 'protected override void OnCreated()'?")]
    [InlineData("private void OnDestroy() { }", "nothing calls 'OnDestroy'; did you mean 'protected override void OnDestroyed()'?")]
    [InlineData("void AppPause(bool paused) { }", "nothing calls 'AppPause'; did you mean 'protected override void OnAppPause(bool paused)'?")]
    [InlineData("protected override void OnUpdate() => Update(); void Update() { }", null)]
    [InlineData("public void Update() { }", null)] // somebody else may call it
    [InlineData("void Update(int by) { }", null)]
    [InlineData("[Engine.Authored] int speed; [Engine.Authored] string name; public int Speed => speed;", null)]
    [InlineData("int speed; public int Speed => speed;", "Field 'Slime.speed' is never assigned to, and will always have its default value 0")]
    public async Task Mistaken_hooks_are_told_and_authored_fields_are_none(string code, string? message)
    {
        // With two dollar signs single braces are plain C#, and only the doubled ones are filled
        // in.
        string source = $$"""
            namespace Engine
            {
                public class AuthoredAttribute : System.Attribute { }
                public class Component { protected virtual void OnCreated() { } protected virtual void OnUpdate() { } protected virtual void OnDestroyed() { } protected virtual void OnAppPause(bool paused) { } }
            }
            public class Slime : Engine.Component { {{code}} }
            """;
        // Both rules run in one build: without the suppressor, the authored fields would bring the
        // same never-assigned message that the last row expects for a plain one.
        Assert.Equal(message is null ? [] : [message], await Analysis.OfBuild(source, new HookAnalyzer(), new AuthoredFieldSuppressor()));
    }
}
