namespace NetworkMessage;

/// <summary>The currencies of an alliance.</summary>
public enum EAllianceCurrencyType
{
    AllianceCredit,
    AllianceFood,
    AllianceWood,
    AllianceStone,
    AllianceGold,
    AllianceRedStone,
    Count,
}

/// <summary>How players can join an alliance: at once, or after their application is approved.</summary>
public enum EAllianceJoinType : byte
{
    Instant,
    Approval,
    Force,
}

/// <summary>A member's rank in the alliance. The leader's is the highest.</summary>
public enum EAllianceMemberRank : byte
{
    None,
    Rank1,
    Rank2,
    Rank3,
    Rank4,
    Rank5,
    Rank6,
    Leader = 6,
}

/// <summary>A set of ranks in an alliance, with one bit for each.</summary>
[Flags]
public enum EAllianceMemberRankBitFlag : byte
{
    Rank1 = 1,
    Rank2 = 2,
    Rank3 = 4,
    Rank4 = 8,
    Rank5 = 16,
    Rank6 = 32,
    Leader = 32,
}

/// <summary>
/// The rights of an alliance's members. A right's value is the set of ranks that have it, as `EAllianceMemberRankBitFlag`, so several
/// rights have the same value.
/// </summary>
public enum EAllianceAuthority : byte
{
    AllianceQuit = 31,
    AllianceBuildingConstruct = 56,
    AllianceBuildingDestory = 32,
    AllianceExtinguish = 56,
    AllianceAppointment = 56,
    AllianceAppointmentOfficer = 32,
    AllianceAppointmentChangeLeader = 32,
    AllianceApproval = 56,
    AllianceProfileEdit = 32,
    AllianceResearch = 56,
    AllianceStationLeaderChange = 56,
    AllianceMemberKick = 56,
    AllianceDisband = 32,
    AllianceShowOnline = 48,
    AllianceLocation = 56,
    AllianceInviteMail = 56,
    AllianceMailSend = 62,
    AllianceStoreAddGoods = 56,
    AllianceRecommendResearchFunding = 56,
}

/// <summary>The kinds of change that `AllianceUpdateData` can tell of.</summary>
[Flags]
public enum EAllianceUpdateType : long
{
    None = 0,
    Notice = 1,
    Initial = 2,
    Name = 4,
    MemberCount = 8,
    GodPower = 16,
    LeaderName = 32,
    Symbol = 64,
    JoinType = 128,
    TerritoryCount = 256,
    PresentLevel = 512,
    CurrencyUpdate = 1024,
    Admin = 2048,
    Language = 4096,
}

/// <summary>How an alliance has earned a currency.</summary>
public enum EAllianceCurrencyMakeReason
{
    None,
    Research,
    Production,
}

/// <summary>What an alliance has spent a currency on.</summary>
public enum EAllianceCurrencyUseReason
{
    None,
    Building,
    Research,
    StoreStock,
    SeasonReset,
    Count,
}

/// <summary>The groups into which an alliance's researches are divided.</summary>
public enum EAllianceResearchCategory
{
    Development,
    Territory,
    War,
}

/// <summary>Who or what gets the effect of an alliance's research.</summary>
public enum EAllianceResearchType
{
    AllianceMemberEffect,
    AllianceEffect,
    AllianceSkill,
    EnemyAllianceBuildingApplyEffect,
}

/// <summary>The state of an alliance's research: it collects donations, can be started, is running or is finished.</summary>
public enum EAllianceResearchState
{
    OnFunding,
    Ready,
    Progress,
    Complete,
}

/// <summary>The effects that an alliance's research can have on enemies.</summary>
public enum EAllianceResearchApplyEffectType
{
    AllianceBuildingBurningUp = 1,
}

/// <summary>The kinds of alliance gift.</summary>
public enum EAllianceGiftType
{
    Normal,
    Rare,
    Count,
}

/// <summary>The reasons that can be given for removing a member from the alliance.</summary>
public enum EAllianceKickReason
{
    AllianceKickReason1,
    AllianceKickReason2,
    AllianceKickReason3,
    AllianceKickReason4,
    AllianceKickReason5,
    AllianceKickReason6,
}

/// <summary>The values by which an alliance's rankings compare its members.</summary>
public enum EAllianceMemberRankingType
{
    IndividualGodPower,
    IndividualKills,
    ResearchPoint,
    ConstructionTime,
    SupportCount,
    AssistResource,
    Count,
}

/// <summary>The state of a rally: members can join, it waits to march, it marches or it fights.</summary>
public enum ERallyStateType
{
    Ready,
    StandBy,
    Move,
    Battle,
}

/// <summary>The kinds of soldier that a rally's leader recommends to bring.</summary>
[Flags]
public enum ERallyUnitRecommendFlag
{
    Infantry = 1,
    Cavalry = 2,
    Archery = 4,
    Siege = 8,
}

/// <summary>The reasons for which a rally can end.</summary>
public enum ERallyDisperseReason
{
    BattleEnd,
    UserDisperse,
    NoneTarget,
    NoneParticipation,
    NoneAlliance,
    TargetNotSuitableStateRallyTarget,
    FailedFindPath,
    ChangeOwnership,
    TargetTeleport,
    BecomeSameAlliance,
    UsedPeaceShield,
    AllMemberUnjoined,
    DisConnectTerritory,
}

/// <summary>
/// How the members are described who get a reward for a rally: by the last rank, or by a percentage, such as the best 10%.
/// </summary>
public enum ERallyRewardType
{
    Rank,
    Rate,
}

/// <summary>Whether a troop belongs to a player (PC) or to the game (NPC).</summary>
public enum ERoleType
{
    None,
    NPC,
    PC,
}
