namespace DataCenter.StatCalculator;

/// The named formulas of the game: a template and the stat behind each of its arguments.
[Table(2)]
public sealed partial class Root
{
    public StatFormulaNode[] StatFormulaList { get; private set; }
}

[Row]
public sealed partial class StatFormulaNode
{
    [Key] public string Id { get; private set; }
    [Reference("FormulaTemplate.Template@id")] public string TemplateId { get; private set; }
    public ArgNode[] ArgList { get; private set; }
}

[Row]
public sealed partial class ArgNode
{
    public EStatCalcArg Arg { get; private set; }
    public string StatId { get; private set; }
}
