namespace Verdanth;

/// <summary>
/// A bonus in the formation window: its icon and value. The name is shown where there is room; elsewhere a tap on the icon tells it.
/// </summary>
public sealed class UIFormationBuff : UIWidget
{
    private readonly AssetSlot<Sprite> _sprite = new();
    private Picture? _icon;
    private Label? _nameText,
        _valueText;
    private UIORVEKButton? _button;
    private string _name = "";

    public void SetData((string Name, string Value, string Icon) buff)
    {
        _name = buff.Name;
        _nameText.SetTextSafe(buff.Name);
        _valueText.SetTextSafe(buff.Value);
        _icon.SetSpriteSafe(_sprite.Get(buff.Icon, Life));
    }

    protected override void CheckBindings() => _button?.OnClick.Listen(Life, ShowName);

    private void ShowName() => UITooltip.ShowTooltip<UITooltipTextOnly>("ToolTip_BuffInfoName", Owner, tooltip => tooltip.SetText(_name));
}
