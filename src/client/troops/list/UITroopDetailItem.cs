/*
 * Ties one list row to a march and keeps its texts and buttons up to date. `SetData` can run many
 * times on the same row, so it first ends the listeners and the timer of the previous troop, which
 * share one lifetime, and then adds those of the new one. State changes, battle changes and the
 * timer all lead to `UpdateProperty`, which asks `MarchStatus` anew each time. The position and
 * destination buttons ask again at the click, so they follow the march as it is then.
 */
namespace Verdanth;

/// <summary>A row of the troop list: a march with what it does and where it goes, or a free place for one.</summary>
public sealed class UITroopDetailItem : UIWidget
{
    // No signal tells when positions, times or rallies change, so the row is updated at this interval.
    private const float RefreshSeconds = 0.5f;

    private readonly Lifetime _bound = new();

    [Required]
    private SceneObject _goMarch,
        _goFree,
        _goSelected,
        _goGathering;

    [Required]
    private UITroopIconSimple _troopIcon;

    [Required]
    private Label _nameText,
        _countString,
        _stateText,
        _destArriveTimeText,
        _resourceGatherText;

    [Required]
    private Picture _gatherProgress;

    [Required]
    private UIORVEKButton _returnButton,
        _detailButton,
        _positionButton,
        _destinationButton;

    /// <summary>The troop in the row; null for a free place.</summary>
    public FieldObjectTroop? BoundTroop { get; private set; }

    public Action<FieldObjectTroop>? DetailClickEvent { get; set; }

    /// <summary>Called when a button in the row moves the camera, or sends a scout to the nearest fog.</summary>
    public Action? OnAction { get; set; }

    public void SetData(FieldObjectTroop? troop, bool isSelected)
    {
        // Has to come before the new listeners: the list binds its rows again at every refill, and
        // a click would otherwise also reach the handlers added for an earlier troop.
        _bound.Clear();
        // Ends a tap that has begun, since it was meant for the troop that the row showed before.
        if (troop != BoundTroop)
            Fingers.LetGo(Owner);
        BoundTroop = troop;
        _goMarch.Active = troop is not null;
        _goFree.Active = troop is null;
        _goSelected.Active = isSelected;
        // Stands above the return, so a free place passes its null here too.
        _troopIcon.SetData(troop, bShowStateIcon: true, bShowRageGuage: false, bShowHpGauge: true);
        if (troop is null)
            return;
        _returnButton.OnClick.Listen(_bound, troop.RequestMoveToHome);
        // The callback is read at the click and not captured now, so the one that is set at that
        // moment gets the troop.
        _detailButton.OnClick.Listen(_bound, () => DetailClickEvent?.Invoke(troop));
        _positionButton.OnClick.Listen(_bound, () => GoTo(MarchStatus.Of(troop).Position));
        _destinationButton.OnClick.Listen(_bound, () => GoToDestination(troop));
        troop.OnTroopStateChanged.Listen(_bound, _ => UpdateProperty());
        troop.OnBattleChanged.Listen(_bound, _ => UpdateProperty());
        Util.PeriodicCall(UpdateProperty, RefreshSeconds).EndWith(_bound);
        UpdateProperty();
    }

    /// <summary>
    /// Clears the lifetime but doesn't dispose of it, since a later `SetData` adds listeners to it
    /// again. Only `OnDestroyed` ends it for good.
    /// </summary>
    protected override void HandleRelease()
    {
        base.HandleRelease();
        _bound.Clear();
        BoundTroop = null;
    }

    protected override void OnDestroyed()
    {
        _bound.Dispose();
        base.OnDestroyed();
    }

    private void UpdateProperty()
    {
        if (BoundTroop is not { } troop)
            return;
        var status = MarchStatus.Of(troop);
        // A user troop goes by the name of its primary commander, or by an empty text if it has
        // none. Other marches show their own name.
        _nameText.Text = troop is FieldObjectUserTroop ? troop.GetPrimaryCommanderData()?.Name ?? "" : Markup.Literal(troop.GetName());
        _countString.Owner.Active = troop is FieldObjectUserTroop;
        _countString.Text = troop.CurrentSoldierCount.ToThousandSeperated();
        _stateText.Text = status.Text;
        _returnButton.Owner.Active = status.CanRecall;
        _positionButton.Text = (status.Position ?? troop).GetWorldPosition().ToCoordinateString();
        _destinationButton.Owner.Active = status.DestinationText.Length > 0;
        _destinationButton.Text = status.DestinationText;

        // Both the status and the troop's own updater must report gathering. If either doesn't,
        // this is null and the progress part is hidden below.
        var gathering =
            status.IsGathering && troop is FieldObjectUserTroop { GatherUpdater.IsGathering: true } gatherer
                ? gatherer.GatherUpdater
                : null;
        // Rounded to whole seconds: with 89.6 seconds left the text is made from 90, with 89.4
        // from 89.
        _destArriveTimeText.Text = status.EndsAt is { } time
            ? FieldObjectTimeUtil.GetCountDownText(TimeSpan.FromSeconds(Math.Round((time - TimeUtil.Now).TotalSeconds)))
            : "";
        _goGathering.Active = gathering is not null;
        if (gathering is null)
            return;
        // A load of 300 with a maximum of 1,200 gives 0.25.
        _gatherProgress.Amount = MathUtil.SafeDivide((float)gathering.CurrentLoadAmount, gathering.MaxLoadAmount, 0);
        _resourceGatherText.Text = $"{gathering.CurrentLoadAmount.ToThousandSeperated()}/{gathering.MaxLoadAmount.ToThousandSeperated()}";
    }

    /// <summary>
    /// For a scout on its way to fog, the button gives an order instead of moving the camera. If
    /// the troop is no scout, or no data is found for its index, the camera goes to the destination
    /// as for other marches.
    /// </summary>
    private void GoToDestination(FieldObjectTroop troop)
    {
        var status = MarchStatus.Of(troop);
        if (
            status.LeadsToFog
            && troop is FieldObjectScoutTroop { Index: var index }
            && ScoutManager.Instance.GetScoutData(index) is { } scout
        )
        {
            OnAction?.Invoke();
            ScoutManager.Instance.ExploreNearestFog(scout, isChosen: false).Forget();
        }
        else
            GoTo(status.Destination);
    }

    private void GoTo(ICameraFocusable? target)
    {
        OnAction?.Invoke();
        CameraManager.Instance.MoveToTargetFieldObjectAndSelect(target).Forget();
    }
}
