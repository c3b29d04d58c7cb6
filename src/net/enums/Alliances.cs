namespace NetworkMessage;

/// What an alliance pays with.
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

/// How one gets into an alliance.
public enum EAllianceJoinType : byte
{
    Instant,
    Approval,
    Force,
}

/// A member's rank. The leader's is the highest.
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

/// Ranks as a set.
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

/// What members may do: the ranks that may, as EAllianceMemberRankBitFlag. Several rights have the same value.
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

/// What changed about an alliance.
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

/// What an alliance earned by.
public enum EAllianceCurrencyMakeReason
{
    None,
    Research,
    Production,
}

/// What an alliance paid for.
public enum EAllianceCurrencyUseReason
{
    None,
    Building,
    Research,
    StoreStock,
    SeasonReset,
    Count,
}

/// The trees of an alliance's research.
public enum EAllianceResearchCategory
{
    Development,
    Territory,
    War,
}

/// Whom an alliance's research helps.
public enum EAllianceResearchType
{
    AllianceMemberEffect,
    AllianceEffect,
    AllianceSkill,
    EnemyAllianceBuildingApplyEffect,
}

/// How far an alliance's research is.
public enum EAllianceResearchState
{
    OnFunding,
    Ready,
    Progress,
    Complete,
}

/// What an alliance's research does to enemies.
public enum EAllianceResearchApplyEffectType
{
    AllianceBuildingBurningUp = 1,
}

/// The kinds of gift to an alliance.
public enum EAllianceGiftType
{
    Normal,
    Rare,
    Count,
}

/// Why a member is thrown out.
public enum EAllianceKickReason
{
    AllianceKickReason1,
    AllianceKickReason2,
    AllianceKickReason3,
    AllianceKickReason4,
    AllianceKickReason5,
    AllianceKickReason6,
}

/// In what members are compared.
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

/// How far a rally is.
public enum ERallyStateType
{
    Ready,
    StandBy,
    Move,
    Battle,
}

/// The soldiers that a rally's leader asks for.
[Flags]
public enum ERallyUnitRecommendFlag
{
    Infantry = 1,
    Cavalry = 2,
    Archery = 4,
    Siege = 8,
}

/// Why a rally ended.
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

/// How a share in a rally was measured.
public enum ERallyRewardType
{
    Rank,
    Rate,
}

/// Whether a player or the game acts.
public enum ERoleType
{
    None,
    NPC,
    PC,
}
