/*
 * Takes the game's analytics events on a desktop and hands each to EventFile.Write as one
 * anonymous object. The object's properties take their names from the parameters, so renaming a
 * parameter changes the record. Values go in as they came: nothing is checked, converted or added
 * up here. The methods keep no state and need no order of calls.
 */
using Scripting.Replacement;

namespace Zorvo.Desktop;

/// <summary>com.zorvo.sdk.AppEventsLogger</summary>
[PhoneClass, Replaceable(false)]
static class AppEventsLogger
{
    public static void logAchieveLevelEvent(string? level) => EventFile.Write(new { level });
    public static void logAdClickEvent(string? adType) => EventFile.Write(new { adType });
    public static void logAdImpressionEvent(string? adType) => EventFile.Write(new { adType });
    /// <summary>
    /// An attempt that failed is recorded too, with success false.
    /// </summary>
    public static void logAddPaymentInfoEvent(bool success, double sumCents) => EventFile.Write(new { success, sumCents });
    public static void logAddToCartEvent(string? contentData, string? contentId, string? contentType, string? currency, double price) =>
        EventFile.Write(new { contentData, contentId, contentType, currency, price });
    /// <summary>
    /// The shorter form leaves the currency out of the object altogether, rather than giving it as
    /// null.
    /// </summary>
    public static void logAddToCartEvent(string? contentData, string? contentId, string? contentType, double price) =>
        EventFile.Write(new { contentData, contentId, contentType, price });
    /// <summary>
    /// Here the third text is the currency, while in the short form for the cart it is the
    /// content's type. Both are strings, so a mix-up compiles and lands under the wrong name.
    /// </summary>
    public static void logAddToWishlistEvent(string? contentData, string? contentId, string? currency, double price) =>
        EventFile.Write(new { contentData, contentId, currency, price });
    public static void logAddToWishlistEvent(string? contentData, string? contentId, string? contentType, string? currency, double price) =>
        EventFile.Write(new { contentData, contentId, contentType, currency, price });
    public static void logCompleteRegistrationEvent(string? registrationMethod) => EventFile.Write(new { registrationMethod });
    public static void logCompleteTutorialEvent(string? contentData, string? contentId, bool success) =>
        EventFile.Write(new { contentData, contentId, success });
    /// <summary>
    /// An event without details still writes an object, an empty one.
    /// </summary>
    public static void logContactEvent() => EventFile.Write(new { });
    public static void logCustomizeProductEvent() => EventFile.Write(new { });
    public static void logDonateEvent() => EventFile.Write(new { });
    public static void logFindLocationEvent() => EventFile.Write(new { });
    /// <summary>
    /// The total is recorded as the caller gives it, and isn't worked out from numItems.
    /// </summary>
    public static void logInitiateCheckoutEvent(string? contentData, string? contentId, string? contentType, int numItems,
        bool paymentInfoAvailable, string? currency, double totalPrice) =>
        EventFile.Write(new { contentData, contentId, contentType, numItems, paymentInfoAvailable, currency, totalPrice });
    /// <summary>
    /// The type comes first here, before data and id, unlike in the cart events. The rating isn't
    /// held against maxRatingValue.
    /// </summary>
    public static void logRateEvent(string? contentType, string? contentData, string? contentId, int maxRatingValue, double ratingGiven) =>
        EventFile.Write(new { contentType, contentData, contentId, maxRatingValue, ratingGiven });
    public static void logScheduleEvent() => EventFile.Write(new { });
    public static void logSearchEvent(string? contentType, string? contentData, string? contentId, string? searchstring, bool success) =>
        EventFile.Write(new { contentType, contentData, contentId, searchstring, success });
    public static void logSpendCreditsEvent(string? contentData, string? contentId, string? contentType, double totalValue) =>
        EventFile.Write(new { contentData, contentId, contentType, totalValue });
    /// <summary>
    /// Gives an object of the same shape as logSubscribeEvent, so its properties alone don't tell a
    /// trial from a subscription.
    /// </summary>
    public static void logStartTrialEvent(string? orderId, string? currency, double price) =>
        EventFile.Write(new { orderId, currency, price });
    public static void logSubmitApplicationEvent() => EventFile.Write(new { });
    public static void logSubscribeEvent(string? orderId, string? currency, double price) =>
        EventFile.Write(new { orderId, currency, price });
    public static void logUnlockAchievementEvent(string? description) => EventFile.Write(new { description });
    public static void logViewContentEvent(string? contentType, string? contentData, string? contentId, string? currency, double price) =>
        EventFile.Write(new { contentType, contentData, contentId, currency, price });
    public static void logPurchase(double amount, string? currency, string? id) => EventFile.Write(new { amount, currency, id });
    /// <summary>
    /// The currency is only in the method's name and not in the object; the same goes for
    /// logPurchaseWithUSD. Neither converts the amount, so amounts from the two can't be added up
    /// as they are.
    /// </summary>
    public static void logPurchaseWithRMB(double amount, string? id) => EventFile.Write(new { amount, id });
    public static void logPurchaseWithUSD(double amount, string? id) => EventFile.Write(new { amount, id });
    /// <summary>
    /// The event's name is a property like the others here, and data stays one text even if it
    /// holds JSON.
    /// </summary>
    public static void logCustomEvent(string? eventName, string? data) => EventFile.Write(new { eventName, data });
}
