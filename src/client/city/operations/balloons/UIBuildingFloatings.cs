/*
 * Shows what hangs over a building in the city: balloons to tap, amounts just given, a progress
 * bar and the buttons for placing. BindProperty and BindActive subscribe to the managers' events,
 * filtered to the own Floatable, and end those subscriptions with the given lifetime. The handlers
 * take no data from an event; they call UpdateProperty, which reads the present state from the
 * managers again, or UpdateActive when visibility may have changed. CheckActive holds the rule for
 * visibility and differs by class: balloons yield to a selected building, while the progress bar
 * stays.
 */
using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>The base of what can be touched over a building. It gives way to the buttons of a selected one.</summary>
public abstract class UIBuildingBalloonFloating : UIFloatingTypeBase<Building>
{
    /// <summary>
    /// A null Floatable fails the pattern too, so without a building the answer is false and the
    /// camera is not asked.
    /// </summary>
    protected override bool CheckActive() =>
        Floatable is { IsSelected: false } && LODViewResource.IsVillageView(CameraManager.Instance.CurrentLod);

    /// <summary>
    /// Selecting and unselecting both change IsSelected, on which CheckActive depends, so either
    /// event must lead to UpdateActive.
    /// </summary>
    protected override void BindActive(Lifetime until) =>
        ConstructionManager
            .Instance.OnSelect.Merge(ConstructionManager.Instance.OnUnselect)
            .Where(one => one == Floatable)
            .Subscribe(until, _ => UpdateActive());
}

/// <summary>What a building has ready: one tap takes it.</summary>
public sealed class UIBuildingAcquireBalloonFloating : UIBuildingBalloonFloating
{
    private readonly AssetSlot<Sprite> _icon = new();

    [Required]
    private UIORVEKButton _btnSingleBalloonRoot = null!;
    private Picture? _imgSingleBalloon;
    private SceneObject? _goSingleBalloonFull;

    protected override void BindProperty(Lifetime until)
    {
        // Floatable is read at the tap, not when the handler is bound, so a tap without a building
        // does nothing.
        _btnSingleBalloonRoot.OnClick.Listen(until, () => Floatable?.OnBalloonTouch());
        BuildingBalloonManager
            .Instance.OnBuildingBalloonControlStateChanged.Where(control => control.Building == Floatable)
            .Subscribe(until, _ => UpdateProperty());
    }

    protected override void UpdateProperty()
    {
        // Without a building, or with a control that is absent or not shown, everything keeps its
        // last look.
        if (Floatable is not { } building || BuildingBalloonManager.Instance.GetControl(building.ObjectId) is not { IsShown: true } control)
            return;
        _btnSingleBalloonRoot.Owner.Name = $"Collect_{building.BuildingType}";
        _imgSingleBalloon.SetSpriteSafe(_icon.Get(control.GetIconPath(), Use));
        // The mark for a full store is switched off again in any other state, since the same
        // balloon is updated repeatedly.
        _goSingleBalloonFull.SetActiveSafe(control.State == BuildingBalloonControl.EState.Full);
    }
}

/// <summary>What a building invites to: a word, or a picture.</summary>
public sealed class UIBuildingPromoteBalloonFloating : UIBuildingBalloonFloating
{
    private readonly AssetSlot<Sprite> _icon = new();

    [Required]
    private UIORVEKButton _btnIcon = null!;

    // Over the time that is left of work on the building.
    private Vector2 _offsetOverProgress,
        _offsetAlone;
    private Label? _txtzText;
    private Picture? _imgIcon;

    protected override void BindProperty(Lifetime until)
    {
        _btnIcon.OnClick.Listen(
            until,
            () =>
            {
                // The promotion is looked up at the tap, so a tap acts on the present one and does
                // nothing if it has ended.
                if (Floatable is { } building)
                    BuildingBalloonManager.Instance.GetPromotion(building)?.Touched(building);
            }
        );
        BuildingBalloonManager.Instance.OnPromotionChanged.Where(building => building == Floatable).Subscribe(until, _ => UpdateProperty());
    }

    protected override void UpdateProperty()
    {
        if (Floatable is not { } building || BuildingBalloonManager.Instance.GetPromotion(building) is not { } promotion)
            return;
        // The offset is chosen anew with each update, because work on the building can begin or
        // end between two promotions.
        SetOffsetFromTarget(building.IsUnderConstruction ? _offsetOverProgress : _offsetAlone);
        _btnIcon.Owner.Name = $"Promote_{building.BuildingType}";
        // Word and picture are switched independently: a promotion with only a TextId shows the
        // word and hides the picture, and one with both shows both.
        _txtzText.SetActiveSafe(promotion.TextId is not null);
        _txtzText.SetTextSafe(promotion.TextId is null ? "" : StringTable.GetUIString(promotion.TextId));
        _imgIcon.SetActiveSafe(promotion.IconPath is not null);
        if (promotion.IconPath is not null)
            _imgIcon.SetSpriteSafe(_icon.Get(promotion.IconPath, Use));
    }
}

