using Engine;

namespace Verdanth;

/// <summary>One thing that work has brought, over its building: its picture and, where the template has room, how many.</summary>
public sealed class UIWorkResult : Component
{
    private readonly AssetSlot<Sprite> _sprite = new();

    [Required]
    private Picture _picture = null!;

    private Label? _amount;

    public void SetData(WorkResult result)
    {
        _picture.Sprite = _sprite.Get(result.ImagePath, Life);
        _amount.SetTextSafe(result.Amount > 0 ? $"+{result.Amount.ToThousandSeperated()}" : "");
    }
}
