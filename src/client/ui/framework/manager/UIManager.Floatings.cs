using Engine;
using R3;

namespace Verdanth;

/// <summary>Where something that hangs over the map is drawn.</summary>
public enum EFloatingTargetCanvas : byte
{
    UnderTheFog_Default,
    OnTheFog_WhenFogCleared,
    Invalid,
}

public sealed partial class UIManager
{
    /// <summary>False while a scene is open that does not show the map. Whoever makes floating interface follows it.</summary>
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
