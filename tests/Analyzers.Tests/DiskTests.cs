/*
 * Checks that calls which read, write, move or list files are refused, whether made on static
 * classes, on info objects, through constructors or as a method group.
 */
using Ostra.Analyzers;

namespace Analyzers.Tests;

public class DiskTests
{
    /// <summary>
    /// Asking whether a file exists, how long it is or when it was written passes, and so does a
    /// reader over memory.
    /// </summary>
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
        string source = $"using System.IO; class C {{ void Test(string path) {{ {code} }} }}";
        string[] found = await Analysis.Of(new DiskAnalyzer(), source);
        // Only the first word of a message is compared, the refused member, so the advice behind
        // it may change. One finding is expected: new FileInfo(path).Delete() counts for Delete,
        // not for the constructor too.
        Assert.Equal(refused is null ? [] : [refused], found.Select(static message => message.Split(' ')[0]));
    }
}
