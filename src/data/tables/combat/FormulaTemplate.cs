namespace DataCenter.FormulaTemplate;

/// Shapes of calculations over up to six arguments; `StatCalculator` fills them with stats.
[Table(1)]
public sealed partial class Root
{
    public TemplateNode[] TemplateList { get; private set; }
}

[Row]
public sealed partial class TemplateNode
{
    [Key] public string Id { get; private set; }
    public ExpressionNode[] ExpressionList { get; private set; }
}

[Row]
public sealed partial class ExpressionNode
{
    public ECalculation? CalculationType { get; private set; }
    public EExpressionValueType? ValueType { get; private set; }
    public string? ConstValue { get; private set; }
    public EStatCalcArg? Arg { get; private set; }
    public ExpressionNode[] ExpressionList { get; private set; }
}
