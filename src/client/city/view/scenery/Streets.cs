using System.Numerics;

namespace Verdanth;

/// <summary>
/// The streets within the walls, which lead from the gates to the middle and bend around whatever the player builds, and the footpaths from
/// them to the buildings' doors.
/// </summary>
public sealed class Streets : Component
{
    private const int PathOrder = -59;
    private const int LaneOrder = -58;
    private const int PavingOrder = -56;

    // How many times the corners of a footpath or an unpaved street are cut, which rounds them.
    private const int SmoothingRounds = 2;

    // Cells from the middle of the cell before a door inwards to the start of the footpath, which the building hides.
    private const float PathStartInside = 0.9f;

    // Where an unpaved street ends, hidden under the stones of the square, as a fraction of the way from the city's middle to the square's
    // edge.
    private const float LaneEnd = 0.6f;

    // Sums of the sides on which a cell's paving goes on, for cells with at least three such sides. Larger x counts 1, smaller x 2, larger
    // y 4 and smaller y 8.
    private static readonly int[] BroadSums = [7, 11, 13, 14, 15];

    private readonly Dictionary<(int X, int Y), (WorldSprite Sprite, string Drawing)> _paving = [];
    private readonly List<WorldLine> _lines = [];
    private readonly HashSet<(int X, int Y)> _paths = [],
        _doors = [],
        _gaps = [];
    private StreetPlan? _plan;
    private IDisposable? _listening;
    private CityCells? _cells;
    private string? _pavedWith;
    private bool _pavesPaths;
    private int _half;

    // The square of the building that the player is placing or moving, and the one that it would leave; null when there is no such
    // building.
    private (GridPosition Square, GridPosition? Left)? _dragged;

    /// <summary>The address of the drawing for unpaved streets.</summary>
    public string Lane { get; set; } = "ground/road";

    /// <summary>Whether something has been built, moved or removed since the streets were laid.</summary>
    public bool IsStale { get; private set; }

    private BuildingTiler? Tiler => FindAbove<Village>()?.Tiler;

    /// <summary>
    /// Prepares all streets for a new age. `paving` names their stones; null makes them lanes of earth. `pavesPaths` is true in rich towns,
    /// where the ways to the doors are of stone too.
    /// </summary>
    public void Build(int half, string? paving, bool pavesPaths, CityCells cells)
    {
        (_half, _pavedWith, _pavesPaths, _cells, _dragged, _plan) = (half, paving, pavesPaths, cells, null, null);
        foreach (var old in Owner.Children.ToArray())
            old.DestroyNow();
        _paving.Clear();
        _lines.Clear();
        _listening?.Dispose();
        _listening = cells.Changed.Listen(Life, () => IsStale = true);
        IsStale = true;
    }

    /// <summary>Whether a cell belongs to a street, or to the square in the middle.</summary>
    public bool IsStreet(int x, int y) => StreetPlan.IsInSquare(x, y) || _plan?.Cells.Contains((x, y)) == true;

    public bool IsPaved(int x, int y) => _paving.ContainsKey((x, y));

    /// <summary>
    /// Whether a cell is a gap between two streets or paths of a rich town. It is too narrow for a lawn, so it is paved, but nobody walks
    /// there.
    /// </summary>
    public bool IsGap(int x, int y) => _gaps.Contains((x, y));

    public bool HasPath(GridPosition square) => CellsOf(square).Any(_paths.Contains);

    /// <summary>Whether a footpath begins on this cell, in front of a building.</summary>
    public bool IsDoor(int x, int y) => _doors.Contains((x, y));

    /// <summary>Whether people can walk on this cell.</summary>
    public bool IsWalkable(int x, int y) =>
        (IsStreet(x, y) || _paths.Contains((x, y)) || IsDoor(x, y)) && IsInside(x, y) && IsOpen(x, y, _dragged);

    public bool Crosses(GridPosition square) => CellsOf(square).Any(cell => IsStreet(cell.X, cell.Y));

    protected override void OnFrame()
    {
        var dragged = FindDragged();
        if (dragged == _dragged)
            return;
        _dragged = dragged;
        IsStale = true;
    }

    /// <summary>Plans the streets around what stands in the city now. `LayPaths` follows once the houses have made way for them.</summary>
    public void LayStreets()
    {
        IsStale = false;
        _plan = Plan(_dragged);
        foreach (var line in _lines)
            line.Owner.Destroy();
        _lines.Clear();
        if (_pavedWith is null)
            foreach (var way in _plan.Ways.Where(static way => way.Length > 0))
                AddLine(Lane, [.. way, way[^1] * LaneEnd], LaneOrder, 1.05f, 10);
        Tiler?.UpdateDecoRoadImage();
    }

