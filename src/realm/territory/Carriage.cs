namespace Realm;

/// <summary>A carriage on its way, which brings goods from one city to another.</summary>
internal sealed class Carriage
{
    public required AssistCarriageObjectData Record;

    /// <summary>The delivery that the carriage was sent for.</summary>
    public required Errand Errand;

    /// <summary>The player who sent the carriage; null for a computer-played neighbour's.</summary>
    public Player? Owner;

    /// <summary>The part of the goods that is lost as tax, in per cent.</summary>
    public decimal TaxRate;

    /// <summary>When the carriage set out on its present way, which is to the receiver or home.</summary>
    public DateTimeOffset Began;

    /// <summary>Rings when the carriage arrives.</summary>
    public RealmTimer? Timer;
}
