using System.Numerics;
using OBase.Type;

namespace NetworkMessage;

/// Lets someone in.
[Message(Reply = typeof(SC_ALLIANCE_APPLICANT_ACCEPT_REQUEST))]
public partial class CS_ALLIANCE_APPLICANT_ACCEPT_REQUEST { public long applicantId; }

[Message]
public partial class SC_ALLIANCE_APPLICANT_ACCEPT_REQUEST { public EResultCS result; }

/// Turns someone down.
[Message(Reply = typeof(SC_ALLIANCE_APPLICANT_CANCEL_REQUEST))]
public partial class CS_ALLIANCE_APPLICANT_CANCEL_REQUEST { public long applicantId; }

[Message]
public partial class SC_ALLIANCE_APPLICANT_CANCEL_REQUEST { public EResultCS result; }

/// Asks who has applied.
[Message(Reply = typeof(SC_ALLIANCE_APPLICANT_LIST_REQUEST))]
public partial class CS_ALLIANCE_APPLICANT_LIST_REQUEST;

[Message]
public partial class SC_ALLIANCE_APPLICANT_LIST_REQUEST { public List<AllianceApplicantData> applicants; }

/// Hands the alliance over.
[Message(Reply = typeof(SC_ALLIANCE_CHANGE_LEADER_RESULT))]
public partial class CS_ALLIANCE_CHANGE_LEADER_REQUEST { public long memberCharacterId; }

[Message]
public partial class SC_ALLIANCE_CHANGE_LEADER_RESULT { public EResultCS result; }

/// Founds an alliance.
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

/// Asks for all alliances.
[Message(Reply = typeof(SC_ALLIANCE_DATA_LIST_REQUEST))]
public partial class CS_ALLIANCE_DATA_LIST_REQUEST;

[Message]
public partial class SC_ALLIANCE_DATA_LIST_REQUEST
{
    public SharedList<AllianceData> allianceDataList;
    public List<long> applicantAllianceIds;
}

/// Disbands the alliance.
[Message(Reply = typeof(SC_ALLIANCE_DESTROY_REQUEST))]
public partial class CS_ALLIANCE_DESTROY_REQUEST;

[Message]
public partial class SC_ALLIANCE_DESTROY_REQUEST { public EResultCS result; }

/// Asks for everything about an alliance.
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
    /// One alliance, or none when it is gone.
    public List<AllianceFullData> data;
}

/// Asks whether a short name is free.
[Message(Reply = typeof(SC_ALLIANCE_INITIAL_CHECK))]
public partial class CS_ALLIANCE_INITIAL_CHECK { public string allianceInitial; }

[Message]
public partial class SC_ALLIANCE_INITIAL_CHECK { public EResultCS result; }

/// Asks for the notice of an alliance in the list.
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

/// Asks for the alliances that one can join, if the list has changed since a revision.
[Message(Reply = typeof(SC_ALLIANCE_LISTING_VIEWDATA_LIST_REQUEST), Gap = 100)]
public partial class CS_ALLIANCE_LISTING_VIEWDATA_LIST_REQUEST { public int revision; }

[Message]
public partial class SC_ALLIANCE_LISTING_VIEWDATA_LIST_REQUEST
{
    public int revision;
    public List<AllianceListingViewData> datas;
    public List<long> applicantAllianceIds;
}

/// Gives a member another rank.
[Message(Reply = typeof(SC_ALLIANCE_MEMBER_APPOINTMENT_REQUEST))]
public partial class CS_ALLIANCE_MEMBER_APPOINTMENT_REQUEST
{
    public long memberCharacterId;
    public EAllianceMemberRank targetRank;
}

[Message]
public partial class SC_ALLIANCE_MEMBER_APPOINTMENT_REQUEST { public EResultCS result; }

/// Joins an alliance, or applies where members are chosen.
[Message(Reply = typeof(SC_ALLIANCE_MEMBER_JOIN_REQUEST))]
public partial class CS_ALLIANCE_MEMBER_JOIN_REQUEST
{
    public long allianceId;
    public EAllianceJoinType joinType;
}

[Message]
public partial class SC_ALLIANCE_MEMBER_JOIN_REQUEST { public EResultCS result; }

/// Throws a member out.
[Message(Reply = typeof(SC_ALLIANCE_MEMBER_KICK_REQUEST))]
public partial class CS_ALLIANCE_MEMBER_KICK_REQUEST
{
    public long characterId;
    public EAllianceKickReason kickReason;
}

