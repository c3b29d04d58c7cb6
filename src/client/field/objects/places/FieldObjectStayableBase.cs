using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// A place that can hold troops: friends station theirs in it, others attack it. Before anything is sent, a chain of conditions is asked,
/// each of which tells the player itself why not.
/// </summary>
public abstract class FieldObjectStayableBase : FieldObjectCommon, IFieldObjectStayable
{
    public override bool IsGrabbableAtLongpressed() => this.IsMine();

    // What each kind answers; true lets the troops go on.

    /// <summary>The player's own troops may come home whatever the rest says.</summary>
    protected virtual bool CanMoveUnconditional => false;

    protected virtual bool IsBasicConditionSatisfiedForAlliance() => true;

    protected virtual bool IsLevelConditionSatisfiedForAlliance() => true;

    protected virtual bool IsEnoughLoadage(IEnumerable<FieldObjectUserTroop> troops) => true;

    /// <summary>Stops every attack.</summary>
    protected virtual bool IsProtected() => false;

    protected virtual bool IsMyLevelConditionSatisfiedForAttack(bool isRally) => true;

    protected virtual bool IsTargetConditionSatisfiedForAttack(bool isRally) => true;

    protected virtual bool IsAllianceJoined(bool isRally) => true;

    /// <summary>It is not our own alliance's.</summary>
    protected virtual bool IsTargetBelongsMyAlliance() => true;

    protected bool IsEnoughTroopSeatForStayable(int marchTroopCount)
    {
        if (!AllianceUtil.IsOneTroopPerUserStation(this) || marchTroopCount < 2 && this.IsStayableStateOneTroopPerUser())
            return true;
        FieldGame.Current.ShowToast("OneTroopPerOneUser");
        return false;
    }

    protected internal override bool OnDropInner(IReadOnlyList<IInputVisualizableProxy> grab)
    {
        var isOurs = this.IsMineOrAlly();
        if (grab.FirstOrDefault() is FieldObjectTroop)
        {
            var troops = grab.OfType<FieldObjectUserTroop>().ToList();
            (isOurs || this.IsNone() ? TryToMoveToAlliance(troops, Go) : TryToMoveToOpponentOrEnemy(Go, isRally: false)).Forget();

            void Go() => SendTroops(troops);
        }
        else
        {
            (isOurs ? TryToOrganizeTroopToAlliance(Form) : TryToOrganizeTroopToEnemy(Form, isRally: false)).Forget();

            void Form() => MarchWithStation(isOurs ? ETargetType.Stay : ETargetType.Action).Forget();
        }
        return true;
    }

    public override void RequestMarch()
    {
        if (this.IsMineOrAlly())
            TryToOrganizeTroopToAlliance(() => ListWithStation(ETargetType.Stay).Forget()).Forget();
        else
            TryToOrganizeTroopToEnemy(() => ListWithStation(ETargetType.Action).Forget(), isRally: false).Forget();

        async Task ListWithStation(ETargetType type)
        {
            if (await GetStation() is { } station)
                OpenMarchList(type, station);
        }
    }

    /// <summary>Troops that are out come to stay. The answer is whether they may.</summary>
    public async Task<bool> TryToMoveToAlliance(IReadOnlyList<FieldObjectUserTroop> troops, Action moveAction)
    {
        if (!CanMoveUnconditional)
        {
            if (troops.Any(troop => troop.MoveTargetObjectId == ObjectId))
            {
                FieldGame.Current.ShowToast("FailedStation_AlreadyStationed");
                return false;
            }
            if (
                !IsBasicConditionSatisfiedForAlliance()
                || !IsLevelConditionSatisfiedForAlliance()
                || !IsEnoughTroopSeatForStayable(troops.Count)
                || !IsEnoughLoadage(troops)
            )
                return false;
            var soldiers = troops.Sum(static troop => troop.CurrentSoldierCount);
            if (await GetStation() is not { } station)
                return false;
            if (AllianceUtil.GetRoom(station, this) is { } room && room < soldiers)
            {
                var text = StringTable.GetUIToastTextString("MaxTroopSizeExceed");
                FieldGame.Current.ShowToast("MaxTroopSizeExceed", StringUtil.SafeFormat(text, room.ToThousandSeperated()));
                return false;
            }
        }
        moveAction();
        return true;
    }

    /// <summary>Troops that are out attack it.</summary>
    public async Task<bool> TryToMoveToOpponentOrEnemy(Action moveAction, bool isRally)
    {
        if (!CanAttack(isRally) || isRally && this.IsAlreadyRallyTargeted() || !await IsStillConnected(isRally))
            return false;
        moveAction();
        return true;
    }

    /// <summary>A new troop is formed to stay in it.</summary>
    public Task<bool> TryToOrganizeTroopToAlliance(Action organizeAction)
    {
        var isPossible =
            IsBasicConditionSatisfiedForAlliance() && IsLevelConditionSatisfiedForAlliance() && IsEnoughTroopSeatForStayable(1);
        if (isPossible)
            organizeAction();
        return Task.FromResult(isPossible);
    }

    /// <summary>A new troop is formed to attack it.</summary>
    public async Task<bool> TryToOrganizeTroopToEnemy(Action organizeAction, bool isRally)
    {
        if (!CanAttack(isRally) || !await IsStillConnected(isRally) || isRally && this.IsAlreadyRallyTargeted())
            return false;
        organizeAction();
        return true;
    }

    /// <summary>Null when there is no answer, or when the object has left the map meanwhile.</summary>
    public async Task<StationData?> GetStation()
    {
        var id = ObjectId;
        var answer = await this.RequestStationInfo();
        return answer is { result: EResultCS.Success } && IsAlive && ObjectId == id ? answer.stationData : null;
    }

    private async Task MarchWithStation(ETargetType type)
    {
        if (await GetStation() is { } station)
            MarchHere(type, station);
    }

    // The object may have left the map when the answer comes, or be another one.
    private async Task<bool> IsStillConnected(bool isRally)
    {
        var id = ObjectId;
        if (!await this.IsTerritoryConnected())
            return false;
        if (IsAlive && ObjectId == id)
            return true;
        FieldGame.Current.ShowToast(isRally ? "FailedNotRallyObjectDisappear" : "FailedNotAttackObjectDisappear");
        return false;
    }

    /// <summary>As far as the client knows, and without a word to the player.</summary>
    public bool MayBeAttacked(bool isRally) => FieldGame.Current.Asks(() => CanAttack(isRally));

    private bool CanAttack(bool isRally) =>
        !IsProtected()
        && IsMyLevelConditionSatisfiedForAttack(isRally)
        && IsTargetConditionSatisfiedForAttack(isRally)
        && IsAllianceJoined(isRally)
        && IsTargetBelongsMyAlliance();
}
