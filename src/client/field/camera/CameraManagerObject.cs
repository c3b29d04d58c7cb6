using Engine;

namespace Verdanth;

/// <summary>The lens over city and map. CameraManager makes its template when no scene has brought one.</summary>
public sealed class CameraManagerObject : BaseManagerObject
{
    [Required]
    public Lens MainCamera = null!;

    /// <summary>The edge at which a dragged object moves the map; none without one.</summary>
    public ScreenScroller? ScreenScroller;

    public override Type GetSingletonType() => typeof(CameraManager);
}
