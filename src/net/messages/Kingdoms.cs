namespace NetworkMessage;

/// Asks for the kings of former rounds.
[Message(Reply = typeof(SC_KINGDOMTITLE_HISTORY_DATA))]
public partial class CS_KINGDOMTITLE_HISTORY_DATA;

[Message]
public partial class SC_KINGDOMTITLE_HISTORY_DATA
{
    public KingdomTitleHistory currentKingdomTitle;
    public List<KingdomTitleHistory> histories;
}

/// Asks who holds the kingdom's titles.
[Message(Reply = typeof(SC_KINGDOMTITLE_TIER_DATA))]
public partial class CS_KINGDOMTITLE_TIER_DATA;

[Message]
public partial class SC_KINGDOMTITLE_TIER_DATA { public List<KingdomTitleTierData> kingdomTitleTierData; }

/// The king takes a title back.
[Message(Reply = typeof(SC_KINGDOMTITLE_TIER_DELETE))]
public partial class CS_KINGDOMTITLE_TIER_DELETE
{
    public int templateId;
    public long characterDbId;
}

[Message]
public partial class SC_KINGDOMTITLE_TIER_DELETE { public EResultCS result; }

/// The king grants a title.
[Message(Reply = typeof(SC_KINGDOMTITLE_UPDATE_TIER))]
public partial class CS_KINGDOMTITLE_UPDATE_TIER
{
    public int templateId;
    public long characterDbId;
}

[Message]
public partial class SC_KINGDOMTITLE_UPDATE_TIER { public EResultCS result; }

/// Asks for the kingdoms in which a new character can begin.
[Message(Reply = typeof(SC_KINGDOM_LIST))]
public partial class CS_KINGDOM_LIST;

[Message]
public partial class SC_KINGDOM_LIST { public List<KingdomData> kingdomList; }

/// The king chooses the colour under which the kingdom fights others.
[Message(Reply = typeof(SC_SERVER_COLOR_REGISTER))]
public partial class CS_SERVER_COLOR_REGISTER { public int colorTId; }

[Message]
public partial class SC_SERVER_COLOR_REGISTER { public EResultCS result; }

/// How many titles of the tier K1 have been granted.
[Message]
public partial class SC_KINGDOMTITLE_K1APPOINT_COUNT { public int count; }

/// A kingdom has chosen its colour.
[Message]
public partial class SC_SERVER_COLOR_ADD { public ServerColorData addServerColor; }

/// The colours of all kingdoms.
[Message]
public partial class SC_SERVER_COLOR_LIST { public List<ServerColorData> colorList; }

/// The season in which kingdoms fight each other, and who takes part.
[Message]
public partial class SC_SVS_SEASON_INFO
{
    public SvSSeasonData season;
    public List<SvSSeasonEntryData> entries;
}
