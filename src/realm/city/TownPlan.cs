using DataCenter;
using NetworkMessage;

namespace Realm;

/// <summary>
/// Lays out a city that nobody plays: all that its temple allows, on lots beside the streets, a ring road and some green. The same city
/// always comes out the same.
/// </summary>
internal sealed class TownPlan(DataTables tables, CityData city)
{
    private const int LotSize = 3,
        RoadRing = 5;

    // The lots' first cells on both axes. The middle belongs to the temple, and one cell between two lots stays free.
    private static readonly int[] LotRows = [1, 5, 9, 13, -4, -8, -12, -16];

    // The castle is a cell wider than a lot. Here that cell is no part of a road.
    private static readonly (int X, int Y) CastleLot = (5, 5);

    private readonly Random _random = new((int)city.objectId);
    private readonly int _half = BuildingFeature.HalfSideOf(BuildingFeature.AgeOf(tables, city.templeLevel));
    private readonly SC_VIEW_VILLAGE _town = new() { buildings = [], decorations = [] };

    public SC_VIEW_VILLAGE Draw()
    {
        Add(EBuildingType.Temple, -2, -2, city.templeLevel);
        Add(EBuildingType.Wall, 0, 0, city.templeLevel);
        Add(EBuildingType.GuardPost, 0, 0, city.templeLevel);
        var free = Lots().OrderBy(lot => Math.Abs(lot.X + 1) + Math.Abs(lot.Y + 1) + _random.Next(4)).ToList();
        var opened = Opened();
        if (opened.Remove(EBuildingType.Castle) && free.Remove(CastleLot))
            Add(EBuildingType.Castle, CastleLot.X, CastleLot.Y, city.templeLevel - 1);
        var lots = new Queue<(int X, int Y)>(free);
        foreach (var (type, amount) in opened)
            for (var i = 0; i < amount && lots.Count > 0; i++)
            {
                var (x, y) = lots.Dequeue();
                Add(type, x, y, Math.Max(1, city.templeLevel - _random.Next(3)));
            }
        Decorate(lots);
        return _town;
    }

    private IEnumerable<(int X, int Y)> Lots() =>
        from x in LotRows
        from y in LotRows
        where !(x is 1 or -4 && y is 1 or -4) && Math.Min(x, y) >= -_half && Math.Max(x, y) + LotSize <= _half
        select (x, y);

    // What stands on lots, in the order in which the temple has opened it.
    private Dictionary<EBuildingType, int> Opened()
    {
        var amounts = new Dictionary<EBuildingType, int>();
        foreach (
            var open in tables.BuildingTemple.DataList.Where(row => row.Level <= city.templeLevel).SelectMany(row => row.OpenBuildingList)
        )
            if (tables.BuildingBasic.GetDataNode(open.OpenBuildingId) is { IsMovable: true, Category: not EBuildingCategory.None })
                amounts[open.OpenBuildingId] = open.OpenBuildingAmount;
        return amounts;
    }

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
        // One-cell things stand along the alleys and beside the temple, larger ones on what is left of the lots.
        var corners = new Queue<(int X, int Y)>([(3, 3), (-4, -4), (3, -4), (-4, 3)]);
        foreach (var kind in kinds.Where(row => row.Category == EDecorationCategory.Normal).OrderBy(_ => _random.Next()))
            if ((kind.Size == 1 ? corners : lots).TryDequeue(out var place))
                Put(kind, [place]);
    }

    private static IEnumerable<(int X, int Y)> RingRoad()
    {
        for (var along = -RoadRing; along < RoadRing; along++)
        {
            // The streets to the gates cross it.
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
