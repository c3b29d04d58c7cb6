using Engine;

namespace Verdanth;

/// What something costs: an icon and an amount, ticked when the player has it, red with a plus when some is missing.
public class UICostIcon : UIWidget
{
    private Picture? _icon;
    private Label? _amount;
    private SceneObject? _enough, _lacking;
    private Color _amountColor;

    public void SetData(Sprite? icon, long amount, long owned)
    {
        _icon.SetSpriteSafe(icon);
        var isEnough = owned >= amount;
        _amount.SetTextSafe(amount.ToCurrencyFormat(roundUp: true));
        _amount.SetColorSafe(isEnough || !UIDefaultConfig.TryGetInstance(out var config) ? _amountColor : config.ResourceLackTextColor);
        _enough.SetActiveSafe(isEnough);
        _lacking.SetActiveSafe(!isEnough);
    }

    protected override void CacheComponents()
    {
        base.CacheComponents();
        if (_amount is not null) _amountColor = _amount.Color;
    }
}
