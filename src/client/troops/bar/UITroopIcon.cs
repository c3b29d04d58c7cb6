namespace Verdanth;

/// <summary>
/// One of the player's troops in the troop bar: its portrait, its state, its number of soldiers, and the time that is left.
/// </summary>
public sealed class UITroopIcon : UITroopIconSimple
{
    // Taps count as one series until this many seconds pass without another tap.
    private const float MaxTapPause = 0.2f;

    [Required]
    private UIORVEKButton _button;

    private Label? _txtmState,
        _txtmAmount,
        _txtmTime;
    private SceneObject? _goSelected,
        _goFirstScoutLine;
    private IDisposable? _endOfTaps;
    private int _taps;

    /// <summary>Raised at the end of a series of taps, with their number.</summary>
    public Signal<(UITroopIcon Icon, int Count)> OnTapped { get; } = new();

    public bool IsScoutTroop => FieldObjectTroop?.FieldObjectType == EFieldObjectType.Scout;

    public void SetTroop(FieldObjectTroop troop) => SetData(troop, bShowStateIcon: true, bShowRageGuage: true, bShowHpGauge: true);

    public void Select(bool isSelected) => _goSelected.SetActiveSafe(isSelected);

    public void SetActiveFirstScoutLine(bool active) => _goFirstScoutLine.SetActiveSafe(active);

    /// <summary>Returns what the camera goes to after a tap: the troop, or the place where it works or stays.</summary>
    public ICameraFocusable? GetCameraFollowingTarget() => FieldObjectTroop?.GetCameraFollowingTarget();

    public override void ShowFallen()
    {
        base.ShowFallen();
        _button.State = EUIButtonState.Disable;
        _txtmState.SetTextSafe(StringUtil.FormatUI("Adventure_TroopFallen"));
        _txtmAmount.SetTextSafe("0");
        _txtmTime.SetTextSafe("");
    }

    protected override void Bind(FieldObjectTroop? troop)
    {
        base.Bind(troop);
        _taps = 0;
        Select(troop is not null && TroopManager.Instance.IsGrabbed(troop.ObjectId));
        if (troop is null)
            return;
        _button.OnClick.Listen(Bound, CountTap);
        troop.OnMoveDataChanged.Listen(Bound, Redraw);
        Util.PeriodicCall(Redraw, 1).EndWith(Bound);
    }

    protected override void Redraw()
    {
        base.Redraw();
        if (FieldObjectTroop is not { } troop)
            return;
        var isOut = troop is { FieldObjectDataType: EFieldObjectDataType.InstanceDungeon, CurrentTroopState: TroopState.Defeating };
        _button.State = isOut ? EUIButtonState.Disable : EUIButtonState.Normal;
        _txtmState.SetTextSafe(troop.GetStateText());
        _txtmAmount.SetTextSafe(
            troop is FieldObjectUserTroop ? troop.CurSoldierAmount.ToThousandSeperated() : Markup.Literal(troop.GetName())
        );
        _txtmTime.SetTextSafe(FieldObjectTimeUtil.GetCountDownText(troop.GetTimeLeft()));
    }

    private void CountTap()
    {
        _taps++;
        if (_endOfTaps is not null)
        {
            _endOfTaps.Dispose();
            Bound.Remove(_endOfTaps);
        }
        _endOfTaps = Util.DelayedCall(EndTaps, MaxTapPause).EndWith(Bound);
    }

    private void EndTaps()
    {
        var count = _taps;
        _taps = 0;
        OnTapped.Raise((this, count));
    }
}
