namespace DataCenter.StatCalculator;

/// <summary>The named formulas of the game. Each has a calculation from `FormulaTemplate` and the stats that are its arguments.</summary>
[Table(2)]
public sealed partial class Root
{
    public partial StatFormulaNode[] StatFormulaList { get; }
}

[Row]
public sealed partial class StatFormulaNode
{
    [Key] public partial string Id { get; }
    [Reference("FormulaTemplate.Template@id")] public partial string TemplateId { get; }
    public partial ArgNode[] ArgList { get; }
}

[Row]
public sealed partial class ArgNode
{
    public partial EStatCalcArg Arg { get; }
    public partial string StatId { get; }
}
