using DataCenter;

namespace Verdanth;

/// <summary>The bag's panel of the chosen stack: what it is, how many are to be used, and the button that uses them.</summary>
public sealed class UIItemUseControl : UIItemAmountControl
{
    [Required]
    private UIStuffIcon _stuffIcon;

    [Required]
    private UIORVEKButton _confirmButton;
    private SceneObject? _interactionPanel,
        _amountPanel,
        _infoPanel,
        _usedElsewhere;
    private Label? _amountMaxText,
        _ownedText;
    private ItemNormal? _item;

    /// <summary>Raised when the player has pressed the button, before the server has replied.</summary>
    public Signal<ItemNormal> OnConfirm { get; } = new();

    public override long UpperLimitAmount =>
        _item is null ? 1 : Math.Min(_item.Amount, _item.OwnUseLimit ?? EGeneralSetting.InventoryUseMaxCount.GetNodeValue());

    /// <summary>Shows this stack. The chosen amount stays, as far as the stack allows.</summary>
    public void SetData(ItemNormal item)
    {
        _item = item;
        // An item with a shortcut only opens the window where it is used, so there is no amount to choose.
        var hasAmount = item.Row is { IsAmountControl: true, IsImmediate: true } && string.IsNullOrEmpty(item.Row.ShortCutCommand);
        SetAmount(hasAmount ? Amount : 1);
        _stuffIcon.SetDataByItemNormal(item.Row, item.Amount).Apply();
        _ownedText.SetTextSafe(StringUtil.FormatUI("ItemOwned", item.Amount.ToThousandSeperated()));
        _amountMaxText.SetTextSafe(item.OwnUseLimit is { } most ? StringUtil.FormatUI("ItemAmountUseMaxCount", most) : "");
        _amountPanel.SetActiveSafe(hasAmount);
        _interactionPanel.SetActiveSafe(item.Row.IsImmediate);
        _confirmButton.State = RefusalOf(item) is null && !WaitsForEvent(item) ? EUIButtonState.Normal : EUIButtonState.Dimmed;
        _usedElsewhere.SetActiveSafe(!item.Row.IsImmediate);
        _infoPanel.SetActiveSafe(item.Row.IsPackageItem && !UnlocksAnOffer(item));
    }

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _item = null;
        SetAmount(1);
        _confirmButton.OnClick.Listen(_disposables, Confirm);
    }

    // Returns the id of the toast that says why the item cannot be used now; null when it can. An hourglass needs a running job.
    private static string? RefusalOf(ItemNormal item) =>
        ShortcutManager.CreateShortcut(item.Row.ShortCutCommand ?? "", null)
            is { Command: ShortcutManager.EShortcutCommand.UseAccelerateItem } hourglass
        && hourglass.Read<EItemAccelerateType>(0) is { } kind
        && ConstructionManager.FindJobFor(kind) is null
            ? $"Fail_{hourglass.Command}_{kind}"
            : null;

    // True for an item that is spent in an event, while that event is not running. A tap on the button then says so.
    private static bool WaitsForEvent(ItemNormal item) =>
        ShortcutManager.CreateShortcut(item.Row.ShortCutCommand ?? "", null)
            is { Command: ShortcutManager.EShortcutCommand.OpenEventPopup } shortcut
        && EventManager.Instance.GetActiveEvents().All(one => one.DataNode.Id != shortcut.Param(0));

    // True for the boxes that open the battle pass and the growth fund: their contents are not shown.
    private static bool UnlocksAnOffer(ItemNormal item)
    {
        var tables = DataContext.Tables;
        string?[] packages = [tables.BattlePass.SettingNode.PackageId, tables.GrowthFundQuest.DataList.FirstOrDefault()?.Id];
        return packages.Any(id => tables.Package.GetDataNode(id ?? "")?.GoodsList.FirstOrDefault()?.StuffId == item.Id);
    }

    private void Confirm()
    {
        if (_item is not { } item)
            return;
        if (RefusalOf(item) is { } refusal)
        {
            UIToastManager.Instance.ShowToast(refusal);
            return;
        }
        Unpack(item, Amount).Forget();
        OnConfirm.Raise(item);
    }

    // Uses the item. A currency that it held flies to its counter, which keeps the old number until then.
    private async Task Unpack(ItemNormal item, long count)
    {
        var content = item.Row.RewardTypeInfoNode;
        var currency = content is null ? null : StuffUtil.FindCurrency(content.StuffId);
        using var held = currency is null ? null : TrailEffectManager.Instance.LockCurrencyAmountText(currency.Id);
        if (await InventoryManager.Instance.UseItem(item, count) && content is not null && currency is not null)
            _stuffIcon.OrNull()?.PlayCurrencyTrailEffectFromItem(content.StuffId, content.StuffAmount * count);
    }
}
