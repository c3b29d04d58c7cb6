using System.Globalization;
using DataCenter;

namespace Verdanth;

/// <summary>A value of a stat, as a number or text, or the sum of several, with all that is needed to show it.</summary>
public sealed record StatValue
{
    private const double Tolerance = 0.0001;

    public StatValue(
        string statId,
        EStatValueType valueType,
        EStatUnit unit,
        EStatReason reason,
        string? value,
        EStatDisplayType displayType
    )
    {
        (StatId, ValueType, StatUnit, StatReason, DisplayType) = (statId, valueType, unit, reason, displayType);
        if (!Calculable)
            Text = value ?? "";
        else if (Util.TryParse(value, out double number))
            Number = number;
    }

    public StatValue(DataCenter.Stat.DataNode row, string? value, EStatReason reason)
        : this(row.Id, row.StatValueType, row.StatUnit, reason, value, row.DisplayType) { }

    /// <summary>The value that searches return when they find nothing.</summary>
    public static StatValue Null { get; } = new("", default, default, default, "", default);

    public string StatId { get; }
    public EStatValueType ValueType { get; }
    public EStatUnit StatUnit { get; }
    public EStatReason StatReason { get; }
    public EStatDisplayType DisplayType { get; }
    public double Number { get; internal init; }
    public string Text { get; } = "";

    public bool Calculable => ValueType == EStatValueType.Value;

    public bool IsNotNull() => !ReferenceEquals(this, Null);

    /// <summary>Adds two numbers of the same unit. In all other cases the left value is returned unchanged.</summary>
    public static StatValue operator +(StatValue lhs, StatValue rhs) =>
        lhs.Calculable && rhs.Calculable && lhs.StatUnit == rhs.StatUnit ? lhs with { Number = lhs.Number + rhs.Number } : lhs;

    /// <summary>Whether both are the same value. Needed since the server removes a stat by sending its value again, not an id.</summary>
    public bool IsSameEntry(StatValue other) =>
        StatId == other.StatId && StatReason == other.StatReason && Text == other.Text && Math.Abs(Number - other.Number) < Tolerance;

    public int GetIntValue() => (int)Number;

    public float GetFloatValue() => (float)Number;

    public string GetStringValue() => GetStatValueAsUIString();

    /// <summary>Returns the value as text. Percentages have no plus or minus: their colour tells whether they are good or bad.</summary>
    public string GetStatValueAsUIString() => StatUnit == EStatUnit.String ? Text : Format(StatUnit, Number);

    public static string Format(EStatUnit unit, double number) =>
        unit switch
        {
            EStatUnit.Number => $"{(int)number:0;-#}",
            EStatUnit.Percent => $"{(float)number:0.0##;0.0##;0.0}%",
            EStatUnit.Size => $"{(int)number}x{(int)number}",
            EStatUnit.Time => TimeSpan.FromSeconds((int)number).ToBuildingInfoString(),
            _ => "",
        };

    public string GetStatValueAsUIStringWIthColor(bool attachSymbol)
    {
        var symbol = attachSymbol ? UIStatExtentions.GetStatSymbol(ValueType, StatUnit, Number.ToString(CultureInfo.InvariantCulture)) : "";
        var number = attachSymbol ? Math.Abs(Number) : Number;
        return StatUnit switch
        {
            EStatUnit.Number => $"<color={GetStatColor()}>{symbol}{((int)number).ToThousandSeperated()}</color>",
            EStatUnit.Percent => $"<color={GetStatColor()}>{symbol}{(float)number:G7}%</color>",
            EStatUnit.String => symbol + Text,
            _ => symbol + Format(StatUnit, number),
        };
    }

    public string GetStatValueWithDeactiveColor() =>
        StatUnit is EStatUnit.Number or EStatUnit.Percent
            ? $"<color={StatResource.Instance.GetColorString(StatResourceColorType.Deactive)}>{GetStatValueAsUIString()}</color>"
            : GetStatValueAsUIString();

    public string GetStatValueWithColor(bool active) =>
        active ? GetStatValueAsUIStringWIthColor(attachSymbol: false) : GetStatValueWithDeactiveColor();

    public string GetStatColor() => ExtensionMethods.GetStatColor(DisplayType);

    /// <summary>Returns the name of the source that the value comes from.</summary>
    public string GetStatName()
    {
        var name = StringTable.GetStatReasonNameString(StatReason.ToString()) ?? "";
        return StatReason == EStatReason.KingdomTitle ? StringUtil.SafeFormat(name, GetTitleName()) : name;
    }

    private static string GetTitleName()
    {
        var title = DataContext.Tables.KingdomTitle.GetDataNodeByIndex(
            MyCharacterContextManager.Instance.MyCityData?.KingdomTitleTemplateId ?? 0
        );
        return StringTable.GetKingdomTitleNameString(title?.Id ?? "") ?? "";
    }
}
