namespace Realm;

/// <summary>The store's proofs of payment that have been used, by any character.</summary>
[Kept]
public sealed class TakenProofs
{
    public readonly List<string> Fingerprints = [];
}
