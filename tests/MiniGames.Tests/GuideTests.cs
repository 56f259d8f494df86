/*
 * Takes the code and markup of a small game out of the embedded guide, compiles and loads it, and
 * plays it once to a win and once to a loss. The guide is thus tested as its readers would use it,
 * and a change to the engine's interface that breaks the example fails here.
 */
using System.Reflection;
using System.Runtime.Loader;
using System.Text.RegularExpressions;
using ContentBuilder;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using ryx;

namespace MiniGames.Tests;

/// <summary>docs/mini-games.md shows a whole small game: whoever copies it must be able to play.</summary>
public sealed class GuideTests
{
    const string Usings = "global using System; global using System.Collections.Generic; global using System.Numerics; global using Engine;";

    static string Guide()
    {
        using StreamReader file = new(typeof(GuideTests).Assembly.GetManifestResourceStream("mini-games.md")!);
        return file.ReadToEnd();
    }

    /// <summary>
    /// Singleline lets the dot cross line ends, and the lazy match stops at the nearest closing
    /// fence, so neighbouring blocks stay apart.
    /// </summary>
    static IEnumerable<string> Blocks(string language, string text) =>
        Regex.Matches(text, $"```{language}\n(.*?)```", RegexOptions.Singleline).Select(static m => m.Groups[1].Value);

    static Assembly Compile(IEnumerable<string> files)
    {
        // The assemblies the test process itself runs with, the engine among them, serve as
        // references.
        string[] known = ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!).Split(Path.PathSeparator);
        CSharpCompilation game = CSharpCompilation.Create("Marbles", files.Select(static f => CSharpSyntaxTree.ParseText(f)),
            known.Select(static path => MetadataReference.CreateFromFile(path)),
            new(OutputKind.DynamicallyLinkedLibrary, nullableContextOptions: NullableContextOptions.Enable));
        using MemoryStream code = new();
        // Warnings count as failures too.
        Assert.Equal([], game.Emit(code).Diagnostics.Where(static d => d.Severity >= DiagnosticSeverity.Warning));
        // Emit leaves the stream at its end; loading has to start from the beginning.
        code.Position = 0;
        return AssemblyLoadContext.Default.LoadFromStream(code); // where templates look for it, too
    }

    [Fact]
    public void The_game_of_the_guide_can_be_won_and_lost()
    {
        string guide = Guide();
        Assembly code = Compile([Usings, .. Blocks("csharp", guide).Where(static block => block.Contains("namespace Marbles;"))]);
        IFGame game = (IFGame)code.GetType("Marbles.MarblesEnter")!.GetProperty("Instance")!.GetValue(null)!;
        string markup = Regex.Replace(Blocks("xml", guide).Single(static block => block.Contains("<MarblesGame")), " sprite=\"[^\"]*\"", "");
        using Host host = new();
        host.Open(game, markup);
        host.Step(2);
        IPointerClick[] marbles = SceneObject.FindAll<IPointerClick>();
        Assert.Equal(5, marbles.Length);
        foreach (IPointerClick marble in marbles) marble.OnPointerClick(new());
        host.Step(600);
        Assert.Equal(["Finish True"], host.Messages);

        game.Reset();
        // 600 steps of 0.02 s are 12 s; with no marble clicked, the game must be lost within them.
        host.Step(600);
        Assert.Equal(["Finish True", "Finish False"], host.Messages);
        game.Close();
    }
}
