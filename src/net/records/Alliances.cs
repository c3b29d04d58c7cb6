using System.Numerics;

namespace NetworkMessage;

/// <summary>An alliance building in the list of the alliance's land.</summary>
[Record]
public partial class AllianceObjectData
{
    public long objectId;
    public EFieldObjectType type;
    public Vector2 position;
    public int templateId;
    public double hp;
    public double maxHp;
    public ETerritoryState state;
    public EConstructState constructState;
    public ConstructData constructData;
    public EAllianceBuildingState buildingState;
    public DateTime buildingStateUpdateTime;
    public DateTime extinguishDate;
    public double burningSpeedRatio;
}

/// <summary>A player as others see them.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class ProfileData
{
    public int socialId;
    public long characterId;
    public string characterName;
    public byte characterImage;
    public ECivilizationType civilType;
    public long currenctGodPower;
    public long maxGodPower;
    public long allianceId;
    public string allianceInitial;
    public string allianceName;
    public int kingdomTitleTemplateId;
    /// <summary>One bit for each effect on the profile.</summary>
    public long effects;
    public List<CharacterStatisticData> statisticData;
}

/// <summary>An alliance's emblem.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class AllianceSymbol
{
    public int mainIcon;
    public int mainColorTId;
    public int subIcon;
    public int subColorTId;
}

/// <summary>An alliance as everyone sees it.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class AllianceData
{
    public int socialId;
    public long allianceId;
    /// <summary>The short name in front of members' names.</summary>
    public string allianceInitial;
    public string allianceName;
    public long leaderId;
    public string leaderName;
    public AllianceSymbol symbol;
    public EAllianceJoinType joinType;
    public long godPower;
    public short memberCount;
    public short maxMemberCount;
    public ELanguageType language;
    public string notice;
}

/// <summary>An alliance as its members see it.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class AllianceDetailData
{
    public AllianceData baseData;
    public int territoryCount;
    public int presentLevel;
    public DateTime createTime;
}

/// <summary>A member.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class AllianceMemberData
{
    public long characterId;
    public long allianceId;
    public EAllianceMemberRank rank;
    public string name;
    public byte characterImage;
    public ECivilizationType civilType;
    public long godPower;
    public long killCount;
}

/// <summary>Someone who would like to be a member.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class AllianceApplicantData
{
    public long allianceId;
    public long applicantId;
    public string name;
    public byte characterImage;
    public ECivilizationType civilType;
    public long godPower;
    public long killCount;
    public DateTime createDate;
}

/// <summary>How many troops a member can take in.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class AllianceMemberStatValueData
{
    public long allianceId;
    public long characterId;
    public string name;
    public int supportTroopsAmount;
}

/// <summary>An alliance with all that belongs to it.</summary>
[Record]
public partial class AllianceFullData
{
    public AllianceDetailData allianceData;
    public List<AllianceMemberData> members;
    public List<AllianceCurrencyData> currencyData;
    public List<StatData> allianceStats;
}

/// <summary>Where a member lives.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class AllianceCityData
{
    /// <summary>The leader's city.</summary>
    public bool leader;
    public long objectId;
    public Vector2 position;
}

/// <summary>A fort of the alliance.</summary>
[Record]
public partial class AllianceFortData
{
    public long objectId;
    public int templateId;
    public Vector2 position;
}

/// <summary>Something that the alliance has conquered.</summary>
[Record]
public partial class OccupiedObjectData
{
    public long objectId;
    public EFieldObjectType type;
    public Vector2 position;
    public int templateId;
    public ETerritoryState state;
    public DateTime occupiedTime;
}

/// <summary>What it has conquered in one world.</summary>
[Record]
public partial class OccupiedObjectGroupData
{
    public int serverId;
    public List<OccupiedObjectData> occupiedBuildings;
}

/// <summary>An alliance in the list of those that one can join.</summary>
[Record]
public partial class AllianceListingViewData
{
    public long allianceId;
    public string allianceInitial;
    public string allianceName;
    public AllianceSymbol symbol;
    public EAllianceJoinType joinType;
    public long godPower;
    public short memberCount;
    public short maxMemberCount;
    public ELanguageType language;
}

/// <summary>Buildings of one kind.</summary>
[Record]
public partial class AllianceBuildingCountData
{
    public int buildingTId;
    public int count;
}
