namespace Realm;

/// <summary>What is saved about a player's visits to the pub.</summary>
[Kept]
public sealed class Pub
{
    /// <summary>
    /// When each chest was last opened for free, and how often. Paid ones aren't counted, so that they don't delay the next free one.
    /// </summary>
    public readonly Dictionary<EChestType, PubChestInfo> FreeOpens = [];

    /// <summary>The next reward for each kind of stamps that opened chests earn.</summary>
    public readonly Dictionary<EPointType, StuffData> NextRewards = [];
    public bool HasTutorialChest;

    /// <summary>Whether a chest that the player opened has contained a commander, not counting the tutorial's chest.</summary>
    public bool HasDrawnCommander;
}
