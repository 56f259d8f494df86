using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;
using Scripting;

/// <summary>
/// A small client for FTP. Each call is a connection of its own, and holds its caller until it is over. Failures are logged. Names and
/// passwords travel as they are, so use it with servers of your own network.
/// </summary>
public partial class FtpWeb
{
    const int NotThere = 550, LongestList = 16 << 20;
    internal static long LongestFile = 1L << 30;

    string ftpRemotePath = "";
    readonly string ftpServerIP, ftpUserID, ftpPassword;

    /// <param name="FtpServerIP">The host, with a port if it isn't the usual one.</param>
    public FtpWeb(string FtpServerIP, string FtpRemotePath, string FtpUserID, string FtpPassword)
    {
        (ftpServerIP, ftpUserID, ftpPassword) = (FtpServerIP, FtpUserID, FtpPassword);
        GotoDirectory(FtpRemotePath, true);
    }

    /// <summary>The address of the current folder.</summary>
    public string ftpURI => $"ftp://{ftpServerIP}/{Uri.EscapeDataString(ftpRemotePath + "/").Replace("%2F", "/").TrimStart('/')}";

    /// <summary>Visits the server; what goes wrong there is logged behind these words.</summary>
    /// <param name="expected">A refusal that is no news.</param>
    bool Visit(string words, Action<FtpConnection> act, string behind = "", int expected = 0)
    {
        try
        {
            Lua.Wait(() =>
            {
                using FtpConnection server = new(ftpServerIP, ftpUserID, ftpPassword, ftpRemotePath);
                act(server);
            });
            return true;
        }
        catch (Exception e)
        {
            if (e is not FtpException refusal || refusal.Code != expected) Log.Error($"FtpWeb: {words} Error --> {e.Message}{behind}");
            return false;
        }
    }

    // ---- files ----

    /// <summary>Sends a file under its own name. One that isn't there is an error of the caller.</summary>
    /// <returns>Whether the server has it.</returns>
    public bool Upload(string filename)
    {
        using FileStream file = GameFiles.Open(filename);
        return Upload(Path.GetFileName(filename), file);
    }

    public bool Upload(string filename, byte[] buff) => Upload(filename, new MemoryStream(buff));

    bool Upload(string name, Stream content) =>
        Visit("Upload", server => server.Send("STOR " + name, content));

    /// <summary>Brings a file into a folder of this machine, where an older one stays until the new one is whole.</summary>
    public bool Download(string filePath, string fileName) => Visit("Download", server =>
    {
        string target = SafePath.Inside(filePath, fileName) ?? throw new UnauthorizedAccessException($"{fileName} leaves its folder");
        using WholeFile file = new(target);
        server.Bring("RETR " + fileName, file, LongestFile);
        file.Keep();
    });

    public bool Delete(string fileName) => Visit("Delete", server => server.Say("DELE " + fileName), "  文件名:" + fileName);
    public bool MakeDir(string dirName) => Visit("MakeDir", server => server.Say("MKD " + dirName));

    /// <summary>0 for a file that isn't there.</summary>
    public long GetFileSize(string filename)
    {
        long size = 0;
        Visit("GetFileSize", server =>
        {
            server.Say("SIZE " + filename);
            size = long.Parse(server.Answer.AsSpan(4), CultureInfo.InvariantCulture);
        });
        return size;
    }

    public bool ReName(string currentFilename, string newFilename) => Visit("ReName", server =>
    {
        server.Say("RNFR " + currentFilename);
        server.Say("RNTO " + newFilename);
    });

    /// <summary>Moving is renaming to a path.</summary>
    public bool MovieFile(string currentFilename, string newDirectory) => ReName(currentFilename, newDirectory);

    // ---- folders ----

    /// <param name="IsRoot">Whether it is meant from the server's root, not from the current folder.</param>
    public void GotoDirectory(string DirectoryName, bool IsRoot) =>
        ftpRemotePath = (IsRoot ? DirectoryName : $"{ftpRemotePath}/{DirectoryName}").Trim('/').Replace("//", "/");

    /// <summary>A line for each entry, as the server writes it; null when that failed.</summary>
    public string[]? GetFilesDetailList()
    {
        string[]? entries = null;
        Visit("GetFilesDetailList", server => entries = List(server, "LIST"));
        return entries;
    }

    /// <param name="mask">Nothing or "*.*" for all; "ab*" for those that begin so.</param>
    /// <returns>The names, or null when that failed.</returns>
    public string[]? GetFileList(string? mask)
    {
        string[]? names = null;
        Visit("GetFileList", server =>
        {
            try { names = List(server, "NLST"); }
            catch (FtpException e) when (e.Code == NotThere) { names = []; } // so some servers say that a folder is empty
        }, expected: NotThere);
        mask = mask?.Trim() ?? "";
        if (names == null || mask is "" or "*.*") return names;
        int star = mask.IndexOf('*');
        return Array.FindAll(names, name => star < 0 ? name == mask : name.StartsWith(mask[..star], StringComparison.Ordinal));
    }

    /// <summary>The names of the folders; null when that failed.</summary>
    public string[]? GetDirectoryList() => GetFilesDetailList() is { } lines
        ? [.. lines.Select(Entry).Where(static entry => entry.Folder).Select(static entry => entry.Name)]
        : null;

    public bool DirectoryExist(string RemoteDirectoryName) => Has(GetDirectoryList(), RemoteDirectoryName);
    public bool FileExist(string RemoteFileName) => Has(GetFileList("*.*"), RemoteFileName);

    static bool Has(string[]? names, string name) => names != null && Array.Exists(names, each => each.Trim() == name.Trim());

    static string[] List(FtpConnection server, string command)
    {
        MemoryStream list = new();
        server.Bring(command, list, LongestList);
        return [.. Encoding.UTF8.GetString(list.ToArray()).Split('\n').Select(static line => line.TrimEnd('\r'))
            .Where(line => line != "" && Entry(line).Name is not ("." or "..") && (command == "NLST" || !TotalLine().IsMatch(line)))];
    }

    /// <summary>An entry out of the line that describes it; a line that is only a name is that name.</summary>
    static (string Name, bool Folder) Entry(string line)
    {
        if (UnixLine().Match(line) is { Success: true } unix) return (unix.Groups["name"].Value, unix.Groups["kind"].Value is "d" or "D");
        if (WindowsLine().Match(line) is { Success: true } windows)
            return (windows.Groups["name"].Value, windows.Groups["size"].Value == "<DIR>");
        return (line, false);
    }

    [GeneratedRegex(@"^total\s+\d+\s*$")]
    private static partial Regex TotalLine();

    // drwxr-xr-x   2 ann      players      4096 Jan  1 12:30 a name
    [GeneratedRegex(@"^\s*(?<kind>[-a-zA-Z])[-a-zA-Z]{9}\S*\s.*?\s\d+\s+"
        + @"(\S*[^\s\d]\S*\s+\d{1,2}\s+(\d{4}|\d{1,2}:\d\d)|\d{4}-\d\d-\d\d\s+\d\d:\d\d)\s(?<name>.+)$")]
    private static partial Regex UnixLine();

    // 01-31-26  12:30PM       <DIR>          a name
    [GeneratedRegex(@"^\d\d-\d\d-\d{2,4}\s+\d\d:\d\d([AP]M)?\s+(?<size><DIR>|\d+)\s+(?<name>.+)$")]
    private static partial Regex WindowsLine();
}
