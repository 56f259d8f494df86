using System.Globalization;
using System.Text.Json;

namespace Zorvo.Desktop;

/// <summary>A small store in which nothing costs anything. Each order number is good for one purchase.</summary>
static class Store
{
    sealed record Product(string Id, string Title, decimal Price);

    const int NobodyHere = 401, Cancelled = 402, Refused = 403, Unknown = 404, Twice = 409;

    static readonly Product[] products =
    [
        new("gems_60", "60 gems", 0.99m),
        new("gems_300", "300 gems", 4.99m),
        new("gems_980", "980 gems", 14.99m),
    ];
    static readonly Lock gate = new();
    static readonly HashSet<string> orders = []; // paid, or about to be

    public static void Sell(string? item, string? order, IZorvoSdkPayCallback callback)
    {
        Product? product = Find(item);
        if (product == null) Refuse(Unknown, "the store doesn't have this");
        else if (Accounts.Current == null) Refuse(NobodyHere, "nobody is logged in");
        else if (!Take(order ?? "")) Refuse(Twice, "this order was made before");
        else
            Question.Ask("Store|商店", Question.Say($"{product.Title} for ${Price(product)}?|花费 ${Price(product)} 购买 {product.Title}？"),
                ("Buy|购买", () => SdkThreads.After(3, () => callback.onResponse(ZorvoCallBackCode.ZORVO_PAY_SUCCESS, order))),
                (Question.Cancel, () => GiveUp(0.2, Cancelled, "cancelled")),
                ("Let it fail|让它失败", () => GiveUp(3, Refused, "the card was refused")));

        void Refuse(int code, string reason) => SdkThreads.After(0.5, () => callback.onErrorResponse(code, reason));

        void GiveUp(double seconds, int code, string reason) => SdkThreads.After(seconds, () =>
        {
            lock (gate) orders.Remove(order ?? "");
            callback.onErrorResponse(code, reason);
        });
    }

    public static void Describe(string? item, IQueryDetailCallback callback) => SdkThreads.After(1, () =>
    {
        if (Find(item) is not { } found) callback.failed(Unknown);
        else callback.success(JsonSerializer.Serialize(new { id = found.Id, title = found.Title, price = Price(found), currency = "USD" }));
    });

    static bool Take(string order)
    {
        lock (gate) return orders.Add(order);
    }

    static Product? Find(string? item) => Array.Find(products, product => product.Id == item);
    static string Price(Product product) => product.Price.ToString(CultureInfo.InvariantCulture);
}
