using DataCenter;

namespace Realm;

/// <summary>
/// Players' lasting bonuses: adds up what buildings, the civilization and the features' `StatsOf` give, and works out formulas with it.
/// </summary>
internal sealed class StatFeature : Feature
{
    private Dictionary<string, StatFormula> _formulas = null!;

    /// <summary>
    /// Raised when a player's bonuses may have changed. Whoever has planned something with them, such as the end of a march, must work it
    /// out again.
    /// </summary>
    public event Action<Player>? Changed;

    // The bonuses of the player for whom a formula is being worked out.
    private PlayerStats? _formulaStats;

    protected override void Begin() => _formulas = StatFormula.ReadAll(Realm.Tables, stat => _formulaStats?.GetTotal(stat) ?? 0);

    public override void Login(Player player)
    {
        player.Part<Stats>().Known = ToTell(player);
        player.Part<Stats>().Listener = player.Session;
        player.Send(new SC_CHANGE_STAT_DATA { added = player.Part<Stats>().Known });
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

    /// <summary>Sends the client the bonuses that have changed. Call it whenever the result of a `StatsOf` changes.</summary>
    public void Refresh(Player player)
    {
        var now = ToTell(player);
        // Removed one by one, since two buildings may give equal bonuses.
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

    /// <summary>Returns the player's present bonuses. Without a player, as for computer-played neighbours, there are none.</summary>
    public PlayerStats Of(Player? player) => new(Realm.Tables, player is null ? [] : Sum(player), FormulaOf);

    /// <summary>
    /// Returns a formula that is worked out with this player's bonuses. Use it before asking for another player's formula: all formulas
    /// read the bonuses of the player who was asked for last.
    /// </summary>
    public StatFormula Formula(Player player, string id) => Of(player).GetStatFormula(id)!;

    /// <summary>
    /// Returns what one of the player's buildings gives by itself, such as the number of soldiers that a temple allows in a troop.
    /// </summary>
    public long OfBuilding(Player player, EBuildingType building, string statId) =>
        OfBuilding(building, Realm.Feature<BuildingFeature>().LevelOf(player, building), statId);

    /// <summary>Returns what a building of this level gives by itself.</summary>
    public long OfBuilding(EBuildingType building, int level, string statId)
    {
        var row = Realm.Tables.BuildingLevel.GetDataNode(building, level);
        return (long)PlayerStats.Parse(row?.StatDataList.FirstOrDefault(stat => stat.StatId == statId)?.StatValue);
    }

    private StatFormula? FormulaOf(PlayerStats stats, string id)
    {
        _formulaStats = stats;
        return _formulas.GetValueOrDefault(id);
    }

    // Returns the bonuses that are sent to the client. It takes those of the civilization from its tables, and gets those of the alliance's
    // research in other messages.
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
