/*
 * Fills its sections one after another when the popup is initialized, from two sources: `City` for
 * soldiers at home and `Field` for those in troops. The totals add both, while the city and troop
 * sections each show their own side. The four update methods don't depend on each other's results.
 * Choosing a tab only switches which content is active, so it loads nothing.
 */
namespace Verdanth;

/// <summary>
/// The overview of all the player's soldiers: in total, in the city, and troop by troop. It is not updated while it is open.
/// </summary>
public sealed class UITroopInfoDetailPopup : UIPopupBase
{
    [Required]
    private UITab _tab;

    [Required]
    private List<SceneObject> _tabContents = [];

    [Required]
    private Label _txtmSoldierCount,
        _txtmTroopsGodPower,
        _txtmTroopCount,
        _txtmHospitalCapacity,
        _txtzCitySoldierCount;

    [Required]
    private UIBaseItemList _totalSoldierList,
        _citySoldierList,
        _fieldTroopsList;

    [Required]
    private SceneObject _objNoticeNoTotalTroop,
        _objNoticeNoTroop;

    [Required]
    private UICommanderPair _wallCommanders;

    private static MySoldierContextManager City => MySoldierContextManager.Instance;
    private static MyTroopContextMananger Field => MyTroopContextMananger.Instance;

    /// <summary>
    /// This name differs from that of the class, so a search for the class name doesn't lead to it.
    /// </summary>
    public static void Open() => UIManager.Instance.OpenPopupAsync("UITroopInfoPopup");

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        UpdateTroopInfo();
        UpdateTotalSoldiers();
        UpdateInCityInfo();
        UpdateFieldInfo();
        _tab.OnTabItemClick.Listen(_disposables, OnSelectTab);
        // Called directly, so that one tab's content is showing before the player has clicked any.
        OnSelectTab(0);
    }

    /// <summary>
    /// The tab's index is also the index into `_tabContents`, so both must be in the same order. An
    /// index without a content would leave all of them inactive.
    /// </summary>
    private void OnSelectTab(int index)
    {
        _tab.SetToggleOn(index, notify: false);
        for (var i = 0; i < _tabContents.Count; i++)
            _tabContents[i].Active = i == index;
    }

    /// <summary>
    /// With 1,200 soldiers of a state in the city and 800 in troops, the result is 2,000.
    /// </summary>
    private static long CountAll(ESoldierState state) =>
        City.GetCitySoldierAmountByState(state) + Field.GetSoldierAmountInWholeTroopsByState(state);

    private void UpdateTroopInfo()
    {
        _txtmSoldierCount.Text = CountAll(ESoldierState.Alive).ToThousandSeperated();
        // Without an entry for this kind of power the number is 0.
        _txtmTroopsGodPower.Text = GovernorManager
            .Instance.CharacterInfo.GodPowers.GetValueOrDefault(EGodPowerType.SoldierGodPower)
            .ToThousandSeperated();
        _txtmTroopCount.Text =
            $"{TroopManager.Instance.PlayerTroopsCount(bWithScoutTroop: false)}/{TroopManager.Instance.GetOrganizableTroopCount()}";
        _txtmHospitalCapacity.Text =
            $"{SoldierCureManager.TakenBeds.ToThousandSeperated()} / {SoldierCureManager.Capacity.ToThousandSeperated()}";
    }

    private void UpdateTotalSoldiers()
    {
        var soldiers = SoldierLists.Sum(
            Field.GetSoldierSimpleInWholeTroops(ESoldierState.Alive).Concat(City.GetTargetStateCitySoldierData(ESoldierState.Alive))
        );
        var wounded = CountAll(ESoldierState.SligntDamaged);
        _totalSoldierList.ShowSoldiers(soldiers, wounded);
        // The list holds only soldiers in the `Alive` state, and the wounded are a separate
        // number, so both have to be checked. With no one alive but 50 wounded, the notice stays
        // hidden.
        _objNoticeNoTotalTroop.Active = soldiers.Count == 0 && wounded == 0;
    }

    private void UpdateInCityInfo()
    {
        _wallCommanders.SetData(
            CommanderManager.Instance.GetDefender(ECommanderRoleType.Main),
            CommanderManager.Instance.GetDefender(ECommanderRoleType.Sub)
        );
        _citySoldierList.ShowSoldiers(
            City.GetTargetStateCitySoldierData(ESoldierState.Alive),
            City.GetCitySoldierAmountByState(ESoldierState.SligntDamaged)
        );
        // Counts only the `Alive` state: with 100 of them and 20 wounded in the city, the label
        // shows 100, though the list above is given both.
        _txtzCitySoldierCount.Text = City.GetCitySoldierAmountByState(ESoldierState.Alive).ToThousandSeperated();
    }

    private void UpdateFieldInfo()
    {
        // Copied into a list once, so that the number of rows, the troop at each index and the
        // notice agree with each other.
        var troops = TroopManager.Instance.GetPlayerUserTroops().ToList();
        _fieldTroopsList.AddOrUpdateItems<UITroopInfoDetailItem>(troops.Count, (index, row) => row.SetData(troops[index]));
        _objNoticeNoTroop.Active = troops.Count == 0;
    }
}
