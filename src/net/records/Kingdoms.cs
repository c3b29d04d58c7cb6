namespace NetworkMessage;

/// <summary>Who ruled in one round.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class KingdomTitleHistory
{
    public int kingdomRound;
    public string allianceInitial;
    public string characterName;
    public byte characterImage;
    public DateTime roundEndTime;
}

/// <summary>Who holds a title.</summary>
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

/// <summary>A kingdom in which a character can begin.</summary>
[Record]
public partial class KingdomData
{
    public int serverId;
    public bool isActive;
    public EServerSaturationState saturationState;
}

/// <summary>A character of the account.</summary>
[Record]
public partial class AccountCharacterData
{
    public int serverId;
    public long characterId;
    public string characterName;
    public byte characterImage;
}

/// <summary>A server in short.</summary>
[Record]
public partial class SocialServerSummaryInfo
{
    public int serverId;
    public DateTime openTime;
    public EServerSaturationState saturationState;
}

/// <summary>A kingdom in short.</summary>
[Record]
public partial class KingdomSummaryInfo
{
    public int serverId;
    public DateTime openTime;
    public EServerSaturationState saturationState;
}

/// <summary>A battle world in short.</summary>
[Record]
public partial class SVSSummaryInfo
{
    public int serverId;
    public DateTime openTime;
}

/// <summary>Who rules a kingdom.</summary>
[Record(Tagged = true)]
public partial class KingSummaryData
{
    public string kingCharacterName;
    public string kingAllianceInitial;
    public ELanguageType languageType;
}

/// <summary>Someone on the way to one of the player's objects.</summary>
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

/// <summary>The colour under which a kingdom fights.</summary>
[Record]
public partial class ServerColorData
{
    public int serverId;
    public int colorTId;
}
