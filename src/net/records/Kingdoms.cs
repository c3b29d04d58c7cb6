namespace NetworkMessage;

/// Who ruled in one round.
[Record(Copy = CopyKind.Clone)]
public partial class KingdomTitleHistory
{
    public int kingdomRound;
    public string allianceInitial;
    public string characterName;
    public byte characterImage;
    public DateTime roundEndTime;
}

/// Who holds a title.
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

/// A kingdom in which a character can begin.
[Record]
public partial class KingdomData
{
    public int serverId;
    public bool isActive;
    public EServerSaturationState saturationState;
}

/// A character of the account.
[Record]
public partial class AccountCharacterData
{
    public int serverId;
    public long characterId;
    public string characterName;
    public byte characterImage;
}

/// A server in short.
[Record]
public partial class SocialServerSummaryInfo
{
    public int serverId;
    public DateTime openTime;
    public EServerSaturationState saturationState;
}

/// A kingdom in short.
[Record]
public partial class KingdomSummaryInfo
{
    public int serverId;
    public DateTime openTime;
    public EServerSaturationState saturationState;
}

/// A battle world in short.
[Record]
public partial class SVSSummaryInfo
{
    public int serverId;
    public DateTime openTime;
}

/// Who rules a kingdom.
[Record(Tagged = true)]
public partial class KingSummaryData
{
    public string kingCharacterName;
    public string kingAllianceInitial;
    public ELanguageType languageType;
}

/// Someone on the way to one of the player's objects.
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

/// The colour under which a kingdom fights.
[Record]
public partial class ServerColorData
{
    public int serverId;
    public int colorTId;
}
