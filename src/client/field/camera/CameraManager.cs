using Engine;

namespace Verdanth;

/// The camera over city and map.
public sealed partial class CameraManager : ComponentSingleton<CameraManager>
{
    /// While anybody holds it, the player cannot zoom.
    public Holds ZoomLocks { get; } = new("Zoom", suspiciousSeconds: 0);

    /// From the point that the camera looks at.
    public float DistanceFromViewPoint { get; set; }

    /// Moves there and ends when it has arrived; set by whoever moves the camera.
    public Func<float, Task>? ForceZoomByDistance { get; set; }
}
