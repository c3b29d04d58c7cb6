namespace Realm;

/// <summary>The forts and flags that are being built, by object id, and who has set buildings on fire.</summary>
[Kept]
internal sealed class Sites
{
    public readonly Dictionary<long, Site> All = [];

    /// <summary>The id of the alliance that set a building on fire, by the building's object id.</summary>
    public readonly Dictionary<long, long> Arsonists = [];
}
