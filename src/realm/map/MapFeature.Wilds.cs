using System.Numerics;

namespace Realm;

/// <summary>
/// The land far from the middle of the map. Computer-played neighbours live there in a few outposts. A chunk gets its monsters and gather
/// points when a player first looks at it; they are stronger in areas that open later.
/// </summary>
internal sealed partial class MapFeature
{
    private const int OutpostNeighbours = 12;
    private const int WildMonsters = 3;
    private const int WildPoints = 3;
    private const float OutpostReach = 240;

    // Map units from a crack to the middle of the outpost beside it.
    private static readonly Vector2 OutpostOffset = new(-220, -60);

    // The middles of the chunks that have been given their monsters and gather points.
    private readonly HashSet<Vector2> _stocked = [];

    /// <summary>The middles of all land where computer-played neighbours live.</summary>
    public IEnumerable<Vector2> Settlements => Outposts.Prepend(new Vector2(Ground.WorldSize / 2));

    /// <summary>
    /// The middles of the outposts: one beside the first crack of each area, except the map's middle and the sanctuary's area.
    /// </summary>
    public IEnumerable<Vector2> Outposts
    {
        get
        {
            var ground = Realm.Ground;
            var settled = ground.Spots(EFieldObjectType.LokiSanctuary).Select(Ground.PlaceOf).Append(new Vector2(Ground.WorldSize / 2));
            return ground
                .Spots(EFieldObjectType.Crack)
                .Select(Ground.PlaceOf)
                .ExceptBy(settled.Select(ground.AreaAt), ground.AreaAt)
                .Select(static crack => crack + OutpostOffset);
        }
    }

    private void AddOutlanders()
    {
        foreach (var outpost in Outposts)
            for (var i = 0; i < OutpostNeighbours; i++)
                Realm.People.Add(FreePlace(OutpostReach, Realm.Random, outpost));
    }

    private void Look(Player player, CS_LOAD_NEIGHBORS message)
    {
        foreach (var middle in Sight.ChunksAround(player, message))
        {
            var away = Vector2.Abs(middle - new Vector2(Ground.WorldSize / 2));
            if (Ground.IsInWorld(middle) && MathF.Max(away.X, away.Y) > SettledReach && _stocked.Add(middle))
                Stock(middle);
        }
        Sight.Look(player, message);
    }

    private void Stock(Vector2 middle)
    {
        var least = 3 * Realm.Ground.StageAt(middle) - 2;
        var monsters = HillfolkOf(Realm.Tables).Where(row => row.Level >= least);
        foreach (var row in monsters.OrderBy(_ => Realm.Random.Next()).Take(WildMonsters))
            Monster(row.TemplateId, middle);
        var points = Realm.Tables.FieldObjectGatherLevel.DataList.Where(row => row.Level >= least);
        foreach (var row in points.OrderBy(_ => Realm.Random.Next()).Take(WildPoints))
            GatherPoint(row.TemplateId, middle);
    }
}
