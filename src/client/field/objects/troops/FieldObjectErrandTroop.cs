using System.Numerics;

namespace Verdanth;

/// <summary>A scout or a carriage. It never fights, cannot be dragged, and nothing can be dropped on it.</summary>
public abstract class FieldObjectErrandTroop : FieldObjectTroop, IHasAlliance
{
    /// <summary>The number of the scout among its owner's scouts, or of the carriage among its owner's carriages.</summary>
    public int Index { get; protected set; }

    public override bool CanGrab() => false;

    public override bool IsDropTargetable(IReadOnlyList<IInputProcessable> grab) => false;

    public override bool CanDropBy(IReadOnlyList<IInputVisualizableProxy> grab) => false;

    protected void TakeOwner(string name, long allianceId, string allianceInitial)
    {
        AllianceInitial = allianceInitial;
        UpdateAllianceId(allianceId);
        SetCharacterName(name);
    }

    protected void TakeWay(FieldObjectMoveData move, Vector2 position)
    {
        UpdateMoveData(move);
        UpdatePosition(position);
        UpdateDirection();
    }
}
