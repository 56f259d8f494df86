using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;
using Ostra.Analyzers;

namespace Analyzers.Tests;

public class DiskTests
{
    [Theory]
    [InlineData("File.WriteAllText(path, path);", "File.WriteAllText")]
    [InlineData("File.ReadAllBytes(path);", "File.ReadAllBytes")]
    [InlineData("Directory.CreateDirectory(path);", "Directory.CreateDirectory")]
    [InlineData("Directory.GetFiles(path);", "Directory.GetFiles")]
    [InlineData("new FileInfo(path).Delete();", "FileInfo.Delete")]
    [InlineData("new DirectoryInfo(path).MoveTo(path);", "DirectoryInfo.MoveTo")]
    [InlineData("FileStream file = new(path, FileMode.Open);", "FileStream.new")]
    [InlineData("new StreamWriter(path);", "StreamWriter.new")]
    [InlineData("System.Action<string> later = File.Delete;", "File.Delete")]
    [InlineData("System.IO.Compression.ZipFile.ExtractToDirectory(path, path);", "ZipFile.ExtractToDirectory")]
    [InlineData("_ = File.Exists(path) || new FileInfo(path).Length > 3 && File.GetLastWriteTimeUtc(path).Year > 0;", null)]
    [InlineData("new StreamReader(new MemoryStream()).ReadLine();", null)]
    public async Task The_disk_is_reached_by_one_way_only(string code, string? refused)
    {
        MetadataReference[] references = [.. ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!).Split(Path.PathSeparator)
            .Select(file => MetadataReference.CreateFromFile(file))];
        CSharpCompilation compilation = CSharpCompilation.Create("test",
            [CSharpSyntaxTree.ParseText($"using System.IO; class C {{ void Test(string path) {{ {code} }} }}")], references,
            new(OutputKind.DynamicallyLinkedLibrary));
        Assert.DoesNotContain(compilation.GetDiagnostics(), d => d.Severity == DiagnosticSeverity.Error);

        ImmutableArray<Diagnostic> found = await compilation.WithAnalyzers([new DiskAnalyzer()]).GetAnalyzerDiagnosticsAsync();
        Assert.Equal(refused is null ? [] : [refused], found.Select(d => d.GetMessage().Split(' ')[0]));
    }
}
