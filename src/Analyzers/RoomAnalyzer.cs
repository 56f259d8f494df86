/*
 * Reports an error where code in one top folder uses a symbol declared in a folder that comes
 * later in the ostra_rooms list, and where a file lies in none of the listed folders. Check runs
 * once per file on its semantic model: it finds the file's own place in the list, then looks up
 * where the names in the file were declared. Its local FolderOf serves both sides, so user and
 * used are measured alike.
 */
using System;
using System.Collections.Immutable;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Ostra.Analyzers;

/// <summary>
/// A project whose .editorconfig lists its top folders as <c>ostra_rooms</c> is built in their order: each uses only those before it.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class RoomAnalyzer : DiagnosticAnalyzer
{
    static readonly DiagnosticDescriptor rule = new("OSTRA004", "A room uses one that is built on it",
        "{0} lies in {1}, which is built on {2}: move what {2} needs into {2} or a room before it, or this code into {1}", "Structure",
        DiagnosticSeverity.Error, isEnabledByDefault: true);
    static readonly DiagnosticDescriptor homeless = new("OSTRA005", "A file lies in no room",
        "'{0}' is none of this project's rooms, which are {1}", "Structure", DiagnosticSeverity.Error, isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => ImmutableArray.Create(rule, homeless);

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterSemanticModelAction(Check);
    }

    static void Check(SemanticModelAnalysisContext context)
    {
        SyntaxTree tree = context.SemanticModel.SyntaxTree;
        AnalyzerConfigOptionsProvider provider = context.Options.AnalyzerConfigOptionsProvider;
        // Without the list or the project folder there is nothing to measure by, so the file is
        // left unchecked.
        if (!provider.GetOptions(tree).TryGetValue("ostra_rooms", out string? list)
            || !provider.GlobalOptions.TryGetValue("build_property.ProjectDir", out string? project)) return;
        string[] rooms = list.Split(',').Select(room => room.Trim()).ToArray();
        string home = FolderOf(tree);
        int own = Array.IndexOf(rooms, home);
        if (own < 0) // generated files have none, and those of another project are checked there
        {
            if (home is not ("obj" or "..")) context.ReportDiagnostic(Diagnostic.Create(homeless, Location.Create(tree, default), home, list));
            return;
        }

        foreach (SimpleNameSyntax name in tree.GetRoot(context.CancellationToken).DescendantNodes().OfType<SimpleNameSyntax>())
        {
            ISymbol? used = context.SemanticModel.GetSymbolInfo(name, context.CancellationToken).Symbol;
            if (used is null or INamespaceSymbol or ILocalSymbol or IParameterSymbol or ITypeParameterSymbol) continue;
            if (used.DeclaringSyntaxReferences.IsEmpty) continue;
            // A partial type counts as the earliest room it has a part in. With the rooms Base,
            // Game, a type in Game has 1 and is refused in Base, which has 0; with a part in Base
            // too it has 0 and passes. A part in a folder that is no room gives -1, which is never
            // above own.
            int room = used.DeclaringSyntaxReferences.Min(place => Array.IndexOf(rooms, FolderOf(place.SyntaxTree)));
            if (room > own) context.ReportDiagnostic(Diagnostic.Create(rule, name.GetLocation(), name, rooms[room], home));
        }

        string FolderOf(SyntaxTree file)
        {
            // ProjectDir ends with a separator, so what is left begins with the folder:
            // Game/Hero.cs gives Game. A file right in the project folder has no folder to give.
            string path = file.FilePath.StartsWith(project, StringComparison.Ordinal) ? file.FilePath.Substring(project.Length) : "";
            int end = path.IndexOfAny(['/', '\\']);
            return end < 0 ? "" : path.Substring(0, end);
        }
    }
}
