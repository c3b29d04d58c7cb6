using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// What a building has ready: one tap takes it.
public sealed class UIBuildingAcquireBalloonFloating : UIBuildingFloating
{
    [Required] private UIORVEKButton _btnSingleBalloonRoot = null!;
    private Picture? _imgSingleBalloon;
    private SceneObject? _goSingleBalloonFull;

    /// The button gives way while the building is selected.
    protected override bool CheckActive() => base.CheckActive() && !Target!.IsSelected && Control is { State: BuildingBalloonControl.EState.Normal or BuildingBalloonControl.EState.Full };

    private BuildingBalloonControl? Control => BuildingBalloonManager.Instance.GetControl(Target!.ObjectId);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Owner.Name = $"Collect_{Building?.BuildingType}";
        _btnSingleBalloonRoot.OnClick.Listen(_disposables, () => Building?.OnBalloonTouch());
        BuildingBalloonManager.Instance.OnBuildingBalloonControlStateChanged.Where(control => control.Building == Target).Subscribe(_disposables, _ => UpdateProperty());
        UpdateProperty();
    }

    private void UpdateProperty()
    {
        if (Control is not ResourceCollectorBalloonControl collector) return;
        _imgSingleBalloon.SetSpriteSafe(CurrencyResource.Instance?.GetIcon(DataCenter.DataContext.Tables.Currency.GetCurrencyDataNode(collector.ResourceType)?.Icon ?? ""));
        _goSingleBalloonFull.SetActiveSafe(collector.State == BuildingBalloonControl.EState.Full);
    }
}

/// How much a building has just given. It rises and is gone.
public sealed class UIBuildingCollectResourceFloating : UIBuildingFloating
{
    private const double Seconds = 1.2;
    private const float Way = 46;

    private Label? _txtCollectValue;
    private Picture? _icon;

    public MaterialCollectData? Collected { get; set; }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _txtCollectValue.SetTextSafe(Collected is { amount: > 0 } one ? "+" + ((long)one.amount).ToThousandSeperated() : "");
        _icon.SetSpriteSafe(Collected is null ? null : CurrencyResource.Instance?.GetIcon(DataCenter.DataContext.Tables.Currency.GetCurrencyDataNode(Collected.currencyType)?.Icon ?? ""));
        var start = Shift = default;
        Tween.Float(Use, () => Shift.Y, y => Shift = start with { Y = y }, Way, Seconds).Ease(Ease.OutCubic).OnEnd(() => Close());
    }
}

/// How far the work on a building is.
public sealed class UIBuildingProgressFloating : UIBuildingFloating
{
    private UITimerSlider? _progressSlider;

    protected override bool CheckActive() => base.CheckActive() && !Target!.IsSelected;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (TimeJobManager.Instance.GetBuildJob(Target!.ObjectId) is { } job) _progressSlider.OrNull()?.SetData(job);
    }
}

/// Yes and no for a new building that the player is placing.
public sealed class UIBuildingConstructionConfirmBalloonFloating : UIBuildingFloating
{
    [Required] private UIORVEKButton _btnOk = null!, _btnCancel = null!;

    private static ConstructionManager Construction => ConstructionManager.Instance;

    /// It stays while the building is dragged.
    protected override bool CheckActive() => LODViewResource.IsVillageView(CameraManager.Instance.CurrentLod) && Construction.FinishConstruction;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _btnOk.OnClickEventWithState.Listen(_disposables, state =>
        {
            if (state == EUIButtonState.Dimmed) UIToastManager.Instance.ShowToast("Fail_BuildAreaIsNotAvailable");
            else Construction.OnBuildConfirmBtnClicked();
        });
        _btnCancel.OnClick.Listen(_disposables, Construction.OnBuildCancelBtnClicked);
        Construction.OnMoving.Where(moved => moved == Target).Subscribe(_disposables, _ => UpdateProperty());
        UpdateProperty();
    }

    private void UpdateProperty() => _btnOk.State = Construction.Tiler?.IsSelectedBuildingOverlapped() == true ? EUIButtonState.Dimmed : EUIButtonState.Normal;
}
