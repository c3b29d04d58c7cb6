namespace Verdanth;

/// <summary>
/// A payment for the city of this character; 0 if an older version has not saved the character. Whoever has the proof can claim the goods,
/// so it is only shown to the server.
/// </summary>
public sealed record StoreReceipt(string ProductId, string Proof, long CharacterId = 0)
{
    public override string ToString() => ProductId;
}
