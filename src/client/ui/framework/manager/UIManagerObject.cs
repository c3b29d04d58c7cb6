using Engine;

namespace Verdanth;

/// <summary>Holds the canvases for all interface. UIManager makes this object from its template when no scene contains one.</summary>
public sealed class UIManagerObject : BaseManagerObject
{
    [Required]
    public Canvas RootCanvas = null!;

    [Required]
    public Canvas IndicatorCanvas = null!;

    [Required]
    public Canvas GuideCanvas = null!;

    [Required]
    public Canvas TutorialCanvas = null!;

    /// <summary>For what hangs over the map and is drawn above the fog.</summary>
    [Required]
    public Canvas FloatingRootCanvas = null!;

    /// <summary>For what hangs over the map and is drawn below the fog.</summary>
    [Required]
    public Canvas FloatingCanvas = null!;

    [Required]
    public InputBlockUI InputBlockUI = null!;
    public AssetRef<Template> TutorialUIAsset;

    public override Type GetSingletonType() => typeof(UIManager);
}
