namespace NetworkMessage;

[Record(Copy = CopyKind.Clone)]
public partial class KingdomTitleHistory
{
    public int kingdomRound;
    public string allianceInitial;
    public string characterName;
    public byte characterImage;
    public DateTime roundEndTime;
}

[Record(Copy = CopyKind.Clone)]
public partial class KingdomTitleTierData
{
    public int templateId;
    public long characterDbId;
    public string allianceInitial;
    public string characterName;
    public byte characterImage;
    public DateTime updateTime;
}

[Record]
public partial class KingdomData
{
    public int serverId;
    public bool isActive;
    public EServerSaturationState saturationState;
}

[Record]
public partial class AccountCharacterData
{
    public int serverId;
    public long characterId;
    public string characterName;
    public byte characterImage;
}

[Record]
public partial class SocialServerSummaryInfo
{
    public int serverId;
    public DateTime openTime;
    public EServerSaturationState saturationState;
}

[Record]
public partial class KingdomSummaryInfo
{
    public int serverId;
    public DateTime openTime;
    public EServerSaturationState saturationState;
}

[Record]
public partial class SVSSummaryInfo
{
    public int serverId;
    public DateTime openTime;
}

[Record(Tagged = true)]
public partial class KingSummaryData
{
    public string kingCharacterName;
    public string kingAllianceInitial;
    public ELanguageType languageType;
}

[Record]
public partial class EarlyWarningData
{
    public int serverId;
    public long objectId;
    public EFieldObjectType fieldObjectType;
    public int templateId;
    public EEarlyWarningType type;
    public EFieldObjectType targetFieldObjectType;
    public long targetObjectId;
    public string targetName;
    public string targetAllianceInitial;
}

[Record]
public partial class ServerColorData
{
    public int serverId;
    public int colorTId;
}
