namespace NetworkMessage;

/// <summary>The king of one round. A round ends when another player becomes king.</summary>
[Record(Copy = CopyKind.Clone)]
public partial class KingdomTitleHistory
{
    public int kingdomRound;
    public string allianceInitial;
    public string characterName;
    public byte characterImage;
    public DateTime roundEndTime;
}

/// <summary>The player who holds one of the kingdom's titles.</summary>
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

/// <summary>A kingdom in the list for new characters. None can be created in a kingdom that is full or not active.</summary>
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

/// <summary>The most important data of a game server.</summary>
[Record]
public partial class SocialServerSummaryInfo
{
    public int serverId;
    public DateTime openTime;
    public EServerSaturationState saturationState;
}

/// <summary>The most important data of a kingdom.</summary>
[Record]
public partial class KingdomSummaryInfo
{
    public int serverId;
    public DateTime openTime;
    public EServerSaturationState saturationState;
}

/// <summary>The most important data of a world in which kingdoms fight each other.</summary>
[Record]
public partial class SVSSummaryInfo
{
    public int serverId;
    public DateTime openTime;
}

/// <summary>The king of a kingdom.</summary>
[Record(Tagged = true)]
public partial class KingSummaryData
{
    public string kingCharacterName;
    public string kingAllianceInitial;
    public ELanguageType languageType;
}

/// <summary>
/// A troop or scout that is on its way to one of the player's objects. The fields whose names begin with `target` describe the troop, while
/// `objectId` is the player's object.
/// </summary>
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

/// <summary>The colour that a kingdom has chosen for the war between kingdoms.</summary>
[Record]
public partial class ServerColorData
{
    public int serverId;
    public int colorTId;
}
