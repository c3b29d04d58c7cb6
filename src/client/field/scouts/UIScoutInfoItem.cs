namespace Verdanth;

/// <summary>
/// A row of `UIScoutInfoPopup`: a scout, its position and progress, and buttons that lead to the scout, to its target and to the nearest
/// fog.
/// </summary>
public sealed class UIScoutInfoItem : UIWidget
{
    [Required]
    private UIScoutCard _card;

    // Covers the row of a scout that cannot be used yet.
    [Required]
    private SceneObject _locked;

    [Required]
    private Label _lockedText;

    [Required]
    private Label _positionText;

    // The name of the memorial that the scout is going to or works on.
    [Required]
    private Label _destinationText;

    [Required]
    private UITimerSlider _progressSlider;

    [Required]
    private UIORVEKButton _progressButton;

    [Required]
    private UIORVEKButton _scoutButton;

    [Required]
    private UIORVEKButton _destinationButton;

    private readonly Lifetime _bound = new(),
        _following = new();
    private ScoutData? _scoutData;

    /// <summary>Shows a scout. `onAction` is called before a button moves the camera, so that the window can close.</summary>
    public void SetData(ScoutData scout, Action onAction)
    {
        _bound.Clear();
        _scoutData = scout;
        _card.SetData(scout);
        ScoutManager.Instance.OnUpdateScout.Listen(_bound, UpdateProperty);
        Bind(_progressButton, () => CameraManager.Instance.MoveToTargetFieldObjectAndSelect(scout.ScoutTroop?.GetCameraFollowingTarget()));
        Bind(_destinationButton, () => CameraManager.Instance.MoveToTargetFieldObjectAndSelect(scout.ScoutTargetFieldObject));
        Bind(_scoutButton, () => ScoutManager.Instance.ExploreNearestFog(scout, isChosen: false));
        UpdateProperty();

        void Bind(UIORVEKButton button, Func<Task> way) =>
            button.OnClick.Listen(
                _bound,
                () =>
                {
                    onAction();
                    way().Forget();
                }
            );
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        _bound.Clear();
        _following.Clear();
        _scoutData = null;
    }

    private void UpdateProperty()
    {
        var scout = _scoutData!;
        _locked.Active = !scout.IsUnlock;
        _card.Owner.Active = scout.IsUnlock;
        _lockedText.Text = StringUtil.FormatUI("UIScoutInfoPopup_Locked", scout.GetName(), scout.UnlockLevel);
        var hasTarget = !scout.IsProgress && scout.ScoutTargetFieldObject is not null;
        _progressButton.Owner.Active = scout.IsSpawned;
        _destinationButton.Owner.Active = hasTarget;
        _destinationText.Text = (scout.ScoutTargetFieldObject as FieldObjectMemorial)?.GetName();
        _scoutButton.Owner.Active = scout.IsUnlock && !scout.IsProgress && !hasTarget && !FogManager.Instance.FogData.IsAllCleared;

        var work = scout.ScoutTroop?.GetWorkSpan();
        _progressSlider.Owner.Active = work is not null;
        if (work is var (start, end))
            _progressSlider.SetData(start, end);

        _following.Clear();
        _positionText.Text = scout.IsSpawned ? scout.GetPosition().ToCoordinateString() : "";
        scout.ScoutTroop?.OnPositionChanged.Listen(_following, place => _positionText.Text = place.ToCoordinateString());
    }
}
