/*
 * Takes the program from its arguments to its exit code: it hooks up log and console, parses the
 * switches, prints the help or runs a Session, and starts a new process if that asks for one. The
 * code is 0 only when no error was logged. Bad usage, a missing library and the other failures
 * caught here reach the user through Tell as one line and end with 1.
 */
using System.Diagnostics;
using System.Text;
using Engine;
using Ostra.Base;
using Ostra.Player;

// What each start tells the log file, much of it as warnings, though all is in order.
string[] routine =
[
    "ChannelCfg  not use", "AssetLoadCfg Load", "mStartTick:", "TryGetResKeyInt ResKey", "worker:", "Download basePersistentPath filetxt",
    "hashCaching is null", "ABTrackEvent:", "LoadAssetAsync:", "LogHelp:", "cost time", "AssetBundleManager Destroy",
    "startEvent: ", "Config: AddConfig key:", "Zorvo SDK set Logcat:", "UserSetOnce:", "setSuperProperties:",
    "同意协议", "channel tag:",
];
Log.Message += Print;
if (OperatingSystem.IsWindows()) Console.OutputEncoding = Encoding.UTF8; // a console there has few letters otherwise
// Has to follow the encoding, because it wraps the writers that the console has at this moment.
Terminal.Open();
try
{
    Options options = Options.Parse(args);
    if (options.ShowHelp) Console.WriteLine(Options.Help);
    else if (Session.Run(options)) StartAnew();
    return Log.ErrorCount == 0 ? 0 : 1;
}
catch (Exception e) when (e is UsageException or WindowException or FormatException or IOException or UnauthorizedAccessException)
{
    Tell(OneLine(e.Message));
}
catch (Exception e) when (e.GetBaseException() is DllNotFoundException missing)
{
    string remedy = OperatingSystem.IsLinux() ? "the README names the packages" : "the program needs all that came in its folder";
    string[] reasons = missing.Message.Split('\n'); // on Linux one for each place, with advice before them
    Tell($"A library is missing; {remedy}: {OneLine(reasons[Math.Min(1, reasons.Length - 1)])}");
}
return 1;

void Tell(string reason)
{
    Console.Error.WriteLine(reason);
    // Looks at the raw arguments, because parsing them may be what failed.
    if (!args.Contains("--offscreen")) MessageBox.Show(reason);
}

void StartAnew()
{
    LogDebug.Instance.Destroy();
    string program = Environment.ProcessPath!, first = Environment.GetCommandLineArgs()[0];
    // Under the dotnet host the process is dotnet itself, so the program's own path must come
    // before its arguments.
    bool hosted = Path.GetFileNameWithoutExtension(program) == "dotnet";
    Process.Start(program, hosted ? [first, .. args] : args)?.Dispose();
}

void Print(LogMessage message)
{
    // Errors are shown even when they begin like a routine message.
    if (message.Level <= LogLevel.Warning && Array.Exists(routine, message.Text.StartsWith)) return;
    if (message.Level == LogLevel.Info) Console.WriteLine(OneLine(message.Text));
    else Console.Error.WriteLine($"{(message.Level == LogLevel.Warning ? "warning" : "error")}: {OneLine(message.Text)}");
    if (message is { Level: LogLevel.Exception, Stack: { } stack }) Console.Error.WriteLine(stack);
}

static string OneLine(string text) => text.ReplaceLineEndings(" ").Trim();
