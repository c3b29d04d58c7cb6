using System.Numerics;
using DataCenter;

namespace Realm;

/// <summary>
/// Lays out a computer-played neighbour's city: all buildings that its temple allows, each kind in its own quarter, a ring road and some
/// green. The same city always looks the same.
/// </summary>
internal sealed class TownPlan(DataTables tables, CityData city)
{
    private const int LotSize = 3;
    private const int RoadRing = 9;

    // First cells of the lots, on both axes. The middle belongs to the temple, and between two lots one cell stays free.
    private static readonly int[] LotRows = [1, 5, 9, 13, -4, -8, -12, -16];

    // First cell of the castle, which is one cell wider than a lot. Here the additional cell isn't part of a road.
    private static readonly (int X, int Y) CastleLot = (4, -5);

    // A lot right behind the temple, which would hide any building there. It stays free.
    private static readonly (int X, int Y) HiddenLot = (5, 5);

    // Buildings on these lots blur the temple's outline. None stands here if the other lots are enough; otherwise hospitals do, whose roofs
    // are low.
    private static readonly (int X, int Y)[] LotsBehindTemple = [(1, 5), (5, 1)];

    // Each building gets the lot with the least distance from its place in `QuarterOf`, in cells, plus penalties. This one is for each
    // building of the same kind on a neighbouring lot.
    private const float SameKindCost = 9;

    // Penalty for each building of another kind on a neighbouring lot.
    private const float OtherKindCost = 1;

    // How many gardens, ponds or fountains of one kind a city has at most.
    private const int MostOrnaments = 2;

    private readonly Random _random = new((int)city.objectId);
    private readonly int _half = CityGround.HalfSideOf(BuildingFeature.AgeOf(tables, city.templeLevel));
    private readonly SC_VIEW_VILLAGE _town = new();

    public SC_VIEW_VILLAGE Draw()
    {
        Add(EBuildingType.Temple, -2, -2, city.templeLevel);
        Add(EBuildingType.Wall, 0, 0, city.templeLevel);
        Add(EBuildingType.GuardPost, 0, 0, city.templeLevel);
        var free = Lots().ToList();
        var opened = Opened();
        if (opened.Remove(EBuildingType.Castle) && free.Remove((CastleLot.X + 1, CastleLot.Y + 1)))
            Add(EBuildingType.Castle, CastleLot.X, CastleLot.Y, city.templeLevel - 1);
        // Every kind gets its first lot before any gets a second.
        var wanted = opened.SelectMany(kind => Enumerable.Range(0, kind.Value).Select(turn => (Type: kind.Key, Turn: turn)));
        var placed = new List<(EBuildingType Type, Vector2 Middle)>();
        var behindTemple = LotsBehindTemple.Intersect(free).ToList();
        var hasRoom = opened.Values.Sum() <= free.Count - behindTemple.Count;
        foreach (var (type, _) in wanted.OrderBy(one => one.Turn).Take(free.Count).ToArray())
        {
            var isLow = type == EBuildingType.Hospital && behindTemple.Count > 0 && !hasRoom;
            var lots = isLow ? behindTemple : free.Except(behindTemple).DefaultIfEmpty(free[0]);
            var lot = lots.MinBy(lot => CostOf(type, MiddleOf(lot), placed) + _random.NextSingle());
            behindTemple.Remove(lot);
            free.Remove(lot);
            placed.Add((type, MiddleOf(lot)));
            Add(type, lot.X, lot.Y, Math.Max(1, city.templeLevel - _random.Next(3)));
        }
        Decorate(new Queue<(int X, int Y)>(free.OrderBy(lot => MiddleOf(lot).Length())));
        return _town;
    }

    private static Vector2 MiddleOf((int X, int Y) lot) => new Vector2(lot.X, lot.Y) + new Vector2(LotSize / 2f);

    private float CostOf(EBuildingType type, Vector2 lot, List<(EBuildingType Type, Vector2 Middle)> placed)
    {
        var neighbours = placed.Where(other => Vector2.Distance(other.Middle, lot) < 2 * LotSize);
        return Vector2.Distance(lot, QuarterOf(type) * _half) + neighbours.Sum(other => other.Type == type ? SameKindCost : OtherKindCost);
    }

