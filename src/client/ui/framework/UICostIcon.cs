using DataCenter;

namespace Verdanth;

/// <summary>Shows a cost: an icon and an amount, with a tick when the player has enough, red and with a plus when not.</summary>
public class UICostIcon : UIWidget
{
    private Picture? _icon;
    private Label? _amount;
    private SceneObject? _enough,
        _lacking;
    private Color? _amountColor;
    private UIORVEKButton? _button;
    private (EStuffType Type, string Id, long Amount) _cost;

    /// <summary>Whether the player owns less than the cost.</summary>
    public bool IsNotEnough { get; private set; }

    public void SetData(Sprite? icon, long amount, long owned)
    {
        _icon.SetSpriteSafe(icon);
        IsNotEnough = owned < amount;
        _amount.SetTextSafe(amount.ToCurrencyFormat(roundUp: true));
        if (_amount.IsAlive())
            _amount.Color =
                IsNotEnough && UIDefaultConfig.TryGetInstance(out var config)
                    ? config.ResourceLackTextColor
                    : _amountColor ??= _amount.Color;
        _enough.SetActiveSafe(!IsNotEnough);
        _lacking.SetActiveSafe(IsNotEnough);
    }

    /// <summary>Shows the cost, compared with what the player owns of it.</summary>
    public void SetCost(EStuffType type, string id, long amount)
    {
        _cost = (type, id, amount);
        SetData(StuffUtil.GetIcon(type, id), amount, StuffUtil.GetAmount(type, id));
    }

    public void SetCost(IStuff cost) => SetCost(cost.StuffType, cost.StuffId, cost.StuffAmount);

    protected override void CacheComponents()
    {
        base.CacheComponents();
        _amountColor ??= _amount?.Color;
    }

    // A click leads to ways to get what the player lacks.
    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _button.OrNull()?.OnClick.Listen(_disposables, OnClicked);
    }

    private void OnClicked()
    {
        var cost = new ResupplyDataParam(_cost.Type, _cost.Id, _cost.Amount);
        if (cost.IsGoods)
            ResupplyUtil.CheckLackAmount(cost);
        else
            ResupplyUtil.OpenForLack([_cost]);
    }
}
