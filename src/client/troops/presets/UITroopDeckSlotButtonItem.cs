namespace Verdanth;

/// <summary>A number in the strip of presets. It looks different when nothing is saved under it, and when its preset is loaded.</summary>
public sealed class UITroopDeckSlotButtonItem : UIWidget
{
    private UIORVEKButton? _slotBtn;
    private UIWidgetSwitcherList? _looks;
    private Label? _number;
    private Map<string, Color> _numberColors = [];
    private Action? _clicked;

    public void SetData(int number, bool isLoaded, Action<int> selected)
    {
        var look = TroopDeckManager.Instance.GetDeckDataByNumber(number) is null ? "Empty" : "Active";
        if (isLoaded)
            look = "Selected";
        _looks.SetActiveSwitchSafe(look);
        _number.SetTextSafe($"{number}");
        _number.SetColorSafe(_numberColors.Get(look));
        _clicked = () => selected(number);
    }

    protected override void CheckBindings() => _slotBtn?.OnClick.Listen(Life, () => _clicked?.Invoke());
}
