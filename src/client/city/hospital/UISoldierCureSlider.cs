using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>One kind of wounded soldiers, and how many of them are to be healed.</summary>
public sealed class UISoldierCureSlider : UIWidget
{
    [Required]
    private UIStuffIconSoldier _uiStuffIconSoldier = null!;

    [Required]
    private Label _txtmTroopName = null!;

    [Required]
    private Slider _slider = null!;

    [Required]
    private TextField _inputField = null!;

    /// <summary>Behind the field: how many are wounded.</summary>
    [Required]
    private Label _totalText = null!;

    private Action? _onSliderValueChanged;

    public DataCenter.Soldier.DataNode Soldier { get; private set; } = null!;
    public long TotalCount { get; private set; }
    public long SelectCount { get; private set; }

    /// <summary>The action runs after each change by the player.</summary>
    public void SetData(DataCenter.Soldier.DataNode soldier, long initialCount, long totalCount, Action onSliderValueChanged)
    {
        // What is being typed still belongs to the old kind.
        if (soldier != Soldier)
            _inputField.HasFocus = false;
        (Soldier, TotalCount, _onSliderValueChanged) = (soldier, totalCount, onSliderValueChanged);
        Owner.Name = $"Wounded_{soldier.Id}";
        _uiStuffIconSoldier.SetDataBySoldier(soldier, totalCount).ShowAmount = false;
        _uiStuffIconSoldier.Apply();
        _txtmTroopName.Text = StringTable.GetUnitNameString(soldier.Id) ?? "";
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

    // What is no number, or more than there are, gives way to the count before.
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
