namespace Zorvo;

// What is sold. Each order and each question has a callback of its own, so that answers find who asked, in whatever order they come.
public partial class ZorvoSDK_Android
{
    /// <param name="payNum">The amount.</param>
    /// <param name="orderItem">The product.</param>
    /// <param name="callback">
    /// Whether there was an answer, its code (<see cref="ZORVO_PAY_SUCCESS"/> for a payment that went well) and its text.
    /// </param>
    public void CommonPay(int serverID, string userIdStr, string payNum, string orderItem, string orderNO, string orderSign,
        bool noLoginPay, int level, Action<bool, int, string?> callback, string roleId, string currencyType, string extParams) =>
        SendOrder(callback, "pay", answer =>
            [serverID, userIdStr, payNum, orderItem, orderNO, orderSign, roleId, currencyType, extParams, answer]);

    public void PayOrder(int serverID, string userIdStr, string payNum, string orderItem, string orderNO, string orderSign, bool noLoginPay,
        int level, Action<bool, int, string?> callback, string roleId) =>
        CommonPay(serverID, userIdStr, payNum, orderItem, orderNO, orderSign, noLoginPay, level, callback, roleId, "USD", "");

    public void PayOrderNew(int serverID, string userIdStr, string payNum, string orderItem, string orderNO, string orderSign,
        bool noLoginPay, int level, Action<bool, int, string?> callback, string roleId, string currencyType) =>
        CommonPay(serverID, userIdStr, payNum, orderItem, orderNO, orderSign, noLoginPay, level, callback, roleId, currencyType, "");

    public void PayOrderWithExtParam(int serverID, string userIdStr, string payNum, string orderItem, string orderNO, string orderSign,
        bool noLoginPay, int level, Action<bool, int, string?> callback, string roleId, string currencyType, string extParams) =>
        CommonPay(serverID, userIdStr, payNum, orderItem, orderNO, orderSign, noLoginPay, level, callback, roleId, currencyType, extParams);

    /// <summary>Pays outside the store; the publisher then tells the address.</summary>
    public void ExtPay(int serverID, string userIdStr, string payNum, string orderItem, string orderNO, string orderSign, bool noLoginPay,
        int level, Action<bool, int, string?> callback, string roleId, string currencyType, string notifyUrl) =>
        SendOrder(callback, "extPay", answer =>
            [serverID, userIdStr, payNum, orderItem, orderNO, orderSign, roleId, currencyType, answer, notifyUrl]);

    void SendOrder(Action<bool, int, string?> callback, string method, Func<ZorvoSdkPayCallback, object?[]> arguments)
    {
        ZorvoSdkPayCallback answer = new(this) { callback = callback };
        if (TryCall(() => Wrapper, "pay_str_call_catch_e", method, arguments(answer)) is { } error)
            ZorvoHelper.RunOnGameThread(() => callback(false, 0, error));
    }

    public void ReportPayment(int serverID, string userIdStr, int payNum, string orderItem, string orderNO, string orderSign) =>
        Wrapper.Call("reportPayment", serverID, userIdStr, payNum, orderItem, orderNO, orderSign);

    public void QueryStoreProductInfoById(string id, Action<bool, int, string> callback) =>
        OpenApi.Call("queryStoreProductInfoById", id, new QueryDetailCallback { callback = callback });
}
