using DataCenter;
using NetworkMessage;

namespace Tests.Balance;

/// <summary>What a keen player has earned, spent and waited for between two levels of the temple.</summary>
internal sealed class Step
{
    /// <summary>The ways in which things are earned, as `Ledger` names them.</summary>
    public static readonly string[] Ways = ["start", "story", "tasks", "events", "gifts", "chests", "fights", "gathering", "fields"];

    private static readonly string[] Purposes = ["building", "research", "training"];
    private static readonly string[] Work = ["Build", "Research", "Training"];

    private readonly Dictionary<(string Entry, string Thing), double> _entries;
    private readonly double _secondsOfGem;

    private Step(KeenPlayer player, int temple, Dictionary<(string Entry, string Thing), double> before, DataTables tables)
    {
        const int Hour = 3600;
        // How many seconds a gem can skip depends on the length of the wait. This takes the temple's, which is the longest of the step, or
        // an hour if that is shorter.
        var wait = Math.Min(Hour, (long)tables.BuildingLevel.GetDataNode(EBuildingType.Temple, temple)!.BuildTime);
        _entries = player.Ledger.Copy();
        foreach (var (entry, amount) in before)
            _entries[entry] -= amount;
        _secondsOfGem = (double)wait / InstantPacks.PriceOfTime(tables, wait);
        Temple = temple;
        Age = player.Age;
        Soldiers = player.Soldiers;
        MostMarching = player.MostMarching;
        StagesWon = player.StagesWon;
        Left = Goods.ToDictionary(static good => good, good => player.Ledger[good]);
    }

    /// <summary>Plays to the last level of the temple, and returns a step for each level.</summary>
    public static List<Step> PlayAll(DataTables tables)
    {
        List<Step> steps = [];
        var player = new KeenPlayer(tables);
        var before = player.Ledger.Copy();
        foreach (var row in tables.BuildingTemple.DataList.Skip(1))
        {
            player.RaiseTempleTo(row.Level);
            steps.Add(new Step(player, row.Level, before, tables));
            before = player.Ledger.Copy();
        }
        return steps;
    }

    public static string[] Goods { get; } = ["Food", "Wood", "Stone", "Gold"];

    /// <summary>The temple's level at the end of the step.</summary>
    public int Temple { get; }
    public TimeSpan Age { get; }
    public double Soldiers { get; }
    public double MostMarching { get; }
    public int StagesWon { get; }

    /// <summary>The goods that are left at the end of the step.</summary>
    public IReadOnlyDictionary<string, double> Left { get; }

    /// <summary>Seconds of the hourglasses that were earned in this step, without those for the hospital.</summary>
    public double Hourglasses => Ways.Sum(way => Work.Append("All").Sum(kind => Of(way, Worth.Hourglass + kind)));

    public double Gems => Ways.Sum(way => Of(way, "Gem"));
    public double Waits => Work.Sum(one => Of("waits", one));
    public double Helped => Work.Sum(one => Of("helped", one));

    /// <summary>Seconds of waiting that the earned hourglasses and gems can skip.</summary>
    public double Gifts => Hourglasses + Gems * _secondsOfGem;

    public double GiftsShare => Gifts / (Waits - Helped);

    public double Of(string entry, string thing) => _entries.GetValueOrDefault((entry, thing));

    public double Spent(string good) => Purposes.Sum(purpose => Of(purpose, good));

    public double CameIn(string good) => Ways.Sum(way => Of(way, good));
}