    public void LayPaths(Func<GridPosition, bool> hasHouse)
    {
        _paths.Clear();
        _doors.Clear();
        _gaps.Clear();
        if (_cells is not { } cells || _plan is not { } plan)
            return;
        var square =
            from x in Enumerable.Range(-StreetPlan.SquareHalf, 2 * StreetPlan.SquareHalf)
            from y in Enumerable.Range(-StreetPlan.SquareHalf, 2 * StreetPlan.SquareHalf)
            where IsOpen(x, y, _dragged)
            select (x, y);
        var footpaths = new Footpaths(
            [.. plan.Cells, .. square, .. cells.Roads],
            (x, y) => IsInside(x, y) && IsOpen(x, y, _dragged) && !hasHouse(new GridPosition(x, y))
        );
        var buildings = cells.Buildings.Where(one => one != _dragged?.Left).ToList();
        if (_dragged is { } dragged)
            buildings.Add(dragged.Square);
        foreach (var building in buildings)
        {
            var path = footpaths.From(building);
            if (building.Size == 1 || path.Count == 0 || building.Overlaps(new GridPosition(0, 0)))
                continue;
            _doors.Add(path[0]);
            _paths.UnionWith(path.SkipLast(1));
            if (_pavesPaths)
                continue;
            var inwards = path[0].X < building.X ? Vector2.UnitX : Vector2.UnitY;
            var way = path.ConvertAll(static cell => new Vector2(cell.X + 0.5f, cell.Y + 0.5f));
            way.Insert(0, way[0] + inwards * PathStartInside);
            AddLine("ground/footpath", way, PathOrder, 0.5f, 4);
        }
        if (_pavedWith is null)
            return;
        HashSet<(int X, int Y)> paved = [.. plan.Cells];
        if (_pavesPaths)
        {
            paved.UnionWith(_paths.Concat(buildings.SelectMany(Around)).Where(IsFreeOfStones));
            _gaps.UnionWith(
                paved
                    .SelectMany(static cell => Neighbours(cell))
                    .Where(cell => !paved.Contains(cell) && IsFreeOfStones(cell) && IsBetween(cell))
            );
            paved.UnionWith(_gaps);
        }
        Pave(paved);

        bool IsBetween((int X, int Y) cell) =>
            paved.Contains((cell.X - 1, cell.Y)) && paved.Contains((cell.X + 1, cell.Y))
            || paved.Contains((cell.X, cell.Y - 1)) && paved.Contains((cell.X, cell.Y + 1));

        bool IsFreeOfStones((int X, int Y) cell) =>
            !StreetPlan.IsInSquare(cell.X, cell.Y)
            && !IsRoad(cell.X, cell.Y)
            && IsInside(cell.X, cell.Y)
            && IsOpen(cell.X, cell.Y, _dragged)
            && !hasHouse(new GridPosition(cell.X, cell.Y));
    }

    private static IEnumerable<(int X, int Y)> Neighbours((int X, int Y) cell) =>
        StreetPlan.Steps.Select(step => (cell.X + step.X, cell.Y + step.Y));

    // Returns the cells in front of a building's two visible walls, including those at the walls' ends.
    private static IEnumerable<(int X, int Y)> Around(GridPosition building)
    {
        for (var i = -1; i <= building.Size; i++)
        {
            yield return (building.X - 1, building.Y + i);
            yield return (building.X + i, building.Y - 1);
        }
    }

    // Returns the square over which the player drags a building, if it can stand there, and the square that it would leave.
    private (GridPosition Square, GridPosition? Left)? FindDragged()
    {
        if (Tiler is not { SelectedVillageObject: { Size: > 1 } one } tiler || !one.IsDragged && !one.IsTemporaryBuilding)
            return null;
        if (tiler.IsSelectedBuildingOverlapped())
            return null;
        return (one.GetMoveGridPosition(), one.IsTemporaryBuilding ? null : one.GridPosition);
    }

    private StreetPlan Plan((GridPosition Square, GridPosition? Left)? dragged) => new(_half, (x, y) => IsOpen(x, y, dragged));

