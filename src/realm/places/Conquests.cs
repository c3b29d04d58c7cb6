namespace Realm;

/// <summary>All cracks and passes, and the sanctuary.</summary>
[Kept]
internal sealed class Conquests
{
    public readonly List<Conquest> All = [];
}
