using System.Numerics;
using Engine;

namespace Verdanth;

/// The edge of the screen at which a dragged object moves the map.
public sealed class ScreenScroller : Component
{
    /// The size of the screen that the band is given for.
    public int ReferenceScreenWidth = 1280;
    public int ReferenceScreenHeight = 720;

    public int ScrollBoundaryWidth = 144;
    public int ScrollBoundaryHeight = 100;

    /// Units that the map moves at most with each of sixty pictures a second.
    public float ScrollSpeed = 2;

    /// Zero away from the edge.
    public Vector2 GetScreenScrollDirection(Vector2 pointer)
    {
        var fromCentre = pointer - Screen.Size / 2;
        return IsInEdgeScreenMoveSpace(fromCentre) ? Geometry.Direction(fromCentre) * ScrollSpeed : Vector2.Zero;
    }

    /// The point counts from the middle of the screen.
    public bool IsInEdgeScreenMoveSpace(Vector2 fromCentre)
    {
        var inner = Screen.Size / 2 - Screen.Size / new Vector2(ReferenceScreenWidth, ReferenceScreenHeight) * new Vector2(ScrollBoundaryWidth, ScrollBoundaryHeight);
        return MathF.Abs(fromCentre.X) >= inner.X || MathF.Abs(fromCentre.Y) >= inner.Y;
    }
}
