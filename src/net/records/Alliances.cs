using System.Numerics;

namespace NetworkMessage;

/// An alliance building in the list of the alliance's land.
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

/// A player as others see them.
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
    /// One bit for each effect on the profile.
    public long effects;
    public List<CharacterStatisticData> statisticData;
}

/// An alliance's emblem.
[Record(Copy = CopyKind.Clone)]
public partial class AllianceSymbol
{
    public int mainIcon;
    public int mainColorTId;
    public int subIcon;
    public int subColorTId;
}

/// An alliance as everyone sees it.
[Record(Copy = CopyKind.Clone)]
public partial class AllianceData
{
    public int socialId;
    public long allianceId;
    /// The short name in front of members' names.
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

/// An alliance as its members see it.
[Record(Copy = CopyKind.Clone)]
public partial class AllianceDetailData
{
    public AllianceData baseData;
    public int territoryCount;
    public int presentLevel;
    public DateTime createTime;
}

/// A member.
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

/// Someone who would like to be a member.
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

/// How many troops a member can take in.
[Record(Copy = CopyKind.Clone)]
public partial class AllianceMemberStatValueData
{
    public long allianceId;
    public long characterId;
    public string name;
    public int supportTroopsAmount;
}

/// An alliance with all that belongs to it.
[Record]
public partial class AllianceFullData
{
    public AllianceDetailData allianceData;
    public List<AllianceMemberData> members;
    public List<AllianceCurrencyData> currencyData;
    public List<StatData> allianceStats;
}

/// Where a member lives.
[Record(Copy = CopyKind.Clone)]
public partial class AllianceCityData
{
    /// The leader's city.
    public bool leader;
    public long objectId;
    public Vector2 position;
}

/// A fort of the alliance.
[Record]
public partial class AllianceFortData
{
    public long objectId;
    public int templateId;
    public Vector2 position;
}

/// Something that the alliance has conquered.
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

/// What it has conquered in one world.
[Record]
public partial class OccupiedObjectGroupData
{
    public int serverId;
    public List<OccupiedObjectData> occupiedBuildings;
}

/// An alliance in the list of those that one can join.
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

/// Buildings of one kind.
[Record]
public partial class AllianceBuildingCountData
{
    public int buildingTId;
    public int count;
}
