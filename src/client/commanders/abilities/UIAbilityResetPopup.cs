/*
 * Offers one of two ways to pay for a reset: the item if the player holds at least one, otherwise
 * gems. Open hands over the commander, HandleInitialize picks the button, and each button sends
 * its own request. Both replies end in OnReply, which changes the local record only after the
 * server has agreed.
 */
using ClientNetwork;
using DataCenter;

namespace Verdanth;

/// <summary>
/// Window that resets a commander's abilities, which returns the points spent. It costs an item or, if the player has none, gems.
/// </summary>
public sealed class UIAbilityResetPopup : UIPopupBase
{
    private const string ResetItem = SpecialItems.ResetAbilities;

    [Required]
    private UICostButtonWidget _gemCostButton,
        _itemCostButton;
    private CommanderData? _commander;

    /// <summary>
    /// The gem price comes from the store's row for the reset item; without such a row it is
    /// InstantPacks.NotForSale.
    /// </summary>
    private static long Price => DataContext.Tables.StoreNormal.GetDataNode(ResetItem)?.CostNode.StuffAmount ?? InstantPacks.NotForSale;

    public static void Open(CommanderData commander) =>
        UIManager.Instance.OpenPopupAsync<UIAbilityResetPopup>("UIAbilityResetPopup", popup => popup._commander = commander);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        // Checked once, when the window is set up, so exactly one of the two buttons is meant to
        // show for as long as it is open.
        var hasItem = StuffUtil.IsEnoughStuff(EStuffType.Item, ResetItem, 1);
        _itemCostButton.SetActiveSafe(hasItem);
        _itemCostButton.SetCost(new(EStuffType.Item, ResetItem, 1));
        _itemCostButton.TxtmCost.SetTextSafe(StringUtil.FormatUI("X_Number", 1));
        _gemCostButton.SetActiveSafe(!hasItem);
        _gemCostButton.SetCost(new(EStuffType.Currency, nameof(ECurrencyType.Gem), Price, UIStuffIconContextParams.UseColorOnly));
        // Without a commander the buttons keep their prices but get no handlers.
        if (_commander is not { } commander)
            return;
        _itemCostButton.Button.OnClick.Listen(_disposables, () => UseItem(commander).Forget());
        _gemCostButton.Button.OnClick.Listen(_disposables, () => GemButton.Spend(Price, () => UseGems(commander).Forget()));
    }

    private async Task UseItem(CommanderData commander)
    {
        var request = new CS_COMMANDER_ABILITY_RESET_ITEM_USE { commanderTemplateId = commander.TemplateId };
        var reply = await NetworkManager.Instance.Send<SC_COMMANDER_ABILITY_RESET_ITEM_USE>(request);
        OnReply(commander, reply?.result);
    }

    private async Task UseGems(CommanderData commander)
    {
        var request = new CS_COMMANDER_ABILITY_RESET_ITEM_USE_BY_INSTANT { commanderTemplateId = commander.TemplateId };
        var reply = await NetworkManager.Instance.Send<SC_COMMANDER_ABILITY_RESET_ITEM_USE_BY_INSTANT>(request);
        OnReply(commander, reply?.result);
    }

    private void OnReply(CommanderData commander, EResultCS? result)
    {
        // A missing reply gives a null result, which also differs from Success, so the window
        // stays open and the abilities stay as they are.
        if (result != EResultCS.Success)
            return;
        CommanderManager.Instance.ResetAbilities(commander);
        UIToastManager.Instance.ShowToast("AbilityResetComplete");
        // The window may have gone while the reply was under way. The record and the toast are
        // still updated then; only closing is skipped.
        if (!IsDead)
            Close();
    }
}
