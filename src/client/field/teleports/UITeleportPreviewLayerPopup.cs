/*
 * Lets the player confirm a teleport to where the city preview stands, by using an owned item or
 * buying one. `SetTeleportInfo` must run before `HandleInitialize`, which connects nothing without
 * a preview. From then on the preview's signals drive the panel: a drag hides it, a drop shows it
 * and may pick another item, and each check of the position refreshes the buttons and the reason.
 * `Confirm` goes through its own checks before it sends a request and closes. Release also gives
 * up the preview.
 */
using DataCenter;
using ItemRow = DataCenter.ItemNormal.DataNode;

namespace Verdanth;

/// <summary>
/// The panel beside the preview of the player's city. It shows the teleport item that will be used, or its price. The panel and the preview
/// disappear together.
/// </summary>
public sealed class UITeleportPreviewLayerPopup : UIDirectionPopupBase
{
    public enum PreviewType
    {
        /// <summary>The player has chosen the teleport item. It stays the same wherever the preview is moved.</summary>
        Select,

        /// <summary>The teleport item that fits the preview's position is used. It may change when the preview is moved.</summary>
        Check,
    }

    /// <summary>
    /// Seconds from the start of the leave animation until the new item is shown.
    /// </summary>
    private const float ItemLeaveSeconds = 0.5f;

    [Required]
    private UIStuffIcon _uIStuffIcon;

    [Required]
    private Label _txtmName,
        _txtmAmount,
        _txtmLocation,
        _txtmReason;

    [Required]
    private UIORVEKButton _btnTeleport,
        _btnBuyTeleport,
        _btnCancel;

    // Animations for a change of the item: the old one leaves, then the new one appears.
    [Required]
    private TweenPlayer _itemLeave,
        _itemChange;

    // Blocks the buttons while the item changes.
    [Required]
    private SceneObject _objButtonBlocker;

    // The lifetime of the animation that replaces the shown teleport item with another.
    private readonly Lifetime _change = new();

    /// <summary>
    /// Null before `SetTeleportInfo` and again after release, so the methods that use it test it
    /// first.
    /// </summary>
    private TemporaryCity? _temporaryCity;
    /// <summary>
    /// During a change this is already the new item while the panel still shows the old one; the
    /// blocker covers the buttons for that time.
    /// </summary>
    private ItemRow? _currentTeleportItemNode;
    private PreviewType _previewType;

    /// <summary>
    /// Looked up at each read, so it follows a change of the item. Null when the store doesn't sell
    /// the item.
    /// </summary>
    private DataCenter.StoreNormal.DataNode? StoreRow => DataContext.Tables.StoreNormal.GetDataNode(_currentTeleportItemNode?.Id ?? "");

    public void SetTeleportInfo(TemporaryCity city, ItemRow node, PreviewType type)
    {
        _temporaryCity = city;
        _currentTeleportItemNode = node;
        _previewType = type;
        SetPoint(city.Owner.Position);
    }

