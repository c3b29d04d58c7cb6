using Engine;

namespace Verdanth;

/// The camera over city and map.
public sealed partial class CameraManager : ComponentSingleton<CameraManager>
{
    /// While anybody holds it, the player cannot zoom.
    public Holds ZoomLocks { get; } = new("Zoom", suspiciousSeconds: 0);
}
