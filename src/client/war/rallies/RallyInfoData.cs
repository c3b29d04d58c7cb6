using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>One rally that concerns the player's alliance: its own, or an enemy's against it. `RallyManager` keeps it up to date.</summary>
public sealed class RallyInfoData(long objectId) : IFieldObject, IFieldObjectRally, IHasAlliance, ICameraFocusable
{
    /// <summary>That of its troop on the map.</summary>
    public long ObjectId => objectId;

    /// <summary>The kinds of soldiers that the leader asks for.</summary>
    public ERallyUnitRecommendFlag UnitRecommendFlag { get; internal set; }
    public long MaxSoldierAmount { get; private set; }
    public long CurSoldierAmount { get; private set; }

    /// <summary>How many soldiers march in it, whoever its members are.</summary>
    public long AttackerAmount { get; private set; }

    /// <summary>How many more soldiers may join an ally's rally.</summary>
    public long Room => Math.Max(0, MaxSoldierAmount - CurSoldierAmount);

    /// <summary>An ally's rally that the player is not in yet, and that still takes somebody.</summary>
    public bool IsOpenToMe => IsAllyRally && !IsLeader && !StationData.IsJoined() && State != ERallyStateType.StandBy && Room > 0;
    public DateTime StartTime { get; private set; }
    public int ReadyTimeSec { get; private set; }
    public ERallyStateType State { get; internal set; }
    public DateTime StateUpdateTime { get; internal set; }
    public CitySummary LeaderCity { get; private set; } = null!;
    public FieldObjectSummaryBase Target { get; private set; } = null!;

    /// <summary>Who has arrived and who is on the way: the members of an ally's rally, the defenders against an enemy's.</summary>
    public StationData StationData { get; private set; } = null!;
    public FieldObjectMoveData? MoveData { get; internal set; }

    /// <summary>It does not aim at something of the player's alliance.</summary>
    public bool IsAllyRally { get; private set; }

    /// <summary>It is over.</summary>
    public bool IsDisposed { get; private set; }

    /// <summary>Anything but its members has changed, or it is over.</summary>
    public Signal OnUpdated { get; } = new();
    public Signal OnTroopUpdated { get; } = new();
    public Signal<IFieldObject> OnRelationShipChanged { get; } = new();

    public DateTime ReadyEndTime => StartTime.AddSeconds(ReadyTimeSec);
    public DateTime ArrivalTime => StateUpdateTime + FieldObjectTimeUtil.GetEstimatedArrivalTime(MoveData);
    public bool IsLeader => LeaderCity.IsMine();

    /// <summary>It has not left its leader's city yet.</summary>
    public bool IsGathering => State is ERallyStateType.Ready or ERallyStateType.StandBy;

    /// <summary>When it sets out or arrives; null while that is not known.</summary>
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

    /// <summary>When a member that is on its way will be there.</summary>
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

    // Whose side it is on is settled last: the first record of any rally counts its soldiers itself.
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

    /// <summary>The map knows better how many soldiers the members that have arrived have left. True when that changed anything.</summary>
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

    // Legs count in whole seconds, so the march outlasts its path a little: it waits at the last point.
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
