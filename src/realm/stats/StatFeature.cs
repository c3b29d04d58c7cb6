using System.Globalization;
using DataCenter;
using NetworkMessage;

namespace Realm;

/// <summary>Adds up what buildings and the civilization give, and reckons with it.</summary>
internal sealed class StatFeature : Feature
{
    private readonly Dictionary<string, float> _totals = [];
    private Dictionary<string, StatFormula> _formulas = null!;

    protected override void Begin() => _formulas = StatFormula.ReadAll(Realm.Tables, stat => _totals.GetValueOrDefault(stat));

    public override void Login(Player player)
    {
        player.Part<Stats>().Known = ToTell(player);
        player.Send(new SC_CHANGE_STAT_DATA { added = player.Part<Stats>().Known, deleted = [] });
    }

    /// <summary>A building has a new level, or is gone.</summary>
    public void Refresh(Player player)
    {
        var now = ToTell(player);
        // Two buildings may give the same.
        List<StatData> deleted = [.. player.Part<Stats>().Known],
            added = [];
        foreach (var one in now)
            if (deleted.FindIndex(known => IsSame(known, one)) is >= 0 and var same)
                deleted.RemoveAt(same);
            else
                added.Add(one);
        player.Part<Stats>().Known = now;
        if (added.Count + deleted.Count > 0)
            player.Send(new SC_CHANGE_STAT_DATA { added = added, deleted = deleted });
    }

    /// <summary>A formula with the player's bonuses.</summary>
    public StatFormula Formula(Player player, string id)
    {
        _totals.Clear();
        foreach (var one in Sum(player))
            if (
                Realm.Tables.Stat.GetDataNodeByIndex(one.templateId) is { } stat
                && float.TryParse(one.value, CultureInfo.InvariantCulture, out var value)
            )
                _totals[stat.Id] = _totals.GetValueOrDefault(stat.Id) + value;
        return _formulas[id];
    }

    // The client reads what a civilization gives from the table.
    private List<StatData> ToTell(Player player) => Sum(player).FindAll(static one => one.reason != EStatReason.CivilizationStat);

    private static bool IsSame(StatData one, StatData other) =>
        one.templateId == other.templateId && one.value == other.value && one.reason == other.reason;

    private List<StatData> Sum(Player player)
    {
        var buildings = Realm.Feature<BuildingFeature>();
        var ofBuildings = player
            .Part<City>()
            .Buildings.Values.SelectMany(building =>
                Realm.Tables.BuildingLevel.GetDataNode(buildings.TypeOf(building), building.level)?.StatDataList ?? []
            )
            .Where(static stat => stat.StatRange == EStatRange.Global)
            .Select(static stat => (stat.StatId, stat.StatValue, stat.StatReason));
        var ofCivilization = (Realm.Tables.CivilizationBasic.GetDataNode(player.Part<Character>().Civilization)?.StatList ?? []).Select(
            static stat => (stat.StatId, stat.StatValue, stat.StatReason)
        );
        return
        [
            .. ofBuildings
                .Concat(ofCivilization)
                .Select(one => new StatData
                {
                    templateId = Realm.Tables.Stat.GetDataNode(one.StatId)!.TemplateId,
                    value = one.StatValue,
                    reason = one.StatReason,
                }),
        ];
    }
}
