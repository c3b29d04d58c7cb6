namespace DataCenter.ColorSetting;

/// Colours that alliances and kingdoms can choose.
[Table(178)]
public sealed partial class Root
{
    public ColorNode[] ColorList { get; private set; }
    public AllianceColorNode[] AllianceColorList { get; private set; }
    public SvSKingdomColorNode[] SvSKingdomColorList { get; private set; }
}

[Row]
public sealed partial class ColorNode
{
    public string Id { get; private set; }
    [Key] public int TemplateId { get; private set; }
    public string Color { get; private set; }
}

[Row]
public sealed partial class AllianceColorNode
{
    public int Order { get; private set; }
    [Reference("ColorSetting.Color@id")] public string ColorId { get; private set; }
}

[Row]
public sealed partial class SvSKingdomColorNode
{
    public int Order { get; private set; }
    [Reference("ColorSetting.Color@id")] public string ColorId { get; private set; }
}
