using System.Numerics;

namespace Verdanth;

/// <summary>
/// Converts between points of the screen and the map, and tells what is near enough to the view to be shown. Points of the screen are in
/// pixels from the lower left.
/// </summary>
public sealed partial class CameraManager
{
    // Conquered buildings are shown within this area, which reaches one screen beyond each edge of the screen. 0 to 1 is the screen itself.
    private static readonly Area OccupiedBuildingView = new(-1, -1, 3, 3);

    // A tag is still shown if its position lies beyond the screen's edge by less than this part of the screen's size.
    private const float TagMargin = 0.1f;

    // Map objects are also shown if their middle lies up to this many map units out of view, since the edge of a large object can be in
    // view then.
    private const float LargestObject = 20;

    /// <summary>Percent: at 110, map objects are shown up to a tenth of the view beyond each edge. A cheat command changes it.</summary>
    public int CullingRatio { get; set; } = 110;

    /// <summary>The ground in view, in map units.</summary>
    public Area ViewBox2D { get; private set; }

    /// <summary>The ground in view with a margin around it. What lies there is made ready before it comes into view.</summary>
    public Area InjectionBoundRect { get; private set; }
    public MathUtil.Bounds2D InjectionBound2D => new(InjectionBoundRect.Min, InjectionBoundRect.Max);

    /// <summary>
    /// Where map objects are shown, as fractions of the screen: 0 to 1 is the screen itself. The area is larger than the screen, since the
    /// edge of a large object comes into view before its middle does. It grows with the speed of the view, so that the objects are there in
    /// time.
    /// </summary>
    public Area CullingOptimazionVPRect { get; private set; } = new(0, 0, 1, 1);

    public Vector3 ScreenToFieldPoint(Vector2 screenPoint) =>
        MainCamera.OrNull()?.GroundPoint(screenPoint, _field?.OffsetPosition.Z ?? 0) ?? default;

    public Vector2 FieldToScreenPoint(Vector3 fieldPoint) => MainCamera.OrNull()?.ToScreen(fieldPoint) ?? default;

    public Vector3 GetScreenCenterFieldPosition() => ScreenToFieldPoint(Screen.Size / 2);

    [Listed]
    public Vector2 GetWorldToViewportPoint(Vector3 point) => MainCamera.OrNull()?.ToViewport(point) ?? default;

    /// <summary>
    /// Whether a box is wholly out of view. The box grows from `minDistanceSize` at the camera's nearest distance to `maxDistanceSize` at
    /// its farthest.
    /// </summary>
    [Listed]
    public bool ShouldCullObject(Vector3 position, Vector3 minDistanceSize, Vector3 maxDistanceSize, Vector3 boundaryPadding) =>
        ShouldCullObject(
            position,
            Vector3.Lerp(minDistanceSize, maxDistanceSize, Math.Clamp(DistanceFromViewPointRatio, 0, 1)) + boundaryPadding
        );

    public bool ShouldCullObject(Vector3 position, Vector3 size) => MainCamera.IsAlive() && !MainCamera.Sees(position, size);

    public bool isInCullingOptimazionVPRect(Vector3 point) =>
        IsSeenIn(CullingOptimazionVPRect, point) || _goal?.Contains(MathUtil.SwizzleXY(point)) == true;

    /// <summary>Whether a conquered building at this point is shown.</summary>
    public bool OccupieBuildingCulling(Vector3 point) => IsSeenIn(OccupiedBuildingView, point);

    /// <summary>Whether a tag over this point is in view. The point itself may lie a little outside the view.</summary>
    [Listed]
    public bool isWorldPositionInUICamera(Vector3 point) => MainCamera.IsAlive() && IsNearView(MainCamera.ToViewport(point));

    [Listed]
    public bool isScreenPositionInUICamera(Vector2 point) => MainCamera.IsAlive() && IsNearView(point / Screen.Size);

    private bool IsSeenIn(Area view, Vector3 point) => MainCamera.IsAlive() && view.Contains(MainCamera.ToViewport(point));

    private static bool IsNearView(Vector2 point) => point is { X: > -TagMargin and < 1 + TagMargin, Y: > -TagMargin and < 1 + TagMargin };
}
