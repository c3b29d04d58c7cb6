/*
 * Draws the presets from two sources: the manager's start number decides which six numbers the
 * strip shows, and the formation's LoadedDeckNumber decides which one is marked. Taps in the strip
 * go straight to LoadDeckTroop, while taps in the list go through OnDeckSelected, which saves or
 * loads depending on the open panel. BindPresets attaches the listeners and draws the strip for
 * the first time.
 */
namespace Verdanth;

/// <summary>
/// The presets in the formation window: a strip of six numbers, of which a tap loads one, and a list of all presets for saving and loading.
/// </summary>
public sealed partial class UIOrganizeTroopPopup
{
    [Required]
    private UIScrollListView _deckList;

    [Required]
    private UIORVEKButton _btnSaveDeck,
        _btnLoadDeck,
        _deckSlotLeftBtn,
        _deckSlotRightBtn;
    private List<UITroopDeckSlotButtonItem> _deckSlotBtnItems = [];
    private int? _shownLoadedDeck;

    private static TroopDeckManager Decks => TroopDeckManager.Instance;

    private void BindPresets()
    {
        _btnSaveDeck.OnClick.Listen(_disposables, () => TogglePanel(EPanel.SaveDeck));
        _btnLoadDeck.OnClick.Listen(_disposables, () => TogglePanel(EPanel.LoadDeck));
        _deckSlotLeftBtn.OnClick.Listen(_disposables, () => TurnStrip(-_deckSlotBtnItems.Count));
        _deckSlotRightBtn.OnClick.Listen(_disposables, () => TurnStrip(_deckSlotBtnItems.Count));
        Decks.OnTroopDeckDataUpdated.Listen(_disposables, OnUpdateDeckDatas);
        ShowDecks();
    }

    /// <summary>
    /// Preset numbers start at 1, so the sum is done from 0 and shifted back. Adding `all` keeps it
    /// from going negative, as `%` keeps the sign in C#: with 30 presets, going back 6 from 1 gives
    /// (0 - 6 + 30) % 30 + 1 = 25.
    /// </summary>
    private void TurnStrip(int by)
    {
        const int all = TroopDeckManager.DeckDataCountLimit;
        Decks.LastSelectedDeckSlotStartNumber = (Decks.LastSelectedDeckSlotStartNumber - 1 + by + all) % all + 1;
        ShowDecks();
        if (_deckList.Owner.Active)
            ShowDeckList();
    }

    private void OnUpdateDeckDatas(int number)
    {
        Formation.ForgetDeck(number);
        ShowDecks();
    }

    /// <summary>
    /// Redraws only when the mark is out of date, for example after a changed soldier count has set
    /// LoadedDeckNumber to null.
    /// </summary>
    private void ShowLoadedDeck()
    {
        if (_shownLoadedDeck != Formation.LoadedDeckNumber)
            ShowDecks();
    }

    private void ShowDecks()
    {
        _shownLoadedDeck = Formation.LoadedDeckNumber;
        for (var i = 0; i < _deckSlotBtnItems.Count; i++)
        {
            var number = Decks.LastSelectedDeckSlotStartNumber + i;
            _deckSlotBtnItems[i].SetData(number, number == _shownLoadedDeck, LoadDeckTroop);
        }
        if (_deckList.Owner.Active)
            _deckList.Refill();
    }

    private void ShowDeckList()
    {
        _deckList.Show<UITroopDeckListItem, int>(
            [.. Enumerable.Range(1, TroopDeckManager.DeckDataCountLimit)],
            (row, number) => row.SetData(number, number == Formation.LoadedDeckNumber, OnDeckSelected)
        );
        // The list counts from 0: start number 7 is row 6.
        _deckList.StartAt(Decks.LastSelectedDeckSlotStartNumber - 1);
    }

    private void OnDeckSelected(int number)
    {
        if (_panel != EPanel.SaveDeck)
            LoadDeckTroop(number);
        else if (Formation.Primary is not null)
            Decks.SaveDeckData(Formation.ToDeck(number));
    }

    private void LoadDeckTroop(int number)
    {
        // A preset that was loaded only in part can be tapped again to retry.
        if (number == Formation.LoadedDeckNumber && Formation.IsDeckWhole)
            return;
        var deck = Decks.GetDeckDataByNumber(number);
        if (Formation.GetLoadRefusal(deck) is { } refusal)
        {
            UIToastManager.Instance.ShowToast(refusal);
            return;
        }
        ShowPanel(EPanel.None);
        // The `!` relies on GetLoadRefusal returning a refusal for a null deck.
        Formation.LoadDeck(deck!);
        UIToastManager.Instance.ShowToast(Formation.IsDeckWhole ? "DeckLoadingSuccess" : "DeckLoadingPartlySuccess");
    }
}
