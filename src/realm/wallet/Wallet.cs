/*
 * Keeps a player's balances as bare data, without checking amounts itself.
 */
namespace Realm;

/// <summary>A player's currencies, points and items.</summary>
[Kept(typeof(WalletFeature))]
public sealed class Wallet
{
    /// <summary>
    /// Starts empty, so indexing an absent currency throws.
    /// </summary>
    public readonly Dictionary<ECurrencyType, long> Currencies = [];
    public readonly Dictionary<EPointType, PointData> Points = [];
    public readonly Dictionary<int, ItemData> Items = [];
}
