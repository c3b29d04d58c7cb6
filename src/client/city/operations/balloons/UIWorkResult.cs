namespace Verdanth;

/// <summary>
/// One thing that a job has brought, shown above its building: a picture and, if the template has a label for it, the amount.
/// </summary>
public sealed class UIWorkResult : Component
{
    private readonly AssetSlot<Sprite> _sprite = new();

    [Required]
    private Picture _picture;

    private Label? _amount;

    public void SetData(WorkResult result)
    {
        _picture.Sprite = _sprite.Get(result.ImagePath, Life);
        _amount.SetTextSafe(result.Amount > 0 ? $"+{result.Amount.ToThousandSeperated()}" : "");
    }
}
