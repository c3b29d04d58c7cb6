using DataCenter;
using NetworkMessage;

namespace Realm;

/// <summary>Adds up what buildings, the civilization and every feature's `StatsOf` give, and reckons with it.</summary>
internal sealed class StatFeature : Feature
{
    private Dictionary<string, StatFormula> _formulas = null!;

    /// <summary>
    /// Something may have changed a player's bonuses. Whoever has reckoned with them for a time to come does so anew, from this moment on.
    /// </summary>
    public event Action<Player>? Changed;

    // Whose formula was asked for last.
    private PlayerStats? _reckoned;

    protected override void Begin() => _formulas = StatFormula.ReadAll(Realm.Tables, stat => _reckoned?.GetTotal(stat) ?? 0);

    public override void Login(Player player)
    {
        player.Part<Stats>().Known = ToTell(player);
        player.Part<Stats>().Listener = player.Session;
        player.Send(new SC_CHANGE_STAT_DATA { added = player.Part<Stats>().Known, deleted = [] });
    }

    public override IEnumerable<(string StatId, string Value, EStatReason Reason)> StatsOf(Player player)
    {
        var buildings = Realm.Feature<BuildingFeature>();
        var ofBuildings = player
            .Part<City>()
            .Buildings.Values.SelectMany(building =>
                Realm.Tables.BuildingLevel.GetDataNode(buildings.TypeOf(building), building.level)?.StatDataList ?? []
            )
            .Where(static stat => stat.StatRange == EStatRange.Global);
        var ofCivilization = Realm.Tables.CivilizationBasic.GetDataNode(player.Part<Character>().Civilization)?.StatList ?? [];
        return ofBuildings.Concat<IStatEntry>(ofCivilization).Select(static stat => (stat.StatId, stat.StatValue, stat.StatReason));
    }

    /// <summary>Tells the client what has changed. Whoever changes what a `StatsOf` gives calls this.</summary>
    public void Refresh(Player player)
    {
        var now = ToTell(player);
        // Two buildings may give the same.
        List<StatData> deleted = [.. player.Part<Stats>().Known];
        List<StatData> added = [];
        foreach (var one in now)
            if (!deleted.Remove(one))
                added.Add(one);
        player.Part<Stats>().Known = now;
        if (added.Count + deleted.Count > 0 && player.Part<Stats>().Listener == player.Session)
            player.Send(new SC_CHANGE_STAT_DATA { added = added, deleted = deleted });
        Changed?.Invoke(player);
    }

    /// <summary>The player's bonuses as they are now; none for a character that nobody plays.</summary>
    public PlayerStats Of(Player? player) => new(Realm.Tables, player is null ? [] : Sum(player), FormulaOf);

    /// <summary>A formula with the player's bonuses. Reckon with it before asking for another player's.</summary>
    public StatFormula Formula(Player player, string id) => Of(player).GetStatFormula(id)!;

    /// <summary>What one of the player's buildings gives for itself, such as the temple's places for troops.</summary>
    public long OfBuilding(Player player, EBuildingType building, string statId) =>
        OfBuilding(building, Realm.Feature<BuildingFeature>().LevelOf(player, building), statId);

    /// <summary>The same for anybody's building of that level.</summary>
    public long OfBuilding(EBuildingType building, int level, string statId)
    {
        var row = Realm.Tables.BuildingLevel.GetDataNode(building, level);
        return (long)PlayerStats.Parse(row?.StatDataList.FirstOrDefault(stat => stat.StatId == statId)?.StatValue);
    }

    private StatFormula? FormulaOf(PlayerStats stats, string id)
    {
        _reckoned = stats;
        return _formulas.GetValueOrDefault(id);
    }

    // The client reads what a civilization gives from the table, and hears of the alliance's bonuses in messages of their own.
    private List<StatData> ToTell(Player player) =>
        Sum(player).FindAll(static one => one.reason is not (EStatReason.CivilizationStat or EStatReason.AllianceResearch));

    private List<StatData> Sum(Player player) =>
        [
            .. Realm
                .Features.SelectMany(feature => feature.StatsOf(player))
                .Select(one => new StatData
                {
                    templateId = Realm.Tables.Stat.GetDataNode(one.StatId)!.TemplateId,
                    value = one.Value,
                    reason = one.Reason,
                }),
        ];
}
