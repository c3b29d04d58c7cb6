using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The bag's panel of the chosen stack: what it is, how many are to be used, and the button that uses them.</summary>
public sealed class UIItemUseControl : UIItemAmountControl
{
    [Required]
    private UIStuffIcon _stuffIcon = null!;

    [Required]
    private UIORVEKButton _confirmButton = null!;
    private SceneObject? _interactionPanel,
        _amountPanel,
        _infoPanel,
        _usedElsewhere;
    private Label? _amountMaxText,
        _ownedText;
    private ItemNormal? _item;

    /// <summary>The player has pressed the button; the server has not answered yet.</summary>
    public Signal<ItemNormal> OnConfirm { get; } = new();

    public override long UpperLimitAmount =>
        _item is null ? 1 : Math.Min(_item.Amount, _item.OwnUseLimit ?? EGeneralSetting.InventoryUseMaxCount.GetNodeValue());

    /// <summary>The amount stays as far as this stack allows.</summary>
    public void SetData(ItemNormal item)
    {
        _item = item;
        // A shortcut only leads to where the item is used.
        var hasAmount = item.Row is { IsAmountControl: true, IsImmediate: true } && string.IsNullOrEmpty(item.Row.ShortCutCommand);
        SetAmount(hasAmount ? Amount : 1);
        _stuffIcon.SetDataByItemNormal(item.Row, item.Amount).Apply();
        _ownedText.SetTextSafe(StringUtil.FormatUI("ItemOwned", item.Amount.ToThousandSeperated()));
        _amountMaxText.SetTextSafe(item.OwnUseLimit is { } most ? StringUtil.FormatUI("ItemAmountUseMaxCount", most) : "");
        _amountPanel.SetActiveSafe(hasAmount);
        _interactionPanel.SetActiveSafe(item.Row.IsImmediate);
        _confirmButton.State = RefusalOf(item) is null ? EUIButtonState.Normal : EUIButtonState.Dimmed;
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

    // The toast that says why the item is of no use now: an hourglass needs work that goes on.
    private static string? RefusalOf(ItemNormal item) =>
        ShortcutManager.CreateShortcut(item.Row.ShortCutCommand ?? "", null)
            is { Command: ShortcutManager.EShortcutCommand.UseAccelerateItem } hourglass
        && hourglass.Read<EItemAccelerateType>(0) is { } kind
        && ConstructionManager.FindJobFor(kind) is null
            ? $"Fail_{hourglass.Command}_{kind}"
            : null;

    // The boxes that open the battle pass and the growth fund keep their contents to themselves.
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

    // The resources out of a sack fly to their counter, which waits for them.
    private async Task Unpack(ItemNormal item, long count)
    {
        var content = item.Row.RewardTypeInfoNode;
        var currency = content is null ? null : StuffUtil.FindCurrency(content.StuffId);
        using var held = currency is null ? null : TrailEffectManager.Instance.LockCurrencyAmountText(currency.Id);
        if (await InventoryManager.Instance.UseItem(item, count) && content is not null && currency is not null)
            _stuffIcon.OrNull()?.PlayCurrencyTrailEffectFromItem(content.StuffId, content.StuffAmount * count);
    }
}
