using Engine;

namespace Verdanth;

/// <summary>
/// Which cells of one city are taken, and what stands there. Buildings are known by their object id: a new place frees the old one.
/// </summary>
public sealed class CityCells
{
    private readonly Dictionary<short, VillageObject?> _objects = [];
    private readonly Dictionary<long, GridPosition> _buildings = [];

    public Signal Changed { get; } = new();

    /// <summary>The ground of each building.</summary>
    public IEnumerable<GridPosition> Buildings => _buildings.Values;

    /// <summary>Where the player has laid roads.</summary>
    public IEnumerable<(int X, int Y)> Roads =>
        from one in _objects
        where one.Value is Decoration { Data.IsRoad: true }
        select GridPosition.IndexToGridPosition(one.Key);

    public bool IsEmpty(short index) => !_objects.ContainsKey(index);

    /// <summary>Every cell of the square is free, or belongs to the other square.</summary>
    public bool IsEmpty(GridPosition square, GridPosition? except = null)
    {
        var own = except?.Cells().ToHashSet();
        foreach (var cell in square.Cells())
            if (_objects.ContainsKey(cell) && own?.Contains(cell) != true)
                return false;
        return true;
    }

    /// <summary>Null for a free cell, and for one whose object has no view yet.</summary>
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

    /// <summary>Decorations have no id: they are what stands on their cell.</summary>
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
