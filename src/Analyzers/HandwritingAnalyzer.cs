/*
 * Warns of lines longer than max_line_length and of short statements that stand below a condition
 * although they would fit beside it. CheckLines runs once per file over its text, CheckGuard once
 * per if, else, for, foreach or while. Both take the limit from WidthFor, which reads the options
 * of the file at hand, so the limit can differ between files.
 */
using System.Collections.Immutable;
using System.Globalization;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Text;

namespace Ostra.Analyzers;

/// <summary>
/// What .editorconfig can say but the compiler doesn't check: lines end at max_line_length, and a short statement stands beside
/// its condition.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class HandwritingAnalyzer : DiagnosticAnalyzer
{
    static readonly DiagnosticDescriptor longLine = new("OSTRA002", "A line is too long",
        "this line has {0} columns; {1} are the most", "Style", DiagnosticSeverity.Warning, isEnabledByDefault: true);
    static readonly DiagnosticDescriptor guard = new("OSTRA003", "A short statement stands beside its condition",
        "'{0}' fits on the line before", "Style", DiagnosticSeverity.Warning, isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => ImmutableArray.Create(longLine, guard);

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterSyntaxTreeAction(CheckLines);
        context.RegisterSyntaxNodeAction(CheckGuard, SyntaxKind.IfStatement, SyntaxKind.ElseClause, SyntaxKind.ForStatement,
            SyntaxKind.ForEachStatement, SyntaxKind.WhileStatement);
    }

    /// <summary>
    /// Only plain digits are taken as a width. A missing key, a word such as off, a sign or a
    /// number too big for int gives int.MaxValue, which no line exceeds.
    /// </summary>
    static int WidthFor(AnalyzerOptions options, SyntaxTree tree) =>
        options.AnalyzerConfigOptionsProvider.GetOptions(tree).TryGetValue("max_line_length", out string? text)
            && int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out int width) ? width : int.MaxValue;

    static void CheckLines(SyntaxTreeAnalysisContext context)
    {
        int width = WidthFor(context.Options, context.Tree);
        foreach (TextLine line in context.Tree.GetText(context.CancellationToken).Lines)
        {
            // The length is tested first, because the position asked for lies inside the line only
            // if the line is longer than the width. With a width of 100 and a line of 110, the
            // token at offset 100 decides, and the last 10 characters are marked.
            if (line.End - line.Start <= width || IsText(context.Tree.GetRoot(context.CancellationToken).FindToken(line.Start + width)))
                continue;
            context.ReportDiagnostic(Diagnostic.Create(longLine,
                Location.Create(context.Tree, TextSpan.FromBounds(line.Start + width, line.End)),
                line.End - line.Start, width));
        }
    }

    /// <summary>Texts aren't torn apart to fit, nor parted from what closes behind them.</summary>
    static bool IsText(SyntaxToken token)
    {
        // From closing marks the search steps back to what stands before them: if the limit falls
        // on the semicolon of "text"); it still finds the string, and the line is let pass.
        while (token.Kind() is SyntaxKind.CloseParenToken or SyntaxKind.CloseBracketToken or SyntaxKind.CommaToken
            or SyntaxKind.SemicolonToken) token = token.GetPreviousToken();
        return token.IsKind(SyntaxKind.StringLiteralToken)
            || token.Parent?.FirstAncestorOrSelf<InterpolatedStringExpressionSyntax>() is not null
            || token.IsKind(SyntaxKind.MultiLineRawStringLiteralToken) || token.IsKind(SyntaxKind.SingleLineRawStringLiteralToken);
    }

    static void CheckGuard(SyntaxNodeAnalysisContext context)
    {
        (SyntaxToken head, StatementSyntax body) = context.Node switch
        {
            IfStatementSyntax s => (s.CloseParenToken, s.Statement),
            ElseClauseSyntax s => (s.ElseKeyword, s.Statement),
            ForStatementSyntax s => (s.CloseParenToken, s.Statement),
            ForEachStatementSyntax s => (s.CloseParenToken, s.Statement),
            var s => (((WhileStatementSyntax)s).CloseParenToken, ((WhileStatementSyntax)s).Statement),
        };
        // Blocks and nested statements of these kinds keep their own line; this also lets else if
        // pass.
        if (body is BlockSyntax or IfStatementSyntax or ForStatementSyntax or ForEachStatementSyntax or WhileStatementSyntax) return;
        TextLineCollection lines = context.Node.SyntaxTree.GetText(context.CancellationToken).Lines;
        if (lines.GetLineFromPosition(context.Node.SpanStart).End < head.SpanStart) return; // what goes over lines ends in a clear place
        TextLine above = lines.GetLineFromPosition(head.Span.End), below = lines.GetLineFromPosition(body.SpanStart);
        if (above.LineNumber == below.LineNumber || body.Span.End > below.End || above.End > head.Span.End) return; // a comment may follow
        // The joined line is the head with its indent, one space, and the body with what follows
        // on its line. A head of 10 columns and a bare return; make 10 + 1 + 7 = 18.
        if (head.Span.End - above.Start + 1 + below.End - body.SpanStart > WidthFor(context.Options, context.Node.SyntaxTree)) return;
        context.ReportDiagnostic(Diagnostic.Create(guard, body.GetLocation(), body.ToString()));
    }
}