    protected override bool StaysOpen => true;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (_temporaryCity is not { } city)
            return;
        city.OnChecked.Listen(_disposables, UpdateConstructionButtonState);
        // The panel is hidden only while the preview is held; `OnDropped` shows it again, also
        // after `OnCalledTo` has moved the preview without a drag.
        city.OnBeginMoveEvent.Listen(_disposables, HidePopup);
        city.OnEndMoveEvent.Listen(_disposables, OnDropped);
        FieldObjectConstructionManager.Instance.OnTeleportMode.Listen(_disposables, _ => Close());
        _btnTeleport.OnClick.Listen(_disposables, () => Confirm(buys: false));
        _btnBuyTeleport.OnClick.Listen(_disposables, () => Confirm(buys: true));
        _btnCancel.OnClick.Listen(_disposables, () => Close());
        _disposables.OnEnd(_change.Clear);
        // Draws the first state directly, since checks made before the listeners were connected
        // have not reached the panel.
        ShowItem();
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        var city = _temporaryCity;
        _temporaryCity = null;
        var manager = FieldObjectConstructionManager.Instance;
        // Another preview may have taken this one's place by now, and that one must stay.
        if (manager.CityPreview == city)
            manager.ReleaseCityPreview();
    }

    protected override void Follow()
    {
        if (_temporaryCity is { } city)
            StayBeside(city.GetWorldPosition(), city.GetVisualRadius());
    }

    private void OnDropped()
    {
        ShowPopup();
        if (_previewType != PreviewType.Check || _temporaryCity is not { } city)
            return;
        // If no fitting item is owned or sold, the current item and its teleport type stay.
        if (TeleportRules.GetBestItem(city.GetWorldPosition()) is not { TeleportInfoNode: { } info } best)
            return;
        // Ends a change still running from an earlier drop. Both paths below then bring the panel
        // to a finished state: if A was changing to B and B fits again, `ShowItem` shows B at once
        // and unblocks the buttons.
        _change.Clear();
        if (best == _currentTeleportItemNode)
        {
            ShowItem();
            return;
        }
        _currentTeleportItemNode = best;
        // Checks the position again under the new type and raises `OnChecked`, so the reason is up
        // to date before the new name and icon appear.
        city.SetTeleportCondition(info.TeleportType);
        _change.Run(ChangeItem);
    }

    private async Task ChangeItem(CancellationToken token)
    {
        _objButtonBlocker.Active = true;
        _itemLeave.Play().Forget();
        await Wait.Seconds(ItemLeaveSeconds, token);
        ShowItem();
        _itemChange.Play().Forget();
    }

    private void ShowItem()
    {
        _itemLeave.Rewind();
        UpdatePopupContents();
        _objButtonBlocker.Active = false;
    }

    private void UpdatePopupContents()
    {
        if (_currentTeleportItemNode is not { } item)
            return;
        var have = InventoryManager.Instance.GetItemHaveAmount(item.Id);
        var name = StuffUtil.GetName(EStuffType.Item, item.Id);
        _uIStuffIcon.SetData(EStuffType.Item, item.Id, have, UIStuffIconContextParams.ShowTooltipOnly).Apply();
        _txtmName.Text = name;
        _txtmAmount.Text =
            have > 0
                ? $"{StringUtil.FormatUI("ItemAmount")} {have.ToThousandSeperated()}"
                : StringUtil.FormatUI("TeleportMissingItem", name);
        // At most one of the two buttons is shown: with 2 items "use", with 0 "buy", and with 0 of
        // an item that isn't sold neither.
        _btnTeleport.Owner.Active = have > 0;
        _btnBuyTeleport.Owner.Active = have <= 0 && StoreRow is not null;
        GemButton.Show(_btnBuyTeleport, "MapObject_Teleport", StoreRow?.CostNode.StuffAmount ?? 0);
        UpdateConstructionButtonState();
    }

    /// <summary>
    /// Also runs while the preview rests, because it checks its position every 15 frames.
    /// </summary>
    private void UpdateConstructionButtonState()
    {
        if (_temporaryCity is not { } city)
            return;
        var isAllowed = city.FailReason == ETeleportFailReason.None;
        _btnTeleport.State = _btnBuyTeleport.State = isAllowed ? EUIButtonState.Normal : EUIButtonState.Dimmed;
        _txtmLocation.Text = city.GetWorldPosition().ToCoordinateString();
        var hint = StringUtil.FormatUI("Teleport_DragHint");
        _txtmReason.Text = isAllowed ? hint : $"{GetRefusal(city.FailReason)}<br>{hint}";
    }

    /// <summary>
    /// Null when there is no text for the reason; the panel then shows an empty line above the
    /// hint.
    /// </summary>
    private static string? GetRefusal(ETeleportFailReason reason) =>
        StringTable
            .GetUIToastTextString($"ServerError_{reason}")
            ?.ApplyColorTag(TerritoryResource.Instance.UnavailableAreaColor.WithAlpha(1));

    private void Confirm(bool buys)
    {
        // Each request is followed by `Close`, so this test keeps a second click from sending
        // another.
        if (IsClosingOrClosed || _temporaryCity is not { } city || _currentTeleportItemNode is not { } item)
            return;
        // From far away the player cannot see what stands at the position, so the camera moves there first.
        if (!FieldObjectConstructionManager.Instance.IsCityPreviewInView)
        {
            FieldObjectConstructionManager.Instance.LookAtCityPreview().Forget();
            return;
        }
        if (city.FailReason != ETeleportFailReason.None)
        {
            UIToastManager.Instance.ShowToast($"ServerError_{city.FailReason}");
            return;
        }
        if (!city.CanExecuteTeleport())
        {
            UIManager.Instance.OpenNoticePopup("UIFailedTeleportPopup");
            return;
        }
        // Taken once, so that a purchase confirmed later still goes to the position that was
        // checked here.
        var place = city.GetWorldPosition();
        if (!buys)
        {
            InventoryManager.Instance.RequestTeleportItemUse(item.TemplateId, place).Forget();
            Close();
            return;
        }
        if (StoreRow is not { CostNode: var cost } goods || ResupplyUtil.OpenForLack([cost]))
            return;
        GemButton.Spend(
            cost.StuffAmount,
            () =>
            {
                InventoryManager.Instance.RequestBuyAndUse_Teleport(goods.TemplateId, place).Forget();
                Close();
            }
        );
    }
}
