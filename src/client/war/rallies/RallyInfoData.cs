using System.Numerics;

namespace Verdanth;

/// <summary>A rally by or against the player's alliance. `RallyManager` keeps it up to date.</summary>
public sealed class RallyInfoData(long objectId) : IFieldObject, IFieldObjectRally, IHasAlliance, ICameraFocusable
{
    /// <summary>The id of the rally's troop on the map.</summary>
    public long ObjectId => objectId;

    /// <summary>The kinds of soldiers that the leader asks for.</summary>
    public ERallyUnitRecommendFlag UnitRecommendFlag { get; internal set; }
    public long MaxSoldierAmount { get; private set; }
    public long CurSoldierAmount { get; private set; }

    /// <summary>How many soldiers march in the rally. For an enemy's rally `CurSoldierAmount` counts the defenders instead.</summary>
    public long AttackerAmount { get; private set; }

    /// <summary>How many more soldiers may join an ally's rally.</summary>
    public long Room => Math.Max(0, MaxSoldierAmount - CurSoldierAmount);

    /// <summary>
    /// Whether the player can still join: it is an ally's rally with room, the player is not in it yet, and it is not waiting for its last
    /// members before it sets out.
    /// </summary>
    public bool IsOpenToMe => IsAllyRally && !IsLeader && !StationData.IsJoined() && State != ERallyStateType.StandBy && Room > 0;
    public DateTime StartTime { get; private set; }
    public int ReadyTimeSec { get; private set; }
    public ERallyStateType State { get; internal set; }
    public DateTime StateUpdateTime { get; internal set; }
    public CitySummary LeaderCity { get; private set; } = null!;
    public FieldObjectSummaryBase Target { get; private set; } = null!;

    /// <summary>
    /// The troops that have arrived and those on their way. For an ally's rally these are its members, for an enemy's rally the defenders
    /// of its target.
    /// </summary>
    public StationData StationData { get; private set; } = null!;
    public FieldObjectMoveData? MoveData { get; internal set; }

    /// <summary>Whether this is a rally of the player's alliance. False when it attacks something of that alliance.</summary>
    public bool IsAllyRally { get; private set; }

    /// <summary>True when the rally is over.</summary>
    public bool IsDisposed { get; private set; }

    /// <summary>
    /// Raised when the rally is over, or its data has changed, which may include its members. A change of the members alone raises
    /// `OnTroopUpdated`.
    /// </summary>
    public Signal OnUpdated { get; } = new();
    public Signal OnTroopUpdated { get; } = new();
    public Signal<IFieldObject> OnRelationShipChanged { get; } = new();

    public DateTime ReadyEndTime => StartTime.AddSeconds(ReadyTimeSec);
    public DateTime ArrivalTime => StateUpdateTime + FieldObjectTimeUtil.GetEstimatedArrivalTime(MoveData);
    public bool IsLeader => LeaderCity.IsMine();

    /// <summary>Whether the rally still waits in its leader's city.</summary>
    public bool IsGathering => State is ERallyStateType.Ready or ERallyStateType.StandBy;

    /// <summary>When the rally sets out or arrives; null while that is not known, and during the fight.</summary>
    public DateTime? StateEndTime =>
        State switch
        {
            ERallyStateType.Ready => ReadyEndTime,
            ERallyStateType.StandBy => StationData.followTroops.Max(static member => (DateTime?)GetArrivalTime(member)),
            ERallyStateType.Move => ArrivalTime,
            _ => null,
        };

    public IEnumerable<StationTroopData> Members => StationData.stayTroops.Concat(StationData.followTroops);
    public StationTroopData? LeaderTroopData => StationData.stayTroops.FirstOrDefault(one => one.objectId == StationData.leaderObjectId);
    public int PrimaryCommanderId => LeaderTroopData?.commanderData.FirstOrDefault()?.templateId ?? 0;
    public int PrimaryCommanderLevel => LeaderTroopData?.commanderData.FirstOrDefault()?.level ?? 0;
    public string CharacterName => LeaderTroopData?.characterName ?? "";
    public long AllianceId => LeaderCity.AllianceId;
    public string AllianceInitial => LeaderCity.AllianceInitial;
    public string AllianceName => LeaderCity.AllianceName;

    /// <summary>Returns when a member that is still on its way will arrive.</summary>
    public static DateTime GetArrivalTime(StationTroopData member) =>
        member.stayStartTime + FieldObjectTimeUtil.GetEstimatedArrivalTime(member);

