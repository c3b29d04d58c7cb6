using System.Globalization;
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

    /// <summary>A value with what its next level adds. A null `now` is that of level 0, a null `next` that beyond the last level.</summary>
    public void SetStat(IStatEntry? now, IStatEntry? next)
    {
        if ((now ?? next) is not { } stat)
            return;
        var name = StringTable.GetStatNameString(stat.StatId);
        if (!IsCounted(stat))
        {
            SetData(name, now is null ? "" : Text(now), next is null || next.StatValue == now?.StatValue ? null : Text(next));
            return;
        }
        var value = now?.StatValue ?? "0";
        var step = next is null || next.StatValue == value ? "" : value.GetDiffStatValue(next.StatValue, stat.StatId);
        SetStep(name, value.ToStatValue(stat.StatId), step.ToStatValue(stat.StatId, attachSymbol: true));
    }

    /// <summary>The power that a level gives, with what the next one adds.</summary>
    public void SetPower(long now, long? next) =>
        SetStep(StringTable.GetUIString("GodPower"), now.ToThousandSeperated(), next - now is { } step ? Signed(step) : "");

    /// <summary>A value with what is added to it; with 0 only the value is shown. `amount` is the addition without its sign, for a unit of its own.</summary>
    public void SetGain(string? name, string value, double extra, string? amount = null) =>
        SetStep(name, value, extra == 0 ? "" : Signed(extra, amount));

    /// <summary>The step bears its sign, since some values fall from level to level.</summary>
    private void SetStep(string? name, string value, string step)
    {
        SetData(name, value, null);
        _next.SetTextSafe(step);
    }

    private static string Signed(double number, string? amount = null)
    {
        var raw = number.ToString(CultureInfo.InvariantCulture);
        var sign = UIStatExtentions.GetStatSymbol(EStatValueType.Value, EStatUnit.Number, raw);
        return sign + (amount ?? Math.Abs(number).ToThousandSeperated());
    }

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

    /// <summary>Ages have names, what is only opened has a word, everything else is a number in its stat's unit.</summary>
    public static string Text(IStatEntry stat)
    {
        if (stat.StatId == "Age")
            return StringTable.GetAgeNameString(stat.StatValue) ?? stat.StatValue;
        return UnitOf(stat) == EStatUnit.None ? StringTable.GetUIString("StatOpened") ?? "" : stat.StatValue.ToStatValue(stat.StatId);
    }

    private static bool IsCounted(IStatEntry stat) => UnitOf(stat) is EStatUnit.Number or EStatUnit.Percent;

    private static EStatUnit? UnitOf(IStatEntry stat) => DataContext.Tables.Stat.GetDataNode(stat.StatId)?.StatUnit;

    /// <summary>Fills a list with all that a level gives and the next one adds, the power last.</summary>
    public static void ShowGains(UIBaseItemList list, UIBuildingLevelTable.Line? now, UIBuildingLevelTable.Line? next)
    {
        var stats = (now ?? next)?.Stats ?? [];
        list.AddOrUpdateItems<UIStatItem>(
            stats.Count + 1,
            (i, item) =>
            {
                if (i == stats.Count)
                    item.SetPower(now?.GodPower ?? 0, next?.GodPower);
                else
                    item.SetStat(now?.Stats[i], next?.Stats.FirstOrDefault(one => one.StatId == stats[i].StatId));
            }
        );
    }
}