    // Whether a street can lie on a cell. Decorations of a single cell stand on a street, not in its way.
    private bool IsOpen(int x, int y, (GridPosition Square, GridPosition? Left)? dragged)
    {
        var cell = new GridPosition(x, y);
        if (dragged?.Square.Overlaps(cell) == true)
            return false;
        return dragged?.Left?.Overlaps(cell) == true
            || _cells?.IsEmpty(cell.Index) != false
            || _cells.At(cell.Index) is Decoration { Size: 1 };
    }

    private bool IsInside(int x, int y) => x >= -_half && y >= -_half && x < _half && y < _half;

    private static IEnumerable<(int X, int Y)> CellsOf(GridPosition square) =>
        square.Cells().Select(static index => GridPosition.IndexToGridPosition(index));

    private void Pave(IReadOnlySet<(int X, int Y)> cells)
    {
        foreach (var (cell, (sprite, _)) in _paving.ToArray())
            if (!cells.Contains(cell))
            {
                sprite.Owner.Destroy();
                _paving.Remove(cell);
            }
        foreach (var (x, y) in cells)
        {
            // Where the ways to the doors are paved too, the streets from the gates have a paving of their own.
            var isAvenue = _pavesPaths && IsStreet(x, y);
            var sideSum = Goes(x + 1, y, 1) | Goes(x - 1, y, 2) | Goes(x, y + 1, 4) | Goes(x, y - 1, 8);
            var drawing = isAvenue ? $"city/avenue-{sideSum}" : $"city/road-{_pavedWith}-{sideSum}";
            if (_pavesPaths && BroadSums.Contains(sideSum) && WearAt(x, y) is > 1 and var wear)
                drawing += $"-{wear}";
            if (_paving.TryGetValue((x, y), out var old) && old.Drawing == drawing)
                continue;
            var sprite = old.Sprite ?? AddStone(x, y);
            sprite.Sprite = Assets.Get<Sprite>(drawing).EndWith(sprite.Life).Value;
            _paving[(x, y)] = (sprite, drawing);

            int Goes(int x, int y, int side) => !isAvenue && cells.Contains((x, y)) || GoesOnAt(x, y) ? side : 0;
        }
    }

    // Returns which drawing of broad paving lies on a cell: 1 is plain, 2 and 3 are worn.
    private static int WearAt(int x, int y) =>
        Noise.At(x, y, 1) switch
        {
            < 0.25f => 2,
            < 0.4f => 3,
            _ => 1,
        };

    // Whether a street or a road goes on at a cell. Streets go on through the gates, and into the player's own roads.
    private bool GoesOnAt(int x, int y) => IsStreet(x, y) || IsRoad(x, y) || !IsInside(x, y) && (x is -1 or 0 || y is -1 or 0);

    private bool IsRoad(int x, int y) => _cells?.At(new GridPosition(x, y).Index) is Decoration { Data.IsRoad: true };

    private WorldSprite AddStone(int x, int y)
    {
        var stone = SceneObject.Detached("Paving").Add(new WorldSprite { SortingOrder = PavingOrder, IsWarm = true });
        stone.Owner.LocalPosition = GridPosition.GridPositionToLocalPosition(x + 0.5f, y + 0.5f);
        stone.Owner.Place(Owner);
        return stone;
    }

    private void AddLine(string picture, IReadOnlyList<Vector2> way, int order, float width, float pictureLength)
    {
        if (way.Count < 2)
            return;
        var line = SceneObject
            .Detached(picture)
            .Add(
                new WorldLine
                {
                    Width = width,
                    TextureLength = pictureLength,
                    SortingOrder = order,
                    IsLit = true,
                    Texture = FieldSprites.Get(picture)?.Texture,
                }
            );
        line.SetPoints([.. Smooth(way).Select(static cell => GridPosition.GridPositionToLocalPosition(cell.X, cell.Y))]);
        line.Owner.Place(Owner);
        _lines.Add(line);
    }

    // Rounds a line: cuts its corners, and then the corners that this leaves.
    private static IReadOnlyList<Vector2> Smooth(IReadOnlyList<Vector2> way)
    {
        for (var round = 0; round < SmoothingRounds; round++)
        {
            var cut = new List<Vector2> { way[0] };
            for (var i = 1; i < way.Count; i++)
                cut.AddRange(Vector2.Lerp(way[i - 1], way[i], 0.25f), Vector2.Lerp(way[i - 1], way[i], 0.75f));
            cut.Add(way[^1]);
            way = cut;
        }
        return way;
    }
}
