/*
 * Stores each calculation as a tree: a template holds a list of expressions, and an expression can
 * hold further ones. Constants are text, arguments are slots that a caller fills by
 * `EStatCalcArg`.
 */
namespace DataCenter.FormulaTemplate;

/// <summary>Calculations with up to six arguments. `StatCalculator` tells which stats the arguments are.</summary>
[Table(1)]
public sealed partial class Root
{
    public partial TemplateNode[] TemplateList { get; }
}

[Row]
public sealed partial class TemplateNode
{
    [Key] public partial string Id { get; }
    public partial ExpressionNode[] ExpressionList { get; }
}

[Row]
public sealed partial class ExpressionNode
{
    public partial ECalculation? CalculationType { get; }
    public partial EExpressionValueType? ValueType { get; }
    public partial string? ConstValue { get; }
    public partial EStatCalcArg? Arg { get; }
    /// <summary>
    /// The node's own type again, so code that walks a formula must recurse to reach the deeper
    /// levels.
    /// </summary>
    public partial ExpressionNode[] ExpressionList { get; }
}
