namespace Realm;

/// <summary>The forts and flags that are being built, by object id, and who has set others on fire.</summary>
[Kept]
internal sealed class Sites
{
    public readonly Dictionary<long, Site> All = [];

    /// <summary>The alliances' ids by the buildings' object ids.</summary>
    public readonly Dictionary<long, long> Arsonists = [];
}
