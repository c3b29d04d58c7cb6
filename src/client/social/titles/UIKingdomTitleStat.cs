/*
 * Draws one stat of a buff as a line on the card of `UIKingdomTitleNode`, which passes `isActive`
 * as false while the title that takes the bonus over has a holder.
 */
using DataCenter;

namespace Verdanth;

/// <summary>One bonus of a title; grey while it doesn't apply.</summary>
public sealed class UIKingdomTitleStat : UIWidget
{
    private static readonly Color ActiveColor = Color.Parse("#C2BFBD");
    private static readonly Color InactiveColor = Color.Parse("#878787");

    [Required]
    private Label _txtmStatName,
        _txtmStatValue;
    private Picture? _imgGradeIcon;

    public void SetData(DataCenter.BuffInfo.DataNode buff, DataCenter.BuffInfo.StatDataNode stat, bool isActive)
    {
        // This colour is for the value only and goes into its text as a tag; the name has its own
        // pair of colours.
        var color = isActive
            ? ExtensionMethods.GetStatColor(stat.RefNodeBy_StatId()?.DisplayType ?? default)
            : StatResource.Instance.GetColorString(StatResourceColorType.Deactive);
        _txtmStatName.Text = StringTable.GetStatNameString(stat.StatId);
        _txtmStatName.Color = isActive ? ActiveColor : InactiveColor;
        _txtmStatValue.Text = $"<color={color}>{(stat.StatValue ?? "").ToStatValue(stat.StatId)}</color>";
        _imgGradeIcon?.Sprite = StuffUtil.FindIcon(buff.BuffIcon);
        _imgGradeIcon?.Grey = !isActive;
    }
}
