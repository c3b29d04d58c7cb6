namespace Verdanth;

/// <summary>The local store's price list.</summary>
public sealed class LocalStoreResource : AssetSingleton<LocalStoreResource>
{
    // For each price, the ids of the products that cost it.
    private Map<string, List<string>> _prices = [];

    public string? PriceOf(string productId) =>
        _prices.Where(price => price.Value.Contains(productId)).Select(static price => price.Key).FirstOrDefault();
}
