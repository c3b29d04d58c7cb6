/*
 * Binds one rally to a row that can be used again for another, and keeps it current. The public
 * UpdateContext stores the rally and listens to it: its general signal redraws the whole row, its
 * troop signal only the part from UpdateTroop on, which runs through UpdatePhase to ShowPhase. Two
 * lifetimes are kept apart: one holds the listeners for the bound rally, the other the running
 * countdown, which is replaced whenever the phase is drawn. ShowWanted reads the bound rally as
 * well, so a rally must be bound before it is called.
 */
using System.Numerics;
using DataCenter;

namespace Verdanth;

/// <summary>A rally in a row: the player's alliance on the left, the other side on the right, and between them the rally's state.</summary>
public sealed class UIRallyMemberListWidget : UIWidget
{
    public enum ESliderColor
    {
        Green,
        Yellow,
        Red,
    }

    [Required]
    private UIRallyItemWidget _allyObject,
        _targetObject;

    [Required]
    private UIORVEKButton _joinButton,
        _cancelButton;

    // Opens the rally's details; null when the row is part of these details.
    private UIORVEKButton? _itemButton;

    [Required]
    private SceneObject _allyRallyObjects,
        _targetRallyObjects;

    [Required]
    private UITimerSlider _slider;

    [Required]
    private Picture _sliderBar;

    [Required]
    private Label _sliderText,
        _troopCountText,
        _attackersText,
        _distanceText;

    private Map<ESliderColor, Sprite> _sliderColors = [];
    private Map<ERallyUnitRecommendFlag, SceneObject> _recommandObjects = [];

    private readonly Lifetime _bound = new(),
        _countDown = new();
    private RallyInfoData _rally = null!;

    public void UpdateContext(RallyInfoData rally)
    {
        // Drops the listeners for the rally shown before. Otherwise a row that is given a second
        // rally would react to both, and one tap would act twice.
        _bound.Clear();
        _rally = rally;
        rally.OnUpdated.Listen(_bound, UpdateContext);
        rally.OnTroopUpdated.Listen(_bound, UpdateTroop);
        _joinButton.OnClick.Listen(_bound, OnJoinButtonClicked);
        // The question uses the parameter and not the field, so a late answer still cancels the
        // rally it was asked about, even if the row shows another by then.
        _cancelButton.OnClick.Listen(
            _bound,
            () => UIManager.Instance.Ask("UIRallyCancel", () => RallyManager.Instance.RequestRallyDisperse(rally).Forget())
        );
        _itemButton?.OnClick.Listen(_bound, () => UIRallyInfoPopup.Open(rally));
        UpdateContext();
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        _bound.Clear();
        // Ends the countdown, which would otherwise go on writing to the label of a released row.
        _countDown.Clear();
    }

    private void UpdateContext()
    {
        if (_rally.IsDisposed)
            return;
        var isOurs = _rally.IsAllyRally;
        // The left side is the leader's city when the alliance attacks, and the target when it is
        // attacked. The distance below is thus the player's way to the meeting point, or to the
        // place that needs help.
        var own = isOurs ? _rally.LeaderCity : _rally.Target;
        var isLeading = isOurs && _rally.IsLeader;
        _allyRallyObjects.Active = isOurs;
        _targetRallyObjects.Active = !isOurs;
        _allyObject.SetTarget(own);
        _targetObject.SetTarget(isOurs ? _rally.Target : _rally.LeaderCity);
        var distance = Vector2.Distance(own.GetWorldPosition(), MyCharacterContextManager.Instance.CityPosition);
        _distanceText.Text = isLeading ? "" : StringUtil.FormatUI("Rally_Distance", WorldUtil.ToDistanceString(distance));
        _cancelButton.Owner.Active = isLeading;
        _joinButton.Text = isOurs ? StringUtil.FormatUI("Rally_Join") : StringUtil.FormatUI("Rally_Reinforce");
        ShowWanted(_rally.UnitRecommendFlag);
        UpdateTroop();
    }

