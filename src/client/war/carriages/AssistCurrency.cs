namespace Verdanth;

/// <summary>A resource in the window that sends goods. A slider or a text field sets how much of it goes.</summary>
public sealed class AssistCurrency : UIWidget
{
    private ECurrencyType _currencyType;

    [Required]
    private UIStuffIcon _icon;

    [Required]
    private Label _txtmProtection,
        _txtmAssistable;

    [Required]
    private Slider _slider;

    [Required]
    private TextField _inputField;

    private AssistLoad? _load;
    private long _assistableCurrency;

    public Signal OnChanged { get; } = new();

    /// <summary>Binds the row to a load, with an amount of 0. What the storehouse protects cannot be sent.</summary>
    public void SetData(AssistLoad load)
    {
        var storehouse = ConstructionManager.Instance.FindBuilding(EBuildingType.Storehouse);
        Util.TryParse(storehouse?.LatestData.GetStatValue($"CurrencyProtection_{_currencyType}") ?? "", out long protection);
        _assistableCurrency = Math.Max(0, MyCharacterContextManager.Instance.GetResourceAmount(_currencyType) - protection);
        // The new range moves the slider. While there is no load, this chooses nothing.
        _load = null;
        _slider.Most = Math.Max(1, Math.Min(_assistableCurrency, load.MostOfOneKind));
        _slider.ReadOnly = _inputField.ReadOnly = _assistableCurrency == 0;
        _load = load;
        _icon.SetDataByCurrency(_currencyType, 0, UIStuffIconContextParams.ShowTooltipOnly);
        _icon.ShowAmount = false;
        _icon.Apply();
        _txtmAssistable.Text = StringUtil.FormatUI("Assist_AssistValue", _assistableCurrency.ToThousandSeperated());
        _txtmProtection.Text = StringUtil.FormatUI("Assist_StoreHouseValue", protection.ToThousandSeperated());
        Choose(0);
    }

    protected override void CheckBindings()
    {
        _slider.Changed.Listen(Life, value => Choose((long)value));
        _inputField.Ended.Listen(Life, text => Choose(Util.TryParse(text.Replace(",", ""), out long amount) ? amount : 0));
    }

    private void Choose(long wish)
    {
        if (_load is not { } load)
            return;
        load.Choose(_currencyType, wish, _assistableCurrency);
        _slider.SetQuietly(load[_currencyType]);
        _inputField.SetQuietly(load[_currencyType].ToThousandSeperated());
        OnChanged.Raise();
    }
}
