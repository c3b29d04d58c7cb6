namespace Verdanth;

/// <summary>
/// Which cells of one city are taken, and by what. A building is known by its object id: putting it on a new place frees its old one.
/// </summary>
public sealed class CityCells
{
    private readonly Dictionary<short, VillageObject?> _objects = [];
    private readonly Dictionary<long, GridPosition> _buildings = [];

    public Signal Changed { get; } = new();

    /// <summary>The square of each building.</summary>
    public IEnumerable<GridPosition> Buildings => _buildings.Values;

    /// <summary>The cells on which the player has laid roads.</summary>
    public IEnumerable<(int X, int Y)> Roads =>
        from one in _objects
        where one.Value is Decoration { Data.IsRoad: true }
        select GridPosition.IndexToGridPosition(one.Key);

    public bool IsEmpty(short index) => !_objects.ContainsKey(index);

    /// <summary>Whether every cell of the square is free. Cells of `except` count as free.</summary>
    public bool IsEmpty(GridPosition square, GridPosition? except = null)
    {
        var own = except?.Cells().ToHashSet();
        foreach (var cell in square.Cells())
            if (_objects.ContainsKey(cell) && own?.Contains(cell) != true)
                return false;
        return true;
    }

    /// <summary>Returns what stands on a cell; null when the cell is free or its object has no view yet.</summary>
    public VillageObject? At(short index) => _objects.GetValueOrDefault(index);

    public void PutBuilding(long objectId, GridPosition square, VillageObject? view = null)
    {
        if (_buildings.TryGetValue(objectId, out var old) && old == square && view is null)
            return;
        view ??= At(old.Index);
        Free(objectId);
        _buildings[objectId] = square;
        foreach (var cell in square.Cells())
            _objects[cell] = view;
        Changed.Raise();
    }

    public void RemoveBuilding(long objectId)
    {
        if (Free(objectId))
            Changed.Raise();
    }

    /// <summary>Marks the cells of a decoration as taken. A decoration has no id: it is known by its cell.</summary>
    public void PutDecoration(GridPosition square, VillageObject? view = null)
    {
        view ??= At(square.Index);
        foreach (var cell in square.Cells())
            _objects[cell] = view;
        Changed.Raise();
    }

    public void RemoveDecoration(GridPosition square)
    {
        foreach (var cell in square.Cells())
            _objects.Remove(cell);
        Changed.Raise();
    }

    private bool Free(long objectId)
    {
        if (!_buildings.Remove(objectId, out var square))
            return false;
        foreach (var cell in square.Cells())
            _objects.Remove(cell);
        return true;
    }
}
