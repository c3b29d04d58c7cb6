namespace Realm;

/// <summary>All alliances of neighbours.</summary>
[Kept]
internal sealed class LandHolders
{
    public readonly List<LandHolder> All = [];
}
