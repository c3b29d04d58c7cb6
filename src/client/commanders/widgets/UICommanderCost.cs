namespace Verdanth;

/// <summary>The price of improving a commander: the item or currency, how much of it is owned and needed, and a bar.</summary>
public sealed class UICommanderCost : UIWidget
{
    [Required]
    private UIStuffIcon _stuffIcon;
    private Label? _nameText,
        _countText;
    private Slider? _slider;

    // The text between the owned and the needed amount.
    private string _separator = "/";

    /// <summary>Whether the player can pay the price.</summary>
    public bool IsEnough { get; private set; }

    public void SetData(ItemNormal? cost) => SetData(EStuffType.Item, cost?.Id, cost?.Amount ?? 0);

    /// <summary>Shows a price. Without an `id` the widget is hidden, and `IsEnough` is false.</summary>
    public void SetData(EStuffType type, string? id, long needed)
    {
        Owner.Active = id is not null;
        IsEnough = false;
        if (id is null)
            return;
        var owned = StuffUtil.GetAmount(type, id);
        IsEnough = owned >= needed;
        _stuffIcon.SetData(type, id, needed, UIStuffIconContextParams.ShowTooltipOnly);
        _stuffIcon.ShowAmount = false;
        _stuffIcon.Apply();
        _nameText.SetTextSafe(_stuffIcon.StuffName);
        var ownedText = owned.ToThousandSeperated();
        if (!IsEnough)
            ownedText = ownedText.ApplyColorTag(UIDefaultConfig.Instance.ResourceLackTextColor);
        _countText.SetTextSafe($"{ownedText}{_separator}{needed.ToThousandSeperated()}");
        _slider.SetValueSafe(IsEnough ? 1 : (float)owned / needed);
    }
}
