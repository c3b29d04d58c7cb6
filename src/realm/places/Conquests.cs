namespace Realm;

/// <summary>The states of all cracks, all passes and the sanctuary.</summary>
[Kept]
internal sealed class Conquests
{
    public readonly List<Conquest> All = [];
}
