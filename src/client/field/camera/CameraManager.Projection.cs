using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// Between screen and map, and what is near enough to the view to be there. Screen points are pixels from the lower left.
/// </summary>
public sealed partial class CameraManager
{
    // Conquered buildings stay for one screen beyond each edge.
    private static readonly Area OccupiedBuildingView = new(-1, -1, 3, 3);

    private const float InterfaceRim = 0.1f;

    // The units beside the view in which map objects are made in advance, whatever the zoom.
    private const float LargestObject = 20;

    /// <summary>Per cent: at 110, map objects are made a tenth of the view beyond each edge. For developers to try others.</summary>
    public int CullingRatio { get; set; } = 110;

    /// <summary>The ground in view.</summary>
    public Area ViewBox2D { get; private set; }

    /// <summary>The ground in view and a little beyond: what is made ready.</summary>
    public Area InjectionBoundRect { get; private set; }
    public MathUtil.Bounds2D InjectionBound2D => new(InjectionBoundRect.Min, InjectionBoundRect.Max);

    /// <summary>
    /// The part of the view, from 0 to 1, in which map objects are made. It is wider than the view: the largest of them is seen long before
    /// its middle is, and each is made a little in advance: the faster the view moves, the earlier.
    /// </summary>
    public Area CullingOptimazionVPRect { get; private set; } = new(0, 0, 1, 1);

    public Vector3 ScreenToFieldPoint(Vector2 screenPoint) =>
        MainCamera.OrNull()?.GroundPoint(screenPoint, _field?.OffsetPosition.Z ?? 0) ?? default;

    public Vector2 FieldToScreenPoint(Vector3 fieldPoint) => MainCamera.OrNull()?.ToScreen(fieldPoint) ?? default;

    public Vector3 GetScreenCenterFieldPosition() => ScreenToFieldPoint(Screen.Size / 2);

    [Listed]
    public Vector2 GetWorldToViewportPoint(Vector3 point) => MainCamera.OrNull()?.ToViewport(point) ?? default;

    /// <summary>True when a box is wholly out of view. Its size follows the camera's distance from the nearest to the farthest.</summary>
    [Listed]
    public bool ShouldCullObject(Vector3 position, Vector3 minDistanceSize, Vector3 maxDistanceSize, Vector3 boundaryPadding) =>
        ShouldCullObject(
            position,
            Vector3.Lerp(minDistanceSize, maxDistanceSize, Math.Clamp(DistanceFromViewPointRatio, 0, 1)) + boundaryPadding
        );

    public bool ShouldCullObject(Vector3 position, Vector3 size) => MainCamera.IsAlive() && !MainCamera.Sees(position, size);

    public bool isInCullingOptimazionVPRect(Vector3 point) =>
        IsSeenIn(CullingOptimazionVPRect, point) || _goal?.Contains(MathUtil.SwizzleXY(point)) == true;

    /// <summary>True for the places whose conquered buildings stay.</summary>
    public bool OccupieBuildingCulling(Vector3 point) => IsSeenIn(OccupiedBuildingView, point);

    /// <summary>In view, or so near to it that a tag over the place still shows.</summary>
    [Listed]
    public bool isWorldPositionInUICamera(Vector3 point) => MainCamera.IsAlive() && IsNearView(MainCamera.ToViewport(point));

    [Listed]
    public bool isScreenPositionInUICamera(Vector2 point) => MainCamera.IsAlive() && IsNearView(point / Screen.Size);

    private bool IsSeenIn(Area view, Vector3 point) => MainCamera.IsAlive() && view.Contains(MainCamera.ToViewport(point));

    private static bool IsNearView(Vector2 point) =>
        point is { X: > -InterfaceRim and < 1 + InterfaceRim, Y: > -InterfaceRim and < 1 + InterfaceRim };
}
