using Engine;

namespace Verdanth;

/// <summary>The player's troops that are out on the map, the first to leave on top. Hidden while all are at home.</summary>
public sealed class UIAdvancedTroop : UIWidget
{
    [Required]
    private UIBaseItemList _troopItemList = null!;
    private Label? _txtmTroopCount;

    private static TroopManager Troops => TroopManager.Instance;

    public UITroopIcon? GetTroopIcon(FieldObjectTroop troop) =>
        _troopItemList.FindItem<UITroopIcon>(icon => icon.FieldObjectTroop == troop).Item;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Troops.OnMyTroopSpawned.AddListener(AddTroopSpawned).AddTo(_listenerHandleContainer);
        Troops.OnMyTroopDespawned.AddListener(RemoveTroopDespawned).AddTo(_listenerHandleContainer);
        foreach (var troop in Troops.GetPlayerTroops(bWithScoutTroop: true))
            AddTroopSpawned(troop);
        OnChangeCount();
    }

    private void AddTroopSpawned(FieldObjectTroop troop)
    {
        if (GetTroopIcon(troop) is null)
            _troopItemList.AddItem<UITroopIcon>(icon => icon.FieldObjectTroop = troop);
        OnChangeCount();
    }

    private void RemoveTroopDespawned(FieldObjectTroop troop)
    {
        _troopItemList.RemoveItem(GetTroopIcon(troop));
        OnChangeCount();
    }

    private void OnChangeCount()
    {
        var count = 0;
        _troopItemList.ForEach<UITroopIcon>(_ => count++);
        this.SetActiveSafe(count > 0);
        _txtmTroopCount.SetTextSafe(count.ToThousandSeperated());
    }
}
