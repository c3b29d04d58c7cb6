using DataCenter;

namespace Realm;

/// <summary>What is so between a neighbour and who writes to him, and the names that his answers need.</summary>
internal sealed class Situation
{
    public readonly HashSet<ENeighbourFact> Facts = [];

    /// <summary>Each in the game's two languages.</summary>
    public readonly Dictionary<string, (string English, string Korean)> Names = [];

    /// <summary>What the neighbour himself, or the room, had said last.</summary>
    public string SaidBefore = "";

    public void Add(ENeighbourFact fact) => Facts.Add(fact);

    /// <summary>The first to be named stays.</summary>
    public void Name(string role, string? name)
    {
        if (!string.IsNullOrEmpty(name))
            Names.TryAdd(role, (name, name));
    }
}
