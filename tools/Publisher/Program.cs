/*
 * Publishes a release into the folder, unless told to serve only, and then serves the folder over
 * HTTP. The key is opened before the long builds, so that a useless one shows at once; content,
 * program and notice board are ready before ReleaseFolder.Publish runs. A failure that is caught
 * on the way ends with 1, wrong arguments with 2. With no address on this machine the run ends
 * after publishing, else the server blocks until it is stopped.
 */
using System.Security.Cryptography;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.StaticFiles;
using Microsoft.Extensions.FileProviders;
using Microsoft.Extensions.Logging;
using Ostra.Common;
using Publisher;

const int LongestReport = 4096; // characters of it that are shown

const string Usage = """
    Publishes the content as a release, and serves it on this machine until Ctrl+C.
    usage: Publisher FOLDER [--address URL[,URL]] [--program SYSTEM] [--key FILE] [--serve]

      --address URL       where the folder is served; several are servers that stand in for one another.
                          Those on this machine are served at once; http://localhost:8090 unless told otherwise
      --program SYSTEM    offer the program itself, too, as it is published for win-x64, linux-x64 or another system
      --key FILE          sign with the key in this file, which is made if there is none; else with your own key
      --serve             publish nothing, serve the folder as it is
    """;

string folder = "", program = "", keyFile = ReleaseKey.UsualFile;
string[] addresses = ["http://localhost:8090"];
bool publish = true;
// An option without its value falls through to the last branch, as does a second folder: both show
// the usage.
for (int i = 0; i < args.Length; i++)
{
    // Paths are added with a slash of their own, so one at the end would be doubled.
    if (args[i] == "--address" && i + 1 < args.Length) addresses = Array.ConvertAll(args[++i].Split(','), static url => url.TrimEnd('/'));
    else if (args[i] == "--program" && i + 1 < args.Length) program = args[++i];
    else if (args[i] == "--key" && i + 1 < args.Length) keyFile = args[++i];
    else if (args[i] == "--serve") publish = false;
    else if (folder == "" && !args[i].StartsWith('-')) folder = Path.GetFullPath(args[i]);
    else return Explain();
}
// An empty entry between two commas is no absolute address and fails here, too.
if (folder == "" || !Array.TrueForAll(addresses, static url => Uri.IsWellFormedUriString(url, UriKind.Absolute))) return Explain();

Directory.CreateDirectory(folder);
// The turn is held to the end of this block and given back before serving, so a running server
// keeps no other publisher waiting.
if (publish)
{
    using FileStream? turn = ReleaseFolder.Turn(AppContext.BaseDirectory); // content and program are built there
    ECDsa key;
    try { key = ReleaseKey.Open(keyFile); }
    catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException or CryptographicException)
    {
        Console.WriteLine($"{keyFile} is no key that can sign: {e.Message}");
        return 1;
    }
    if (CurrentContent.Build() is not { } content) return 1;
    (string, string)? offered = null;
    if (program != "")
    {
        if (CurrentProgram.Build(program) is not { } built) return 1;
        offered = (built, BuildSettings.ProgramVersion);
    }
    Board.AddTo(folder, addresses);
    try
    {
        (long version, int files) = new ReleaseFolder(folder, key).Publish(content, addresses, offered);
        Console.WriteLine($"Release {version}: {files} new files.");
    }
    catch (Exception e) when (e is InvalidDataException or IOException or UnauthorizedAccessException) // a full disk, for example
    {
        Console.WriteLine($"Nothing is published: {e.Message}");
        return 1;
    }
    if (offered != null) Console.WriteLine($"Players whose program is older than {BuildSettings.ProgramVersion} are offered this one.");
    Console.WriteLine($"""
        It is signed. Programs that take nothing else have this line in content/package/update.json:
          "release_keys": ["{SignedRelease.NameOf(key)}"]
        """);
}

// Loopback addresses, such as localhost or 127.0.0.1. The rest are written into the release, but
// not served from here.
string[] here = [.. addresses.Where(static url => new Uri(url).IsLoopback)];
if (here.Length == 0) return 0;
WebApplicationBuilder builder = WebApplication.CreateBuilder();
builder.Logging.ClearProviders();
builder.WebHost.UseUrls(here);
WebApplication server = builder.Build();
// Registered first, so it wraps the handlers below; it writes after next, when the status is
// known.
server.Use(async (context, next) =>
{
    await next(context);
    Console.WriteLine($"{context.Response.StatusCode} {context.Request.Host} {context.Request.Path} {context.Request.Headers.Range}");
});
// The type map holds .json alone; without ServeUnknownFileTypes other files would be answered with
// 404.
server.UseStaticFiles(new StaticFileOptions
{
    FileProvider = new PhysicalFileProvider(folder),
    ServeUnknownFileTypes = true,
    ContentTypeProvider = new FileExtensionContentTypeProvider(new Dictionary<string, string> { [".json"] = "application/json" }),
});
// The static files above answer GET and HEAD alone, so a POST for this file needs a route of its
// own.
server.MapPost("/" + RiddleRelease.Addresses, () => Results.File(Path.Combine(folder, RiddleRelease.Addresses), "application/json"));
server.MapPost("/api/report/log", async (HttpRequest report) =>
{
    using StreamReader body = new(report.Body);
    char[] text = new char[LongestReport];
    // Stops when the array is full or the body ends; a longer report is cut.
    int length = await body.ReadBlockAsync(text);
    // Control characters are dropped, so a report can't break the line or steer the console.
    Console.WriteLine($"    {new string(Array.FindAll(text[..length], static c => !char.IsControl(c)))}");
    return Results.Json(new { code = 200 });
});
Console.WriteLine($"Start the game with: --server {string.Join(',', here.Select(static url => url + "/update.json"))}");
try { server.Run(); }
catch (IOException e) // another publisher, as a rule
{
    Console.WriteLine($"The folder can't be served: {e.Message} --address names another port.");
    return 1;
}
return 0;

static int Explain()
{
    Console.WriteLine(Usage);
    return 2;
}
