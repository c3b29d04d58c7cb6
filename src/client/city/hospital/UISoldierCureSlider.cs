using DataCenter;

namespace Verdanth;

/// <summary>A row for one kind of wounded soldiers, in which the player chooses how many of them to heal.</summary>
public sealed class UISoldierCureSlider : UIWidget
{
    [Required]
    private UIStuffIconSoldier _uiStuffIconSoldier;

    [Required]
    private Label _txtmTroopName;

    [Required]
    private Slider _slider;

    [Required]
    private TextField _inputField;

    // The number of wounded, shown after the input field.
    [Required]
    private Label _totalText;

    private Action? _onSliderValueChanged;

    public DataCenter.Soldier.DataNode Soldier { get; private set; } = null!;
    public long TotalCount { get; private set; }
    public long SelectCount { get; private set; }

    /// <summary>`onSliderValueChanged` runs after each change by the player.</summary>
    public void SetData(DataCenter.Soldier.DataNode soldier, long initialCount, long totalCount, Action onSliderValueChanged)
    {
        // The row now shows another kind of soldiers, so a number that is being typed is dropped.
        if (soldier != Soldier)
            _inputField.HasFocus = false;
        (Soldier, TotalCount, _onSliderValueChanged) = (soldier, totalCount, onSliderValueChanged);
        Owner.Name = $"Wounded_{soldier.Id}";
        _uiStuffIconSoldier.SetDataBySoldier(soldier, totalCount).ShowAmount = false;
        _uiStuffIconSoldier.Apply();
        _txtmTroopName.Text = StringTable.GetUnitNameString(soldier.Id);
        _totalText.Text = $"/ {totalCount.ToThousandSeperated()}";
        Show(initialCount);
    }

    public void SetMaxValue() => Choose(TotalCount);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _slider.Changed.Listen(_disposables, part => Choose((long)Math.Round(part * TotalCount)));
        _inputField.Ended.Listen(_disposables, OnInputFieldEditEnd);
    }

    // Takes the typed number. If it is no number, or more than are wounded, the field shows the previous one again.
    private void OnInputFieldEditEnd(string text)
    {
        if (Util.TryParse(text, out long count) && count >= 0 && count <= TotalCount)
            Choose(count);
        else
            Show(SelectCount);
    }

    private void Choose(long count)
    {
        Show(count);
        _onSliderValueChanged?.Invoke();
    }

    private void Show(long count)
    {
        SelectCount = count;
        _slider.SetQuietly(TotalCount > 0 ? (double)count / TotalCount : 0);
        if (!_inputField.HasFocus)
            _inputField.SetQuietly(count.ToThousandSeperated());
    }
}
