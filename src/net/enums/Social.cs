namespace NetworkMessage;

/// <summary>The events that are announced to players.</summary>
public enum ENotificationType
{
    AllianceCreate,
    AllianceDestroy,
    AllianceJoin,
    AllianceBuildingStart,
    OccupiedBuildingFirstOccupied,
    OccupiedBuildingChangeOwnership,
    AllianceBuildingBreak,
    KingdomTitleSuccess,
}

/// <summary>The tabs of the mailbox.</summary>
public enum EMailCategory
{
    Personal,
    Report,
    Alliance,
    System,
    Reward,
    Favorites,
    Max,
}

/// <summary>The kinds of notice that the game itself writes into the chat. `Normal` is no notice, but what somebody has written.</summary>
public enum EChatSystemMessageType : byte
{
    Normal,
    AllianceJoin = 10,
    AllianceLeave,
    AllianceKicked,
    ServerOperation = 20,
}

/// <summary>The values by which the kingdom's rankings compare players or alliances.</summary>
public enum ERankingBasicType
{
    AllianceGodPower,
    AllianceKills,
    AllianceFlags,
    IndividualGodPower,
    IndividualKills,
    IndividualTempleLevel,
    ResourceGathering,
    Count,
}

/// <summary>Whether a rank is better or worse than an earlier one, such as the day's first.</summary>
public enum ERankingUpDownType
{
    None,
    Up,
    Down,
}

/// <summary>The titles of a kingdom, from the king down.</summary>
public enum EKingdomTitleTier
{
    None,
    K0,
    K1,
    K2,
    K3,
    K4,
    K5,
    K6,
    K7,
    K8,
    K9,
}