    // Returns where buildings of a type should stand: 0 is the city's middle, and 1 its wall. High buildings stand behind the temple, low
    // ones in front of it.
    private static Vector2 QuarterOf(EBuildingType type) =>
        type switch
        {
            EBuildingType.Orchard => new(-0.75f, 0.2f),
            EBuildingType.LumberMill => new(-0.3f, -0.75f),
            EBuildingType.Quarry => new(0.15f, 0.85f),
            EBuildingType.GoldMining => new(0.9f, 0.2f),
            EBuildingType.InfantryTraining or EBuildingType.CavalryTraining => new(0.25f, -0.9f),
            EBuildingType.ArcheryTraining or EBuildingType.SiegeMaker or EBuildingType.ObservationPost => new(0.9f, -0.35f),
            // Elsewhere the crane of this building would hide the temple's stairs.
            EBuildingType.BuildCenter => new(-0.8f, -0.25f),
            EBuildingType.Academy or EBuildingType.Storehouse => new(0.25f, 0.25f),
            EBuildingType.Hospital or EBuildingType.SupportCenter or EBuildingType.Pub => new(-0.3f, 0.4f),
            // The special shop and the statue stand apart, so that the icon that floats over one doesn't cover the other.
            EBuildingType.SpecialShop => new(-0.6f, -0.1f),
            EBuildingType.Statue => new(-0.1f, -0.45f),
            _ => new(-0.4f, -0.35f),
        };

    private IEnumerable<(int X, int Y)> Lots() =>
        from x in LotRows
        from y in LotRows
        where !(x is 1 or -4 && y is 1 or -4) && (x, y) != HiddenLot && Math.Min(x, y) >= -_half && Math.Max(x, y) + LotSize <= _half
        select (x, y);

    // Returns how many buildings of each type stand on lots, in the order in which the temple's levels allow them.
    private Dictionary<EBuildingType, int> Opened() =>
        CityGround
            .MostBuildings(tables, city.templeLevel)
            .Where(kind => tables.BuildingBasic.GetDataNode(kind.Key) is { IsMovable: true, Category: not EBuildingCategory.None })
            .ToDictionary();

    private void Add(EBuildingType type, int x, int y, int level)
    {
        if (tables.BuildingBasic.GetDataNode(type) is not { } basic)
            return;
        while (level > 1 && tables.BuildingLevel.GetDataNode(type, level) is null)
            level--;
        _town.buildings.Add(
            new BuildingData
            {
                objectId = new ObjectIdType(_town.buildings.Count + 1),
                templateId = basic.TemplateId,
                x = x,
                y = y,
                level = level,
            }
        );
    }

    private void Decorate(Queue<(int X, int Y)> lots)
    {
        var kinds = tables
            .BuildingTemple.DataList.Where(row => row.Level <= city.templeLevel)
            .SelectMany(row => row.OpenDecoList)
            .Select(open => tables.Decoration.GetDataNode(open.OpenDecoId))
            .OfType<DataCenter.Decoration.DataNode>()
            .Distinct()
            .ToArray();
        if (kinds.LastOrDefault(row => row.Category == EDecorationCategory.Road) is { } road)
            Put(road, RingRoad());
        // Decorations of one cell stand in these corners, larger ones on free lots. No corner is right behind the statue, since the icon
        // that floats over the statue would hide the decoration.
        var corners = new Queue<(int X, int Y)>([(4, 4), (-5, -3), (3, -5), (-5, 3)]);
        foreach (var kind in kinds.Where(row => row.Category == EDecorationCategory.Normal).OrderBy(_ => _random.Next()))
        {
            var places = kind.Size == 1 ? Take(corners, 1) : Take(lots, MostOrnaments);
            if (places.Length > 0)
                Put(kind, places);
        }
    }

    private static (int X, int Y)[] Take(Queue<(int X, int Y)> places, int most) =>
        [.. Enumerable.Range(0, Math.Min(most, places.Count)).Select(_ => places.Dequeue())];

    private static IEnumerable<(int X, int Y)> RingRoad()
    {
        for (var along = -RoadRing; along < RoadRing; along++)
        {
            // Here the streets to the gates cross the ring road.
            if (along is -1 or 0)
                continue;
            yield return (along, -RoadRing);
            yield return (along, RoadRing - 1);
            if (along is -RoadRing or RoadRing - 1)
                continue;
            yield return (-RoadRing, along);
            yield return (RoadRing - 1, along);
        }
    }

    private void Put(DataCenter.Decoration.DataNode kind, IEnumerable<(int X, int Y)> places) =>
        _town.decorations.Add(
            new DecorationLayoutData { templateId = kind.TemplateId, posIndex = [.. places.Select(DecorationFeature.CellAt)] }
        );
}
