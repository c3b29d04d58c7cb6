/*
 * Fills one row from an offer and shows either the claim button or the cost button, depending on
 * whether the offer is free. Both buttons are wired once in CheckBindings and run whatever action
 * SetData stored last, so a row can be filled again without new listeners.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The row of the free claim of action points, or of their purchase.</summary>
public sealed class UIItemUseListItemActionPoint : UIWidget
{
    [Required]
    private UIStuffIcon _stuffIcon;

    [Required]
    private UIORVEKButton _button;

    [Required]
    private UICostButtonWidget _costButton;
    private Label? _txtmItemName,
        _txtmItemInfo;
    private Action? _clickAction;

    /// <summary>`clickAction` gets the offer and the icon from which the gained points fly.</summary>
    public void SetData(ActionPointOffer offer, Action<ActionPointOffer, SceneObject> clickAction)
    {
        _clickAction = () => clickAction(offer, _stuffIcon.Owner);
        _stuffIcon.SetData(EStuffType.Point, nameof(EPointType.ActionPoint), offer.AddCount);
        _stuffIcon.Background = ItemNormalResource.Instance.FindBackground(EItemRarity.Myth);
        _stuffIcon.Apply();
        _txtmItemName.SetTextSafe(StringTable.GetUIString(offer.IsFreeCharge ? "FreeActionPointName" : "BuyActionPointName"));
        // A claim that is still available but refused because the points are full gets the waiting
        // text; one already taken keeps the normal description.
        _txtmItemInfo.SetTextSafe(
            StringTable.GetUIString(
                !offer.IsFreeCharge ? "BuyActionPointDesc"
                : offer is { IsAvailable: true, Refusal: not null } ? "FreeActionPointWaits"
                : "FreeActionPointDesc"
            )
        );
        _button.Owner.Active = offer.IsFreeCharge;
        // Either refusal dims the button, but the label below follows availability alone, so full
        // points still read as a claim.
        _button.State = offer.Refusal is null ? EUIButtonState.Normal : EUIButtonState.Dimmed;
        _button.Text = StringTable.GetUIString(offer.IsAvailable ? "Button_Claim" : "AllianceGiftClaimComplete");
        _costButton.Owner.Active = !offer.IsFreeCharge;
        _costButton.SetCost(new UIStuffIcon.DataParam(EStuffType.Currency, nameof(ECurrencyType.Gem), offer.Price));
    }

    protected override void CheckBindings()
    {
        base.CheckBindings();
        _button.OnClick.Listen(Life, () => _clickAction?.Invoke());
        _costButton.Button.OnClick.Listen(Life, () => _clickAction?.Invoke());
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        // Drops the captured offer and callback, so a click after release does nothing.
        _clickAction = null;
    }
}
