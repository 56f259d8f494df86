/*
 * Answers the CollectCoin message with a burst of seven pooled coins that fly to the counter in
 * the top window. The amount travels with the first coin, and the burst is kept under the sender's
 * key. Amounts in promised and coins still flying haven't been credited yet, so Settle pays out
 * both when the game closes. Init registers the message and Clear unregisters it.
 */
namespace VelkorEnter;

/// <summary>Lets coins burst out of a place on the screen and fly to the counter.</summary>
public class GainCoinCtrl : Singleton<GainCoinCtrl>
{
    const int Coins = 7;

    public string color = "ff2727";
    public Transform? gainCoinCtrlTR;
    public readonly List<SceneObject> m_coinList = [];
    public readonly Dictionary<int, List<TouchCoinProxy>> touchCoinDic = [];

    /// <summary>What opened chests show and will send.</summary>
    public readonly List<BigNumber> promised = [];

    /// <summary>The game closes: coins on their way have arrived.</summary>
    public void Settle()
    {
        foreach (BigNumber amount in promised) CurrencyMgr.Instance.AddCoin(BattleCtrl.Instance.curGameType, amount);
        // Emptied after paying, so that a second call doesn't credit the same chests again.
        promised.Clear();
        if (UIRootTwoD.Instance is not { Alive: true } ui) return;
        // Summing over the flying coins gives the right total because the followers of a burst
        // carry zero.
        foreach (TouchCoinProxy coin in ui.SceneObject.GetAllInChildren<TouchCoinProxy>())
            CurrencyMgr.Instance.AddCoin(BattleCtrl.Instance.curGameType, coin.gain);
    }

    public void Init()
    {
        gainCoinCtrlTR = new SceneObject("GainCoinCtrl").Transform;
        color = "FFFFFF";
        Send.RegisterMsg(SendType.CollectCoin, CollectCoin);
    }

    public void Clear()
    {
        if (gainCoinCtrlTR is { Alive: true } root) EngineObject.DestroyNow(root.SceneObject);
        gainCoinCtrlTR = null;
        touchCoinDic.Clear();
        Send.UnregisterMsg(SendType.CollectCoin, CollectCoin);
    }

    /// <summary>
    /// The sender has to pass an int key, a Vector3 start and a BigNumber amount in this order;
    /// other types fail at the casts.
    /// </summary>
    void CollectCoin(object[] _objs)
    {
        (int key, Vector3 from, BigNumber amount) = ((int)_objs[0], (Vector3)_objs[1], (BigNumber)_objs[2]);
        if (TopWindow.Instance is not { Alive: true, imgCoin: { Alive: true } counter }) return;
        if (UIRootTwoD.Instance is not { Alive: true } ui) return;
        // A key used before gets its old list back, so the dictionary grows by distinct keys and
        // not by bursts.
        if (!touchCoinDic.TryGetValue(key, out List<TouchCoinProxy>? burst)) touchCoinDic[key] = burst = [];
        burst.Clear(); // of an earlier chest
        for (int i = 0; i < Coins; i++)
        {
            if (ObjectPool.Instance.GetObj("FX/TouchCoin") is not { Alive: true } made) return;
            TouchCoinProxy coin = made.GetOrAdd<TouchCoinProxy>();
            made.Transform.SetParent(ui.modalCanvas, false);
            coin.Init("money");
            // The angles divide the circle evenly: 0, about 51.4, about 102.9 degrees and so on.
            coin.Spawn(amount, from, counter.Transform.Position, 0.75f, 0, i * 360f / Coins, 1);
            amount.SetNumber(0); // the first one carries all
            burst.Add(coin);
        }
    }
}