    public bool HasArrived(StationTroopData member) => StationData.stayTroops.Any(one => one.objectId == member.objectId);

    public long GetObjectId() => objectId;

    public EFieldObjectType GetObjectType() => EFieldObjectType.RallyTroop;

    public IRelationShip.ERelationshipOnwerType GetOwnerType() => IRelationShip.ERelationshipOnwerType.RallyInfoData;

    public CameraActionTargetType GetCameraActionTargetType() =>
        IsGathering ? CameraActionTargetType.City : CameraActionTargetType.RallyTroop;

    public ERelationship GetRelationship(bool withStay = true)
    {
        if (IsLeader)
            return ERelationship.Me;
        if (AllianceManager.IsMyAlliance(AllianceId))
            return ERelationship.Ally;
        if (!IsGathering || Target.IsMineOrAlly())
            return ERelationship.Enemy;
        var me = MyCharacterContextManager.Instance;
        return me.InSvSServer() && me.IsMyServerOriginId(Target.ServerId) ? ERelationship.SvSSameKingdomOpponent : ERelationship.Opponent;
    }

    public Vector2 GetWorldPosition() =>
        State switch
        {
            ERallyStateType.Move => GetPositionOnTheWay(),
            ERallyStateType.Battle => Target.GetWorldPosition(),
            _ => LeaderCity.GetWorldPosition(),
        };

    // Takes the server's data. For a new rally `CurSoldierAmount` is counted from the listed troops, since `IsAllyRally` is set last.
    internal void Take(RallyInfo record, CitySummary leaderCity, FieldObjectSummaryBase target)
    {
        UnitRecommendFlag = record.unitRecommendFlag;
        MaxSoldierAmount = record.maxSoldierAmount;
        StartTime = record.startTime;
        ReadyTimeSec = record.readyTimeSec;
        State = record.stateType;
        StateUpdateTime = record.lastStateUpdateTime;
        LeaderCity = leaderCity;
        Target = target;
        MoveData = record.moveData;
        SetMembers(record.memberData, record.curSoldierAmount);
        IsAllyRally = target is not IHasAlliance { AllianceId: not 0 } owned || !AllianceManager.IsMyAlliance(owned.AllianceId);
    }

    internal void SetMembers(StationData members, long toldSoldiers)
    {
        StationData = members;
        AttackerAmount = toldSoldiers;
        CurSoldierAmount = IsAllyRally ? toldSoldiers : CountSoldiers();
    }

    /// <summary>
    /// Updates the soldiers of the members that have arrived with those of their troops on the map, which are more recent. Returns whether
    /// anything has changed.
    /// </summary>
    internal bool UpdateSoldierDataByFieldObjectData()
    {
        var hasChanged = false;
        foreach (var member in StationData.stayTroops)
        {
            if (FieldObjectContextManager.Instance.GetTroop(member.objectId) is not { } troop)
                continue;
            if (member.soldierData.Select(Content).SequenceEqual(troop.Soldiers.Select(Content)))
                continue;
            member.soldierData = [.. troop.Soldiers];
            hasChanged = true;
        }
        if (hasChanged)
            CurSoldierAmount = CountSoldiers();
        return hasChanged;

        static (int, ESoldierState, long) Content(SoldierData group) => (group.templateId, group.state, group.amount);
    }

    internal void Dispose()
    {
        IsDisposed = true;
        OnUpdated.Raise();
    }

    private long CountSoldiers() =>
        Members.SelectMany(static member => member.soldierData).Sum(static group => group.state == ESoldierState.Alive ? group.amount : 0);

    // Returns the rally's position during its march. The time of each leg is rounded down to whole seconds, so the march lasts a little
    // longer than these times together; for the rest of it, the last point is returned.
    private Vector2 GetPositionOnTheWay()
    {
        var place = LeaderCity.GetWorldPosition();
        if (MoveData?.path is not { } path)
            return place;
        var elapsed = TimeUtil.Now - StateUpdateTime;
        foreach (var next in path)
        {
            var leg = FieldObjectTimeUtil.GetEstimatedArrivalTime(place, next, MoveData.speed);
            if (leg > elapsed)
                return place + Geometry.Direction(next - place) * MoveData.speed * (float)elapsed.TotalSeconds;
            elapsed -= leg;
            place = next;
        }
        return place;
    }
}
