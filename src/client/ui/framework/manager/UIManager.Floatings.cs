using R3;

namespace Verdanth;

/// <summary>The canvases for what hangs over the map, such as names and bars: below or above the fog.</summary>
public enum EFloatingTargetCanvas : byte
{
    UnderTheFog_Default,
    OnTheFog_WhenFogCleared,
    Invalid,
}

public sealed partial class UIManager
{
    /// <summary>Whether names and bars over the map are shown. False while a scene is open that does not show the map.</summary>
    public ReactiveProperty<bool> AreFloatingsEnabled { get; } = new(true);

    public Canvas GetFloatingCanvas(EFloatingTargetCanvas layer) =>
        layer == EFloatingTargetCanvas.UnderTheFog_Default ? FloatingCanvas : FloatingRootCanvas;

    public void SetEnableFloatings(bool isEnable)
    {
        FloatingCanvas.SetEnabledSafe(isEnable);
        FloatingRootCanvas.SetEnabledSafe(isEnable);
        AreFloatingsEnabled.Value = isEnable;
    }
}
