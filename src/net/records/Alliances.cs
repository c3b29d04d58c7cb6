using System.Numerics;

namespace NetworkMessage;

/// <summary>An alliance building, as the list of the alliance's territory shows it.</summary>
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

/// <summary>A player's profile, as other players see it.</summary>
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
    /// <summary>One bit for each effect on the player's city. The bit's number is `Idx` in the effect's table row.</summary>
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

/// <summary>An alliance's data that all players can see.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class AllianceData
{
    public int socialId;
    public long allianceId;
    /// <summary>The alliance's short name, which is shown before its members' names.</summary>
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

/// <summary>An alliance's data with more details. Players of other alliances can ask for it, too.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class AllianceDetailData
{
    public AllianceData baseData;
    public int territoryCount;
    public int presentLevel;
    public DateTime createTime;
}

/// <summary>A member of an alliance.</summary>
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

/// <summary>A player who has applied to join an alliance.</summary>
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

/// <summary>The number of soldiers that allies can station in a member's city.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class AllianceMemberStatValueData
{
    public long allianceId;
    public long characterId;
    public string name;
    public int supportTroopsAmount;
}

/// <summary>An alliance with its members, currencies and bonuses.</summary>
[Record]
public partial class AllianceFullData
{
    public AllianceDetailData allianceData;
    public List<AllianceMemberData> members;
    public List<AllianceCurrencyData> currencyData;
    public List<StatData> allianceStats;
}

/// <summary>The position of a member's city.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class AllianceCityData
{
    /// <summary>Whether the city is that of the alliance's leader.</summary>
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

/// <summary>A crack, pass or sanctuary that the alliance has conquered.</summary>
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

/// <summary>The cracks, passes and sanctuaries that the alliance has conquered in one world.</summary>
[Record]
public partial class OccupiedObjectGroupData
{
    public int serverId;
    public List<OccupiedObjectData> occupiedBuildings;
}

/// <summary>An alliance in the list from which the player chooses one to join.</summary>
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

/// <summary>How many buildings of one kind an alliance has in other worlds.</summary>
[Record]
public partial class AllianceBuildingCountData
{
    public int buildingTId;
    public int count;
}
