using System.Numerics;
using OBase.Type;

namespace NetworkMessage;

/// <summary>Accepts a player who has applied to join the alliance.</summary>
[Message(Reply = typeof(SC_ALLIANCE_APPLICANT_ACCEPT_REQUEST))]
public partial class CS_ALLIANCE_APPLICANT_ACCEPT_REQUEST { public long applicantId; }

[Message]
public partial class SC_ALLIANCE_APPLICANT_ACCEPT_REQUEST { public EResultCS result; }

/// <summary>Rejects a player who has applied to join the alliance.</summary>
[Message(Reply = typeof(SC_ALLIANCE_APPLICANT_CANCEL_REQUEST))]
public partial class CS_ALLIANCE_APPLICANT_CANCEL_REQUEST { public long applicantId; }

[Message]
public partial class SC_ALLIANCE_APPLICANT_CANCEL_REQUEST { public EResultCS result; }

/// <summary>Asks for the players who have applied to join the alliance.</summary>
[Message(Reply = typeof(SC_ALLIANCE_APPLICANT_LIST_REQUEST))]
public partial class CS_ALLIANCE_APPLICANT_LIST_REQUEST;

[Message]
public partial class SC_ALLIANCE_APPLICANT_LIST_REQUEST { public List<AllianceApplicantData> applicants; }

/// <summary>Makes another member the alliance's leader.</summary>
[Message(Reply = typeof(SC_ALLIANCE_CHANGE_LEADER_RESULT))]
public partial class CS_ALLIANCE_CHANGE_LEADER_REQUEST { public long memberCharacterId; }

[Message]
public partial class SC_ALLIANCE_CHANGE_LEADER_RESULT { public EResultCS result; }

/// <summary>Founds an alliance.</summary>
[Message(Reply = typeof(SC_ALLIANCE_CREATE_REQUEST))]
public partial class CS_ALLIANCE_CREATE_REQUEST
{
    public string allianceInitial;
    public string allianceName;
    public AllianceSymbol symbol;
    public EAllianceJoinType joinType;
    public ELanguageType language;
    public string notice;
}

[Message]
public partial class SC_ALLIANCE_CREATE_REQUEST { public EResultCS result; }

/// <summary>Asks for all alliances. Not used: `CS_ALLIANCE_LISTING_VIEWDATA_LIST_REQUEST` takes the place of this request.</summary>
[Message(Reply = typeof(SC_ALLIANCE_DATA_LIST_REQUEST))]
public partial class CS_ALLIANCE_DATA_LIST_REQUEST;

[Message]
public partial class SC_ALLIANCE_DATA_LIST_REQUEST
{
    public SharedList<AllianceData> allianceDataList;
    public List<long> applicantAllianceIds;
}

/// <summary>Disbands the alliance.</summary>
[Message(Reply = typeof(SC_ALLIANCE_DESTROY_REQUEST))]
public partial class CS_ALLIANCE_DESTROY_REQUEST;

[Message]
public partial class SC_ALLIANCE_DESTROY_REQUEST { public EResultCS result; }

/// <summary>Asks for everything about an alliance.</summary>
[Message(Reply = typeof(SC_ALLIANCE_DETAIL_INFO_REQUEST)), AllowGuest]
public partial class CS_ALLIANCE_DETAIL_INFO_REQUEST
{
    public int socialId;
    public long allianceId;
}

[Message]
public partial class SC_ALLIANCE_DETAIL_INFO_REQUEST
{
    public EResultCS result;
    /// <summary>The alliance; empty when it no longer exists.</summary>
    public List<AllianceFullData> data;
}

/// <summary>Asks whether an alliance's short name is still free.</summary>
[Message(Reply = typeof(SC_ALLIANCE_INITIAL_CHECK))]
public partial class CS_ALLIANCE_INITIAL_CHECK { public string allianceInitial; }

[Message]
public partial class SC_ALLIANCE_INITIAL_CHECK { public EResultCS result; }

/// <summary>Asks for the notice of an alliance that the player may join.</summary>
[Message(Reply = typeof(SC_ALLIANCE_LISTING_VIEWDATA_DETAIL_REQUEST))]
public partial class CS_ALLIANCE_LISTING_VIEWDATA_DETAIL_REQUEST { public long allianceId; }

[Message]
public partial class SC_ALLIANCE_LISTING_VIEWDATA_DETAIL_REQUEST
{
    public EResultCS result;
    public string leaderName;
    public byte leaderCharacterImage;
    public string notice;
}

