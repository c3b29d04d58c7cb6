namespace Verdanth;

/// <summary>
/// A payment, for the city that was played then; 0 where an older version has not kept it. Whoever has the proof can claim the goods, so it is
/// shown to nobody but the server.
/// </summary>
public sealed record StoreReceipt(string ProductId, string Proof, long CharacterId = 0)
{
    public override string ToString() => ProductId;
}
