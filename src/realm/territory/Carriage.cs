using NetworkMessage;

namespace Realm;

/// <summary>A carriage that is out.</summary>
internal sealed class Carriage
{
    public required AssistCarriageObjectData Record;

    /// <summary>What it was sent for.</summary>
    public required Errand Errand;

    /// <summary>Null for a neighbour's.</summary>
    public Player? Owner;

    /// <summary>In per cent.</summary>
    public decimal TaxRate;

    /// <summary>When it set out on its present way.</summary>
    public DateTimeOffset Began;

    /// <summary>Ends that way.</summary>
    public RealmTimer? Timer;
}
