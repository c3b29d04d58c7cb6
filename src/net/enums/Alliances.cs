namespace NetworkMessage;

/// <summary>What an alliance pays with.</summary>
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

/// <summary>How one gets into an alliance.</summary>
public enum EAllianceJoinType : byte
{
    Instant,
    Approval,
    Force,
}

/// <summary>A member's rank. The leader's is the highest.</summary>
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

/// <summary>Ranks as a set.</summary>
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

/// <summary>What members may do: the ranks that may, as EAllianceMemberRankBitFlag. Several rights have the same value.</summary>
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

/// <summary>What changed about an alliance.</summary>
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

/// <summary>What an alliance earned by.</summary>
public enum EAllianceCurrencyMakeReason
{
    None,
    Research,
    Production,
}

/// <summary>What an alliance paid for.</summary>
public enum EAllianceCurrencyUseReason
{
    None,
    Building,
    Research,
    StoreStock,
    SeasonReset,
    Count,
}

/// <summary>The trees of an alliance's research.</summary>
public enum EAllianceResearchCategory
{
    Development,
    Territory,
    War,
}

/// <summary>Whom an alliance's research helps.</summary>
public enum EAllianceResearchType
{
    AllianceMemberEffect,
    AllianceEffect,
    AllianceSkill,
    EnemyAllianceBuildingApplyEffect,
}

/// <summary>How far an alliance's research is.</summary>
public enum EAllianceResearchState
{
    OnFunding,
    Ready,
    Progress,
    Complete,
}

/// <summary>What an alliance's research does to enemies.</summary>
public enum EAllianceResearchApplyEffectType
{
    AllianceBuildingBurningUp = 1,
}

/// <summary>The kinds of gift to an alliance.</summary>
public enum EAllianceGiftType
{
    Normal,
    Rare,
    Count,
}

/// <summary>Why a member is thrown out.</summary>
public enum EAllianceKickReason
{
    AllianceKickReason1,
    AllianceKickReason2,
    AllianceKickReason3,
    AllianceKickReason4,
    AllianceKickReason5,
    AllianceKickReason6,
}

/// <summary>In what members are compared.</summary>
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

/// <summary>How far a rally is.</summary>
public enum ERallyStateType
{
    Ready,
    StandBy,
    Move,
    Battle,
}

/// <summary>The soldiers that a rally's leader asks for.</summary>
[Flags]
public enum ERallyUnitRecommendFlag
{
    Infantry = 1,
    Cavalry = 2,
    Archery = 4,
    Siege = 8,
}

/// <summary>Why a rally ended.</summary>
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

/// <summary>How a share in a rally was measured.</summary>
public enum ERallyRewardType
{
    Rank,
    Rate,
}

/// <summary>Whether a player or the game acts.</summary>
public enum ERoleType
{
    None,
    NPC,
    PC,
}
