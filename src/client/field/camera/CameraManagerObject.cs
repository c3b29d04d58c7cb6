using Engine;

namespace Verdanth;

/// The lens over city and map. CameraManager makes its template when no scene has brought one.
public sealed class CameraManagerObject : BaseManagerObject
{
    [Required] public Lens MainCamera = null!;

    /// The edge at which a dragged object moves the map; none without one.
    public ScreenScroller? ScreenScroller;

    public override Type GetSingletonType() => typeof(CameraManager);
}
