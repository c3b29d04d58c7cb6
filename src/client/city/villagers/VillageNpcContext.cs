using System.Numerics;

namespace Verdanth;

/// <summary>The state of one of the city's people: who it is, where it stands, its target and its path.</summary>
public sealed class VillageNpcContext(DataCenter.CommanderBasic.DataNode commander) : StateContext
{
    private readonly Queue<GridPosition> _path = [];

    public DataCenter.CommanderBasic.DataNode Commander => commander;

    /// <summary>The person's figure; null while it is not shown.</summary>
    public VillageNpcTrooper? NpcTrooper { get; private set; }

    /// <summary>The cell that the person stands on or is stepping to.</summary>
    public GridPosition CurGridPosition { get; private set; }

    public Building? TargetBuilding { get; private set; }

    /// <summary>The target's ground when the target was chosen, which tells whether the building has been moved since.</summary>
    public GridPosition TargetSquare { get; private set; }

    /// <summary>Whether a path was found for the last walk.</summary>
    public bool HasWay { get; private set; }

    public bool IsAtWaypoint => NpcTrooper?.IsArrived == true;
    public bool IsArrivedTarget => IsAtWaypoint && _path.Count == 0;

    /// <summary>Whether the target has been moved or removed.</summary>
    public bool IsTargetLost => TargetBuilding.OrNull() is not { } building || SquareOf(building) != TargetSquare;

    public static GridPosition SquareOf(Building building) => building.GridPosition with { Size = building.Size };

    public void Spawn(GridPosition cell, bool fadesIn)
    {
        CurGridPosition = cell;
        NpcTrooper = ObjectPool.Take("VillageNpc", VillageManager.Instance.Tiler!.Owner)?.Find<VillageNpcTrooper>();
        NpcTrooper?.OnSpawn(commander.AnimationKey, PlaceOf(cell), fadesIn);
    }

    public void Aim(Building building) => (TargetBuilding, TargetSquare) = (building, SquareOf(building));

    public void FaceTarget(string action) => NpcTrooper?.Face(PlaceOf(TargetSquare), action);

    /// <summary>Starts to walk along `way`. Null, when no path was found, counts as having arrived.</summary>
    public void Walk(List<GridPosition>? way)
    {
        HasWay = way is not null;
        _path.Clear();
        way?.ForEach(_path.Enqueue);
        WalkOn();
    }

    public void WalkOn()
    {
        if (!IsAtWaypoint || !_path.TryDequeue(out var cell))
            return;
        CurGridPosition = cell;
        NpcTrooper!.WalkTo(PlaceOf(cell), stopsThere: _path.Count == 0);
    }

    /// <summary>Returns the figure to its pool.</summary>
    public override void Reset()
    {
        if (NpcTrooper.OrNull() is { } trooper)
            ObjectPool.Keep(trooper.Owner);
        (NpcTrooper, TargetBuilding) = (null, null);
        _path.Clear();
    }

    private static Vector3 PlaceOf(GridPosition square) =>
        GridPosition.GridCenterPositionToLocalPosition(square.X + (square.Size - 1) / 2f, square.Y + (square.Size - 1) / 2f);
}
