using System.Numerics;

namespace Verdanth;

/// <summary>The view of an alliance's resource field.</summary>
public sealed class AllianceResourceObject : PlaceView
{
    /// <summary>If another object, such as a troop, stands on the field, a touch goes to that object and not to the field.</summary>
    public override float GetPickPriority(Vector2 fieldPoint) => float.MaxValue;
}
