using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>The edge of the screen at which a dragged object moves the map.</summary>
public sealed class ScreenScroller : Component
{
    /// <summary>The size of the screen that the band is given for.</summary>
    public int ReferenceScreenWidth = 1280;
    public int ReferenceScreenHeight = 720;

    public int ScrollBoundaryWidth = 144;
    public int ScrollBoundaryHeight = 100;

    /// <summary>Units that the map moves at most with each of sixty pictures a second.</summary>
    public float ScrollSpeed = 2;

    /// <summary>Zero away from the edge.</summary>
    public Vector2 GetScreenScrollDirection(Vector2 pointer)
    {
        var fromCentre = pointer - Screen.Size / 2;
        return IsInEdgeScreenMoveSpace(fromCentre) ? Geometry.Direction(fromCentre) * ScrollSpeed : Vector2.Zero;
    }

    /// <summary>The point counts from the middle of the screen.</summary>
    public bool IsInEdgeScreenMoveSpace(Vector2 fromCentre)
    {
        var inner =
            Screen.Size / 2
            - Screen.Size
                / new Vector2(ReferenceScreenWidth, ReferenceScreenHeight)
                * new Vector2(ScrollBoundaryWidth, ScrollBoundaryHeight);
        return MathF.Abs(fromCentre.X) >= inner.X || MathF.Abs(fromCentre.Y) >= inner.Y;
    }
}
