using System.Numerics;

namespace NetworkMessage;

/// <summary>Something about an alliance that has changed. What derives from it tells what.</summary>
[Record(Tagged = true)]
public partial class AllianceUpdateData
{
    /// <summary>The class tells the same.</summary>
    public EAllianceUpdateType updateType;
    public long allianceId;
}

/// <summary>Its notice.</summary>
[Record(Tagged = true)]
public partial class AllianceNoticeUpdateData : AllianceUpdateData { public string notice; }

/// <summary>Its short name.</summary>
[Record(Tagged = true)]
public partial class AllianceInitialUpdateData : AllianceUpdateData { public string allianceInitial; }

/// <summary>Its name.</summary>
[Record(Tagged = true)]
public partial class AllianceNameUpdateData : AllianceUpdateData { public string allianceName; }

/// <summary>The name of its leader.</summary>
[Record(Tagged = true)]
public partial class AllianceLeaderNameUpdateData : AllianceUpdateData { public string leaderName; }

/// <summary>Its emblem.</summary>
[Record(Tagged = true)]
public partial class AllianceSymbolUpdateData : AllianceUpdateData { public AllianceSymbol symbol; }

/// <summary>Who may join.</summary>
[Record(Tagged = true)]
public partial class AllianceJoinTypeUpdateData : AllianceUpdateData { public EAllianceJoinType joinType; }

/// <summary>Its combat power.</summary>
[Record(Tagged = true)]
public partial class AllianceGodPowerUpdateData : AllianceUpdateData { public long godPower; }

/// <summary>How many members it has and can have.</summary>
[Record(Tagged = true)]
public partial class AllianceMemberCountUpdateData : AllianceUpdateData
{
    public short memberCount;
    public short maxMemberCount;
}

/// <summary>The land it holds.</summary>
[Record(Tagged = true)]
public partial class AllianceTerritoryCountUpdateData : AllianceUpdateData { public int territoryCount; }

/// <summary>How good its gifts are.</summary>
[Record(Tagged = true)]
public partial class AlliancePresentLevelUpdateData : AllianceUpdateData { public int presentLevel; }

/// <summary>The language it speaks.</summary>
[Record(Tagged = true)]
public partial class AllianceLanguageUpdateData : AllianceUpdateData { public ELanguageType language; }

/// <summary>An event that everyone hears of. What derives from it tells which.</summary>
[Record(Tagged = true)]
public partial class NotificationMessageData { public ENotificationType type; }

/// <summary>An alliance was founded.</summary>
[Record(Tagged = true)]
public partial class NotificationAllianceCreate : NotificationMessageData
{
    public string allianceInitial;
    public string allianceName;
}

/// <summary>An alliance was disbanded.</summary>
[Record(Tagged = true)]
public partial class NotificationAllianceDestroy : NotificationMessageData
{
    public string allianceInitial;
    public string allianceName;
}

/// <summary>Someone joined the alliance.</summary>
[Record(Tagged = true)]
public partial class NotificationAllianceJoin : NotificationMessageData { public string memberName; }

/// <summary>A member has begun an alliance building.</summary>
[Record(Tagged = true)]
public partial class NotificationAllianceBuildingStart : NotificationMessageData
{
    public string memberName;
    public int templateId;
}

/// <summary>An alliance building was destroyed.</summary>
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

/// <summary>Something was conquered for the first time.</summary>
[Record(Tagged = true)]
public partial class NotificationOccupiedBuildingFirstOccupied : NotificationMessageData
{
    public EFieldObjectType objectType;
    public int templateId;
    public Vector2 position;
    public string allianceInitial;
    public string allianceName;
}

/// <summary>Something has changed hands.</summary>
[Record(Tagged = true)]
public partial class NotificationOccupiedBuildingChangeOwnership : NotificationMessageData
{
    public EFieldObjectType objectType;
    public int templateId;
    public Vector2 position;
    /// <summary>Empty when nobody held it.</summary>
    public string beforeAllianceInitial;
    public string beforeAllianceName;
    public string afterAllianceInitial;
    public string afterAllianceName;
}

/// <summary>Someone has won a title.</summary>
[Record(Tagged = true)]
public partial class NotificationKingdomTitleSuccess : NotificationMessageData
{
    public string allianceInitial;
    public string characterName;
    public int templateId;
}
