using System.Numerics;

namespace NetworkMessage;

/// <summary>A change of an alliance. Each subclass is one kind of change and holds the new value.</summary>
[Record(Tagged = true)]
public partial class AllianceUpdateData
{
    /// <summary>Not used: the record's class tells the kind of change.</summary>
    public EAllianceUpdateType updateType;
    public long allianceId;
}

/// <summary>An alliance has a new notice.</summary>
[Record(Tagged = true)]
public partial class AllianceNoticeUpdateData : AllianceUpdateData { public string notice; }

/// <summary>An alliance has a new short name.</summary>
[Record(Tagged = true)]
public partial class AllianceInitialUpdateData : AllianceUpdateData { public string allianceInitial; }

/// <summary>An alliance has a new name.</summary>
[Record(Tagged = true)]
public partial class AllianceNameUpdateData : AllianceUpdateData { public string allianceName; }

/// <summary>An alliance has a new leader.</summary>
[Record(Tagged = true)]
public partial class AllianceLeaderNameUpdateData : AllianceUpdateData { public string leaderName; }

/// <summary>An alliance has a new emblem.</summary>
[Record(Tagged = true)]
public partial class AllianceSymbolUpdateData : AllianceUpdateData { public AllianceSymbol symbol; }

/// <summary>An alliance has changed whether players can join at once or must apply.</summary>
[Record(Tagged = true)]
public partial class AllianceJoinTypeUpdateData : AllianceUpdateData { public EAllianceJoinType joinType; }

/// <summary>An alliance's combat power has changed.</summary>
[Record(Tagged = true)]
public partial class AllianceGodPowerUpdateData : AllianceUpdateData { public long godPower; }

/// <summary>The number of an alliance's members, or the most that it can have, has changed.</summary>
[Record(Tagged = true)]
public partial class AllianceMemberCountUpdateData : AllianceUpdateData
{
    public short memberCount;
    public short maxMemberCount;
}

/// <summary>The number of an alliance's finished buildings has changed. The client shows it as the alliance's land.</summary>
[Record(Tagged = true)]
public partial class AllianceTerritoryCountUpdateData : AllianceUpdateData { public int territoryCount; }

/// <summary>The level of an alliance's gifts has changed.</summary>
[Record(Tagged = true)]
public partial class AlliancePresentLevelUpdateData : AllianceUpdateData { public int presentLevel; }

/// <summary>An alliance has changed its language.</summary>
[Record(Tagged = true)]
public partial class AllianceLanguageUpdateData : AllianceUpdateData { public ELanguageType language; }

/// <summary>An event that players are told of in a toast. Each subclass is one kind of event.</summary>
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

/// <summary>A player joined the alliance.</summary>
[Record(Tagged = true)]
public partial class NotificationAllianceJoin : NotificationMessageData { public string memberName; }

/// <summary>A member has started to build an alliance building.</summary>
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

/// <summary>A crack, pass or sanctuary was conquered for the first time.</summary>
[Record(Tagged = true)]
public partial class NotificationOccupiedBuildingFirstOccupied : NotificationMessageData
{
    public EFieldObjectType objectType;
    public int templateId;
    public Vector2 position;
    public string allianceInitial;
    public string allianceName;
}

/// <summary>A crack, pass or sanctuary now belongs to another alliance.</summary>
[Record(Tagged = true)]
public partial class NotificationOccupiedBuildingChangeOwnership : NotificationMessageData
{
    public EFieldObjectType objectType;
    public int templateId;
    public Vector2 position;
    /// <summary>Empty when no alliance held the building before.</summary>
    public string beforeAllianceInitial;
    public string beforeAllianceName;
    public string afterAllianceInitial;
    public string afterAllianceName;
}

/// <summary>A player has got a title of the kingdom.</summary>
[Record(Tagged = true)]
public partial class NotificationKingdomTitleSuccess : NotificationMessageData
{
    public string allianceInitial;
    public string characterName;
    public int templateId;
}
