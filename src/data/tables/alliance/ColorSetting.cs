/*
 * Stores each colour in `ColorList`, while the lists for alliances and kingdoms only put
 * references to it in order. A changed `Color` therefore shows in both lists.
 */
namespace DataCenter.ColorSetting;

/// <summary>Colours that alliances and kingdoms can choose.</summary>
[Table(178)]
public sealed partial class Root
{
    public partial ColorNode[] ColorList { get; }
    public partial AllianceColorNode[] AllianceColorList { get; }
    public partial SvSKingdomColorNode[] SvSKingdomColorList { get; }
}

[Row]
public sealed partial class ColorNode
{
    public partial string Id { get; }
    /// <summary>
    /// The key is this number, yet the two lists refer to a colour by `Id`.
    /// </summary>
    [Key] public partial int TemplateId { get; }
    public partial string Color { get; }
}

[Row]
public sealed partial class AllianceColorNode
{
    public partial int Order { get; }
    [Reference("ColorSetting.Color@id")] public partial string ColorId { get; }
}

[Row]
public sealed partial class SvSKingdomColorNode
{
    public partial int Order { get; }
    [Reference("ColorSetting.Color@id")] public partial string ColorId { get; }
}
