/*
 * Reports an error where a class that scripts can replace methods of uses reflection, interop,
 * process or SQLitePCL members, or declares a native method. Initialize runs the checks only in
 * projects that name woven namespaces. Check handles the uses: LeadsOut judges the member and
 * IsGuarded the class around it. CheckNative handles declarations, which no operation shows, and
 * relies on the same IsGuarded.
 */
using System;
using System.Collections.Immutable;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Ostra.Analyzers;

/// <summary>
/// Scripts replace the methods of woven classes, and then see what is private there. So whatever leads past the type system stands in guards,
/// which are closed to them: native code and memory, databases, other programs, and members that are found by name.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class GuardAnalyzer : DiagnosticAnalyzer
{
    static readonly DiagnosticDescriptor rule = new("OSTRA009", "Scripts can reach past the type system",
        "scripts that replace a method of {0} get hold of {1}: move it into a class with [Replaceable(false)] that checks all it is given",
        "Structure", DiagnosticSeverity.Error, isEnabledByDefault: true);

    /// <summary>
    /// Each method and constructor of these types is refused, whatever it does; other types are
    /// judged in LeadsOut by namespace and member name.
    /// </summary>
    static readonly string[] closed =
    [
        "System.Runtime.InteropServices.Marshal", "System.Runtime.InteropServices.MemoryMarshal", "System.Runtime.InteropServices.NativeLibrary",
        "System.Runtime.CompilerServices.Unsafe", "System.Diagnostics.Process", "System.Activator", "System.AppDomain",
    ];

    /// <summary>What only tells of types, and leads to no member of theirs.</summary>
    static readonly string[] harmless =
        ["GetCustomAttribute", "IsDefined", "GetType", "Is", "ToString", "Equals", "GetHashCode", "MakeGenericType", "GetElementType", "GetGeneric",
            "GetInterfaces", "GetEnum", "GetParameters", "get_"];

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => ImmutableArray.Create(rule);

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterCompilationStartAction(start =>
        {
            AnalyzerConfigOptions options = start.Options.AnalyzerConfigOptionsProvider.GlobalOptions;
            // A project that lacks the property or leaves it empty gets no actions at all, so its
            // classes need no guards.
            if (!options.TryGetValue("build_property.ReplaceableNamespaces", out string? woven) || woven.Length == 0) return;
            start.RegisterOperationAction(c => Check(c, ((IInvocationOperation)c.Operation).TargetMethod), OperationKind.Invocation);
            start.RegisterOperationAction(c => Check(c, ((IMethodReferenceOperation)c.Operation).Method), OperationKind.MethodReference);
            start.RegisterOperationAction(c => Check(c, ((IObjectCreationOperation)c.Operation).Constructor), OperationKind.ObjectCreation);
            start.RegisterSymbolAction(CheckNative, SymbolKind.Method);
        });
    }

    static void Check(OperationAnalysisContext context, IMethodSymbol? method)
    {
        // ContainingSymbol is the method, or the field for an initializer; either way its
        // ContainingType is the class that needs the guard.
        if (method?.ContainingType is not { } type || !LeadsOut(type, method) || IsGuarded(context.ContainingSymbol.ContainingType)) return;
        context.ReportDiagnostic(Diagnostic.Create(rule, context.Operation.Syntax.GetLocation(), context.ContainingSymbol.ContainingType.Name,
            $"{type.Name}.{method.Name}"));
    }

    static void CheckNative(SymbolAnalysisContext context)
    {
        IMethodSymbol method = (IMethodSymbol)context.Symbol;
        // A DllImport method is extern, but a LibraryImport one is partial and is known only by
        // its attribute.
        bool native = method.IsExtern || method.GetAttributes().Any(a => a.AttributeClass?.Name == "LibraryImportAttribute");
        if (native && !IsGuarded(method.ContainingType))
            context.ReportDiagnostic(Diagnostic.Create(rule, method.Locations[0], method.ContainingType.Name, method.Name));
    }

    static bool LeadsOut(INamedTypeSymbol type, IMethodSymbol method)
    {
        string name = type.ToDisplayString(), space = type.ContainingNamespace.ToDisplayString();
        if (closed.Contains(name) || space == "SQLitePCL") return true;
        if (name == "System.Delegate") return method.Name is "CreateDelegate" or "DynamicInvoke";
        // Reflection is refused unless the member's name begins with a harmless word:
        // IsAssignableFrom passes by Is, while GetMethod matches none and is reported. A member
        // nobody thought of is thus refused until its name is listed.
        bool reflects = name == "System.Type" || space.StartsWith("System.Reflection", StringComparison.Ordinal);
        return reflects && !harmless.Any(word => method.Name.StartsWith(word, StringComparison.Ordinal));
    }

    static bool IsGuarded(INamedTypeSymbol? type)
    {
        // A class nested in a guard is guarded too, so the search goes outwards through the
        // containing types. false.Equals accepts nothing but a boolean false, so
        // [Replaceable(true)] doesn't count, nor does an attribute without arguments.
        for (; type is not null; type = type.ContainingType)
            if (type.GetAttributes().Any(a => a.AttributeClass?.Name == "ReplaceableAttribute" && a.ConstructorArguments.Any(v => false.Equals(v.Value))))
                return true;
        return false;
    }
}
