using System.Numerics;

namespace Verdanth;

/// <summary>The screen's edges, at which a dragged object scrolls the map.</summary>
public sealed class ScreenScroller : Component
{
    /// <summary>The size of the screen for which the boundaries are given, in pixels.</summary>
    public int ReferenceScreenWidth = 1280;
    public int ReferenceScreenHeight = 720;

    /// <summary>
    /// Width of the strips at the screen's left and right edge in which a dragged object scrolls the map, in pixels of a screen of the
    /// reference size.
    /// </summary>
    public int ScrollBoundaryWidth = 144;

    /// <summary>
    /// Height of the strips at the screen's upper and lower edge in which a dragged object scrolls the map, in pixels of a screen of the
    /// reference size.
    /// </summary>
    public int ScrollBoundaryHeight = 100;

    /// <summary>Map units by which the map scrolls in a sixtieth of a second.</summary>
    public float ScrollSpeed = 2;

    /// <summary>Returns the step by which the map scrolls for this point of the screen; zero away from the edges.</summary>
    public Vector2 GetScreenScrollDirection(Vector2 pointer)
    {
        var fromCentre = pointer - Screen.Size / 2;
        return IsInEdgeScreenMoveSpace(fromCentre) ? Geometry.Direction(fromCentre) * ScrollSpeed : Vector2.Zero;
    }

    /// <summary>Whether a point is near enough to an edge to scroll the map. It is given in pixels from the screen's middle.</summary>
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
