using Engine;

namespace Verdanth;

/// The player's troops that are out on the map, the first to leave on top. Hidden while all are at home.
public sealed class UIAdvancedTroop : UIWidget
{
    private readonly List<UITroopIcon> _troopItemList = [];
    private AssetRef<Template> _template;
    private SceneObject? _scrollContent;
    private Label? _txtmTroopCount;

    private static TroopManager Troops => TroopManager.Instance;

    public UITroopIcon? GetTroopIcon(FieldObjectTroop troop) => _troopItemList.Find(icon => icon.FieldObjectTroop == troop);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        Troops.OnMyTroopSpawned.AddListener(AddTroopSpawned).AddTo(_listenerHandleContainer);
        Troops.OnMyTroopDespawned.AddListener(RemoveTroopDespawned).AddTo(_listenerHandleContainer);
        _troopItemList.Clear();
        foreach (var troop in Troops.GetPlayerTroops(bWithScoutTroop: true)) AddTroopSpawned(troop);
        OnChangeCount();
    }

    private void AddTroopSpawned(FieldObjectTroop troop)
    {
        if (GetTroopIcon(troop) is not null || !_scrollContent.IsAlive()) return;
        UIManager.Instance.CreateAsync<UITroopIcon>(_template.Address, _scrollContent, icon =>
        {
            icon.FieldObjectTroop = troop;
            _troopItemList.Add(icon);
            OnChangeCount();
        });
    }

    private void RemoveTroopDespawned(FieldObjectTroop troop)
    {
        if (GetTroopIcon(troop) is not { } icon) return;
        _troopItemList.Remove(icon);
        icon.Close();
        OnChangeCount();
    }

    private void OnChangeCount()
    {
        this.SetActiveSafe(_troopItemList.Count > 0);
        _txtmTroopCount.SetTextSafe(_troopItemList.Count.ToThousandSeperated());
    }
}
