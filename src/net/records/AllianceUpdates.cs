using System.Numerics;

namespace NetworkMessage;

[Record(Tagged = true)]
public partial class AllianceUpdateData
{
    public EAllianceUpdateType updateType;
    public long allianceId;
}

[Record(Tagged = true)]
public partial class AllianceNoticeUpdateData : AllianceUpdateData { public string notice; }

[Record(Tagged = true)]
public partial class AllianceInitialUpdateData : AllianceUpdateData { public string allianceInitial; }

[Record(Tagged = true)]
public partial class AllianceNameUpdateData : AllianceUpdateData { public string allianceName; }

[Record(Tagged = true)]
public partial class AllianceLeaderNameUpdateData : AllianceUpdateData { public string leaderName; }

[Record(Tagged = true)]
public partial class AllianceSymbolUpdateData : AllianceUpdateData { public AllianceSymbol symbol; }

[Record(Tagged = true)]
public partial class AllianceJoinTypeUpdateData : AllianceUpdateData { public EAllianceJoinType joinType; }

[Record(Tagged = true)]
public partial class AllianceGodPowerUpdateData : AllianceUpdateData { public long godPower; }

[Record(Tagged = true)]
public partial class AllianceMemberCountUpdateData : AllianceUpdateData
{
    public short memberCount;
    public short maxMemberCount;
}

[Record(Tagged = true)]
public partial class AllianceTerritoryCountUpdateData : AllianceUpdateData { public int territoryCount; }

[Record(Tagged = true)]
public partial class AlliancePresentLevelUpdateData : AllianceUpdateData { public int presentLevel; }

[Record(Tagged = true)]
public partial class AllianceLanguageUpdateData : AllianceUpdateData { public ELanguageType language; }

[Record(Tagged = true)]
public partial class NotificationMessageData { public ENotificationType type; }

[Record(Tagged = true)]
public partial class NotificationAllianceCreate : NotificationMessageData
{
    public string allianceInitial;
    public string allianceName;
}

[Record(Tagged = true)]
public partial class NotificationAllianceDestroy : NotificationMessageData
{
    public string allianceInitial;
    public string allianceName;
}

[Record(Tagged = true)]
public partial class NotificationAllianceJoin : NotificationMessageData { public string memberName; }

[Record(Tagged = true)]
public partial class NotificationAllianceBuildingStart : NotificationMessageData
{
    public string memberName;
    public int templateId;
}

[Record(Tagged = true)]
public partial class NotificationAllianceBuildingBreak : NotificationMessageData
{
    public string attackAllianceInitial;
    public string attackAllianceName;
    public string breakAllianceInitial;
    public string breakAllianceName;
    public int templateId;
    public Vector2 position;
}

[Record(Tagged = true)]
public partial class NotificationOccupiedBuildingFirstOccupied : NotificationMessageData
{
    public EFieldObjectType objectType;
    public int templateId;
    public Vector2 position;
    public string allianceInitial;
    public string allianceName;
}

[Record(Tagged = true)]
public partial class NotificationOccupiedBuildingChangeOwnership : NotificationMessageData
{
    public EFieldObjectType objectType;
    public int templateId;
    public Vector2 position;
    public string beforeAllianceInitial;
    public string beforeAllianceName;
    public string afterAllianceInitial;
    public string afterAllianceName;
}

[Record(Tagged = true)]
public partial class NotificationKingdomTitleSuccess : NotificationMessageData
{
    public string allianceInitial;
    public string characterName;
    public int templateId;
}
