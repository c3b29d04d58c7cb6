using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// What a building has ready: one tap takes it.
public sealed class UIBuildingAcquireBalloonFloating : UIFloatingTypeBase<Building>
{
    [Required] private UIORVEKButton _btnSingleBalloonRoot = null!;
    private Picture? _imgSingleBalloon;
    private SceneObject? _goSingleBalloonFull;

    /// It gives way to the buttons of a selected building.
    protected override bool CheckActive() => Floatable is { IsSelected: false } && LODViewResource.IsVillageView(CameraManager.Instance.CurrentLod);

    protected override void BindActive(Lifetime until) =>
        ConstructionManager.Instance.OnSelect.Merge(ConstructionManager.Instance.OnUnselect).Where(one => one == Floatable).Subscribe(until, _ => UpdateActive());

    protected override void BindProperty(Lifetime until)
    {
        _btnSingleBalloonRoot.OnClick.Listen(until, () => Floatable?.OnBalloonTouch());
        BuildingBalloonManager.Instance.OnBuildingBalloonControlStateChanged.Where(control => control.Building == Floatable).Subscribe(until, _ => UpdateProperty());
    }

    protected override void UpdateProperty()
    {
        if (Floatable is not { } building || BuildingBalloonManager.Instance.GetControl(building.ObjectId) is not ResourceCollectorBalloonControl collector) return;
        _btnSingleBalloonRoot.Owner.Name = $"Collect_{building.BuildingType}";
        _imgSingleBalloon.SetSpriteSafe(CurrencyResource.Instance?.GetIcon(DataContext.Tables.Currency.GetCurrencyDataNode(collector.ResourceType)?.Icon ?? ""));
        _goSingleBalloonFull.SetActiveSafe(collector.State == BuildingBalloonControl.EState.Full);
    }
}

/// How much a building has just given.
public sealed class UIBuildingCollectResourceFloating : UIFloatingTypeBase<Building>
{
    private Label? _txtCollectValue;

    protected override void UpdateProperty() => _txtCollectValue.SetTextSafe(ParamList is [MaterialCollectData { amount: > 0 } one, ..] ? "+" + ((long)one.amount).ToThousandSeperated() : "");
}

/// How far the work on a building is.
public sealed class UIBuildingProgressFloating : UIFloatingTypeBase<Building>
{
    private UITimerSlider? _progressSlider;

    protected override void BindActive(Lifetime until)
    {
        var construction = ConstructionManager.Instance;
        construction.OnSelect.Merge(construction.OnUnselect).Merge(construction.OnMoving).Merge(construction.OnMovingResult).Where(one => one == Floatable).Subscribe(until, _ => UpdateActive());
    }

    protected override bool CheckActive() => Floatable is { State: EBuildingState.Built } && LODViewResource.IsVillageView(CameraManager.Instance.CurrentLod);

    protected override void UpdateProperty()
    {
        if (Floatable is { } building && TimeJobManager.Instance.GetBuildJob(building.ObjectId) is { } job) _progressSlider.OrNull()?.SetData(job);
    }
}

/// Yes and no for a new building that the player is placing.
public sealed class UIBuildingConstructionConfirmBalloonFloating : UIFloatingTypeBase<VillageObject>
{
    [Required] private UIORVEKButton _btnOk = null!, _btnCancel = null!;

    private static ConstructionManager Construction => ConstructionManager.Instance;

    protected override bool CheckActive() => LODViewResource.IsVillageView(CameraManager.Instance.CurrentLod);

    protected override void BindProperty(Lifetime until)
    {
        _btnOk.OnClickEventWithState.Listen(until, state =>
        {
            if (state == EUIButtonState.Dimmed) UIToastManager.Instance.ShowToast("Fail_BuildAreaIsNotAvailable");
            else Construction.OnBuildConfirmBtnClicked();
        });
        _btnCancel.OnClick.Listen(until, Construction.OnBuildCancelBtnClicked);
        Construction.OnMoving.Where(moved => moved == Floatable).Subscribe(until, _ => UpdateProperty());
    }

    protected override void UpdateProperty() => _btnOk.State = Construction.Tiler?.IsSelectedBuildingOverlapped() == true ? EUIButtonState.Dimmed : EUIButtonState.Normal;
}
