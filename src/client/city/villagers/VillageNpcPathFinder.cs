namespace Verdanth;

/// <summary>Finds paths between the city's buildings. Every search returns the same list: copy it before the next one.</summary>
public sealed class VillageNpcPathFinder(int randomPathMinLength)
{
    private const int StepCost = 10;
    private const int MostRandomTries = 64;

    private static readonly (int X, int Y)[] Directions = [(0, 1), (1, 1), (1, 0), (1, -1), (0, -1), (-1, -1), (-1, 0), (-1, 1)];

    private readonly List<Node> _openList = [];
    private readonly Queue<Node> _around = [];
    private readonly List<GridPosition> _finalPathList = [];
    private Node[,] _map = new Node[0, 0];
    private GridPosition _bottomLeft;

    // Number of the current search. What a node holds of a search is only valid while `Node.Search` is this number.
    private int _search;

    public enum EPositionState
    {
        None,
        Occupied,
        NotInTiler,
    }

    private sealed class Node(GridPosition cell, EPositionState state)
    {
        public GridPosition Cell => cell;
        public EPositionState State = state;
        public Node? ParentNode;
        public int G,
            H,
            Search;
        public bool IsClosed;

        public int F => G + H;
    }

    /// <summary>Makes the map of the city's ground for an age, with all cells free.</summary>
    public void InitVillageGridMapData(EAge age)
    {
        if (LogicalGridPositionData.Instance.GetLogicalGridPositionValue(age) is not { } grid)
            return;
        _bottomLeft = new GridPosition(-grid.NegativeHalfSizeX, -grid.NegativeHalfSizeY);
        _map = new Node[grid.NegativeHalfSizeX + grid.PositiveHalfSizeX, grid.NegativeHalfSizeY + grid.PositiveHalfSizeY];
        for (var x = 0; x < _map.GetLength(0); x++)
        for (var y = 0; y < _map.GetLength(1); y++)
        {
            var cell = new GridPosition(_bottomLeft.X + x, _bottomLeft.Y + y);
            _map[x, y] = new Node(cell, VillageManager.IsInTiler(cell, age) ? EPositionState.None : EPositionState.NotInTiler);
        }
    }

    /// <summary>Updates which cells are blocked, by asking `isWall` about each cell of the city.</summary>
    public void SetWalls(Func<GridPosition, bool> isWall)
    {
        foreach (var node in _map)
            if (node.State != EPositionState.NotInTiler)
                node.State = isWall(node.Cell) ? EPositionState.Occupied : EPositionState.None;
    }

    /// <summary>
    /// Returns the cells from start to target, both included; null when there is no path. If the start is blocked, the path begins at the
    /// nearest free cell.
    /// </summary>
    public List<GridPosition>? PathFinding(GridPosition start, GridPosition target) =>
        Plan(start, new GridPosition(target.X, target.Y), reach: 0, mayEndBehind: true);

    /// <summary>
    /// Returns a path to a free cell in front of a building, where the player sees the person. If there is none, the path ends on the
    /// building's own ground, or else behind the building.
    /// </summary>
    public List<GridPosition>? PathFindingBeside(GridPosition start, GridPosition building) =>
        Plan(start, building, reach: 1, mayEndBehind: false)
        ?? Plan(start, building, reach: 0, mayEndBehind: true)
        ?? Plan(start, building, reach: 1, mayEndBehind: true);

    /// <summary>Returns a path to a random free cell that is not too near; null when none is found.</summary>
    public List<GridPosition>? PathFindingRandomly(GridPosition start)
    {
        for (var i = 0; i < MostRandomTries; i++)
            if (GetRandomValidPosInMap() is { } target && Math.Abs(target.X - start.X) + Math.Abs(target.Y - start.Y) > randomPathMinLength)
                return PathFinding(start, target);
        return null;
    }

    /// <summary>Returns a random free cell; null when none is found.</summary>
    public GridPosition? GetRandomValidPosInMap()
    {
        for (var i = 0; i < MostRandomTries && _map.Length > 0; i++)
            if (_map[Chance.Below(_map.GetLength(0)), Chance.Below(_map.GetLength(1))] is { State: EPositionState.None } node)
                return node.Cell;
        return null;
    }

    private Node? At(int x, int y)
    {
        var (column, row) = (x - _bottomLeft.X, y - _bottomLeft.Y);
        return column >= 0 && row >= 0 && column < _map.GetLength(0) && row < _map.GetLength(1) ? _map[column, row] : null;
    }

    private List<GridPosition>? Plan(GridPosition start, GridPosition target, int reach, bool mayEndBehind)
    {
        if (At(start.X, start.Y) is not { } first)
            return null;
        if (first.State == EPositionState.None && Search(first, target, reach, mayEndBehind))
            return _finalPathList;
        return NearestFree(first) is { } free && Search(free, target, reach, mayEndBehind) ? _finalPathList : null;
    }

    private bool Search(Node start, GridPosition target, int reach, bool mayEndBehind)
    {
        _search++;
        _openList.Clear();
        Open(start, null, target);
        while (_openList.Count > 0)
        {
            var current = TakeNext();
            var (x, y, _) = current.Cell;
            if (current.H == reach * StepCost && (mayEndBehind || x < target.X || y < target.Y))
            {
                _finalPathList.Clear();
                for (var node = current; node is not null; node = node.ParentNode)
                    _finalPathList.Add(node.Cell);
                _finalPathList.Reverse();
                return true;
            }
            foreach (var (dx, dy) in Directions)
                if (At(x + dx, y + dy) is { State: EPositionState.None } next && !IsWall(x + dx, y) && !IsWall(x, y + dy))
                    Open(next, current, target);
        }
        return false;
    }

    private bool IsWall(int x, int y) => At(x, y)?.State == EPositionState.Occupied;

    private void Open(Node node, Node? parent, GridPosition target)
    {
        var cost = parent is null ? 0 : parent.G + StepCost;
        var isKnown = node.Search == _search;
        if (isKnown && (node.IsClosed || cost >= node.G))
            return;
        (node.Search, node.IsClosed, node.ParentNode, node.G) = (_search, false, parent, cost);
        node.H = StepCost * (Gap(node.Cell.X, target.X) + Gap(node.Cell.Y, target.Y));
        if (!isKnown)
            _openList.Add(node);

        int Gap(int place, int from) => Math.Abs(place - Math.Clamp(place, from, from + target.Size - 1));
    }

    // Removes and returns the cell to search next: the one opened first, unless a later one is nearer to the target and promises no longer
    // path.
    private Node TakeNext()
    {
        var best = 0;
        for (var i = 1; i < _openList.Count; i++)
            if (_openList[i].F <= _openList[best].F && _openList[i].H < _openList[best].H)
                best = i;
        var node = _openList[best];
        _openList.RemoveAt(best);
        node.IsClosed = true;
        return node;
    }

    // Returns the nearest free cell, even if blocked cells lie between.
    private Node? NearestFree(Node start)
    {
        _search++;
        start.Search = _search;
        _around.Clear();
        _around.Enqueue(start);
        while (_around.TryDequeue(out var node))
        {
            if (node != start && node.State == EPositionState.None)
                return node;
            foreach (var (dx, dy) in Directions)
            {
                if (At(node.Cell.X + dx, node.Cell.Y + dy) is not { } next || next.Search == _search)
                    continue;
                next.Search = _search;
                _around.Enqueue(next);
            }
        }
        return null;
    }
}
