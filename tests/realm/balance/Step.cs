using DataCenter;
using NetworkMessage;

namespace Tests.Balance;

/// <summary>What lay between two levels of the temple.</summary>
internal sealed class Step
{
    /// <summary>By which things come in.</summary>
    public static readonly string[] Ways = ["start", "story", "tasks", "events", "gifts", "chests", "fights", "gathering", "fields"];

    private static readonly string[] Purposes = ["building", "research", "training"];
    private static readonly string[] Work = ["Build", "Research", "Training"];

    private readonly Dictionary<(string Entry, string Thing), double> _entries;
    private readonly double _secondsOfGem;

    private Step(KeenPlayer player, int temple, Dictionary<(string Entry, string Thing), double> before, DataTables tables)
    {
        const int Hour = 3600;
        // A short time costs more by the minute than a long one, and this is the longest of its step.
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

    /// <summary>A keen player's way to the last level of the temple.</summary>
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

    /// <summary>The level that was reached.</summary>
    public int Temple { get; }
    public TimeSpan Age { get; }
    public double Soldiers { get; }
    public double MostMarching { get; }
    public int StagesWon { get; }

    /// <summary>What was in store at the end.</summary>
    public IReadOnlyDictionary<string, double> Left { get; }

    /// <summary>Seconds of hourglasses that were given for these waits; those of the hospital are not among them.</summary>
    public double Hourglasses => Ways.Sum(way => Work.Append("All").Sum(kind => Of(way, Worth.Hourglass + kind)));

    public double Gems => Ways.Sum(way => Of(way, "Gem"));
    public double Waits => Work.Sum(one => Of("waits", one));
    public double Helped => Work.Sum(one => Of("helped", one));

    /// <summary>Seconds that the given hourglasses and gems could skip.</summary>
    public double Gifts => Hourglasses + Gems * _secondsOfGem;

    public double GiftsShare => Gifts / (Waits - Helped);

    public double Of(string entry, string thing) => _entries.GetValueOrDefault((entry, thing));

    public double Spent(string good) => Purposes.Sum(purpose => Of(purpose, good));

    public double CameIn(string good) => Ways.Sum(way => Of(way, good));
}
