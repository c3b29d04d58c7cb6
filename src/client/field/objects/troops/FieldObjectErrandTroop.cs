using System.Numerics;
using NetworkMessage;

namespace Verdanth;

/// <summary>A scout or a carriage: it goes out from one of its owner's slots, never fights, and can neither be held nor be dropped on.</summary>
public abstract class FieldObjectErrandTroop : FieldObjectTroop, IHasAlliance
{
    /// <summary>Which of its owner's slots it came from.</summary>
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
