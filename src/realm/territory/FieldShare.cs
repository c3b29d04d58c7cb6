using NetworkMessage;

namespace Realm;

/// <summary>A player's own share of what the alliance's fields have yielded, until it is collected.</summary>
[Kept]
public sealed class FieldShare
{
    public readonly Dictionary<ECurrencyType, double> Amounts = [];

    /// <summary>Up to when it is reckoned.</summary>
    public DateTime Since;
}
