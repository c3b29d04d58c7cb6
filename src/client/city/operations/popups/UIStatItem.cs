using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>A value that a building gives, as it is and as it will be.</summary>
public sealed class UIStatItem : UIWidget
{
    private Label? _name,
        _now,
        _next;
    private SceneObject? _arrow;
    private Color _extraColor;

    /// <summary>Without a next value only the present one is shown.</summary>
    public void SetData(string? name, string now, string? next)
    {
        _name.SetTextSafe(name);
        _now.SetTextSafe(now);
        _next.SetTextSafe(next ?? "");
        _arrow.SetActiveSafe(next is not null);
    }

    public void SetStat(DataCenter.BuildingLevel.StatDataNode stat, DataCenter.BuildingLevel.StatDataNode? next) =>
        SetData(
            StringTable.GetStatNameString(stat.StatId),
            Text(stat),
            next is null || next.StatValue == stat.StatValue ? null : Text(next)
        );

    /// <summary>With what the player's bonuses add to it.</summary>
    public void SetStatWithBonus(DataCenter.BuildingLevel.StatDataNode stat)
    {
        var bonus = StatManager.Instance.GetUIBuildingAdditionalStat(stat.StatId, stat.StatValue);
        SetData(
            StringTable.GetStatNameString(stat.StatId),
            bonus > 0 ? $"{Text(stat)} {$"+{bonus.ToThousandSeperated()}".ApplyColorTag(_extraColor)}" : Text(stat),
            null
        );
    }

    /// <summary>Ages have names, everything else is a number, some of them in hundredths.</summary>
    public static string Text(DataCenter.BuildingLevel.StatDataNode stat)
    {
        if (stat.StatId == "Age")
            return StringTable.GetAgeNameString(stat.StatValue) ?? stat.StatValue;
        if (!Util.TryParse(stat.StatValue, out long value))
            return stat.StatValue;
        return stat.RefNodeBy_StatId()?.StatUnit == EStatUnit.Percent ? $"{value}%" : value.ToThousandSeperated();
    }
}
