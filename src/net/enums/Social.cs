namespace NetworkMessage;

/// Events that everyone hears of.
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

/// The tabs of the mailbox.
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

/// What the game says in the chat.
public enum EChatSystemMessageType : byte
{
    Normal,
    AllianceJoin = 10,
    AllianceLeave,
    AllianceKicked,
    ServerOperation = 20,
}

/// In what players and alliances are compared.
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

/// Whether a place went up or down.
public enum ERankingUpDownType
{
    None,
    Up,
    Down,
}

/// The titles of a kingdom, from the king down.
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
