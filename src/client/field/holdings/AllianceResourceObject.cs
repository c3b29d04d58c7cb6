using System.Numerics;

namespace Verdanth;

/// <summary>A resource field that belongs to whoever holds its land.</summary>
public sealed class AllianceResourceObject : PlaceView
{
    /// <summary>Whatever else lies under the finger is meant first, above all the troops that stand on the field.</summary>
    public override float GetPickPriority(Vector2 fieldPoint) => float.MaxValue;
}
