/*
 * Checks the recorder of numbered steps, which keeps the latest ones in memory and dumps them to
 * the log and to a Fightlog.txt. The tests point the static ContentFolders.Current at a temporary
 * folder before they create a LogHelpBase, then call PrintAll and wait with SavedFile.Finish
 * before looking at the disk. The static logging methods need no instance.
 */
using Engine;
using Ostra.Base;

namespace Framework.Tests;

public class LogHelpBaseTests
{
    [Fact]
    public void Steps_are_dumped_newest_first_to_the_log_and_a_file_of_their_own()
    {
        using TempFolder folder = new();
        ContentFolders.Current = ContentFolders.Below(folder.Path);
        using LogCapture log = new();
        LogHelpBase steps = new();
        // Steps 0 to 10001 are one more than the dump holds, so step0 falls out and step1 becomes
        // the last line.
        for (int i = 0; i < 10_002; i++) steps.Log("step" + i);
        steps.PrintAll();
        // Saving may still be under way after PrintAll; without this wait the file could be
        // missing or incomplete.
        SavedFile.Finish();

        string text = File.ReadAllText(Assert.Single(Directory.GetFiles(folder.Path, "Fightlog.txt", SearchOption.AllDirectories)));
        Assert.Contains((LogLevel.Warning, text), log.Lines);
        string[] lines = text.Split('\n');
        Assert.Equal(10_001, lines.Length);
        Assert.Matches(@"^LogHelp:step10001==now:[\d.-]+ lastItvl:[\d.E-]+ since_start:[\d.E-]+$", lines[0]);
        Assert.StartsWith("LogHelp:step1==", lines[^1]);
    }

    [Fact]
    public void Of_many_starts_the_last_ones_are_kept_and_nothing_else_is_touched()
    {
        using TempFolder folder = new();
        ContentFolders.Current = ContentFolders.Below(folder.Path);
        string bundles = ContentFolders.Current.SavedBundles;
        // Three neighbours for the clean-up: a numbered folder without a Fightlog.txt and a folder
        // whose name is no number must stay, while "11" looks like an old start and must go.
        foreach (string name in (string[])["12/other.txt", "art/Fightlog.txt", "11/Fightlog.txt"]) WholeFile.Write(bundles + name, "x");
        for (int i = 0; i < 20; i++) new LogHelpBase().PrintAll();
        SavedFile.Finish();
        // The five latest starts remain, plus the two foreign folders.
        Assert.True(SpinWait.SpinUntil(() => Directory.GetDirectories(bundles).Length == 5 + 2, TimeSpan.FromSeconds(30)));
        Assert.False(Directory.Exists(bundles + "11"));
    }

    [Fact]
    public void Stamped_lines_take_any_text_and_can_be_silenced()
    {
        using LogCapture log = new();
        LogHelpBase.LogMessage(null);
        LogHelpBase.LogErrorFormat("{0} of {1}", 1, 2);
        // The braces make this an invalid format, so the text has to come out unchanged instead of
        // raising an exception.
        LogHelpBase.LogErrorFormat("http://host/{\"a\":1}", 1);
        // A static switch, so it is turned on again for later tests.
        LogHelpBase.bPrintT = false;
        LogHelpBase.LogError("silent");
        LogHelpBase.bPrintT = true;
        // Drops the lines that report the start tick and cuts the others behind their first
        // hyphen, where the stamp ends.
        Assert.Equal(["null", "1 of 2", "http://host/{\"a\":1}"],
            log.Own.Where(line => !line.Text.StartsWith("mStartTick")).Select(line => line.Text[(line.Text.IndexOf('-') + 1)..]));
    }
}
