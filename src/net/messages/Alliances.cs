using System.Numerics;
using OBase.Type;

namespace NetworkMessage;

[Message(Reply = typeof(SC_ALLIANCE_APPLICANT_ACCEPT_REQUEST))]
public partial class CS_ALLIANCE_APPLICANT_ACCEPT_REQUEST { public long applicantId; }

[Message]
public partial class SC_ALLIANCE_APPLICANT_ACCEPT_REQUEST { public EResultCS result; }

[Message(Reply = typeof(SC_ALLIANCE_APPLICANT_CANCEL_REQUEST))]
public partial class CS_ALLIANCE_APPLICANT_CANCEL_REQUEST { public long applicantId; }

[Message]
public partial class SC_ALLIANCE_APPLICANT_CANCEL_REQUEST { public EResultCS result; }

[Message(Reply = typeof(SC_ALLIANCE_APPLICANT_LIST_REQUEST))]
public partial class CS_ALLIANCE_APPLICANT_LIST_REQUEST;

[Message]
public partial class SC_ALLIANCE_APPLICANT_LIST_REQUEST { public List<AllianceApplicantData> applicants; }

[Message(Reply = typeof(SC_ALLIANCE_CHANGE_LEADER_RESULT))]
public partial class CS_ALLIANCE_CHANGE_LEADER_REQUEST { public long memberCharacterId; }

[Message]
public partial class SC_ALLIANCE_CHANGE_LEADER_RESULT { public EResultCS result; }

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

[Message(Reply = typeof(SC_ALLIANCE_DATA_LIST_REQUEST))]
public partial class CS_ALLIANCE_DATA_LIST_REQUEST;

[Message]
public partial class SC_ALLIANCE_DATA_LIST_REQUEST
{
    public SharedList<AllianceData> allianceDataList;
    public List<long> applicantAllianceIds;
}

[Message(Reply = typeof(SC_ALLIANCE_DESTROY_REQUEST))]
public partial class CS_ALLIANCE_DESTROY_REQUEST;

[Message]
public partial class SC_ALLIANCE_DESTROY_REQUEST { public EResultCS result; }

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
    public List<AllianceFullData> data;
}

[Message(Reply = typeof(SC_ALLIANCE_INITIAL_CHECK))]
public partial class CS_ALLIANCE_INITIAL_CHECK { public string allianceInitial; }

[Message]
public partial class SC_ALLIANCE_INITIAL_CHECK { public EResultCS result; }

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

[Message(Reply = typeof(SC_ALLIANCE_LISTING_VIEWDATA_LIST_REQUEST), Gap = 100)]
public partial class CS_ALLIANCE_LISTING_VIEWDATA_LIST_REQUEST { public int revision; }

[Message]
public partial class SC_ALLIANCE_LISTING_VIEWDATA_LIST_REQUEST
{
    public int revision;
    public List<AllianceListingViewData> datas;
    public List<long> applicantAllianceIds;
}

[Message(Reply = typeof(SC_ALLIANCE_MEMBER_APPOINTMENT_REQUEST))]
public partial class CS_ALLIANCE_MEMBER_APPOINTMENT_REQUEST
{
    public long memberCharacterId;
    public EAllianceMemberRank targetRank;
}

[Message]
public partial class SC_ALLIANCE_MEMBER_APPOINTMENT_REQUEST { public EResultCS result; }

[Message(Reply = typeof(SC_ALLIANCE_MEMBER_JOIN_REQUEST))]
public partial class CS_ALLIANCE_MEMBER_JOIN_REQUEST
{
    public long allianceId;
    public EAllianceJoinType joinType;
}

[Message]
public partial class SC_ALLIANCE_MEMBER_JOIN_REQUEST { public EResultCS result; }

[Message(Reply = typeof(SC_ALLIANCE_MEMBER_KICK_REQUEST))]
public partial class CS_ALLIANCE_MEMBER_KICK_REQUEST
{
    public long characterId;
    public EAllianceKickReason kickReason;
}

[Message]
public partial class SC_ALLIANCE_MEMBER_KICK_REQUEST { public EResultCS result; }

[Message(Reply = typeof(SC_ALLIANCE_MEMBER_LEAVE_REQUEST))]
public partial class CS_ALLIANCE_MEMBER_LEAVE_REQUEST;

[Message]
public partial class SC_ALLIANCE_MEMBER_LEAVE_REQUEST { public EResultCS result; }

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

[Message(Reply = typeof(SC_ALLIANCE_NAME_CHECK))]
public partial class CS_ALLIANCE_NAME_CHECK { public string allianceName; }

[Message]
public partial class SC_ALLIANCE_NAME_CHECK { public EResultCS result; }

[Message(Reply = typeof(SC_ALLIANCE_SEARCH_REQUEST))]
public partial class CS_ALLIANCE_SEARCH_REQUEST { public string allianceName; }

[Message]
public partial class SC_ALLIANCE_SEARCH_REQUEST
{
    public EResultCS result;
    public AllianceData allianceData;
}

[Message(Reply = typeof(SC_CHARACTER_APPLICANT_CANCEL_REQUEST))]
public partial class CS_CHARACTER_APPLICANT_CANCEL_REQUEST { public long allianceId; }

[Message]
public partial class SC_CHARACTER_APPLICANT_CANCEL_REQUEST
{
    public EResultCS result;
    public long allianceId;
}

[Message]
public partial class SC_ALLIANCE_APPLICANT_ADD_NOTIFY;

[Message]
public partial class SC_ALLIANCE_BASE_DATA
{
    public long allianceId;
    public string allianceInitial;
    public string allianceName;
}

[Message]
public partial class SC_ALLIANCE_DESTROY { public long allianceId; }

[Message]
public partial class SC_ALLIANCE_DETAIL_DATA { public AllianceFullData data; }

[Message]
public partial class SC_ALLIANCE_MEMBER_APPOINTMENT_NOTIFY
{
    public long characterId;
    public string name;
    public EAllianceMemberRank rank;
}

[Message]
public partial class SC_ALLIANCE_MEMBER_KICKED_NOTIFY;

[Message]
public partial class SC_ALLIANCE_MEMBER_LEAVE
{
    public long characterId;
    public string name;
}

[Message]
public partial class SC_ALLIANCE_MEMBER_STATDATA { public SharedList<AllianceMemberStatValueData> datas; }

[Message]
public partial class SC_ALLIANCE_MEMBER_UPDATE { public AllianceMemberData allianceMemberData; }

[Message]
public partial class SC_ALLIANCE_UPDATE { public List<AllianceUpdateData> updateData; }

[Message]
public partial class SC_CHANGE_ALLIANCE_CITY
{
    public SharedList<AllianceCityData> added;
    public SharedList<AllianceCityData> updated;
    public List<long> deleted;
}

[Message]
public partial class SC_CHANGE_ALLIANCE_MEMBER_STATDATA
{
    public SharedList<AllianceMemberStatValueData> added;
    public SharedList<AllianceMemberStatValueData> updated;
    public List<long> deletedCharacterIds;
    public List<string> deletedCharacterNames;
}

[Message]
public partial class SC_CHANGE_ALLIANCE_STAT_DATA
{
    public List<StatData> added;
    public List<StatData> deleted;
}

[Message]
public partial class SC_INIT_ALLIANCE_CITY { public SharedList<AllianceCityData> data; }

[Message]
public partial class SC_REMOVE_ALLIANCE_CITY;
