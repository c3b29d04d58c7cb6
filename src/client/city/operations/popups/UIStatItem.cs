using System.Globalization;
using DataCenter;

namespace Verdanth;

/// <summary>A row with a value that a building gives now, and with what the next level gives or adds.</summary>
public sealed class UIStatItem : UIWidget
{
    private Label? _name,
        _now,
        _next;
    private SceneObject? _arrow;
    private Color _extraColor;

    /// <summary>Shows a value as it is now and, unless `next` is null, at the next level.</summary>
    public void SetData(string? name, string now, string? next)
    {
        _name.SetTextSafe(name);
        _now.SetTextSafe(now);
        _next.SetTextSafe(next ?? "");
        _arrow.SetActiveSafe(next is not null);
    }

    /// <summary>Shows a value with what the next level adds. `now` is null at level 0, `next` at the last level.</summary>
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

    /// <summary>Shows the power that a level gives, with what the next level adds; `next` is null at the last level.</summary>
    public void SetPower(long now, long? next) =>
        SetStep(StringTable.GetUIString("GodPower"), now.ToThousandSeperated(), next - now is { } step ? Signed(step) : "");

    /// <summary>
    /// Shows a value with what is added to it, or only the value when `extra` is 0. `amount` is the addition as text without its sign, for
    /// values with a unit of their own.
    /// </summary>
    public void SetGain(string? name, string value, double extra, string? amount = null) =>
        SetStep(name, value, extra == 0 ? "" : Signed(extra, amount));

    // `step` is the addition with its sign, since some values fall from level to level.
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

    /// <summary>Shows a value with what the player's bonuses add to it.</summary>
    public void SetStatWithBonus(DataCenter.BuildingLevel.StatDataNode stat)
    {
        var bonus = StatManager.Instance.GetUIBuildingAdditionalStat(stat.StatId, stat.StatValue);
        SetData(
            StringTable.GetStatNameString(stat.StatId),
            bonus > 0 ? $"{Text(stat)} {$"+{bonus.ToThousandSeperated()}".ApplyColorTag(_extraColor)}" : Text(stat),
            null
        );
    }

    /// <summary>
    /// Returns a stat's value as text: the name of an age, a word for something that a level unlocks, or else a number in the stat's unit.
    /// </summary>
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
