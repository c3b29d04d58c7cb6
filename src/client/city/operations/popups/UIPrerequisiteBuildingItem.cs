using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>Another building that a level waits for. A tap leads to it.</summary>
public sealed class UIPrerequisiteBuildingItem : UIWidget
{
    private Label? _txtmUpgradeCondition;
    private SceneObject? _met,
        _unmet;
    private Color? _metColor;

    [Required]
    private UIORVEKButton _btnClicked = null!;

    /// <summary>The action runs before the player is led away.</summary>
    public void SetData(DataCenter.BuildingLevel.DataNode need, Action leaving)
    {
        var isMet = BuildingUtils.IsBuilt(need);
        _txtmUpgradeCondition.SetTextSafe(
            StringUtil.FormatUI("Building_LevelName", need.Level, StringTable.GetBuildingNameString(need.BuildingType.ToString()))
        );
        if (_txtmUpgradeCondition.IsAlive())
        {
            _metColor ??= _txtmUpgradeCondition.Color;
            _txtmUpgradeCondition.Color =
                !isMet && UIDefaultConfig.TryGetInstance(out var config) ? config.ResourceLackTextColor : _metColor.Value;
        }
        _met.SetActiveSafe(isMet);
        _unmet.SetActiveSafe(!isMet);
        _btnClicked.State = isMet ? EUIButtonState.Disable : EUIButtonState.Normal;
        _disposables.Clear();
        _btnClicked.OnClick.Listen(
            _disposables,
            () =>
            {
                leaving();
                ConstructionManager.Instance.GoTo(need.BuildingType);
            }
        );
    }
}
