using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>One thing that a title gives; grey while it does not apply.</summary>
public sealed class UIKingdomTitleStat : UIWidget
{
    private static readonly Color ActiveColor = Color.Parse("#C2BFBD"),
        InactiveColor = Color.Parse("#878787");

    [Required]
    private Label _txtmStatName = null!,
        _txtmStatValue = null!;
    private Picture? _imgGradeIcon;

    public void SetData(DataCenter.BuffInfo.DataNode buff, DataCenter.BuffInfo.StatDataNode stat, bool isActive)
    {
        var value = stat.RefNodeBy_StatId() is { } row ? new StatValue(row, stat.StatValue, stat.StatReason) : StatValue.Null;
        _txtmStatName.Text = StringTable.GetStatNameString(stat.StatId) ?? "";
        _txtmStatName.Color = isActive ? ActiveColor : InactiveColor;
        _txtmStatValue.Text = value.GetStatValueWithColor(isActive);
        _imgGradeIcon?.Sprite = StuffUtil.FindIcon(buff.BuffIcon);
        _imgGradeIcon?.Grey = !isActive;
    }
}
