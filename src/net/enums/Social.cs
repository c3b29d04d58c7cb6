namespace NetworkMessage;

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

public enum EChatSystemMessageType : byte
{
    Normal,
    AllianceJoin = 10,
    AllianceLeave,
    AllianceKicked,
    ServerOperation = 20,
}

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

public enum ERankingUpDownType
{
    None,
    Up,
    Down,
}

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
