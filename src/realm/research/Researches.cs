namespace Realm;

/// <summary>The highest level that a player has researched, by the research's template id.</summary>
[Kept]
public sealed class Researches
{
    public readonly Dictionary<int, int> Levels = [];
}
