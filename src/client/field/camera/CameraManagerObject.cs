namespace Verdanth;

/// <summary>
/// Holds the camera that shows the city and the map. `CameraManager` creates this object from a template when the scene has none.
/// </summary>
public sealed class CameraManagerObject : BaseManagerObject
{
    [Required]
    public Lens MainCamera;

    /// <summary>The screen's edge at which a dragged object scrolls the map; with null the map doesn't scroll.</summary>
    public ScreenScroller? ScreenScroller;

    public override Type GetSingletonType() => typeof(CameraManager);
}
