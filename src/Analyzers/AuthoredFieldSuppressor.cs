/*
 * Takes back three compiler warnings about private fields that are unused or never set, where the
 * field bears Engine.AuthoredAttribute. The compiler's findings come in through
 * ReportSuppressions, which goes from each one's place in the source to the declared symbol and
 * looks at its attributes. A match is suppressed by the rule with the same id.
 */
using System.Collections.Immutable;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Ostra.Analyzers;

/// <summary>The compiler takes a private field that no code sets for a mistake; content sets the authored ones.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class AuthoredFieldSuppressor : DiagnosticSuppressor
{
    /// <summary>
    /// A descriptor covers one compiler id, so each gets its own, such as OSTRA007CS0169 for
    /// CS0169.
    /// </summary>
    static readonly ImmutableArray<SuppressionDescriptor> rules = ImmutableArray.CreateRange(
        new[] { "CS0169", "CS0414", "CS0649" }.Select(id => new SuppressionDescriptor("OSTRA007" + id, id, "content sets authored fields")));

    public override ImmutableArray<SuppressionDescriptor> SupportedSuppressions => rules;

    public override void ReportSuppressions(SuppressionAnalysisContext context)
    {
        foreach (Diagnostic found in context.ReportedDiagnostics)
        {
            if (found.Location.SourceTree is not { } tree) continue;
            SyntaxNode node = tree.GetRoot(context.CancellationToken).FindNode(found.Location.SourceSpan);
            ISymbol? field = context.GetSemanticModel(tree).GetDeclaredSymbol(node, context.CancellationToken);
            if (field?.GetAttributes().Any(a => a.AttributeClass?.ToDisplayString() == "Engine.AuthoredAttribute") == true)
                context.ReportSuppression(Suppression.Create(rules.First(r => r.SuppressedDiagnosticId == found.Id), found));
        }
    }
}
