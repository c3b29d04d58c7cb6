namespace Verdanth;

/// <summary>A kind of soldier in the formation window. A slider or a text field sets how many of them go.</summary>
public sealed class UISoldierSliderItem : UIWidget
{
    [Required]
    private Slider _sliderSoldierAmount;

    [Required]
    private TextField _inputFieldAmount;

    [Required]
    private UIStuffIconSoldier _soldierIcon;
    private Label? _txtmSoldierName,
        _txtmMaxAmount;
    private (Formation Formation, UISoldierSliderItemViewData Row)? _bound;

    public void SetData(Formation formation, UISoldierSliderItemViewData row)
    {
        // Ends the typing before the row changes, so that the number still goes to the old row.
        if (row != _bound?.Row)
            _inputFieldAmount.HasFocus = false;
        // The new range moves the slider. Without a bound row, this changes no amount.
        _bound = null;
        _sliderSoldierAmount.Most = row.MaxAmount;
        _bound = (formation, row);
        _soldierIcon.SetDataBySoldier(row.Soldier.DataNode, row.MaxAmount);
        _soldierIcon.ShowAmount = false;
        _soldierIcon.Apply();
        _txtmSoldierName.SetTextSafe(row.Soldier.Name);
        _txtmMaxAmount.SetTextSafe($"/ {row.MaxAmount.ToThousandSeperated()}");
        ShowAmount();
    }

    /// <summary>Shows the row's amount after it has changed, but keeps a number that is being typed.</summary>
    public void ShowAmount()
    {
        if (_bound is not { Row.CurrentAmount: var amount })
            return;
        _sliderSoldierAmount.SetQuietly(amount);
        if (!_inputFieldAmount.HasFocus)
            _inputFieldAmount.SetQuietly(amount.ToThousandSeperated());
    }

    protected override void CheckBindings()
    {
        _sliderSoldierAmount.Changed.Listen(Life, value => Set((long)value));
        _inputFieldAmount.Ended.Listen(
            Life,
            text => Set(Util.TryParse(text, out long amount) && amount <= _bound?.Row.MaxAmount ? amount : 0)
        );
    }

    protected override void HandleRelease()
    {
        _inputFieldAmount.HasFocus = false;
        base.HandleRelease();
        _bound = null;
    }

    private void Set(long amount) => _bound?.Formation.SetAmount(_bound.Value.Row, amount);
}
