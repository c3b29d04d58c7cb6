namespace Realm;

/// <summary>The store's proofs that have brought their goods, to whichever character.</summary>
[Kept]
public sealed class TakenProofs
{
    public readonly List<string> Fingerprints = [];
}
