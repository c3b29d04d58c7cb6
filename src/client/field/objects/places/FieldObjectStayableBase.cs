using DataCenter;

namespace Verdanth;

/// <summary>
/// An object on the map, such as a city, in which allies' troops can stay and that others can attack. Before troops are sent, each rule is
/// checked, and the player is told the first refusal.
/// </summary>
public abstract class FieldObjectStayableBase : FieldObjectCommon, IFieldObjectStayable
{
    public override bool IsGrabbableAtLongpressed() => this.IsMine();

    // The members below are rules that differ between cities, gather points and buildings. Where a rule returns a `Refusal`, null means
    // that the troops may march to the object.

    /// <summary>
    /// Whether the player's troops may go into the object without any check. True for the player's own city, since troops may always come
    /// home.
    /// </summary>
    protected virtual bool CanMoveUnconditional => false;

    /// <summary>Returns why troops cannot stay in the object.</summary>
    protected virtual Refusal? GetStayRefusal() => null;

    protected virtual Refusal? GetLoadRefusal(IEnumerable<FieldObjectUserTroop> troops) => null;

    /// <summary>Returns why the object cannot be attacked, as far as the client knows.</summary>
    public virtual Refusal? GetAttackRefusal(bool isRally) => null;

    private Refusal? GetSeatRefusal(int marchTroopCount)
    {
        var hasSeat = !AllianceUtil.IsOneTroopPerUserStation(this) || marchTroopCount < 2 && this.IsStayableStateOneTroopPerUser();
        return hasSeat ? null : new Refusal("OneTroopPerOneUser");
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

    /// <summary>
    /// Calls `moveAction`, which sends the troops to stay in the object, if no rule forbids it. Otherwise tells the player why and returns
    /// false.
    /// </summary>
    public async Task<bool> TryToMoveToAlliance(IReadOnlyList<FieldObjectUserTroop> troops, Action moveAction)
    {
        if (!CanMoveUnconditional)
        {
            var isComing = troops.Any(troop => troop.MoveTargetObjectId == ObjectId);
            var refusal = isComing
                ? new Refusal("FailedStation_AlreadyStationed")
                : GetStayRefusal() ?? GetSeatRefusal(troops.Count) ?? GetLoadRefusal(troops);
            if (refusal is not null)
                return Refuse(refusal);
            var soldiers = troops.Sum(static troop => troop.CurrentSoldierCount);
            if (await GetStation() is not { } station)
                return false;
            if (AllianceUtil.GetRoom(station, this) is { } room && room < soldiers)
                return Refuse(new Refusal("MaxTroopSizeExceed", room.ToThousandSeperated()));
        }
        moveAction();
        return true;
    }

    /// <summary>
    /// Calls `moveAction`, which sends troops to attack the object, if no rule forbids it. Otherwise tells the player why and returns
    /// false.
    /// </summary>
    public async Task<bool> TryToMoveToOpponentOrEnemy(Action moveAction, bool isRally)
    {
        if ((GetAttackRefusal(isRally) ?? this.GetRallyRefusal(isRally) ?? await GetConnectionRefusal(isRally)) is { } refusal)
            return Refuse(refusal);
        moveAction();
        return true;
    }

    /// <summary>
    /// Calls `organizeAction`, which forms a new troop to stay in the object, if no rule forbids it. Otherwise tells the player why and
    /// returns false.
    /// </summary>
    public Task<bool> TryToOrganizeTroopToAlliance(Action organizeAction)
    {
        if ((GetStayRefusal() ?? GetSeatRefusal(1)) is { } refusal)
            return Task.FromResult(Refuse(refusal));
        organizeAction();
        return Task.FromResult(true);
    }

    /// <summary>
    /// Calls `organizeAction`, which forms a new troop to attack the object, if no rule forbids it. Otherwise tells the player why and
    /// returns false.
    /// </summary>
    public async Task<bool> TryToOrganizeTroopToEnemy(Action organizeAction, bool isRally)
    {
        if ((GetAttackRefusal(isRally) ?? await GetConnectionRefusal(isRally) ?? this.GetRallyRefusal(isRally)) is { } refusal)
            return Refuse(refusal);
        organizeAction();
        return true;
    }

    /// <summary>
    /// Asks the server which troops stay in the object. Returns null when there is no answer, or when the object has left the map
    /// meanwhile.
    /// </summary>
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

    // Asks the server whether the object can be attacked. Some objects can be attacked only if the territory of the player's alliance
    // touches the object's territory. If the server refuses, returns a refusal without a toast, since the network code has already told the
    // player. While the answer is awaited, this instance may leave the map or be used for another object.
    private async Task<Refusal?> GetConnectionRefusal(bool isRally)
    {
        var id = ObjectId;
        if (!await this.IsTerritoryConnected())
            return Refusal.Silent;
        if (IsAlive && ObjectId == id)
            return null;
        return isRally ? new Refusal("FailedNotRallyObjectDisappear") : new Refusal("FailedNotAttackObjectDisappear");
    }

    private static bool Refuse(Refusal refusal)
    {
        refusal.Show();
        return false;
    }
}
