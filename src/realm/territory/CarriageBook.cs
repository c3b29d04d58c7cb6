using System.Numerics;
using NetworkMessage;

namespace Realm;

/// <summary>A player's carriages, as far as they outlast a run of the realm.</summary>
[Kept]
public sealed class CarriageBook
{
    public int SentToday;

    /// <summary>Those that are out, and those that neighbours have sent to the player.</summary>
    public readonly List<CarriageAway> Away = [];

    /// <summary>Goods of carriages in worlds that did not keep the carriages themselves yet. They are back at home in the next run.</summary>
    public readonly List<CurrencyData> OnTheRoad = [];
}

/// <summary>What it takes to go on with a carriage in the realm's next run. Nothing in it changes on the way.</summary>
public sealed class CarriageAway
{
    /// <summary>The neighbour who has sent it; 0 for the player's own.</summary>
    public long SenderId;
    public int Index;
    public decimal TaxRate;
    public List<CurrencyData> Goods = [];
    public bool HasDelivered,
        IsCanceled;

    /// <summary>For whom the goods are, and where that city stood when the carriage set out.</summary>
    public long ReceiverId,
        CityId;
    public string ReceiverName = "";
    public Vector2 Place;

    /// <summary>The way that it is on now, out or home.</summary>
    public List<Vector2> Path = [];
    public float Speed;
    public DateTimeOffset Began;
}
