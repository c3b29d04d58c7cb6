using NetworkMessage;

namespace Realm;

/// <summary>A player's standing in the pub.</summary>
[Kept]
public sealed class Pub
{
    /// <summary>They count free opens only, so that a paid one does not delay the next.</summary>
    public readonly Dictionary<EChestType, PubChestInfo> FreeOpens = [];

    /// <summary>What each track of stamps has promised.</summary>
    public readonly Dictionary<EPointType, StuffData> NextRewards = [];
    public bool HasTutorialChest;

    /// <summary>A commander has come out of a chest that the player chose to open.</summary>
    public bool HasDrawnCommander;
}
