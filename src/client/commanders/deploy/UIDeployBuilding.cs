/*
 * Draws one row of the deploy window's building list and turns a tap into one of two actions.
 * SetData picks the action by whether the building can take a commander: it either reports the row
 * to the window's callback or calls OfferToBuild, which shows a toast or a popup leading to
 * construction. The button's listener reads the stored action at tap time, so SetData can run
 * again for another building without a new listener.
 */
using BuildingRow = DataCenter.BuildingBasic.DataNode;

namespace Verdanth;

/// <summary>One kind of building in the deploy window, with the commander in charge of it.</summary>
public sealed class UIDeployBuilding : UIWidget
{
    [Required]
    private UIStuffIconCommanderPortrait _commanderPortrait;
    private UIBuildingThumbnail? _buildingThumbnail;
    private UIORVEKButton? _button;
    private SceneObject? _cannotDelpoyObject,
        _selectedObject;
    private Reddot? _reddot;
    private Action? _clicked;

    public void SetData(BuildingRow row, bool isSelected, Action<BuildingRow> clicked)
    {
        var canDeploy = DeployManager.Instance.CanDeployBuilding(row.Id);
        // A building that can't take a commander doesn't reach the window's callback, so a tap
        // can't make it the selected one.
        _clicked = canDeploy ? () => clicked(row) : () => OfferToBuild(row.Id);
        _buildingThumbnail?.SetData(row, 1, isGrey: !canDeploy);
        _cannotDelpoyObject.SetActiveSafe(!canDeploy);
        _selectedObject.SetActiveSafe(isSelected);
        _commanderPortrait.ShowCommander(DeployManager.Instance.GetDeployedCommander(row.Id));
        _reddot?.UpdateReddotBinding(new HasDeployReddotForBuildingType { BuildingType = row.Id });
    }

    protected override void CheckBindings() => _button?.OnClick.Listen(Life, () => _clicked?.Invoke());

    private static void OfferToBuild(EBuildingType type)
    {
        var construction = ConstructionManager.Instance;
        // When no more buildings of this type can be built, a toast names the level needed and
        // nothing opens. Otherwise the popup's first callback starts the shortcut for this type,
        // and the second only shows a toast.
        if (!construction.CanBuildBuildingOfType(type))
        {
            var need = StringUtil.FormatUI("BuildOpenNeedTempleUpgrade", construction.GetNextLevelForMoreBuild(type, 0));
            UIToastManager.Instance.ShowToast("Deploy_NeedTempleUpgrade", need);
            return;
        }
        UIManager.Instance.OpenPopupAsync<UIPopupBase>(
            "MoveConstructionBuildingPopup",
            popup =>
                popup.SubscribeButtonEvents(
                    _ => ShortcutManager.Instance.StartShortcut($"OpenBuildingLayerPopup({type})"),
                    static _ => UIToastManager.Instance.ShowToast("Fail_Deploy_SelectBuilding")
                )
        );
    }
}
