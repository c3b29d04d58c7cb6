using NetworkMessage;

namespace Realm;

/// <summary>The merchants' latest visit to a player, and when the next one is due.</summary>
[Kept]
public sealed class Merchants
{
    public readonly List<SpecialShopData> Stalls = [];
    public DateTime Arrival;
    public DateTime NextArrival;
    public int Resets;

    /// <summary>Each product that was ever offered has a number of its own.</summary>
    public int LastProduct;
}
