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
        Action<LogMessage>[] listeners = [Echo, Parrot, Fail, Hear];
        foreach (Action<LogMessage> listener in listeners) Log.Message += listener;
        try { Log.Info("mine"); }
        finally
        {
            foreach (Action<LogMessage> listener in listeners) Log.Message -= listener;
        }
        Assert.Equal(["echo 1 of mine", "parrot of mine", "failed", "mine"], heard);
    }
}
