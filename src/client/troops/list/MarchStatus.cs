/*
 * Turns the present state of a troop into the text, end time, destination and camera position that
 * the troop list shows. `Of` picks one of four ways in a fixed order: a rally comes first, then a
 * carriage on its way to deliver, then a scout, and Alone takes the rest. The result is a snapshot
 * that does not follow the troop, so it has to be made again when the march changes. End times are
 * mostly the present time plus the troop's time left; a rally that is not on the move gives its
 * own.
 */
using DataCenter;

namespace Verdanth;

/// <summary>What the troop list shows of a march at this moment.</summary>
/// <param name="EndsAt">When the troop arrives, has gathered all it can, or its rally sets out; null when there is no such time.</param>
/// <param name="LeadsToFog">Whether the destination is the nearest fog, which a scout without a target could explore.</param>
/// <param name="Position">What the camera moves to when the player wants to see the troop.</param>
public sealed record MarchStatus(
    string Text,
    bool CanRecall,
    DateTime? EndsAt = null,
    string DestinationText = "",
    ICameraFocusable? Destination = null,
    ICameraFocusable? Position = null,
    bool IsGathering = false,
    bool LeadsToFog = false
)
{
    /// <summary>
    /// The rally is looked up before the type of the troop is tested, so a troop in a rally gets
    /// the rally's texts whatever its own state is.
    /// </summary>
    public static MarchStatus Of(FieldObjectTroop troop)
    {
        // Stays null for troops that are not a FieldObjectUserTroop, and Alone then treats them as
        // having no target.
        var target = (troop as FieldObjectUserTroop)?.UserTroopTarget;
        if (RallyManager.Instance.GetRallyInfoFromTroopObjectId(troop.ObjectId) is { } rally)
            return InRally(troop, rally);
        // Only the way to the receiver is special. In its other states a carriage falls through to
        // Alone.
        if (troop is FieldObjectAssistCarriage { AssistCarriageState: EAssistCarriageState.MoveToTarget } carriage)
            return Delivering(carriage);
        if (troop is FieldObjectScoutTroop scout)
            return Scouting(scout);
        // Alone decides the text, the recall and the time; destination and position are added
        // here, so that each of its cases gets them.
        return Alone(troop, target) with
        {
            DestinationText = target is null ? "" : TargetTexts.Describe(target).Destination,
            Destination = target as ICameraFocusable,
            Position = troop.GetCameraFollowingTarget(),
        };
    }

    private static MarchStatus Alone(FieldObjectTroop troop, IFieldObject? target)
    {
        // A troop that stays somewhere counts as fighting, too, when the object it stays in is in
        // battle, even if its own staying state says otherwise.
        var fights = troop.IsStay
            ? troop.StayingInfo.StayAtBattleState == EBattleState.Battle || target is FieldObjectCommon { IsInBattle: true }
            : troop.IsInBattle;
        // Without a target, or with one of a kind that has no attack text, the state below decides
        // the text even during a fight.
        if (fights && target is not null && TargetTexts.Describe(target).GetAttackText() is { } attack)
            return new MarchStatus(attack, CanRecall: true);
        var arrival = TimeUtil.Now + troop.GetTimeLeft();
        // The order matters for Staying: the case with a target must come before the one it shares
        // with Holding, or the target's own text would never show. Troops that are defeated or
        // already returning cannot be recalled.
        return troop.CurrentTroopState switch
        {
            TroopState.Defeating => new MarchStatus(Ui("TroopsPopupText_Defeat"), CanRecall: false),
            TroopState.ReturningHome => new MarchStatus(Ui("TroopsPopupText_Retreating"), CanRecall: false, arrival),
            TroopState.Moving => new MarchStatus(TargetTexts.GetMoveText(target), CanRecall: true, arrival),
            TroopState.Staying when target is not null => new MarchStatus(TargetTexts.Describe(target).GetStayText(), CanRecall: true),
            TroopState.Holding or TroopState.Staying => new MarchStatus(Ui("TroopsPopupText_Waiting"), CanRecall: true),
            TroopState.Gathering => new MarchStatus(troop.GetStateText(), CanRecall: true, arrival, IsGathering: true),
            _ => new MarchStatus(troop.GetStateText(), CanRecall: true),
        };
    }

    /// <summary>
    /// A scout's state comes from two places: the troop knows its movement and work, ScoutManager
    /// its target and whether it is free. If the manager has no data, there is neither a target nor
    /// a fog to go to.
    /// </summary>
    private static MarchStatus Scouting(FieldObjectScoutTroop troop)
    {
        var scout = ScoutManager.Instance.GetScoutData(troop.Index);
        var target = scout?.ScoutTargetFieldObject;
        var isFree = scout is { IsUnlock: true, CanScout: true } && !FogManager.Instance.FogData.IsAllCleared;
        var destination = isFree ? Ui("TroopList_NearestFog") : "";
        return new MarchStatus(
            troop.GetStateText(),
            CanRecall: troop.ScoutState is not (EScoutState.Return or EScoutState.InProgress),
            troop.IsMoving || troop.GetWorkSpan() is not null ? TimeUtil.Now + troop.GetTimeLeft() : null,
            target is null ? destination : TargetTexts.Describe(target).Destination,
            target,
            troop.GetCameraFollowingTarget(),
            LeadsToFog: isFree
        );
    }

    // The text for a carriage that brings goods. The receiver's city may be outside the loaded map, so the member list is asked for the
    // name, too.
    private static MarchStatus Delivering(FieldObjectAssistCarriage carriage)
    {
        // Adds the amounts of all currencies into one number: 500 of one and 300 of another show
        // as 800.
        var goods = carriage.CurrencyDatas.Sum(static one => one.amount);
        var city = FieldObjectContextManager.Instance.GetCity(carriage.MoveTargetObjectId);
        // The two lookups take different ids: the city is found by MoveTargetObjectId, the member
        // by TargetObjectID.
        var receiver = city?.Nickname ?? AllianceManager.Instance.Info.GetMember(carriage.TargetObjectID)?.name ?? "";
        return new MarchStatus(
            StringUtil.FormatUI("TroopsPopupText_MoveAssist", goods.ToThousandSeperated()),
            CanRecall: true,
            TimeUtil.Now + carriage.GetTimeLeft(),
            StringUtil.FormatUI("TroopsPopupText_GoalVillage", Engine.Markup.Literal(receiver)),
            city ?? AllianceManager.Instance.FindMemberCity(carriage.MoveTargetObjectId),
            carriage.GetCameraFollowingTarget()
        );
    }

    /// <summary>
    /// Tells troops that are marching from those that wait or fight with the rally. The first kind
    /// shows the troop's own time and position, the second those of the rally.
    /// </summary>
    private static MarchStatus InRally(FieldObjectTroop troop, RallyInfoData rally)
    {
        var isGathering = rally.State is ERallyStateType.Ready or ERallyStateType.StandBy;
        // While the rally gathers, its leader does not count as on the way, even if the troop's
        // state is Moving. A member who marches to the gathering does; once the rally has set out,
        // so does the leader.
        var isOnItsWay = troop is { CurrentTroopState: TroopState.Moving, IsStay: false } && !(isGathering && rally.IsLeader);
        if (isOnItsWay)
        {
            var leader = rally.LeaderCity is { } city ? TargetTexts.Describe(city).NameWithTag : "";
            return new MarchStatus(
                isGathering ? Ui("RallyJoinMove") : Ui("RallyMove"),
                CanRecall: !rally.IsLeader || rally.State == ERallyStateType.Battle,
                rally.State == ERallyStateType.Battle ? null : TimeUtil.Now + troop.GetTimeLeft(),
                isGathering
                    ? StringUtil.FormatUI("RallyDestination_City", leader)
                    : StringUtil.FormatUI("RallyDestination_RallyTroop", leader),
                isGathering ? rally.LeaderCity as ICameraFocusable : rally,
                troop
            );
        }
        var target = rally.Target is { } aim ? TargetTexts.Describe(aim).NameWithTag : "";
        // The last case takes battle and any other state, so a new state would read as a fight
        // until it gets its own case.
        var text = rally.State switch
        {
            ERallyStateType.Ready => Ui("RallyReady"),
            ERallyStateType.StandBy => Ui("RallyStandBy"),
            ERallyStateType.Move => Ui("RallyMove"),
            _ => StringUtil.FormatUI("RallyBattle", target),
        };
        // Until the rally sets out, the camera goes to the leader's city; afterwards it goes to
        // the rally itself.
        var position = isGathering ? rally.LeaderCity as ICameraFocusable : rally;
        return new MarchStatus(text, CanRecall: false, rally.StateEndTime, target, rally.Target as ICameraFocusable, position);
    }

    /// <summary>
    /// A missing text becomes an empty one, because `Text` must not be null.
    /// </summary>
    private static string Ui([Engine.RowOf("StringUI")] string id) => StringTable.GetUIString(id) ?? "";
}
