using DataCenter;

namespace Verdanth;

/// <summary>A buff in the tooltip: its name, the time or uses that are left, and its effects.</summary>
public sealed class UITooltipBuffListItem : UIWidget
{
    [Required]
    private UIStuffIcon _buffStuff;

    [Required]
    private UITimerSlider _slider;

    [Required]
    private UIBaseItemList _baseItemList;
    private Label? _buffNameText,
        _aboutText;

    public void SetData(BuffData buff)
    {
        if (BuffManager.RowOf(buff) is not { } row)
            return;
        SetData(row);
        _slider.Owner.Active = row.BuffType != EBuffType.KingdomTitle && row.ApplyType is EBuffApplyType.Time or EBuffApplyType.Number;
        _slider.RunsEmpty = true;
        if (row.ApplyType == EBuffApplyType.Time)
            _slider.SetData(buff.startTime, buff.startTime.AddSeconds(buff.buffApplyTypeValue));
        else
            _slider.SetRatioOneTime(
                MathUtil.SafeDivide((float)buff.buffApplyTypeValue, row.ApplyTypeValue, 0),
                StringUtil.FormatUI("BuffUsesLeft", buff.buffApplyTypeValue)
            );
    }

    /// <summary>Shows a buff without the bar of its time or uses.</summary>
    public void SetData(DataCenter.BuffInfo.DataNode row)
    {
        var stats = row.ShowBuffTooltipStatInfo ? row.StatDataList : [];
        _buffStuff.SetDataByBuff(row).Apply();
        _buffNameText.SetTextSafe(StringTable.GetBuffNameString(row.Id));
        // A buff without numbers has a text that says what it does.
        var about = StringTable.GetUIString($"BuffAbout_{row.BuffType}");
        _aboutText.SetActiveSafe(about is not null);
        _aboutText.SetTextSafe(about);
        _slider.Owner.Active = false;
        _baseItemList.Owner.Active = stats.Length > 0;
        _baseItemList.AddOrUpdateItems<UITooltipBuffStatItem>(stats.Length, (index, line) => line.SetData(stats[index]));
    }
}
