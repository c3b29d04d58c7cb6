namespace NetworkMessage;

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

public enum EAllianceJoinType : byte
{
    Instant,
    Approval,
    Force,
}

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

public enum EAllianceCurrencyMakeReason
{
    None,
    Research,
    Production,
}

public enum EAllianceCurrencyUseReason
{
    None,
    Building,
    Research,
    StoreStock,
    SeasonReset,
    Count,
}

public enum EAllianceResearchCategory
{
    Development,
    Territory,
    War,
}

public enum EAllianceResearchType
{
    AllianceMemberEffect,
    AllianceEffect,
    AllianceSkill,
    EnemyAllianceBuildingApplyEffect,
}

public enum EAllianceResearchState
{
    OnFunding,
    Ready,
    Progress,
    Complete,
}

public enum EAllianceResearchApplyEffectType
{
    AllianceBuildingBurningUp = 1,
}

public enum EAllianceGiftType
{
    Normal,
    Rare,
    Count,
}

public enum EAllianceKickReason
{
    AllianceKickReason1,
    AllianceKickReason2,
    AllianceKickReason3,
    AllianceKickReason4,
    AllianceKickReason5,
    AllianceKickReason6,
}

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

public enum ERallyStateType
{
    Ready,
    StandBy,
    Move,
    Battle,
}

[Flags]
public enum ERallyUnitRecommendFlag
{
    Infantry = 1,
    Cavalry = 2,
    Archery = 4,
    Siege = 8,
}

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

public enum ERallyRewardType
{
    Rank,
    Rate,
}

public enum ERoleType
{
    None,
    NPC,
    PC,
}
