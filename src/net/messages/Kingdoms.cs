namespace NetworkMessage;

/// <summary>Asks for the kings of former rounds.</summary>
[Message(Reply = typeof(SC_KINGDOMTITLE_HISTORY_DATA))]
public partial class CS_KINGDOMTITLE_HISTORY_DATA;

[Message]
public partial class SC_KINGDOMTITLE_HISTORY_DATA
{
    public KingdomTitleHistory currentKingdomTitle;
    public List<KingdomTitleHistory> histories;
}

/// <summary>Asks who holds the kingdom's titles.</summary>
[Message(Reply = typeof(SC_KINGDOMTITLE_TIER_DATA))]
public partial class CS_KINGDOMTITLE_TIER_DATA;

[Message]
public partial class SC_KINGDOMTITLE_TIER_DATA { public List<KingdomTitleTierData> kingdomTitleTierData; }

/// <summary>The king takes a title back.</summary>
[Message(Reply = typeof(SC_KINGDOMTITLE_TIER_DELETE))]
public partial class CS_KINGDOMTITLE_TIER_DELETE
{
    public int templateId;
    public long characterDbId;
}

[Message]
public partial class SC_KINGDOMTITLE_TIER_DELETE { public EResultCS result; }

/// <summary>The king grants a title.</summary>
[Message(Reply = typeof(SC_KINGDOMTITLE_UPDATE_TIER))]
public partial class CS_KINGDOMTITLE_UPDATE_TIER
{
    public int templateId;
    public long characterDbId;
}

[Message]
public partial class SC_KINGDOMTITLE_UPDATE_TIER { public EResultCS result; }

/// <summary>Asks for the kingdoms in which a new character can begin.</summary>
[Message(Reply = typeof(SC_KINGDOM_LIST))]
public partial class CS_KINGDOM_LIST;

[Message]
public partial class SC_KINGDOM_LIST { public List<KingdomData> kingdomList; }

/// <summary>The king chooses the colour under which the kingdom fights others.</summary>
[Message(Reply = typeof(SC_SERVER_COLOR_REGISTER))]
public partial class CS_SERVER_COLOR_REGISTER { public int colorTId; }

[Message]
public partial class SC_SERVER_COLOR_REGISTER { public EResultCS result; }

/// <summary>How many titles of the tier K1 have been granted.</summary>
[Message]
public partial class SC_KINGDOMTITLE_K1APPOINT_COUNT { public int count; }

/// <summary>A kingdom has chosen its colour.</summary>
[Message]
public partial class SC_SERVER_COLOR_ADD { public ServerColorData addServerColor; }

/// <summary>The colours of all kingdoms.</summary>
[Message]
public partial class SC_SERVER_COLOR_LIST { public List<ServerColorData> colorList; }

/// <summary>The season in which kingdoms fight each other, and who takes part.</summary>
[Message]
public partial class SC_SVS_SEASON_INFO
{
    public SvSSeasonData season;
    public List<SvSSeasonEntryData> entries;
}
