namespace NetworkMessage;

[Message(Reply = typeof(SC_KINGDOMTITLE_HISTORY_DATA))]
public partial class CS_KINGDOMTITLE_HISTORY_DATA;

[Message]
public partial class SC_KINGDOMTITLE_HISTORY_DATA
{
    public KingdomTitleHistory currentKingdomTitle;
    public List<KingdomTitleHistory> histories;
}

[Message(Reply = typeof(SC_KINGDOMTITLE_TIER_DATA))]
public partial class CS_KINGDOMTITLE_TIER_DATA;

[Message]
public partial class SC_KINGDOMTITLE_TIER_DATA { public List<KingdomTitleTierData> kingdomTitleTierData; }

[Message(Reply = typeof(SC_KINGDOMTITLE_TIER_DELETE))]
public partial class CS_KINGDOMTITLE_TIER_DELETE
{
    public int templateId;
    public long characterDbId;
}

[Message]
public partial class SC_KINGDOMTITLE_TIER_DELETE { public EResultCS result; }

[Message(Reply = typeof(SC_KINGDOMTITLE_UPDATE_TIER))]
public partial class CS_KINGDOMTITLE_UPDATE_TIER
{
    public int templateId;
    public long characterDbId;
}

[Message]
public partial class SC_KINGDOMTITLE_UPDATE_TIER { public EResultCS result; }

[Message(Reply = typeof(SC_KINGDOM_LIST))]
public partial class CS_KINGDOM_LIST;

[Message]
public partial class SC_KINGDOM_LIST { public List<KingdomData> kingdomList; }

[Message(Reply = typeof(SC_SERVER_COLOR_REGISTER))]
public partial class CS_SERVER_COLOR_REGISTER { public int colorTId; }

[Message]
public partial class SC_SERVER_COLOR_REGISTER { public EResultCS result; }

[Message]
public partial class SC_KINGDOMTITLE_K1APPOINT_COUNT { public int count; }

[Message]
public partial class SC_SERVER_COLOR_ADD { public ServerColorData addServerColor; }

[Message]
public partial class SC_SERVER_COLOR_LIST { public List<ServerColorData> colorList; }

[Message]
public partial class SC_SVS_SEASON_INFO
{
    public SvSSeasonData season;
    public List<SvSSeasonEntryData> entries;
}