[Message]
public partial class SC_ALLIANCE_MEMBER_KICK_REQUEST { public EResultCS result; }

/// Leaves the alliance.
[Message(Reply = typeof(SC_ALLIANCE_MEMBER_LEAVE_REQUEST))]
public partial class CS_ALLIANCE_MEMBER_LEAVE_REQUEST;

[Message]
public partial class SC_ALLIANCE_MEMBER_LEAVE_REQUEST { public EResultCS result; }

/// Asks where a member's city stands.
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

/// Asks whether a name is free.
[Message(Reply = typeof(SC_ALLIANCE_NAME_CHECK))]
public partial class CS_ALLIANCE_NAME_CHECK { public string allianceName; }

[Message]
public partial class SC_ALLIANCE_NAME_CHECK { public EResultCS result; }

/// Looks for an alliance by name.
[Message(Reply = typeof(SC_ALLIANCE_SEARCH_REQUEST))]
public partial class CS_ALLIANCE_SEARCH_REQUEST { public string allianceName; }

[Message]
public partial class SC_ALLIANCE_SEARCH_REQUEST
{
    public EResultCS result;
    public AllianceData allianceData;
}

/// Takes an application back.
[Message(Reply = typeof(SC_CHARACTER_APPLICANT_CANCEL_REQUEST))]
public partial class CS_CHARACTER_APPLICANT_CANCEL_REQUEST { public long allianceId; }

[Message]
public partial class SC_CHARACTER_APPLICANT_CANCEL_REQUEST
{
    public EResultCS result;
    public long allianceId;
}

/// Someone has applied.
[Message]
public partial class SC_ALLIANCE_APPLICANT_ADD_NOTIFY;

/// The player's alliance by name.
[Message]
public partial class SC_ALLIANCE_BASE_DATA
{
    /// 0 without an alliance.
    public long allianceId;
    public string allianceInitial;
    public string allianceName;
}

/// An alliance has been disbanded.
[Message]
public partial class SC_ALLIANCE_DESTROY { public long allianceId; }

/// The player's alliance with all that belongs to it.
[Message]
public partial class SC_ALLIANCE_DETAIL_DATA { public AllianceFullData data; }

/// A member has another rank.
[Message]
public partial class SC_ALLIANCE_MEMBER_APPOINTMENT_NOTIFY
{
    public long characterId;
    public string name;
    public EAllianceMemberRank rank;
}

/// The player was thrown out.
[Message]
public partial class SC_ALLIANCE_MEMBER_KICKED_NOTIFY;

/// A member is gone.
[Message]
public partial class SC_ALLIANCE_MEMBER_LEAVE
{
    public long characterId;
    public string name;
}

/// How many troops each member can take in.
[Message]
public partial class SC_ALLIANCE_MEMBER_STATDATA { public SharedList<AllianceMemberStatValueData> datas; }

/// A member who is new or has changed.
[Message]
public partial class SC_ALLIANCE_MEMBER_UPDATE { public AllianceMemberData allianceMemberData; }

/// What changed about the alliance, one record for each change.
[Message]
public partial class SC_ALLIANCE_UPDATE { public List<AllianceUpdateData> updateData; }

/// Cities of members that came, moved or went.
[Message]
public partial class SC_CHANGE_ALLIANCE_CITY
{
    public SharedList<AllianceCityData> added;
    public SharedList<AllianceCityData> updated;
    public List<long> deleted;
}

/// Members who can take in more or fewer troops.
[Message]
public partial class SC_CHANGE_ALLIANCE_MEMBER_STATDATA
{
    public SharedList<AllianceMemberStatValueData> added;
    public SharedList<AllianceMemberStatValueData> updated;
    public List<long> deletedCharacterIds;
    public List<string> deletedCharacterNames;
}

/// Bonuses that the alliance gained and lost.
[Message]
public partial class SC_CHANGE_ALLIANCE_STAT_DATA
{
    public List<StatData> added;
    public List<StatData> deleted;
}

/// Where the members live.
[Message]
public partial class SC_INIT_ALLIANCE_CITY { public SharedList<AllianceCityData> data; }

/// The player no longer sees where members live.
[Message]
public partial class SC_REMOVE_ALLIANCE_CITY;
