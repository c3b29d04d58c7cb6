namespace Verdanth;

/// <summary>The badge over the target of a drag. Its icon tells what a drop there will do.</summary>
public sealed class UIFieldInteractionIndicatorDataWidget : UIIndicatorBase
{
    [Required]
    private Picture _icon;

    public void SetInteractionType(EInteractionType type) => _icon.Sprite = IndicatorResource.Instance.GetIcon(type);
}
