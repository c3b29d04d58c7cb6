using DataCenter;

namespace Realm;

/// <summary>What is so between a neighbour and who writes to him, and the names that his answers need.</summary>
internal sealed class Situation
{
    /// <summary>Each with the moment at which it happened, if it has one.</summary>
    public readonly Dictionary<ENeighbourFact, DateTimeOffset> Facts = [];

    /// <summary>Of these the two have spoken already.</summary>
    public readonly HashSet<ENeighbourFact> Told = [];

    /// <summary>Each in the game's two languages.</summary>
    public readonly Dictionary<string, (string English, string Korean)> Names = [];

    /// <summary>How often the writer has had each answer, from whomever.</summary>
    public Dictionary<string, int> Had { get; init; } = [];

    /// <summary>What the neighbour himself, or the room, had said last.</summary>
    public string SaidBefore = "";

    /// <summary>What the writer himself had written to him last.</summary>
    public string WrittenBefore = "";

    public void Add(ENeighbourFact fact, DateTimeOffset when = default) => Facts[fact] = when;

    /// <summary>The first to be named stays.</summary>
    public void Name(string role, string? name)
    {
        if (!string.IsNullOrEmpty(name))
            Names.TryAdd(role, (name, name));
    }
}
