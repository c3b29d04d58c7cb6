using DataCenter;

namespace Verdanth;

/// <summary>One bonus of a VIP level, marked where that level is the first to give it.</summary>
public sealed class UIVipBuffListItem : UIWidget
{
    private Label? _nameText,
        _valueText;
    private SceneObject? _newMark;

    public void SetData(DataCenter.Vip.StatDataNode stat)
    {
        _newMark.SetActiveSafe(stat.IsNew);
        _nameText.SetTextSafe(StringTable.GetVipString(stat.StatId));
        _valueText.SetTextSafe(
            DataContext.Tables.Stat.GetDataNode(stat.StatId) is { } row
                ? new StatValue(row, stat.StatValue, EStatReason.Vip).GetStatValueWithColor(active: true)
                : stat.StatValue
        );
    }
}
