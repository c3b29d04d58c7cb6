using DataCenter;
using NetworkMessage;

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

    /// <summary>The cell of each that stands.</summary>
    public List<short> Indexs { get; } = [];

    /// <summary>Those in the store too; only the player's own are known.</summary>
    public int TotalCount { get; set; }

    /// <summary>The next one that is placed has just been bought.</summary>
    public bool IsCreateNewDeco { get; set; }

    public int Count => Indexs.Count;
    public int SaveCount => Math.Max(TotalCount - Count, 0);

    /// <summary>How many the temple allows.</summary>
    public int ConstructableCount =>
        Tables
            .BuildingTemple.DataList.Where(row => row.Level <= village.TempleLevel)
            .SelectMany(static row => row.OpenDecoList)
            .LastOrDefault(open => open.OpenDecoId == Id)
            ?.OpenDecoAmount
        ?? 0;

    /// <summary>What a new one costs; those in the store are free.</summary>
    public IReadOnlyList<(EStuffType Type, string Id, long Amount)> Costs =>
        SaveCount > 0 ? [] : [.. row.BuildCostList.Select(static cost => (cost.StuffType, cost.StuffId, cost.StuffAmount))];

    public bool CanConstruct => Count < ConstructableCount;

    /// <summary>The temple's next level that allows more; 0 when there is none.</summary>
    public int NextConstructableLevel =>
        Tables
            .BuildingTemple.DataList.FirstOrDefault(row =>
                row.Level > village.TempleLevel && row.OpenDecoList.Any(open => open.OpenDecoId == Id)
            )
            ?.Level
        ?? 0;

    public string Name => StringTable.GetDecoNameString(Id) ?? "";

    /// <summary>A civilization's own look comes before the common one.</summary>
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

/// <summary>The neighbours that a piece of road goes on to.</summary>
[Flags]
public enum ESideRoadType
{
    None,
    Right = 1,
    Left = 2,
    Front = 4,
    Back = 8,
}

/// <summary>All decorations of a city, as the server last told of them.</summary>
public sealed class UserVillageDecorationData(LatestVillageData village)
{
    private readonly Dictionary<int, VillageDecorationData> _kinds = [];
    private readonly Dictionary<short, VillageDecorationData> _byCell = [];

    /// <summary>Null for what the client has no row for.</summary>
    public VillageDecorationData? GetData(int templateId)
    {
        if (_kinds.TryGetValue(templateId, out var data))
            return data;
        return DataContext.Tables.Decoration.GetDataNodeByIndex(templateId) is { } row
            ? _kinds[templateId] = new VillageDecorationData(row, village)
            : null;
    }

    /// <summary>What has its own cell there; null for none.</summary>
    public VillageDecorationData? GetData(short index) => _byCell.GetValueOrDefault(index);

    public IEnumerable<(int TemplateId, short Index)> Layout() => _byCell.Select(static one => (one.Value.TemplateId, one.Key));

    /// <summary>False when it cannot stand there.</summary>
    public bool Put(int templateId, short index)
    {
        if (index < 0 || GetData(templateId) is not { } data || !data.GroundOf(index).IsOnGrid || !_byCell.TryAdd(index, data))
            return false;
        data.Indexs.Add(index);
        return true;
    }

    /// <summary>Answers what stood there.</summary>
    public VillageDecorationData? Remove(short index)
    {
        if (!_byCell.Remove(index, out var data))
            return null;
        data.Indexs.Remove(index);
        return data;
    }

    /// <summary>On which sides of a cell there is a road.</summary>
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
