namespace Realm;

/// <summary>The forts and flags that are being built, by object id.</summary>
[Kept]
internal sealed class Sites
{
    public readonly Dictionary<long, Site> All = [];
}
