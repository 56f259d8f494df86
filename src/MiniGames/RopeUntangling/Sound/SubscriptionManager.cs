namespace SnarvelMiniGame;

public interface ISubscriptionManager
{
    SubscriptionManager subscriptionManager { get; }
}

/// <summary>Counts who uses something.</summary>
public sealed class SubscriptionManager
{
    bool debug;
    string name = "";
    int count;

    public bool isBusy { get; private set; }

    public int subsCount
    {
        get => count;
        set
        {
            (count, isBusy) = (value, value != 0);
            if (debug) Log.Info($"{name.Color(0, 255, 255, 255)} | {isBusy} | {count}");
        }
    }

    public void DebugMode(bool isOn, string name) => (debug, this.name) = (isOn, name);
}
