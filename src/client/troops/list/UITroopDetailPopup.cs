/*
 * Keeps the rows and the side panel in step through `Fill`, which runs at opening, when one of the
 * player's troops spawns or despawns, and when a row's detail button is clicked. It reads the
 * marches anew, settles which one is selected, binds the rows and then fills the panel. The panel
 * also listens to the selected march itself, so changes to its soldiers or state icon redraw
 * soldiers and cargo without a refill.
 */
using DataCenter;

namespace Verdanth;

/// <summary>
/// The troop list: every march that the player has out, and beside them the commanders, soldiers and cargo of the selected one.
/// </summary>
public sealed class UITroopDetailPopup : UIPopupBase
{
    // Ends when the side panel shows another march.
    private readonly Lifetime _selection = new();

    [Required]
    private UIBaseItemList _troopList,
        _selectedTroopDetailSoldiers,
        _cargo;

    [Required]
    private UICommanderPair _commanders;

    // The picture in place of the commanders, for a scout or a carriage, or when there is no march.
    [Required]
    private Picture _picture;

    [Required]
    private Label _txtmTroopCount,
        _txtmNote;

    [Required]
    private SceneObject _infoPanel;

    [Required]
    private UIORVEKButton _infoButton,
        _infoBackButton,
        _allSoldiersButton;

    private long _selectedId;

    public static void Open() => UIManager.Instance.OpenPopupAsync("UITroopDetailPopup");

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _selectedId = 0;
        _infoPanel.Active = false;
        _infoButton.OnClick.Listen(_disposables, () => _infoPanel.Active = !_infoPanel.Active);
        _infoBackButton.OnClick.Listen(_disposables, () => _infoPanel.Active = false);
        _allSoldiersButton.OnClick.Listen(_disposables, UITroopInfoDetailPopup.Open);
        TroopManager.Instance.OnMyTroopSpawned.AddListener(_ => Fill()).AddTo(_listenerHandleContainer);
        TroopManager.Instance.OnMyTroopDespawned.AddListener(_ => Fill()).AddTo(_listenerHandleContainer);
        // The selected march can outlive the popup, so its listeners must end along with the
        // popup's own.
        _disposables.OnEnd(_selection.Clear);
        Fill();
    }

    private void Fill()
    {
        var marches = TroopManager.Instance.GetPlayerTroops(bWithScoutTroop: true).ToList();
        var (taken, limit) = (
            TroopManager.Instance.PlayerTroopsCount(bWithScoutTroop: false),
            TroopManager.Instance.GetOrganizableTroopCount()
        );
        // The choice is kept as an id and looked up in the new list. If that march has gone, the
        // first one takes its place, and with no marches the result is null. `_selectedId` stays
        // as it was in both cases.
        var selected = marches.Find(one => one.ObjectId == _selectedId) ?? marches.FirstOrDefault();
        _txtmTroopCount.Text = StringUtil.FormatUI("TroopList_Count", taken, limit);
        // Scouts get a row but take no place. With a limit of 5, 3 troops and 1 scout out, there
        // are 4 marches and 5 - 3 = 2 free places, so 6 rows. `Math.Max` keeps the count from
        // falling below the number of marches when more places are taken than the limit allows.
        _troopList.AddOrUpdateItems<UITroopDetailItem>(
            marches.Count + Math.Max(0, limit - taken),
            (index, row) =>
            {
                // Null for an index past the marches, which makes the row a free place.
                var march = marches.ElementAtOrDefault(index);
                row.DetailClickEvent = Select;
                row.OnAction = () => Close();
                // The null check matters when no march is out: `march` and `selected` are then
                // both null and equal, and the free places would be marked as selected.
                row.SetData(march, march is not null && march == selected);
            }
        );
        ShowSidePanel(selected);
    }

    private void Select(FieldObjectTroop march)
    {
        _selectedId = march.ObjectId;
        Fill();
    }

    private void ShowSidePanel(FieldObjectTroop? march)
    {
        // Must come before the listeners below, or the march shown before would go on drawing its
        // load into this panel.
        _selection.Clear();
        // Null when there is no march and also when the march is of another kind, such as a scout.
        // Both cases show picture and note instead of commanders, and `march` tells them apart.
        var troop = march as FieldObjectUserTroop;
        _commanders.Owner.Active = troop is not null;
        _commanders.SetData(troop?.GetPrimaryCommanderData(), troop?.GetSecondaryCommanderData());
        _picture.Owner.Active = troop is null;
        _picture.Sprite = march is null ? StuffUtil.FindIcon("my-city") : TroopFaces.Of(march);
        _txtmNote.Owner.Active = troop is null;
        _txtmNote.Text = march is null ? StringTable.GetUIString("TroopList_Empty") ?? "" : Markup.Literal(march.GetName());
        march?.OnSoldiersChanged.Listen(_selection, _ => ShowLoad(march));
        march?.OnStateIconChanged.Listen(_selection, () => ShowLoad(march));
        ShowLoad(march);
    }

    private void ShowLoad(FieldObjectTroop? march)
    {
        // Counted apart from the soldier list and handed over as one number; 0 without a march.
        var wounded =
            march?.Soldiers.Where(static group => group.state == ESoldierState.SligntDamaged).Sum(static group => group.amount) ?? 0;
        _selectedTroopDetailSoldiers.ShowSoldiers(march is null ? [] : SoldierLists.Of(march), wounded);
        var cargo = march?.GetCargo().Where(static part => part.Amount > 0).ToList() ?? [];
        _cargo.AddOrUpdateItems<UIStuffIcon>(
            cargo.Count,
            (index, icon) => icon.SetData(EStuffType.Currency, cargo[index].Type.ToString(), cargo[index].Amount).Apply()
        );
    }
}
