namespace Realm;

/// <summary>
/// The accounts that have founded a city, with the digests of their tokens; empty for one that its player has given up. The first world keeps
/// them.
/// </summary>
[Kept]
internal sealed class Owners
{
    public readonly Dictionary<long, byte[]> Tokens = [];
}
