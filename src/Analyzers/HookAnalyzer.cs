/*
 * Warns of a private method in a component whose name and parameters nearly match a virtual On
 * method of Engine.Component, while its class mentions it nowhere else. Initialize collects the
 * hooks once per compilation, and Check runs for each named type. It first makes sure that the
 * type descends from the component, then sifts the methods by kind, name and parameters; IsNamed,
 * which walks the syntax of the whole class, comes last.
 */
using System;
using System.Collections.Immutable;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Ostra.Analyzers;

/// <summary>A component's method that is called almost like a hook, but overrides none, never runs: that is told.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class HookAnalyzer : DiagnosticAnalyzer
{
    static readonly DiagnosticDescriptor rule = new("OSTRA006", "Nothing calls this method",
        "nothing calls '{0}'; did you mean 'protected override void {1}'?", "Engine", DiagnosticSeverity.Warning, isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => ImmutableArray.Create(rule);

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterCompilationStartAction(start =>
        {
            if (start.Compilation.GetTypeByMetadataName("Engine.Component") is not { } component) return;
            // Only hooks declared on the component itself are found, because GetMembers leaves out
            // inherited ones.
            IMethodSymbol[] hooks = component.GetMembers().OfType<IMethodSymbol>()
                .Where(m => m.IsVirtual && m.Name.StartsWith("On", StringComparison.Ordinal)).ToArray();
            start.RegisterSymbolAction(c => Check(c, component, hooks), SymbolKind.NamedType);
        });
    }

    static void Check(SymbolAnalysisContext context, INamedTypeSymbol component, IMethodSymbol[] hooks)
    {
        INamedTypeSymbol type = (INamedTypeSymbol)context.Symbol;
        // The climb starts at the base type, so the component itself isn't checked.
        INamedTypeSymbol? level = type.BaseType;
        while (level is not null && !SymbolEqualityComparer.Default.Equals(level, component)) level = level.BaseType;
        if (level is null) return;
        foreach (IMethodSymbol method in type.GetMembers().OfType<IMethodSymbol>())
        {
            if (method is not { DeclaredAccessibility: Accessibility.Private, MethodKind: MethodKind.Ordinary, IsStatic: false }) continue;
            if (!method.ReturnsVoid || hooks.FirstOrDefault(hook => IsMeant(method.Name, hook.Name)) is not { } meant) continue;
            // Number, order and types of the parameters must agree, or the method is taken for
            // something of its own and no report is made.
            if (!method.Parameters.Select(p => p.Type).SequenceEqual(meant.Parameters.Select(p => p.Type), SymbolEqualityComparer.Default))
                continue;
            if (!IsNamed(type, method.Name))
                context.ReportDiagnostic(Diagnostic.Create(rule, method.Locations[0], method.Name,
                    $"{meant.Name}({string.Join(", ", meant.Parameters.Select(p => $"{p.Type} {p.Name}"))})"));
        }
    }

    /// <summary>"Update", "Enable" and "OnEnable" mean OnUpdate and OnEnabled; scripts call OnCreated "Awake".</summary>
    static bool IsMeant(string name, string hook)
    {
        // Enable becomes OnEnable, and with a d it meets OnEnabled; Destroy would need the ed to
        // meet OnDestroyed. A name that equals the hook exactly isn't reported.
        string written = name.StartsWith("On", StringComparison.Ordinal) ? name : "On" + name;
        return name != hook && (hook == written || hook == written + "d" || hook == written + "ed" || hook == "OnCreated" && name == "Awake");
    }

    /// <summary>Whether the class says the name anywhere but where the method stands.</summary>
    static bool IsNamed(INamedTypeSymbol type, string name) => type.DeclaringSyntaxReferences.Any(part =>
        part.GetSyntax().DescendantTokens().Any(t => t.IsKind(SyntaxKind.IdentifierToken) && t.ValueText == name
            && t.Parent is not Microsoft.CodeAnalysis.CSharp.Syntax.MethodDeclarationSyntax));
}
