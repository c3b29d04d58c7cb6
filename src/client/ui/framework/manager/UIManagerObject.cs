using Engine;

namespace Verdanth;

/// <summary>The canvases that all interface is put on. UIManager makes its template when no scene has brought one.</summary>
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

    /// <summary>For what hangs over the map: above the fog, and below it.</summary>
    [Required]
    public Canvas FloatingRootCanvas = null!;

    [Required]
    public Canvas FloatingCanvas = null!;

    [Required]
    public InputBlockUI InputBlockUI = null!;
    public AssetRef<Template> TutorialUIAsset;

    public override Type GetSingletonType() => typeof(UIManager);
}
