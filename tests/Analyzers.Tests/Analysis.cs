/*
 * Compiles C# text in memory, runs analyzers over it and returns the bare messages, without
 * position or id. Of reports what one rule says about code that must compile, with settings handed
 * in as key and value. OfBuild also returns what the compiler says, and so shows how rules and
 * suppressors act together with its warnings.
 */
using System.Diagnostics.CodeAnalysis;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Analyzers.Tests;

/// <summary>Compiles small sources with rules of the build, and tells what these say.</summary>
static class Analysis
{
    /// <summary>
    /// The runtime lists the paths of its platform assemblies in one string; the test sources are
    /// compiled against all of them.
    /// </summary>
    static readonly MetadataReference[] system = [.. ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!)
        .Split(Path.PathSeparator).Select(static file => MetadataReference.CreateFromFile(file))];

    /// <summary>The source is sound without the rule.</summary>
    public static Task<string[]> Of(DiagnosticAnalyzer rule, string source, params (string Key, string Value)[] settings) =>
        Of(rule, [CSharpSyntaxTree.ParseText(source)], settings);

    public static async Task<string[]> Of(DiagnosticAnalyzer rule, SyntaxTree[] sources, params (string Key, string Value)[] settings)
    {
        CSharpCompilation compilation = Compile(sources, ReportDiagnostic.Default);
        // A mistyped snippet fails here, and can't pass as one in which the rule found nothing.
        // Warnings are let through.
        Assert.DoesNotContain(compilation.GetDiagnostics(), static d => d.Severity == DiagnosticSeverity.Error);
        AnalyzerOptions options = new([], new Settings(settings.ToDictionary(static s => s.Key, static s => s.Value)));
        return [.. (await compilation.WithAnalyzers([rule], options).GetAnalyzerDiagnosticsAsync()).Select(static d => d.GetMessage())];
    }

    /// <summary>All that the build would say of a source, where warnings are errors.</summary>
    public static async Task<string[]> OfBuild(string source, params DiagnosticAnalyzer[] rules)
    {
        // Errors in the source aren't refused here but returned among the messages. What a
        // suppressor silenced is dropped, so its work shows as a missing message.
        CSharpCompilation compilation = Compile([CSharpSyntaxTree.ParseText(source)], ReportDiagnostic.Error);
        return [.. (await compilation.WithAnalyzers([.. rules]).GetAllDiagnosticsAsync()).Where(static d => !d.IsSuppressed)
            .Select(static d => d.GetMessage())];
    }

    static CSharpCompilation Compile(SyntaxTree[] sources, ReportDiagnostic warnings) =>
        CSharpCompilation.Create("test", sources, system, new(OutputKind.DynamicallyLinkedLibrary, generalDiagnosticOption: warnings));

    sealed class Settings(Dictionary<string, string> all) : AnalyzerConfigOptionsProvider
    {
        sealed class Values(Dictionary<string, string> all) : AnalyzerConfigOptions
        {
            public override bool TryGetValue(string key, [NotNullWhen(true)] out string? value) => all.TryGetValue(key, out value);
        }

        public override AnalyzerConfigOptions GlobalOptions { get; } = new Values(all);
        /// <summary>
        /// Each file gets the same values as the global options, so a rule finds its key whichever
        /// of the two it asks.
        /// </summary>
        public override AnalyzerConfigOptions GetOptions(SyntaxTree tree) => GlobalOptions;
        public override AnalyzerConfigOptions GetOptions(AdditionalText textFile) => GlobalOptions;
    }
}
