using System.Numerics;

namespace NetworkMessage;

/// Something about an alliance that has changed. What derives from it tells what.
[Record(Tagged = true)]
public partial class AllianceUpdateData
{
    /// The class tells the same.
    public EAllianceUpdateType updateType;
    public long allianceId;
}

/// Its notice.
[Record(Tagged = true)]
public partial class AllianceNoticeUpdateData : AllianceUpdateData { public string notice; }

/// Its short name.
[Record(Tagged = true)]
public partial class AllianceInitialUpdateData : AllianceUpdateData { public string allianceInitial; }

/// Its name.
[Record(Tagged = true)]
public partial class AllianceNameUpdateData : AllianceUpdateData { public string allianceName; }

/// The name of its leader.
[Record(Tagged = true)]
public partial class AllianceLeaderNameUpdateData : AllianceUpdateData { public string leaderName; }

/// Its emblem.
[Record(Tagged = true)]
public partial class AllianceSymbolUpdateData : AllianceUpdateData { public AllianceSymbol symbol; }

/// Who may join.
[Record(Tagged = true)]
public partial class AllianceJoinTypeUpdateData : AllianceUpdateData { public EAllianceJoinType joinType; }

/// Its combat power.
[Record(Tagged = true)]
public partial class AllianceGodPowerUpdateData : AllianceUpdateData { public long godPower; }

/// How many members it has and can have.
[Record(Tagged = true)]
public partial class AllianceMemberCountUpdateData : AllianceUpdateData
{
    public short memberCount;
    public short maxMemberCount;
}

/// The land it holds.
[Record(Tagged = true)]
public partial class AllianceTerritoryCountUpdateData : AllianceUpdateData { public int territoryCount; }

/// How good its gifts are.
[Record(Tagged = true)]
public partial class AlliancePresentLevelUpdateData : AllianceUpdateData { public int presentLevel; }

/// The language it speaks.
[Record(Tagged = true)]
public partial class AllianceLanguageUpdateData : AllianceUpdateData { public ELanguageType language; }

/// An event that everyone hears of. What derives from it tells which.
[Record(Tagged = true)]
public partial class NotificationMessageData { public ENotificationType type; }

/// An alliance was founded.
[Record(Tagged = true)]
public partial class NotificationAllianceCreate : NotificationMessageData
{
    public string allianceInitial;
    public string allianceName;
}

/// An alliance was disbanded.
[Record(Tagged = true)]
public partial class NotificationAllianceDestroy : NotificationMessageData
{
    public string allianceInitial;
    public string allianceName;
}

/// Someone joined the alliance.
[Record(Tagged = true)]
public partial class NotificationAllianceJoin : NotificationMessageData { public string memberName; }

/// A member has begun an alliance building.
[Record(Tagged = true)]
public partial class NotificationAllianceBuildingStart : NotificationMessageData
{
    public string memberName;
    public int templateId;
}

/// An alliance building was destroyed.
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

/// Something was conquered for the first time.
[Record(Tagged = true)]
public partial class NotificationOccupiedBuildingFirstOccupied : NotificationMessageData
{
    public EFieldObjectType objectType;
    public int templateId;
    public Vector2 position;
    public string allianceInitial;
    public string allianceName;
}

/// Something has changed hands.
[Record(Tagged = true)]
public partial class NotificationOccupiedBuildingChangeOwnership : NotificationMessageData
{
    public EFieldObjectType objectType;
    public int templateId;
    public Vector2 position;
    /// Empty when nobody held it.
    public string beforeAllianceInitial;
    public string beforeAllianceName;
    public string afterAllianceInitial;
    public string afterAllianceName;
}

/// Someone has won a title.
[Record(Tagged = true)]
public partial class NotificationKingdomTitleSuccess : NotificationMessageData
{
    public string allianceInitial;
    public string characterName;
    public int templateId;
}
