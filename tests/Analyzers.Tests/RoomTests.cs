using System.Collections.Immutable;
using System.Diagnostics.CodeAnalysis;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;
using Ostra.Analyzers;

namespace Analyzers.Tests;

public class RoomTests
{
    [Fact]
    public async Task A_room_uses_only_those_before_it()
    {
        CSharpCompilation compilation = CSharpCompilation.Create("test",
            [
                CSharpSyntaxTree.ParseText("class Floor { Roof? above; }", path: "/house/Ground/Floor.cs"),
                CSharpSyntaxTree.ParseText("class Roof { Floor? below; Roof? other; }", path: "/house/Top/Roof.cs"),
                CSharpSyntaxTree.ParseText("class Guest { Roof? any; }", path: "/house/../hotel/Guest.cs"),
                CSharpSyntaxTree.ParseText("class Tent { Roof? any; }", path: "/house/Garden/Tent.cs"),
            ],
            [MetadataReference.CreateFromFile(typeof(object).Assembly.Location)], new(OutputKind.DynamicallyLinkedLibrary));
        AnalyzerOptions options = new([], new Settings());
        ImmutableArray<Diagnostic> found = await compilation.WithAnalyzers([new RoomAnalyzer()], options).GetAnalyzerDiagnosticsAsync();
        Assert.Equal(
            [
                "'Garden' is none of this project's rooms, which are Ground, Top",
                "Roof lies in Top, which is built on Ground: move what Ground needs into Ground or a room before it, or this code into Top",
            ],
            found.Select(d => d.GetMessage()).Order());
    }

    sealed class Settings : AnalyzerConfigOptionsProvider
    {
        sealed class Values : AnalyzerConfigOptions
        {
            public override bool TryGetValue(string key, [NotNullWhen(true)] out string? value) =>
                (value = key switch { "ostra_rooms" => "Ground, Top", "build_property.ProjectDir" => "/house/", _ => null }) is not null;
        }

        public override AnalyzerConfigOptions GlobalOptions { get; } = new Values();
        public override AnalyzerConfigOptions GetOptions(SyntaxTree tree) => GlobalOptions;
        public override AnalyzerConfigOptions GetOptions(AdditionalText textFile) => GlobalOptions;
    }
}
