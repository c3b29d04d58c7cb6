namespace Verdanth;

/// <summary>A payment. Whoever has the proof can claim the goods, so it is shown to nobody but the server.</summary>
public sealed record StoreReceipt(string ProductId, string Proof)
{
    public override string ToString() => ProductId;
}
