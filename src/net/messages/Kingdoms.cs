namespace NetworkMessage;

/// <summary>Asks for the present king and the earlier ones.</summary>
[Message(Reply = typeof(SC_KINGDOMTITLE_HISTORY_DATA))]
public partial class CS_KINGDOMTITLE_HISTORY_DATA;

[Message]
public partial class SC_KINGDOMTITLE_HISTORY_DATA
{
    public KingdomTitleHistory currentKingdomTitle;
    public List<KingdomTitleHistory> histories;
}

/// <summary>Asks which players hold the kingdom's titles, the king's included.</summary>
[Message(Reply = typeof(SC_KINGDOMTITLE_TIER_DATA))]
public partial class CS_KINGDOMTITLE_TIER_DATA;

[Message]
public partial class SC_KINGDOMTITLE_TIER_DATA { public List<KingdomTitleTierData> kingdomTitleTierData; }

/// <summary>Takes a title back from a player. The king can do this, and for lower titles also the holders of a K1 title.</summary>
[Message(Reply = typeof(SC_KINGDOMTITLE_TIER_DELETE))]
public partial class CS_KINGDOMTITLE_TIER_DELETE
{
    public int templateId;
    public long characterDbId;
}

[Message]
public partial class SC_KINGDOMTITLE_TIER_DELETE { public EResultCS result; }

/// <summary>Grants a title to a player. The king can do this, and for lower titles also the holders of a K1 title.</summary>
[Message(Reply = typeof(SC_KINGDOMTITLE_UPDATE_TIER))]
public partial class CS_KINGDOMTITLE_UPDATE_TIER
{
    public int templateId;
    public long characterDbId;
}

[Message]
public partial class SC_KINGDOMTITLE_UPDATE_TIER { public EResultCS result; }

/// <summary>Asks for all kingdoms, so that the player can choose one for a new character. Some may be closed or full.</summary>
[Message(Reply = typeof(SC_KINGDOM_LIST))]
public partial class CS_KINGDOM_LIST;

[Message]
public partial class SC_KINGDOM_LIST { public List<KingdomData> kingdomList; }

/// <summary>Chooses the kingdom's colour for the war against other kingdoms. Only the king can do this.</summary>
[Message(Reply = typeof(SC_SERVER_COLOR_REGISTER))]
public partial class CS_SERVER_COLOR_REGISTER { public int colorTId; }

[Message]
public partial class SC_SERVER_COLOR_REGISTER { public EResultCS result; }

/// <summary>How often the present king has granted a title of the tier K1. The price of the next grant depends on it.</summary>
[Message]
public partial class SC_KINGDOMTITLE_K1APPOINT_COUNT { public int count; }

/// <summary>A kingdom has chosen its colour.</summary>
[Message]
public partial class SC_SERVER_COLOR_ADD { public ServerColorData addServerColor; }

/// <summary>The colours of the kingdoms that have chosen one.</summary>
[Message]
public partial class SC_SERVER_COLOR_LIST { public List<ServerColorData> colorList; }

/// <summary>The season of the war between kingdoms, and the kingdoms that take part.</summary>
[Message]
public partial class SC_SVS_SEASON_INFO
{
    public SvSSeasonData season;
    public List<SvSSeasonEntryData> entries;
}
