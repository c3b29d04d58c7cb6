/*
 * Shows a tree's icon, name and spent points, and explains the tree in a tooltip. SetData
 * remembers the tree's id for later taps; the static ShowGroupTooltip takes an anchor and an id,
 * so that the ability scene's tabs can use it as well.
 */
using GroupRow = DataCenter.CommanderAbilityGroup.DataNode;

namespace Verdanth;

/// <summary>Small icon of one of a commander's ability trees, with the points spent in it. A tap opens a tooltip.</summary>
public sealed class UICommanderAbilityIcon : UIWidget
{
    private readonly AssetSlot<Sprite> _sprite = new();
    private UIORVEKButton? _button;
    private Picture? _imgIcon;
    private Label? _txtmGroupName,
        _txtmCount;
    private string _groupId = "";

    public static void ShowGroupTooltip(SceneObject anchor, string groupId) =>
        UITooltip.ShowTooltip<UITooltipTitleText>(
            "ToolTip_AbilityGroup",
            anchor,
            tooltip => tooltip.SetTitleText(CommanderAbilityData.GetGroupName(groupId), CommanderAbilityData.GetGroupDesc(groupId))
        );

    public void SetData(CommanderData commander, GroupRow group)
    {
        _groupId = group.Id;
        _imgIcon.SetSpriteSafe(_sprite.Get(group.AbilityGroupIcon, Life));
        _txtmGroupName.SetTextSafe(CommanderAbilityData.GetGroupName(group.Id));
        _txtmCount.SetTextSafe($"{commander.GetAccumulateAbilityPoint(group.Id)}");
    }

    /// <summary>
    /// The id is read at the moment of the tap, so one listener is enough even when SetData gives
    /// the icon another tree.
    /// </summary>
    protected override void CheckBindings() => _button?.OnClick.Listen(Life, () => ShowGroupTooltip(Owner, _groupId));
}
