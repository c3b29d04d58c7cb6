using NetworkMessage;

namespace Realm;

/// <summary>A player's carriages, as far as they outlast a run of the realm.</summary>
[Kept]
public sealed class CarriageBook
{
    public int SentToday;

    /// <summary>What was not delivered yet when the realm was last kept. It is back at home in the next run.</summary>
    public readonly List<CurrencyData> OnTheRoad = [];
}