    /// <summary>Shows the kinds of soldiers that the leader asks for, or has just chosen.</summary>
    public void ShowWanted(ERallyUnitRecommendFlag wanted)
    {
        // Each mark is tested for its own flag, so several can be lit at once. In a rally against
        // the alliance all are off.
        foreach (var (kind, mark) in _recommandObjects)
            mark.Active = _rally.IsAllyRally && wanted.HasFlag(kind);
    }

    private void UpdateTroop()
    {
        // Null when the target is of a kind in which no troops can stay. The limit is then 0 and
        // the button for reinforcing stays hidden.
        var place = _rally.Target as IFieldObjectStayable;
        var most = _rally.MaxSoldierAmount;
        if (!_rally.IsAllyRally)
            most = place is null ? 0 : AllianceUtil.GetStationMaxTroopSize(place);
        var count = _rally.CurSoldierAmount.ToThousandSeperated();
        _attackersText.Owner.Active = !_rally.IsAllyRally;
        _attackersText.Text = _rally.AttackerAmount.ToThousandSeperated();
        // A limit of 0 counts as none: 300 soldiers with a limit of 800 give "300/800", without a
        // limit just "300".
        _troopCountText.Text = most > 0 ? $"{count}/{most.ToThousandSeperated()}" : count;
        // For a rally of the alliance, the rally itself tells whether the player may join.
        // Reinforcing needs a target that accepts troops and has room left: at 799 of 800 the
        // button is there, at 800 it is gone.
        _joinButton.Owner.Active = _rally.IsAllyRally
            ? _rally.IsOpenToMe
            : place?.IsStayableState() == true && _rally.CurSoldierAmount < most;
        UpdatePhase();
    }

    private void UpdatePhase()
    {
        var isOurs = _rally.IsAllyRally;
        switch (_rally.State)
        {
            case ERallyStateType.Ready:
                ShowPhase(ESliderColor.Green, isOurs ? "AllianceRally_Ready" : "EnemyRally_Ready", _rally.StartTime);
                break;
            // The guarded case must stand before the plain one, which then takes only the rallies
            // against the alliance and shows no time for them.
            case ERallyStateType.StandBy when isOurs:
                ShowPhase(ESliderColor.Yellow, "AllianceRally_StandBy", _rally.ReadyEndTime);
                break;
            case ERallyStateType.StandBy:
                ShowPhase(ESliderColor.Green, "EnemyRally_StandBy", null);
                break;
            case ERallyStateType.Move:
                ShowPhase(ESliderColor.Yellow, isOurs ? "AllianceRally_Move" : "EnemyRally_Move", _rally.StateUpdateTime);
                break;
            // Every state without a case of its own is shown as a battle, so a new state needs its
            // own case above.
            default:
                ShowPhase(ESliderColor.Red, isOurs ? "AllianceRally_Battle" : "EnemyRally_Battle", null);
                break;
        }
    }

    // Shows the rally's state as a bar and a text. Without a start or an end time the bar is full, and the text has no time.
    private void ShowPhase(ESliderColor color, string textId, DateTime? start)
    {
        // Stopped before either branch, or the old countdown would overwrite the new text within
        // moments, even a text without a time.
        _countDown.Clear();
        _sliderBar.Sprite = _sliderColors.Get(color);
        var text = StringTable.GetUIString(textId);
        if (start is null || _rally.StateEndTime is not { } end)
        {
            _slider.SetRatioOneTime(1);
            // The text has a gap for the time; an empty string fills it so that the placeholder
            // does not show.
            _sliderText.Text = StringUtil.SafeFormat(text, "");
            return;
        }
        _slider.SetData(start.Value, end);
        TimeStringFormatter
            .GetTimeStringObservable(end, TimeStringFormatter.ETimeFormat.CountDown, text)
            .Subscribe(_countDown, time => _sliderText.Text = time);
    }

    // Opens the troop list for this rally. All windows are closed first, since the list belongs to the map. That releases this row, too, so
    // `_rally` is read before.
    private void OnJoinButtonClicked()
    {
        var rally = _rally;
        var place = rally.Target.GetWorldPosition();
        UIManager.Instance.CloseAll();
        if (rally.IsAllyRally)
            PanelActions.JoinRally(rally).Forget();
        else
            UITroopProcessionLayerPopup.Open(place, rally.Target, ETargetType.Stay, rally.StationData).Forget();
    }
}
