namespace Realm;

/// <summary>What a damaged file has cost. It is kept until a player has read it.</summary>
[Kept]
internal sealed class Damage
{
    /// <summary>Where the damaged file lies now; empty when there is nothing to tell.</summary>
    public string File = "";

    /// <summary>The parts that are as a copy had them, and the ones that nothing could be read of.</summary>
    public readonly HashSet<string> Older = [],
        Lost = [];

    /// <summary>When the oldest copy that was used was made.</summary>
    public DateTime? Since;
}
