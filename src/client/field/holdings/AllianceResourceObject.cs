using System.Numerics;

namespace Verdanth;

/// <summary>A resource field that belongs to whoever holds its land.</summary>
public sealed class AllianceResourceObject : PlaceView
{
    /// <summary>What stands on a field takes the finger, unless the finger points at the field's very middle.</summary>
    public override float GetPickPriority(Vector2 fieldPoint) => 1;
}
