using DataCenter;

namespace Verdanth;

/// <summary>One effect of a buff or title: the stat's name and its value.</summary>
public sealed class UITooltipBuffStatItem : UIWidget
{
    private Label? _txtmStatName,
        _txtmStatValue;

    public void SetData(DataCenter.BuffInfo.StatDataNode stat)
    {
        var value = stat.RefNodeBy_StatId() is { } row ? new StatValue(row, stat.StatValue, stat.StatReason) : StatValue.Null;
        _txtmStatName.SetTextSafe(StringTable.GetStatNameString(stat.StatId));
        _txtmStatValue.SetTextSafe(value.GetStatValueAsUIStringWIthColor(attachSymbol: false));
    }
}
