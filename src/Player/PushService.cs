using System.Collections;
using Engine;
using Ostra.Script;

namespace Ostra.Player;

/// <summary>Stands in for the phone's push service: the device profile says what comes, and when.</summary>
static class PushService
{
    public static void Start()
    {
        if (Device.Profile.Push.Token != "") Dispatcher.Run(Deliver(Device.Profile.Push));
    }

    /// <summary>Nothing gets lost before the game listens. What its scripts get wrong stops nothing here.</summary>
    static IEnumerator Deliver(PushProfile push)
    {
        yield return Wait.Until(() => PushLuaBridge.HandleTokenReceived is not null || PushLuaBridge.HandleMessageReceived is not null);
        Dispatcher.Post(PushLuaBridge.Start);
        Dispatcher.Post(() => PushLuaBridge.OnTokenReceived(push.Token));
        foreach (PushMessage message in push.Messages)
        {
            yield return Wait.RealSeconds(message.After);
            yield return Wait.Until(() => PushLuaBridge.HandleMessageReceived is not null);
            Dispatcher.Post(() => PushLuaBridge.OnMessageReceived(message.Title, message.Body, message.From, message.Link, message.Data));
        }
    }
}
