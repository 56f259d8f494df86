namespace Zorvo.Desktop;

/// <summary>The publisher's customer service: one talk, whose answers come while the player does something else.</summary>
static class HelpDesk
{
    const int MostLines = 6;
    const string Welcome = "How can we help?|有什么可以帮您？";

    static readonly (string Asked, string Answer)[] topics =
    [
        ("Where is what I bought?|我买的东西呢？", "It comes some seconds after you paid.|付款后几秒就会到账。"),
        ("I found a mistake|我发现了一个错误", "Thank you! We are looking into it.|谢谢！我们正在处理。"),
    ];
    static readonly Lock gate = new();
    static readonly List<string> talk = [];
    static volatile IZorvoSDKSupportOnMessageCountArrivedCallback? listener;
    static int unread;

    public static void Open(IZorvoSDKCallback ready, IZorvoSDKSupportOnMessageCountArrivedCallback unread)
    {
        listener = unread;
        SdkThreads.After(1, ready.onInitialized);
    }

    public static void TellUnread() => SdkThreads.After(0.3, () => listener?.onMessageCountArrived(unread));

    public static void Talk(string? welcome)
    {
        string said;
        lock (gate)
        {
            if (talk.Count == 0) talk.Add(string.IsNullOrEmpty(welcome) ? Question.Say(Welcome) : welcome);
            if (talk.Count > MostLines) talk.RemoveRange(0, talk.Count - MostLines);
            said = string.Join("\n", talk);
            unread = 0;
        }
        TellUnread();
        Question.Ask("Customer service|客服", said,
            [.. topics.Select(topic => (topic.Asked, (Action)(() => Take(topic)))), (Question.Close, () => { })]);
    }

    static void Take((string Asked, string Answer) topic)
    {
        lock (gate) talk.Add("» " + Question.Say(topic.Asked));
        SdkThreads.After(2, () =>
        {
            lock (gate)
            {
                talk.Add(Question.Say(topic.Answer));
                unread++;
            }
            listener?.onMessageCountArrived(unread);
        });
    }
}
