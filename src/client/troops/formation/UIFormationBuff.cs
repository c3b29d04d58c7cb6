using Engine;

namespace Verdanth;

/// <summary>One bonus of a troop: its icon and value, and its name where there is room for it. Elsewhere a tap tells the name.</summary>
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

    protected override void CheckBindings() => _button.OnClickAddListenerSafe(ShowName).EndWith(Life);

    private void ShowName() => UITooltip.ShowTooltip<UITooltipTextOnly>("ToolTip_BuffInfoName", Owner, tooltip => tooltip.SetText(_name));
}
