using DataCenter;

namespace Verdanth;

/// <summary>One kind of decoration in a city: how many there are, and where they stand.</summary>
public sealed class VillageDecorationData(DataCenter.Decoration.DataNode row, LatestVillageData village)
{
    private static DataTables Tables => DataContext.Tables;

    public DataCenter.Decoration.DataNode DecorationNode => row;
    public int TemplateId => row.TemplateId;
    public string Id => row.Id;
    public int Size => row.Size;
    public EDecorationCategory Category => row.Category;
    public bool IsRoad => Category == EDecorationCategory.Road;

    /// <summary>The cell of each decoration of this kind that stands in the city.</summary>
    public List<short> Indexs { get; } = [];

    /// <summary>How many the player has, in the city and in storage. Known only for the player's own city.</summary>
    public int TotalCount { get; set; }

    /// <summary>True when one of this kind has just been bought: the next that is placed gets the effect of a new building.</summary>
    public bool IsCreateNewDeco { get; set; }

    public int Count => Indexs.Count;
    public int SaveCount => Math.Max(TotalCount - Count, 0);

    /// <summary>How many of this kind the temple's level allows in the city.</summary>
    public int ConstructableCount => CityGround.MostOf(Tables, row, village.TempleLevel);

    /// <summary>The price of placing one more. Empty while the player has some in storage, since those are free.</summary>
    public IReadOnlyList<(EStuffType Type, string Id, long Amount)> Costs =>
        SaveCount > 0 ? [] : [.. row.BuildCostList.Select(static cost => (cost.StuffType, cost.StuffId, cost.StuffAmount))];

    public bool CanConstruct => Count < ConstructableCount;

    /// <summary>The next level of the temple that allows more of this kind; 0 when there is none.</summary>
    public int NextConstructableLevel =>
        Tables
            .BuildingTemple.DataList.FirstOrDefault(row =>
                row.Level > village.TempleLevel && row.OpenDecoList.Any(open => open.OpenDecoId == Id)
            )
            ?.Level
        ?? 0;

    public string Name => StringTable.GetDecoNameString(Id) ?? "";

    /// <summary>The row for the decoration's look. A civilization's own look comes before the common one.</summary>
    public DataCenter.DecoResource.DataNode? ResourceNode =>
        Tables.DecoResource.GetDataNode(Id, village.LatestCivilType.Value, village.LatestAge.Value)
        ?? Tables.DecoResource.GetDataNode(Id, ECivilizationType.Common, village.LatestAge.Value);

    public DataCenter.DecoResourceSet.DataNode? ResourceSetNode =>
        ResourceNode is { } look ? Tables.DecoResourceSet.GetDataNode(look.DecoResourceSetTid) : null;

    public GridPosition GroundOf(short index)
    {
        var (x, y) = GridPosition.IndexToGridPosition(index);
        return new GridPosition(x, y, Size);
    }
}

/// <summary>The sides on which a piece of road joins another road.</summary>
[Flags]
public enum ESideRoadType
{
    None,
    Right = 1,
    Left = 2,
    Front = 4,
    Back = 8,
}

/// <summary>The records of all decorations in a city, as the server last told of them.</summary>
public sealed class UserVillageDecorationData(LatestVillageData village)
{
    private readonly Dictionary<int, VillageDecorationData> _kinds = [];
    private readonly Dictionary<short, VillageDecorationData> _byCell = [];

    /// <summary>Returns the record for a kind of decoration; null when the client has no row for it.</summary>
    public VillageDecorationData? GetData(int templateId)
    {
        if (_kinds.TryGetValue(templateId, out var data))
            return data;
        return DataContext.Tables.Decoration.GetDataNodeByIndex(templateId) is { } row
            ? _kinds[templateId] = new VillageDecorationData(row, village)
            : null;
    }

    /// <summary>
    /// Returns the kind of the decoration on a cell; null when there is none. Of a decoration's cells, `index` must be the one with the
    /// smallest x and y.
    /// </summary>
    public VillageDecorationData? GetData(short index) => _byCell.GetValueOrDefault(index);

    public IEnumerable<(int TemplateId, short Index)> Layout() => _byCell.Select(static one => (one.Value.TemplateId, one.Key));

    /// <summary>Adds a decoration. Returns false when it cannot stand on this cell.</summary>
    public bool Put(int templateId, short index)
    {
        if (index < 0 || GetData(templateId) is not { } data || !data.GroundOf(index).IsOnGrid || !_byCell.TryAdd(index, data))
            return false;
        data.Indexs.Add(index);
        return true;
    }

    /// <summary>Removes the decoration on a cell, and returns its kind; null when there was none.</summary>
    public VillageDecorationData? Remove(short index)
    {
        if (!_byCell.Remove(index, out var data))
            return null;
        data.Indexs.Remove(index);
        return data;
    }

    /// <summary>Returns the sides of a cell on which there is a road.</summary>
    public static ESideRoadType GetSideRoadType(GridPosition cell, Func<GridPosition, bool> isRoad)
    {
        return Goes(1, 0, ESideRoadType.Right)
            | Goes(-1, 0, ESideRoadType.Left)
            | Goes(0, 1, ESideRoadType.Front)
            | Goes(0, -1, ESideRoadType.Back);

        ESideRoadType Goes(int x, int y, ESideRoadType side) =>
            new GridPosition(cell.X + x, cell.Y + y) is { IsOnGrid: true } next && isRoad(next) ? side : ESideRoadType.None;
    }
}
