using DataCenter;

namespace Verdanth;

/// <summary>
/// A member of a rally: the player's name, the troop, and whether it has arrived. The rally's leader can expel the member, and the troop's
/// owner can withdraw it.
/// </summary>
public sealed class UIRallyAllyMemberListItem : UIWidget
{
    [Required]
    private UIUserThumbnailWidget _userThumbnail;

    [Required]
    private UITroopCard _troop;

    [Required]
    private Label _userNameText,
        _moveRemainTimeText;

    [Required]
    private SceneObject _captainObject,
        _arrivalObject,
        _moveObject,
        _battleObject;

    [Required]
    private UIORVEKButton _deportButton,
        _joinCancelButton,
        _thisItemButton;

    private readonly Lifetime _bound = new();

    /// <summary>
    /// Shows a member. `unfolded` has the ids of the troops whose soldiers are shown. It belongs to the window, since rows are used again
    /// for other members.
    /// </summary>
    public void SetData(RallyInfoData rally, StationTroopData member, HashSet<long> unfolded)
    {
        _bound.Clear();
        var isCaptain = member.objectId == rally.StationData.leaderObjectId;
        var name = Markup.Literal(member.characterName);
        _userThumbnail.UpdateProfileImage(member.characterImage);
        _userNameText.Text = name;
        _captainObject.Active = isCaptain;
        _troop.SetData(member.commanderData.Select(static one => (one.templateId, one.level)), member.soldierData);
        Unfold(unfolded.Contains(member.objectId));
        ShowState(rally, member);

        var rallies = RallyManager.Instance;
        _deportButton.Owner.Active = rally is { IsAllyRally: true, IsLeader: true, IsGathering: true } && !isCaptain;
        _joinCancelButton.Owner.Active =
            rally is { IsAllyRally: true, IsLeader: false } && TroopManager.Instance.IsMyTroop(member.objectId);
        _deportButton.OnClick.Listen(
            _bound,
            () => UIManager.Instance.Ask("UIRallyJoinUserExpel", () => rallies.RequestRallyDeport(rally, member).Forget(), name)
        );
        _joinCancelButton.OnClick.Listen(
            _bound,
            () => UIManager.Instance.Ask("UIRallyJoinCancel", () => rallies.RequestRallyJoinCancel(member).Forget())
        );
        _thisItemButton.OnClick.Listen(
            _bound,
            () =>
            {
                if (!unfolded.Remove(member.objectId))
                    unfolded.Add(member.objectId);
                Unfold(unfolded.Contains(member.objectId));
            }
        );
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        _bound.Clear();
    }

    private void Unfold(bool isOpen)
    {
        _troop.Unfold(isOpen);
        ChangeSizeEvent?.Invoke(_troop.UnfoldedHeight);
    }

    private void ShowState(RallyInfoData rally, StationTroopData member)
    {
        var isFighting = rally.State == ERallyStateType.Battle;
        var isMoving = !isFighting && (IsMarching(rally) || !rally.HasArrived(member));
        _battleObject.Active = isFighting;
        _moveObject.Active = isMoving;
        _arrivalObject.Active = !isFighting && !isMoving;
        _moveRemainTimeText.Text = "";
        if (isMoving && GetArrivalTime(rally, member) is { } arrival)
            TimeStringFormatter
                .GetTimeStringObservable(arrival, TimeStringFormatter.ETimeFormat.CountDown, StringTable.GetUIString("RallyTroopMove"))
                .Subscribe(_bound, time => _moveRemainTimeText.Text = time);
    }

    // Whether the listed troops march with the rally. For an enemy's rally the defenders are listed, who don't.
    private static bool IsMarching(RallyInfoData rally) => rally is { IsAllyRally: true, State: ERallyStateType.Move };

    private static DateTime? GetArrivalTime(RallyInfoData rally, StationTroopData member)
    {
        if (rally.HasArrived(member))
            return rally.ArrivalTime;
        if (member.moveData is not { speed: > 0 })
            return null;
        if (!IsMarching(rally))
            return RallyInfoData.GetArrivalTime(member);
        return TimeUtil.Now
            + FieldObjectTimeUtil.GetEstimatedArrivalTime(member.position, rally.GetWorldPosition(), rally.MoveData?.speed ?? 0);
    }
}
