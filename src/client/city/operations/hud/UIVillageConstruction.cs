using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// The button of the main screen that opens the menu of buildings, while the camera is in the player's own city. A dot tells that there is something new to build.
public sealed class UIVillageConstruction : UIWidget
{
    [Required] private UIORVEKButton _btnConstruction = null!;
    private SceneObject? _reddot;

    private static ConstructionManager Construction => ConstructionManager.Instance;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _btnConstruction.OnClick.Listen(_disposables, () => UIBuildingConstructionLayerPopup.Open());
        CameraManager.Instance.CurrentViewCity.Subscribe(_disposables, city => _btnConstruction.Owner.Active = city is { IsMine: true });
        MyCharacterContextManager.Instance.BindResourceChanged((_, _) => UpdateReddot()).EndWith(_disposables);
        Observable.Merge(Construction.OnTilerChanged.AsUnitObservable(), Construction.OnStartConstruction.AsUnitObservable(), Construction.OnCompleteConstruction.AsUnitObservable()).Subscribe(_disposables, _ => UpdateReddot());
        UpdateReddot();
    }

    private void UpdateReddot() => _reddot.SetActiveSafe(BuildManager.Instance.CanConstruct()
        && (Construction.HasReddotFromBuildingCategory(EBuildingCategory.Economy) > 0 || Construction.HasReddotFromBuildingCategory(EBuildingCategory.Military) > 0));
}
