namespace Realm;

/// <summary>
/// The digests of the tokens of all accounts that have founded a city. An account that its player has given up has an empty one. Only the
/// first world has this list.
/// </summary>
[Kept]
internal sealed class Owners
{
    public readonly Dictionary<long, byte[]> Tokens = [];
}
