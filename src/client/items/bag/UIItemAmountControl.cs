using System.Globalization;

namespace Verdanth;

/// <summary>
/// Lets the player choose an amount: with a number field, buttons for minus, plus and "max", and a slider if the template has one. The
/// amount always stays within the limits. Set the limits with `SetLimits`, or in a derived class. New templates for it derive from the
/// template `AmountControl`.
/// </summary>
public class UIItemAmountControl : UIWidget
{
    private UIORVEKButton? _increaseButton,
        _decreaseButton,
        _maximizeButton;
    private TextField? _amountInputField;
    private Slider? _slider;
    private long _amount;
    private long _upperLimit = long.MaxValue;

    /// <summary>Raised when the amount has changed, by the player or by code.</summary>
    public Signal<long> AmountChanged { get; } = new();

    public long LowerLimitAmount { get; private set; } = 1;
    public virtual long UpperLimitAmount => _upperLimit;

    /// <summary>0 until it is first set. A value outside the limits is ignored.</summary>
    public virtual long Amount
    {
        get => _amount;
        set
        {
            if (value < LowerLimitAmount || value > UpperLimitAmount)
                return;
            var isAnother = value != _amount;
            _amount = value;
            OnUpdatedAmount();
            if (isAnother)
                AmountChanged.Raise(value);
        }
    }

    /// <summary>Sets the limits, and brings the amount within them.</summary>
    public void SetLimits(long most, long least = 1)
    {
        (_upperLimit, LowerLimitAmount) = (most, least);
        SetAmount(Amount);
    }

    /// <summary>Sets the nearest amount within the limits. When the upper limit is below the lower one, the amount stays.</summary>
    public void SetAmount(long amount)
    {
        if (UpperLimitAmount < LowerLimitAmount)
            OnUpdatedAmount();
        else
            Amount = Math.Clamp(amount, LowerLimitAmount, UpperLimitAmount);
    }

    public void IncreaseAmount() => SetAmount(Amount + 1);

    public void DecreaseAmount() => SetAmount(Amount - 1);

    public void Maximize() => SetAmount(UpperLimitAmount);

    /// <summary>
    /// Takes over a typed number. Any other text is replaced by the current amount, which is selected so that it can be typed over.
    /// </summary>
    public virtual void OnInput(string text)
    {
        if (int.TryParse(text, NumberStyles.Any, CultureInfo.InvariantCulture, out var amount))
        {
            SetAmount(amount);
            return;
        }
        OnUpdatedAmount();
        _amountInputField.OrNull()?.SelectAll();
    }

    protected virtual void OnUpdatedAmount()
    {
        // Separators are left out while the player types, since they would move the caret.
        if (_amountInputField.IsAlive())
            _amountInputField.SetQuietly(
                _amountInputField.HasFocus ? Amount.ToString(CultureInfo.InvariantCulture) : Amount.ToThousandSeperated()
            );
        _decreaseButton.SetStateSafe(Amount > LowerLimitAmount ? EUIButtonState.Normal : EUIButtonState.Disable);
        _increaseButton.SetStateSafe(Amount < UpperLimitAmount ? EUIButtonState.Normal : EUIButtonState.Disable);
        if (_slider.IsAlive())
            _slider.SetQuietly(UpperLimitAmount > 0 ? (double)Amount / UpperLimitAmount : 0);
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _increaseButton?.OnClick.Listen(_disposables, IncreaseAmount);
        _decreaseButton?.OnClick.Listen(_disposables, DecreaseAmount);
        _maximizeButton?.OnClick.Listen(_disposables, Maximize);
        _slider.OrNull()?.Changed.Listen(_disposables, part => SetAmount((long)Math.Round(part * UpperLimitAmount)));
        if (!_amountInputField.IsAlive())
            return;
        _amountInputField.DigitsOnly = true;
        _amountInputField.Changed.Listen(_disposables, OnInput);
        _amountInputField.Ended.Listen(_disposables, OnInput);
    }
}
