/*
 * Reports an error where ?., ??, ??=, a null pattern or an empty { } is used on a type that is or
 * inherits Engine.EngineObject, because these skip the type's own == and !=. Initialize looks the
 * engine type up once per compilation and hands it to Check for each such node. Check picks the
 * operand, the token to mark and the advice by the kind of syntax; its local Refuse reports only
 * if IsEngineObject accepts the static type.
 */
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Ostra.Analyzers;

/// <summary>
/// A destroyed engine object equals none, but only for operators that ask it. Those of the language that look at the bare reference
/// are refused on engine types; where the bare reference is meant, ReferenceEquals says so.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class DestroyedObjectAnalyzer : DiagnosticAnalyzer
{
    static readonly DiagnosticDescriptor rule = new("OSTRA001", "Destroyed objects pass this null test",
        "'{0}' takes a destroyed {1} for a living one; write {2}", "Engine", DiagnosticSeverity.Error, isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => ImmutableArray.Create(rule);

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterCompilationStartAction(start =>
        {
            // A compilation that doesn't know the engine type registers no node action, so it gets
            // no reports.
            if (start.Compilation.GetTypeByMetadataName("Engine.EngineObject") is not { } engineObject) return;
            start.RegisterSyntaxNodeAction(c => Check(c, engineObject), SyntaxKind.ConditionalAccessExpression,
                SyntaxKind.CoalesceExpression,
                SyntaxKind.CoalesceAssignmentExpression, SyntaxKind.ConstantPattern, SyntaxKind.RecursivePattern);
        });
    }

    static void Check(SyntaxNodeAnalysisContext context, INamedTypeSymbol engineObject)
    {
        SemanticModel model = context.SemanticModel;
        switch (context.Node)
        {
            case ConditionalAccessExpressionSyntax { Expression: var target, OperatorToken: var token }:
                Refuse(TypeOf(target), token, "?.", $"\"if ({Short(target)} != null)\" or \"{Short(target)} != null ? ... : ...\"");
                break;
            // Of the binary expressions only CoalesceExpression is registered, so the operator
            // needs no check here; the same holds for the assignments below.
            case BinaryExpressionSyntax { Left: var left, OperatorToken: var token, Right: var right }:
                Refuse(TypeOf(left), token, "??", $"\"{Short(left)} != null ? {Short(left)} : {Short(right)}\"");
                break;
            case AssignmentExpressionSyntax { Left: var left, OperatorToken: var token, Right: var right }:
                Refuse(TypeOf(left), token, "??=", $"\"if ({Short(left)} == null) {Short(left)} = {Short(right)}\"");
                break;
            // For a pattern, Type is that of the value being matched, so it doesn't matter that
            // the null literal has no type of its own. Under a not pattern the advice turns from
            // == to !=.
            case ConstantPatternSyntax { Expression.RawKind: (int)SyntaxKind.NullLiteralExpression } pattern:
                Refuse(model.GetTypeInfo(pattern).Type, pattern.GetFirstToken(),
                    pattern.Parent.IsKind(SyntaxKind.NotPattern) ? "is not null" : "is null",
                    pattern.Parent.IsKind(SyntaxKind.NotPattern) ? "\"!= null\"" : "\"== null\"");
                break;
            // This takes the bare { } alone. A type name, a positional part or a single property
            // inside keeps a pattern out of this case, so the advised { Alive: true } isn't
            // refused in turn.
            case RecursivePatternSyntax { Type: null, PositionalPatternClause: null, PropertyPatternClause.Subpatterns.Count: 0 } pattern:
                Refuse(model.GetTypeInfo(pattern).Type, pattern.GetFirstToken(), "{ }", "\"{ Alive: true }\"");
                break;
        }

        ITypeSymbol? TypeOf(ExpressionSyntax expression) => model.GetTypeInfo(expression).Type;

        void Refuse(ITypeSymbol? type, SyntaxToken at, string what, string instead)
        {
            if (type is not null && IsEngineObject(type, engineObject))
                context.ReportDiagnostic(Diagnostic.Create(rule, at.GetLocation(), what, type.Name, instead));
        }
    }

    static bool IsEngineObject(ITypeSymbol type, INamedTypeSymbol engineObject)
    {
        // A type parameter has no base type to climb, so its constraints are asked instead, and
        // theirs in turn: with T : U and U : EngineObject, T counts.
        if (type is ITypeParameterSymbol parameter)
        {
            foreach (ITypeSymbol constraint in parameter.ConstraintTypes)
                if (IsEngineObject(constraint, engineObject)) return true;
            return false;
        }
        for (ITypeSymbol? t = type; t is not null; t = t.BaseType)
            if (SymbolEqualityComparer.Default.Equals(t, engineObject)) return true;
        return false;
    }

    /// <summary>The code itself where it is short enough to be read in a message.</summary>
    static string Short(ExpressionSyntax code) => code.Span.Length <= 40 ? code.ToString() : "...";
}