/// <summary>
/// Asks for the list of all alliances. `revision` is that of the client's list. If the reply has the same one, the client keeps its list,
/// so the reply's can be empty.
/// </summary>
[Message(Reply = typeof(SC_ALLIANCE_LISTING_VIEWDATA_LIST_REQUEST), Gap = 100)]
public partial class CS_ALLIANCE_LISTING_VIEWDATA_LIST_REQUEST { public int revision; }

[Message]
public partial class SC_ALLIANCE_LISTING_VIEWDATA_LIST_REQUEST
{
    public int revision;
    public List<AllianceListingViewData> datas;
    public List<long> applicantAllianceIds;
}

/// <summary>Changes a member's rank.</summary>
[Message(Reply = typeof(SC_ALLIANCE_MEMBER_APPOINTMENT_REQUEST))]
public partial class CS_ALLIANCE_MEMBER_APPOINTMENT_REQUEST
{
    public long memberCharacterId;
    public EAllianceMemberRank targetRank;
}

[Message]
public partial class SC_ALLIANCE_MEMBER_APPOINTMENT_REQUEST { public EResultCS result; }

/// <summary>Joins an alliance, or applies to it if its officers must accept new members.</summary>
[Message(Reply = typeof(SC_ALLIANCE_MEMBER_JOIN_REQUEST))]
public partial class CS_ALLIANCE_MEMBER_JOIN_REQUEST
{
    public long allianceId;
    public EAllianceJoinType joinType;
}

[Message]
public partial class SC_ALLIANCE_MEMBER_JOIN_REQUEST { public EResultCS result; }

/// <summary>Removes a member from the alliance.</summary>
[Message(Reply = typeof(SC_ALLIANCE_MEMBER_KICK_REQUEST))]
public partial class CS_ALLIANCE_MEMBER_KICK_REQUEST
{
    public long characterId;
    public EAllianceKickReason kickReason;
}

[Message]
public partial class SC_ALLIANCE_MEMBER_KICK_REQUEST { public EResultCS result; }

/// <summary>Leaves the alliance.</summary>
[Message(Reply = typeof(SC_ALLIANCE_MEMBER_LEAVE_REQUEST))]
public partial class CS_ALLIANCE_MEMBER_LEAVE_REQUEST;

[Message]
public partial class SC_ALLIANCE_MEMBER_LEAVE_REQUEST { public EResultCS result; }

/// <summary>Asks for the position of a member's city.</summary>
[Message(Reply = typeof(SC_ALLIANCE_MEMBER_POSITION_REQUEST))]
public partial class CS_ALLIANCE_MEMBER_POSITION_REQUEST { public long memberCharacterId; }

[Message]
public partial class SC_ALLIANCE_MEMBER_POSITION_REQUEST
{
    public EResultCS result;
    public Vector2 position;
}

[Message(Reply = typeof(SC_ALLIANCE_MODIFY_INITIAL_REQUEST))]
public partial class CS_ALLIANCE_MODIFY_INITIAL_REQUEST { public string allianceInitial; }

[Message]
public partial class SC_ALLIANCE_MODIFY_INITIAL_REQUEST { public EResultCS result; }

[Message(Reply = typeof(SC_ALLIANCE_MODIFY_JOIN_TYPE_REQUEST))]
public partial class CS_ALLIANCE_MODIFY_JOIN_TYPE_REQUEST { public EAllianceJoinType joinType; }

[Message]
public partial class SC_ALLIANCE_MODIFY_JOIN_TYPE_REQUEST { public EResultCS result; }

[Message(Reply = typeof(SC_ALLIANCE_MODIFY_LANGUAGE_REQUEST))]
public partial class CS_ALLIANCE_MODIFY_LANGUAGE_REQUEST { public ELanguageType language; }

[Message]
public partial class SC_ALLIANCE_MODIFY_LANGUAGE_REQUEST { public EResultCS result; }

[Message(Reply = typeof(SC_ALLIANCE_MODIFY_MAINCOLOR_REQUEST))]
public partial class CS_ALLIANCE_MODIFY_MAINCOLOR_REQUEST { public int mainColorTId; }

[Message]
public partial class SC_ALLIANCE_MODIFY_MAINCOLOR_REQUEST { public EResultCS result; }

[Message(Reply = typeof(SC_ALLIANCE_MODIFY_NAME_REQUEST))]
public partial class CS_ALLIANCE_MODIFY_NAME_REQUEST { public string allianceName; }

[Message]
public partial class SC_ALLIANCE_MODIFY_NAME_REQUEST { public EResultCS result; }

