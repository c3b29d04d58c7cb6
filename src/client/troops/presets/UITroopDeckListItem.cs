/*
 * Fills one row from the preset saved under a number and handles its two buttons. `SetData` keeps
 * the preset and the click action in fields, which the listeners from `CheckBindings` read only at
 * the click, so new data needs no new listeners.
 */
namespace Verdanth;

/// <summary>
/// An entry in the list of all presets: the saved troop's commanders and number of soldiers, or a sign that nothing is saved.
/// </summary>
public sealed class UITroopDeckListItem : UIWidget
{
    [Required]
    private UIStuffIconCommanderPortrait _primaryCommander,
        _subCommander;
    private UIORVEKButton? _deckBtn,
        _deleteBtn;
    private SceneObject? _slotObj,
        _dimSlotObj,
        _focusObj;
    private Label? _deckNumber,
        _names,
        _troopCount;
    private TroopDeckData? _deck;
    private Action? _clicked;

    public void SetData(int number, bool isLoaded, Action<int> selected)
    {
        _deck = TroopDeckManager.Instance.GetDeckDataByNumber(number);
        _clicked = () => selected(number);
        _deckNumber.SetTextSafe($"{number}");
        _focusObj.SetActiveSafe(isLoaded);
        _slotObj.SetActiveSafe(_deck is not null);
        _dimSlotObj.SetActiveSafe(_deck is null);
        // With nothing saved, the portraits, names and count keep their former content.
        if (_deck?.troopMetaDatas is not { } troop)
            return;
        var main = CommanderManager.Instance.GetCommander(troop.commanderTId);
        var sub = CommanderManager.Instance.GetCommander(troop.subCommanderTId);
        _primaryCommander.ShowCommander(main);
        _subCommander.ShowCommander(sub);
        // Without a second commander, the separator is left out too.
        _names.SetTextSafe(sub is null ? main?.Name : $"{main?.Name} · {sub.Name}");
        // Adds up all kinds: 1200 and 300 soldiers give 1500.
        _troopCount.SetTextSafe(troop.soldiers.Sum(static kind => kind.amount).ToThousandSeperated());
    }

    protected override void CheckBindings()
    {
        _deckBtn?.OnClick.Listen(Life, () => _clicked?.Invoke());
        _deleteBtn?.OnClick.Listen(Life, OnDeleteClicked);
    }

    private void OnDeleteClicked()
    {
        // An empty entry ignores the click. `_deck` stays set after deletion until `SetData` runs
        // again.
        if (_deck is not null)
            TroopDeckManager.Instance.DeleteDeckData(_deck);
    }
}
