using System.Globalization;
using DataCenter;
using NetworkMessage;

namespace Verdanth;

/// <summary>Writes stat values for the player. Returns an empty text when a value should be a number and is not.</summary>
public static partial class ExtensionMethods
{
    public static string GetStatString(this DataCenter.Stat.DataNode stat, string value) =>
        GetStatValueAsUIString(stat.StatValueType, stat.StatUnit, value);

    /// <summary>Writes the value without colour. Whole numbers get a plus or minus sign, percentages none.</summary>
    public static string GetStatValueAsUIString(EStatValueType type, EStatUnit unit, string value) =>
        StatText(type, unit, value, "{0:+0;-#}", "{0:0.0##;0.0##;0.0}%");

    public static string GetStatStringColor(this DataCenter.Stat.DataNode stat, string value, EStatDisplayType displayType) =>
        GetStatValueAsUIStringColor(stat.StatValueType, stat.StatUnit, value, displayType);

    /// <summary>Writes the value in a colour that tells good from bad, so without a plus sign.</summary>
    public static string GetStatValueAsUIStringColor(EStatValueType type, EStatUnit unit, string value, EStatDisplayType displayType)
    {
        var color = GetStatColor(displayType);
        return StatText(type, unit, value, $"<color={color}>{{0:0;-#}}</color>", $"<color={color}>{{0:0.0##;0.0##;0.0}}%</color>");
    }

    public static string GetStatColor(EStatDisplayType displayType) => CoreGame.Current.StatColor(displayType);

    private static string StatText(EStatValueType type, EStatUnit unit, string value, string number, string percent)
    {
        if (type == EStatValueType.String || unit == EStatUnit.String)
            return StringTable.GetString(StringTable.EStringPrefix.StatValue, value) ?? "";
        if (!Util.TryParse(value, out double amount))
            return "";
        return unit switch
        {
            EStatUnit.Number => string.Format(CultureInfo.CurrentCulture, number, amount),
            EStatUnit.Percent => string.Format(CultureInfo.CurrentCulture, percent, amount),
            EStatUnit.Size => $"{value}x{value}",
            EStatUnit.Time => TimeSpan.FromSeconds(amount).ToBuildingInfoString(),
            _ => "",
        };
    }
}
