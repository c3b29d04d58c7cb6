using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// A bridge, or the gate of a pass: its middle, and from there the way to one of its ends. Who would cross the river or the ridge at most as far
/// from it as `Bank` reaches, up or down the stream, goes over it.
/// </summary>
public readonly record struct Bridge(Vector2 Middle, Vector2 End, Vector2 Bank, bool IsGate = false)
{
    /// <summary>How far a place lies from its middle, towards its end and along the bank.</summary>
    public (float Along, float Aside) Measure(Vector2 place)
    {
        var (way, end, bank) = (place - Middle, Geometry.Direction(End), Geometry.Direction(Bank));
        var part = Vector2.Cross(end, bank);
        return (Vector2.Cross(way, bank) / part, Vector2.Cross(end, way) / part);
    }
}
