/*
 * Shows a tree's progress on its tab and passes on taps through OnClick. It doesn't select itself:
 * the ability scene decides, then calls OnSelected on each tab paired with a group.
 */
using GroupRow = DataCenter.CommanderAbilityGroup.DataNode;

namespace Verdanth;

/// <summary>The tab of an ability tree, with the points spent in it and the points that the whole tree costs.</summary>
public sealed class UICommanderAbilityTapItem : UIWidget
{
    private readonly AssetSlot<Sprite> _sprite = new();

    [Required]
    private UIORVEKButton _button;
    private Picture? _imgIcon;
    private SceneObject? _selectedObject;
    private Label? _txtmGroupName,
        _txtmPointValue;

    public Signal OnClick => _button.OnClick;

    public void UpdateAbilityProperties(CommanderData commander, GroupRow group)
    {
        var (spent, total) = (commander.GetAccumulateAbilityPoint(group.Id), commander.GetTotalAbilityPoint(group.Id));
        _imgIcon.SetSpriteSafe(_sprite.Get(group.AbilityGroupIcon, Life));
        _txtmGroupName.SetTextSafe(CommanderAbilityData.GetGroupName(group.Id));
        _txtmPointValue.SetTextSafe($"{spent}/{total}");
        // The special colour marks a tree learnt in full: 12/12 gets it, 11/12 stays white.
        _txtmPointValue.SetColorSafe(spent == total ? CommanderSceneSetting.Instance.MaxAbilityGroupColor : Color.White);
    }

    public void OnSelected(bool isSelected) => _selectedObject.SetActiveSafe(isSelected);
}
