using System.Numerics;

namespace Verdanth;

/// <summary>The view of an alliance's resource field.</summary>
public sealed class AllianceResourceObject : PlaceView
{
    /// <summary>The field is touched last, after all other objects under the finger, such as troops that stand on it.</summary>
    public override float GetPickPriority(Vector2 fieldPoint) => float.MaxValue;
}
