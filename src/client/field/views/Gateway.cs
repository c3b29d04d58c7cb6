using System.Numerics;

namespace Verdanth;

/// <summary>
/// The gate through which troops enter and leave a city or another building, and the position where the lane to that gate begins. Troops
/// use the lane, so that they don't walk along a city's walls.
/// </summary>
public readonly record struct Gateway(Vector2 Gate, Vector2 Lane);
