using System.Numerics;

namespace Verdanth;

/// <summary>Draws an alliance's resource field on the map.</summary>
public sealed class AllianceResourceObject : PlaceView
{
    /// <summary>
    /// If another object, such as a troop, stands on the resource field, a touch goes to that object and not to the resource field.
    /// </summary>
    public override float GetPickPriority(Vector2 fieldPoint) => float.MaxValue;
}
