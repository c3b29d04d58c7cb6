using System.Globalization;
using DataCenter.FormulaTemplate;

namespace DataCenter;

/// <summary>
/// A named formula of the tables, such as how long work takes or how many soldiers a hospital holds. Some of its arguments are the player's
/// stats, and the caller gives the others. Client and servers both use it.
/// </summary>
public sealed class StatFormula
{
    private delegate float Part(ReadOnlySpan<(EStatCalcArg Arg, float Value)> given);

    private readonly Dictionary<EStatCalcArg, string> _stats;
    private readonly Func<string, float> _statOf;
    private readonly HashSet<EStatCalcArg> _parameters = [];
    private readonly Part _result;

    private StatFormula(StatCalculator.StatFormulaNode row, ExpressionNode root, Func<string, float> statOf)
    {
        _stats = row.ArgList.ToDictionary(static one => one.Arg, static one => one.StatId);
        _statOf = statOf;
        _result = Build(root);
    }

    /// <summary>
    /// Returns all formulas of the tables by name. `statOf` must return the player's total of a stat; it is called at each calculation.
    /// </summary>
    public static Dictionary<string, StatFormula> ReadAll(DataTables tables, Func<string, float> statOf)
    {
        var templates = tables.FormulaTemplate.TemplateList.ToDictionary(static one => one.Id);
        var all = new Dictionary<string, StatFormula>(StringComparer.OrdinalIgnoreCase);
        foreach (var row in tables.StatCalculator.StatFormulaList)
            if (templates.GetValueOrDefault(row.TemplateId)?.ExpressionList is [var root, ..])
                all[row.Id] = new StatFormula(row, root, statOf);
        return all;
    }

    /// <summary>
    /// Returns the result, or 0 when the formula needs more or fewer arguments. One that it needs and that is not among them counts as 0.
    /// </summary>
    public float GetResult(params ReadOnlySpan<(EStatCalcArg Arg, float Value)> given) =>
        given.Length == _parameters.Count ? _result(given) : 0;

    /// <summary>Returns how long work takes, in whole seconds. `seconds` is its time without any bonus.</summary>
    public int GetSeconds(int seconds) => (int)MathF.Ceiling(GetResult((EStatCalcArg.Arg0, seconds)));

    private Part Build(ExpressionNode node)
    {
        if (node.ExpressionList is [var only] && node.CalculationType == ECalculation.Inverse)
        {
            var one = Build(only);
            return given => 1 / one(given);
        }
        if (node.ExpressionList is [var first, var second, ..])
        {
            var (a, b) = (Build(first), Build(second));
            return node.CalculationType switch
            {
                ECalculation.Add => given => a(given) + b(given),
                ECalculation.Minus => given => a(given) - b(given),
                ECalculation.Multiply => given => a(given) * b(given),
                ECalculation.Divide => given => a(given) / b(given),
                _ => static _ => 0,
            };
        }
        if (
            node.ValueType == EExpressionValueType.Constant
            && float.TryParse(node.ConstValue, CultureInfo.InvariantCulture, out var constant)
        )
            return _ => constant;
        if (node.Arg is not { } arg)
            return static _ => 0;
        if (_stats.TryGetValue(arg, out var stat))
            return _ => _statOf(stat);
        _parameters.Add(arg);
        return given =>
        {
            foreach (var one in given)
                if (one.Arg == arg)
                    return one.Value;
            return 0;
        };
    }
}
