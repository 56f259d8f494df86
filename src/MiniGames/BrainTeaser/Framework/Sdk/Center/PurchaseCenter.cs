namespace ryxTessolin.Plugins.Corvane.VemCore.Sdk.Center;

/// <summary>Purchases, of which none ever begins: there is no shop to buy from.</summary>
public class PurchaseCenter : BaseCenter<PurchaseCenter>
{
    public enum ECustomEvent { RequestPrice, Other, QueryPurchases }

    Action<Error?>? m_didPurchaseFinished;
    Action? m_didPurhcaseCancel;
    Action<ECustomEvent>? m_didOtherFinished;

    public override void OnEnter() { }
    public void StartPurchase(string productId) { }
    public void OnCustomEvent(ECustomEvent customEvent) { }

    public void BindCallBack(Action<Error?>? finished, Action? cancel, Action<ECustomEvent>? otherFinished)
    {
        Bind(ref m_didPurchaseFinished, finished);
        Bind(ref m_didPurhcaseCancel, cancel);
        Bind(ref m_didOtherFinished, otherFinished);
    }

    public void UnBindCallBack(Action<Error?>? finished, Action? cancel, Action<ECustomEvent>? otherFinished)
    {
        UnBind(ref m_didPurchaseFinished, finished);
        UnBind(ref m_didPurhcaseCancel, cancel);
        UnBind(ref m_didOtherFinished, otherFinished);
    }

    public void ClearCallBack() => (m_didPurchaseFinished, m_didPurhcaseCancel, m_didOtherFinished) = (null, null, null);

    // For adapters to call.
    public void CallDidPurchaseFinishedCallback(Error? error) => m_didPurchaseFinished?.Invoke(error);
    public void CallDidPurchaseCancelCallback() => m_didPurhcaseCancel?.Invoke();
    public void CallDidOtherFinished(ECustomEvent customEvent) => m_didOtherFinished?.Invoke(customEvent);
}

public static class PurchaseConst
{
    public const string PRODUCT_ID = nameof(PRODUCT_ID), PRODUCT_PRICE = nameof(PRODUCT_PRICE), PURCHASE_TOKEN = nameof(PURCHASE_TOKEN),
        SKU_TYPE = nameof(SKU_TYPE), QUERY_RESULT = nameof(QUERY_RESULT), RESULT_TRUE = nameof(RESULT_TRUE),
        RESULT_FALSE = nameof(RESULT_FALSE);
}

public static class SkuType
{
    public const string INAPP = "inapp", SUBS = "subs";
}
