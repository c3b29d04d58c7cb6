namespace Verdanth;

/// <summary>Holds the canvases for all interface. UIManager makes this object from its template when no scene contains one.</summary>
public sealed class UIManagerObject : BaseManagerObject
{
    [Required]
    public Canvas RootCanvas;

    [Required]
    public Canvas IndicatorCanvas;

    [Required]
    public Canvas GuideCanvas;

    [Required]
    public Canvas TutorialCanvas;

    /// <summary>For what hangs over the map and is drawn above the fog.</summary>
    [Required]
    public Canvas FloatingRootCanvas;

    /// <summary>For what hangs over the map and is drawn below the fog.</summary>
    [Required]
    public Canvas FloatingCanvas;

    [Required]
    public InputBlockUI InputBlockUI;
    public AssetRef<Template> TutorialUIAsset;

    public override Type GetSingletonType() => typeof(UIManager);
}
