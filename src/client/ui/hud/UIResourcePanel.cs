using DataCenter;

namespace Verdanth;

/// <summary>
/// Shows how much the player owns of the things that the table entry of the scene or popup around the panel lists. Hidden when none are
/// listed.
/// </summary>
public sealed class UIResourcePanel : UIWidget
{
    private readonly record struct Navigation(int Index, EStuffType StuffType, string StuffId, string? ShortcutCommand);

    private List<UIResourceSlot> _stuffIcons = [];

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        var shown = FindNavigation()
            .Where(static one =>
                one.StuffId != nameof(EAllianceCurrencyType.AllianceRedStone) || MyCharacterContextManager.Instance.InSvSServer()
            )
            .OrderBy(static one => one.Index)
            .ToArray();
        this.SetActiveSafe(shown.Length > 0);
        _stuffIcons.ShowEach(
            shown,
            (slot, one) =>
            {
                slot.SetData(one.StuffType, one.StuffId, StuffUtil.GetAmount(one.StuffType, one.StuffId)).Apply();
                slot.Command = one.ShortcutCommand ?? "";
                if (slot.Find<TrailTarget>() is { } target)
                    target.Kind =
                        slot.StuffType == EStuffType.Currency ? TrailTarget.KindOf((ECurrencyType)slot.TemplateId) : ETrailTarget.None;
                slot.ClickedEvent.Subscribe(_disposables, static clicked => ExecuteCommand((UIResourceSlot)clicked));
            }
        );
        MyCharacterContextManager.Instance.BindResourceChanged((id, resource) => SlotOf(id)?.JumpTo(resource.Amount)).EndWith(_disposables);
        InventoryManager.Instance.OnItemChangedObservable.Subscribe(_disposables, _ => UpdateItems());
        AllianceManager.Instance.OnUpdateAllianceCurrenciesEvent.Listen(_disposables, UpdateItems);
        TrailEffectManager.Instance.OnCurrencyTween.Subscribe(
            _disposables,
            change =>
            {
                if (!change.IsHeld)
                    SlotOf(change.Type.ToString())?.CountTo(MyCharacterContextManager.Instance.GetResourceAmount(change.Type));
            }
        );
    }

    // Returns the slot for a currency or for points. Null also while some of it is still flying here: it is counted only when it arrives.
    private UIResourceSlot? SlotOf(string typeId) =>
        TrailEffectManager.Instance.IsCurrencyHeld(typeId)
            ? null
            : _stuffIcons.Find(slot => slot.StuffId == typeId && slot.StuffType is EStuffType.Currency or EStuffType.Point);

    private void UpdateItems()
    {
        foreach (var slot in _stuffIcons)
            if (slot.StuffType is EStuffType.Item or EStuffType.Gacha or EStuffType.AllianceCurrency)
                slot.JumpTo(StuffUtil.GetAmount(slot.StuffType, slot.StuffId));
    }

    private static void ExecuteCommand(UIResourceSlot slot)
    {
        if (slot.Command.Length > 0)
            ShortcutManager.Instance.StartShortcut(slot.Command, slot.Owner.Rect);
    }

    // Returns what the panel shows, from the table entry of the scene or popup around it. These entries have different types.
    private IEnumerable<Navigation> FindNavigation() =>
        ((UIBase?)FindAbove<UIScene>() ?? (UIBase?)FindAbove<UIPopupBase>() ?? FindAbove<UILayerPopupBase>()) switch
        {
            UIScene { Node.NavigationNode: { } scene } => scene.NavigationDataList.Select(static one => new Navigation(
                one.Index,
                one.StuffType,
                one.StuffId,
                one.ShortcutCommand
            )),
            UIPopupBase { PopupNode.NavigationNode: { } popup } => popup.NavigationDataList.Select(static one => new Navigation(
                one.Index,
                one.StuffType,
                one.StuffId,
                one.ShortcutCommand
            )),
            UILayerPopupBase { PopupNode.NavigationNode: { } layer } => layer.NavigationDataList.Select(static one => new Navigation(
                one.Index,
                one.StuffType,
                one.StuffId,
                one.ShortcutCommand
            )),
            _ => [],
        };
}
