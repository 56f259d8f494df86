/*
 * Reports an error where code opens, lists, changes or deletes files through the framework's or
 * the zip library's own types instead of GameFiles or WholeFile. Initialize sends calls, method
 * groups and constructors to one Check, which asks Reaches whether that member counts as touching
 * the disk and then picks the advice by the member's name. Types are compared by full name, so a
 * project without the zip library can be analysed too.
 */
using System;
using System.Collections.Immutable;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Ostra.Analyzers;

/// <summary>
/// Paths come from scripts and servers, so one place looks at all of them before the disk does. Whoever opens, lists, changes or deletes
/// files and folders past it is refused; asking whether something is there, or how old, is free.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class DiskAnalyzer : DiagnosticAnalyzer
{
    static readonly DiagnosticDescriptor rule = new("OSTRA008", "Files are reached past the game's guard",
        "{0}.{1} asks nobody whether the game may touch that file; write {2}", "Structure", DiagnosticSeverity.Error, isEnabledByDefault: true);

    /// <summary>
    /// These are beginnings of names, and lists takes back what Get would free too widely:
    /// GetLastWriteTime passes by Get, while GetFiles begins with GetFile and is refused.
    /// </summary>
    static readonly string[] free = ["Exists", "Get", "Refresh", "ToString", "ResolveLinkTarget"];
    static readonly string[] lists = ["GetFile", "GetDirectories"];

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => ImmutableArray.Create(rule);

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterOperationAction(c => Check(c, ((IInvocationOperation)c.Operation).TargetMethod), OperationKind.Invocation);
        // A method handed over as a delegate, such as File.Delete without parentheses, is no
        // invocation and would otherwise go unseen.
        context.RegisterOperationAction(c => Check(c, ((IMethodReferenceOperation)c.Operation).Method), OperationKind.MethodReference);
        context.RegisterOperationAction(c => Check(c, ((IObjectCreationOperation)c.Operation).Constructor), OperationKind.ObjectCreation);
    }

    static void Check(OperationAnalysisContext context, IMethodSymbol? method)
    {
        if (method?.ContainingType is not { } type || !Reaches(type, method)) return;
        bool make = method.MethodKind == MethodKind.Constructor;
        // The first match decides: OpenWrite gets the advice for Open, WriteAllText that for
        // Write, and Delete falls through to the last.
        string instead = make || method.Name.StartsWith("Open") || method.Name.StartsWith("Read") ? "GameFiles.Open, GameFiles.Read or a WholeFile"
            : method.Name.StartsWith("Write") || method.Name is "Create" or "CreateText" ? "WholeFile"
            : "GameFiles, which has the same";
        context.ReportDiagnostic(Diagnostic.Create(rule, context.Operation.Syntax.GetLocation(), type.Name, make ? "new" : method.Name, instead));
    }

    static bool Reaches(INamedTypeSymbol type, IMethodSymbol method)
    {
        // A reader, writer or stream made from a string opens a path; new StreamReader(stream) has
        // no string and passes. Making a FileInfo passes as well, because only ordinary methods of
        // the file and folder types count.
        bool byPath = method.Parameters.Any(p => p.Type.SpecialType == SpecialType.System_String);
        return type.ToDisplayString() switch
        {
            "System.IO.File" or "System.IO.Directory" or "System.IO.FileInfo" or "System.IO.DirectoryInfo" or "System.IO.FileSystemInfo" =>
                method.MethodKind == MethodKind.Ordinary
                && (!free.Any(method.Name.StartsWith) || lists.Any(method.Name.StartsWith) || method.Name == "GetFileSystemEntries"),
            "System.IO.FileStream" or "System.IO.StreamReader" or "System.IO.StreamWriter" => method.MethodKind == MethodKind.Constructor && byPath,
            "System.IO.Compression.ZipFile" or "System.IO.Compression.ZipFileExtensions" or "System.Formats.Tar.TarFile" => true,
            "ICSharpCode.SharpZipLib.Zip.ZipFile" => method.MethodKind == MethodKind.Constructor && byPath,
            "ICSharpCode.SharpZipLib.Zip.FastZip" => true,
            _ => false,
        };
    }
}
