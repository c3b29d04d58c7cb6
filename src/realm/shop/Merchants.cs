namespace Realm;

/// <summary>The merchants' latest visit to a player, and the time of the next one.</summary>
[Kept]
public sealed class Merchants
{
    public readonly List<SpecialShopData> Stalls = [];
    public DateTime Arrival;
    public DateTime NextArrival;
    public int Resets;

    /// <summary>The number of the last product that was offered. Each product gets a new number.</summary>
    public int LastProduct;
}
