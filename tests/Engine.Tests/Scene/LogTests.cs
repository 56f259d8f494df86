/*
 * Checks that the static Log survives its own listeners, takes null as empty text and holds back
 * floods of like messages. Each test hooks a listener to Log.Message, logs, and unhooks it in a
 * finally block, since the event outlives the test. Where a listener filters by a word of its own
 * test, it does so because other messages may pass through the same log.
 */
namespace Engine.Tests.Scene;

public class LogTests
{
    [Fact]
    public void Listeners_that_log_or_fail_disturb_nobody()
    {
        List<string> heard = [];
        int echoes = 0;
        void Echo(LogMessage m) => Log.Info($"echo {++echoes} of {m.Text}");
        void Parrot(LogMessage m) => Log.Info($"parrot of {m.Text}");
        void Fail(LogMessage m) => throw new InvalidOperationException("no ears");
        void Hear(LogMessage m)
        {
            if (m.Text.Contains("mine")) heard.Add(m.Text);
            else if (m.Text.Contains("no ears")) heard.Add("failed");
        }
        // Hear comes last, so what the others log while handling "mine" reaches it before "mine"
        // itself. Echo and Parrot must not answer each other: "parrot of echo 1 of mine" would be
        // heard too and break the list.
        Action<LogMessage>[] listeners = [Echo, Parrot, Fail, Hear];
        foreach (Action<LogMessage> listener in listeners) Log.Message += listener;
        try { Log.Info("mine"); }
        finally
        {
            foreach (Action<LogMessage> listener in listeners) Log.Message -= listener;
        }
        Assert.Equal(["echo 1 of mine", "parrot of mine", "failed", "mine"], heard);
    }

    /// <summary>As scripts log what they don't have.</summary>
    [Fact]
    public void No_text_is_an_empty_one()
    {
        List<LogMessage> heard = [];
        Log.Message += heard.Add;
        try
        {
            foreach (Action<string> log in (Action<string>[])[Log.Info, Log.Warning, Log.Error]) log(null!);
        }
        finally { Log.Message -= heard.Add; }
        Assert.Equal([LogLevel.Info, LogLevel.Warning, LogLevel.Error], heard.Where(static m => m.Text == "").Select(static m => m.Level));
    }

    /// <summary>Hundreds of objects fail in the same way, each with a time or an address of its own, and one in another.</summary>
    [Fact]
    public void What_repeats_is_counted()
    {
        List<LogMessage> heard = [];
        void Hear(LogMessage m)
        {
            if (m.Text.Contains("repeated")) heard.Add(m);
        }
        // The count is static and may not start at zero, so only its growth is checked.
        int errors = Log.ErrorCount;
        using World world = new();
        Log.Message += Hear;
        try
        {
            for (int i = 0; i < 1000; i++)
            {
                // Digits, hex numbers and object names differ each time, yet these must be taken
                // for repeats.
                Log.Exception(new InvalidOperationException($"repeated at 12:0{i % 10}:{i}, table: 0x{i * 77:x}f"), new SceneObject($"o{(char)i}"));
                if (i % 100 == 0) Log.Warning($"shop:{i}: repeated");
            }
            // Disposed while Hear still listens, so that repeats counted but not yet told get into
            // the sum below.
            world.Dispose();
        }
        finally { Log.Message -= Hear; }
        Assert.Equal(errors + 1000, Log.ErrorCount);
        Assert.Equal(10, heard.Count(m => m.Level == LogLevel.Warning));
        Assert.InRange(heard.Count(m => m.Level == LogLevel.Exception), 10, 100);
        // Such a message starts with the number of repeats it stands for; together with the
        // exceptions heard in full they make 1000.
        int counted = heard.Where(m => m.Level == LogLevel.Error).Sum(m => int.Parse(m.Text.Split(' ')[0]));
        Assert.Equal(1000, counted + heard.Count(m => m.Level == LogLevel.Exception));
    }

    /// <summary>However many kinds there are, neither memory nor the log grows with them.</summary>
    [Fact]
    public void Ever_new_messages_are_counted_too()
    {
        int heard = 0;
        void Hear(LogMessage m)
        {
            if (m.Text.Contains("ever new")) heard++;
        }
        using World world = new();
        Log.Message += Hear;
        try
        {
            // Letters replace the digits, 120 becoming "bca", since texts that differ only in
            // numbers would pass as repeats.
            for (int i = 0; i < 20_000; i++) Log.Warning($"ever new {string.Concat(i.ToString().Select(c => (char)(c + 'a' - '0')))}");
            Assert.InRange(heard, 100, 300);
            heard = 0;
            // The flood of warnings must not swallow an error that comes after it.
            Log.Error("an error among ever new warnings");
            Assert.Equal(1, heard);
        }
        finally { Log.Message -= Hear; }
    }
}
