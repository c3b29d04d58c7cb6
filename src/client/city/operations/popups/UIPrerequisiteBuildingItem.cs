using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// Another building that a level waits for. A tap leads to it.
public sealed class UIPrerequisiteBuildingItem : UIWidget
{
    private Label? _txtmUpgradeCondition;
    private SceneObject? _met, _unmet;
    [Required] private UIORVEKButton _btnClicked = null!;

    /// The action runs before the player is led away.
    public void SetData(DataCenter.BuildingLevel.DataNode need, Action leaving)
    {
        var isMet = BuildingUtils.IsBuilt(need);
        _txtmUpgradeCondition.SetTextSafe(StringUtil.SafeFormat(StringTable.GetUIString("Building_LevelName"), need.Level, StringTable.GetBuildingNameString(need.BuildingType.ToString())));
        _met.SetActiveSafe(isMet);
        _unmet.SetActiveSafe(!isMet);
        _btnClicked.State = isMet ? EUIButtonState.Disable : EUIButtonState.Normal;
        _disposables.Clear();
        _btnClicked.OnClick.Listen(_disposables, () =>
        {
            leaving();
            ConstructionManager.Instance.GoTo(need.BuildingType);
        });
    }
}