/// <summary>What a building has just given: goods with their number, or what its work has brought.</summary>
public sealed class UIBuildingCollectResourceFloating : UIFloatingTypeBase<Building>
{
    private Label? _txtCollectValue;
    private Picture? _imgWork;

    protected override void UpdateProperty()
    {
        // The first element of ParamList decides what is shown; a null or empty list matches
        // neither pattern and leaves text and picture off.
        var job = ParamList is [TimerJob done, ..] ? done : null;
        // A finished training of 50 gives "+50". Other jobs give no number, only their picture,
        // and so does an amount of goods of 0 or less.
        _txtCollectValue.SetTextSafe(
            job is TrainingJob training ? $"+{((long)training.TrainingCount).ToThousandSeperated()}"
            : ParamList is [MaterialCollectData { amount: > 0 } one, ..] ? $"+{((long)one.amount).ToThousandSeperated()}"
            : ""
        );
        _imgWork.SetActiveSafe(job is not null);
        if (job is not null)
            _imgWork.SetSpriteSafe(Assets.Get<Sprite>(job.GetImagePath()).EndWith(Use).Value);
    }

    // What makes the player stronger flies to the power that it adds to.
    protected override void ReleaseFloating()
    {
        // Only a finished job counts here, not collected goods. The building may have gone while
        // this was on show, hence the check that it is alive before its Owner is used.
        if (ParamList is [TimerJob, ..] && Floatable is { } building && building.IsAlive())
            TimeJobManager.Instance?.CountPowerFrom(building.Owner);
        base.ReleaseFloating();
    }
}

/// <summary>How far the work on a building is.</summary>
public sealed class UIBuildingProgressFloating : UIFloatingTypeBase<Building>
{
    private UITimerSlider? _progressSlider;

    // A selected building has its name there.
    private Vector2 _offsetAlone,
        _offsetOverName;

    protected override void BindActive(Lifetime until)
    {
        var construction = ConstructionManager.Instance;
        construction
            .OnSelect.Merge(construction.OnUnselect)
            .Merge(construction.OnMoving)
            .Merge(construction.OnMovingResult)
            .Where(one => one == Floatable)
            .Subscribe(
                until,
                _ =>
                {
                    // The offset depends on the selection and is set before UpdateActive runs.
                    UpdateProperty();
                    UpdateActive();
                }
            );
    }

    /// <summary>
    /// Selection is not tested here, since a selected building only moves the bar; dragging the
    /// building hides it.
    /// </summary>
    protected override bool CheckActive() =>
        Floatable is { State: not EBuildingState.Moving } && LODViewResource.IsVillageView(CameraManager.Instance.CurrentLod);

    protected override void UpdateProperty()
    {
        SetOffsetFromTarget(Floatable is { IsSelected: true } ? _offsetOverName : _offsetAlone);
        // Without a build job the slider keeps the data that it had.
        if (Floatable is { } building && TimeJobManager.Instance.GetBuildJob(building.ObjectId) is { } job)
            _progressSlider.OrNull()?.SetData(job);
    }
}

/// <summary>Yes and no for a new building that the player is placing.</summary>
public sealed class UIBuildingConstructionConfirmBalloonFloating : UIFloatingTypeBase<VillageObject>
{
    [Required]
    private UIORVEKButton _btnOk = null!;

    [Required]
    private UIORVEKButton _btnCancel = null!;
    private Label? _txtmInStorage;

    private static ConstructionManager Construction => ConstructionManager.Instance;

    protected override bool CheckActive() => LODViewResource.IsVillageView(CameraManager.Instance.CurrentLod);

    protected override void BindProperty(Lifetime until)
    {
        // The click arrives with the button's state even when dimmed, so a blocked place is
        // answered with a toast and nothing is confirmed.
        _btnOk.OnClickEventWithState.Listen(
            until,
            state =>
            {
                if (state == EUIButtonState.Dimmed)
                    UIToastManager.Instance.ShowToast("Fail_BuildAreaIsNotAvailable");
                else
                    Construction.OnBuildConfirmBtnClicked();
            }
        );
        _btnCancel.OnClick.Listen(until, Construction.OnBuildCancelBtnClicked);
        // Each step of the move can change whether the ground is free, so the state of the button
        // is worked out again.
        Construction.OnMoving.Where(moved => moved == Floatable).Subscribe(until, _ => UpdateProperty());
    }

    protected override void UpdateProperty()
    {
        // Comparing with true makes a missing Tiler count as no overlap, which leaves the button
        // normal.
        _btnOk.State = Construction.Tiler?.IsSelectedBuildingOverlapped() == true ? EUIButtonState.Dimmed : EUIButtonState.Normal;
        // Only a Decoration has a stored count; anything else gives 0, which hides the label.
        var stored = (Floatable as Decoration)?.Data.SaveCount ?? 0;
        _txtmInStorage.SetActiveSafe(stored > 0);
        _txtmInStorage.SetTextSafe($"{StringTable.GetUIString("InStorage")} {stored}");
    }
}
