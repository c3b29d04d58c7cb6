using System.Numerics;

namespace Realm;

/// <summary>What is saved of a player's carriages.</summary>
[Kept]
public sealed class CarriageBook
{
    public int SentToday;

    /// <summary>The player's carriages on their way, and those that computer-played neighbours have sent to the player.</summary>
    public readonly List<CarriageAway> Away = [];

    /// <summary>
    /// Goods that were on their way in files of older versions, which didn't save the carriages. They are returned to the player at the
    /// realm's start.
    /// </summary>
    public readonly List<CurrencyData> OnTheRoad = [];
}

/// <summary>
/// The saved state of a carriage, from which it goes on in the realm's next run. It changes only when the carriage turns home.
/// </summary>
public sealed class CarriageAway
{
    /// <summary>The character id of the computer-played neighbour who sent the carriage; 0 for one of the player's own.</summary>
    public long SenderId;
    public int Index;
    public decimal TaxRate;
    public List<CurrencyData> Goods = [];
    public bool HasDelivered,
        IsCanceled;

    /// <summary>The character who gets the goods.</summary>
    public long ReceiverId;

    /// <summary>The object id of the receiver's city.</summary>
    public long CityId;
    public string ReceiverName = "";

    /// <summary>Where the receiver's city stood when the carriage set out.</summary>
    public Vector2 Place;

    /// <summary>The path that the carriage is on now, to the receiver or home.</summary>
    public List<Vector2> Path = [];
    public float Speed;
    public DateTimeOffset Began;
}
