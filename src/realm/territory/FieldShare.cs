namespace Realm;

/// <summary>A player's share of the alliance fields' yield that hasn't been collected yet.</summary>
[Kept]
public sealed class FieldShare
{
    public readonly Dictionary<ECurrencyType, double> Amounts = [];

    /// <summary>The time up to which `Amounts` has been worked out.</summary>
    public DateTime Since;
}
