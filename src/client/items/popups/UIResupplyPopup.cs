using DataCenter;
using Engine;
using NetworkMessage;
using R3;

namespace Verdanth;

/// <summary>
/// More of a currency, out of the player's own packs or the store. Opened for a price that the player can't pay, it closes once everything
/// is there.
/// </summary>
public sealed class UIResupplyPopup : UIPopupBase
{
    /// <summary>As the tabs stand in the template.</summary>
    private static readonly ECurrencyType[] Currencies = [ECurrencyType.Food, ECurrencyType.Wood, ECurrencyType.Stone, ECurrencyType.Gold];

    [Required]
    private UITab _tabs = null!;

    [Required]
    private UIScrollListView _items = null!;

    [Required]
    private UICostIcon _need = null!;
    private Label? _amount;

    private Dictionary<ECurrencyType, long> _needs = [];
    private ECurrencyType _selected;

    /// <summary>Without a price it stays open until the player has enough of it.</summary>
    public static void Open(ECurrencyType selected) => Open("UIResupplyMainPopup", selected, []);

    /// <summary>True when something of that price is missing: the player is then shown how to get it.</summary>
    public static bool OpenForLack(IEnumerable<(EStuffType Type, string Id, long Amount)> costs)
    {
        if (costs.Where(static cost => !StuffUtil.IsEnoughStuff(cost.Type, cost.Id, cost.Amount)).ToArray() is not { Length: > 0 } lacking)
            return false;
        var needs = lacking
            .Where(static cost => cost.Type == EStuffType.Currency)
            .ToDictionary(static cost => Enum.Parse<ECurrencyType>(cost.Id, ignoreCase: true), static cost => cost.Amount);
        if (Currencies.FirstOrDefault(needs.ContainsKey, ECurrencyType.Count) is var first and not ECurrencyType.Count)
            Open("UIResupplyPrePopup", first, needs);
        else
            UIToastManager.Instance.ShowToast(
                "Fail_NotEnoughStuff",
                StringUtil.SafeFormat(
                    StringTable.GetUIToastTextString("Fail_NotEnoughStuff"),
                    StuffUtil.GetName(lacking[0].Type, lacking[0].Id)
                )
            );
        return true;
    }

    private static void Open([RowOf("UIPopup")] string id, ECurrencyType selected, Dictionary<ECurrencyType, long> needs) =>
        UIManager.Instance.OpenPopupAsync<UIResupplyPopup>(id, popup => (popup._selected, popup._needs) = (selected, needs));

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _tabs.OnTabItemClick.Listen(_disposables, index => Select(Currencies[index], keepPlace: false));
        MyCharacterContextManager.Instance.BindResourceChanged((_, _) => Refresh()).EndWith(_disposables);
        InventoryManager.Instance.OnItemChangedObservable.Subscribe(_disposables, _ => Refresh());
        Select(_selected, keepPlace: false);
    }

    private void Refresh()
    {
        if (IsClosingOrClosed)
            return;
        // What is there now gives way to what is still missing.
        if (_needs.Count > 0 && !IsMissing(_selected))
        {
            if (Currencies.FirstOrDefault(IsMissing, ECurrencyType.Count) is var next and not ECurrencyType.Count)
                Select(next, keepPlace: false);
            else
                Close();
            return;
        }
        Select(_selected, keepPlace: true);
    }

    private bool IsMissing(ECurrencyType type) =>
        _needs.TryGetValue(type, out var need) && MyCharacterContextManager.Instance.GetResourceAmount(type) < need;

    private void Select(ECurrencyType type, bool keepPlace)
    {
        _selected = type;
        _tabs.SetToggleOn(Array.IndexOf(Currencies, type), notify: false);
        _amount.SetTextSafe(
            StringUtil.FormatUI("YouHave", MyCharacterContextManager.Instance.GetResourceAmount(type).ToThousandSeperated())
        );
        _need.SetActiveSafe(_needs.ContainsKey(type));
        if (_needs.TryGetValue(type, out var need))
            _need.SetCost(EStuffType.Currency, type.ToString(), need);
        _items.Show<UIItemUseListItem, ItemNormal>(
            InventoryManager.Instance.GetResupplyItemsByString(type.ToString()),
            (row, item) => row.SetData(item, one => InventoryManager.Instance.UseItem(one, 1).Forget()),
            keepPlace: keepPlace
        );
    }
}