[Message(Reply = typeof(SC_ALLIANCE_MODIFY_NOTICE_REQUEST))]
public partial class CS_ALLIANCE_MODIFY_NOTICE_REQUEST { public string notice; }

[Message]
public partial class SC_ALLIANCE_MODIFY_NOTICE_REQUEST { public EResultCS result; }

/// <summary>Asks whether an alliance's name is still free.</summary>
[Message(Reply = typeof(SC_ALLIANCE_NAME_CHECK))]
public partial class CS_ALLIANCE_NAME_CHECK { public string allianceName; }

[Message]
public partial class SC_ALLIANCE_NAME_CHECK { public EResultCS result; }

/// <summary>Looks for an alliance by name. Not used: the client searches the list of all alliances itself.</summary>
[Message(Reply = typeof(SC_ALLIANCE_SEARCH_REQUEST))]
public partial class CS_ALLIANCE_SEARCH_REQUEST { public string allianceName; }

[Message]
public partial class SC_ALLIANCE_SEARCH_REQUEST
{
    public EResultCS result;
    public AllianceData allianceData;
}

/// <summary>Withdraws the player's application to an alliance.</summary>
[Message(Reply = typeof(SC_CHARACTER_APPLICANT_CANCEL_REQUEST))]
public partial class CS_CHARACTER_APPLICANT_CANCEL_REQUEST { public long allianceId; }

[Message]
public partial class SC_CHARACTER_APPLICANT_CANCEL_REQUEST
{
    public EResultCS result;
    public long allianceId;
}

/// <summary>A player has applied to join the alliance.</summary>
[Message]
public partial class SC_ALLIANCE_APPLICANT_ADD_NOTIFY;

/// <summary>The id and names of the player's alliance.</summary>
[Message]
public partial class SC_ALLIANCE_BASE_DATA
{
    /// <summary>0 when the player has no alliance.</summary>
    public long allianceId;
    public string allianceInitial;
    public string allianceName;
}

/// <summary>An alliance has been disbanded.</summary>
[Message]
public partial class SC_ALLIANCE_DESTROY { public long allianceId; }

/// <summary>The player's alliance with its members and all other data.</summary>
[Message]
public partial class SC_ALLIANCE_DETAIL_DATA { public AllianceFullData data; }

/// <summary>A member's rank has changed.</summary>
[Message]
public partial class SC_ALLIANCE_MEMBER_APPOINTMENT_NOTIFY
{
    public long characterId;
    public string name;
    public EAllianceMemberRank rank;
}

/// <summary>The player was removed from the alliance.</summary>
[Message]
public partial class SC_ALLIANCE_MEMBER_KICKED_NOTIFY;

/// <summary>A member has left the alliance or was removed.</summary>
[Message]
public partial class SC_ALLIANCE_MEMBER_LEAVE
{
    public long characterId;
    public string name;
}

/// <summary>For each member, the number of soldiers that allies can station in the city.</summary>
[Message]
public partial class SC_ALLIANCE_MEMBER_STATDATA { public SharedList<AllianceMemberStatValueData> datas; }

/// <summary>A member who has joined or whose data has changed.</summary>
[Message]
public partial class SC_ALLIANCE_MEMBER_UPDATE { public AllianceMemberData allianceMemberData; }

/// <summary>Changes of the alliance, with one record for each change.</summary>
[Message]
public partial class SC_ALLIANCE_UPDATE { public List<AllianceUpdateData> updateData; }

/// <summary>Cities of new and former members, and members' cities that have changed.</summary>
[Message]
public partial class SC_CHANGE_ALLIANCE_CITY
{
    public SharedList<AllianceCityData> added;
    public SharedList<AllianceCityData> updated;
    public List<long> deleted;
}

/// <summary>The number of soldiers that allies can station in a member's city has changed.</summary>
[Message]
public partial class SC_CHANGE_ALLIANCE_MEMBER_STATDATA
{
    public SharedList<AllianceMemberStatValueData> added;
    public SharedList<AllianceMemberStatValueData> updated;
    public List<long> deletedCharacterIds;
    public List<string> deletedCharacterNames;
}

/// <summary>The alliance has gained or lost bonuses.</summary>
[Message]
public partial class SC_CHANGE_ALLIANCE_STAT_DATA
{
    public List<StatData> added;
    public List<StatData> deleted;
}

/// <summary>The positions of all members' cities.</summary>
[Message]
public partial class SC_INIT_ALLIANCE_CITY { public SharedList<AllianceCityData> data; }

/// <summary>The player has left the alliance, so the client removes the members' cities from the map's overview.</summary>
[Message]
public partial class SC_REMOVE_ALLIANCE_CITY;
