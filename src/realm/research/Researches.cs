namespace Realm;

/// <summary>What a player's academy has found out: the level of each research by its template id.</summary>
[Kept]
public sealed class Researches
{
    public readonly Dictionary<int, int> Levels = [];
}
