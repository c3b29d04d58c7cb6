/*
 * Loads the game's own sheets and works out some of their formulas against stats kept in a
 * dictionary. A formula asks for its stats when it is evaluated, so a test can change them between
 * two results.
 */
using DataCenter;
using Xunit;

namespace Tests.Data;

/// <summary>The tables' own formulas, with a player who has a few stats.</summary>
[Collection(nameof(DataContext))]
public sealed class StatFormulaTests
{
    private readonly Dictionary<string, float> _stats = [];
    private readonly Dictionary<string, StatFormula> _formulas;

    public StatFormulaTests()
    {
        var tables = new DataTables();
        Assert.True(tables.InitializeWithCustomLoader(SheetFolder.Content, out var faults), string.Join('\n', faults));
        // A stat that isn't in the dictionary counts as 0.
        _formulas = StatFormula.ReadAll(tables, stat => _stats.GetValueOrDefault(stat));
    }

    [Fact]
    public void Builders_are_faster_with_every_new_bonus()
    {
        var time = _formulas["buildTimeFormula"];
        Assert.Equal(60, time.GetResult((EStatCalcArg.Arg0, 60)));
        _stats["SpeedUp_Building"] = 20;
        // 20 percent more speed divides the time: 60 / 1.2 = 50. In the same way 7 seconds become
        // 5.83, told as 6.
        Assert.Equal(50, time.GetResult((EStatCalcArg.Arg0, 60)), 0.01f);
        Assert.Equal(6, time.GetSeconds(7));
    }

    [Fact]
    public void Only_the_arguments_that_it_has_give_a_result()
    {
        // The name is found with either case of its first letter. A missing argument, or one that
        // the formula doesn't have, gives 0 and no exception.
        Assert.Equal(0, _formulas["BuildTimeFormula"].GetResult());
        Assert.Equal(0, _formulas["BuildTimeFormula"].GetResult((EStatCalcArg.Arg0, 60), (EStatCalcArg.Arg2, 60)));
        // Arguments are matched by their names, not by their order.
        Assert.Equal(75, _formulas["SpeedUpTraining"].GetResult((EStatCalcArg.Arg2, 100), (EStatCalcArg.Arg0, 150)));
        _stats["HospitalCapacity"] = 400;
        Assert.Equal(400, _formulas["TotalHospitalCapacity"].GetResult());
    }
}
