using DataCenter;

namespace Verdanth;

/// <summary>
/// The presets: troops that the player has saved for later, by number. The device keeps a copy of each, and the server sends them only when
/// the device's time stamp differs from its own.
/// </summary>
public sealed class TroopDeckManager : VanillaSingleton<TroopDeckManager>
{
    public const int DeckDataCountLimit = TroopRules.MostPresets;

    private readonly Dictionary<int, TroopDeckData> _myDecks = [];

    /// <summary>Raised with the number of a preset that was saved or deleted.</summary>
    public Signal<int> OnTroopDeckDataUpdated { get; } = new();

    /// <summary>The number of the first of the six presets that the formation window shows in its strip.</summary>
    public int LastSelectedDeckSlotStartNumber { get; set; } = 1;

    private static string DeckDataLastUpdatedTimeKey => OrvekPlayerPrefsKey.OfCharacter();

    private static IEnumerable<int> Numbers => Enumerable.Range(1, DeckDataCountLimit);

    /// <summary>Returns null when nothing is saved under the number.</summary>
    public TroopDeckData? GetDeckDataByNumber(int number) => _myDecks.GetValueOrDefault(number);

    public async Task InitDeckData()
    {
        var stamp = default(DateTime);
        OrvekPlayerPrefs.TryGetDataUnique(DeckDataLastUpdatedTimeKey, ref stamp);
        var reply = await NetworkManager.Instance.Send<SC_INIT_TROOP_DECK>(new CS_INIT_TROOP_DECK { timeStamp = stamp });
        var isNews = reply?.troopDatas is { Count: > 0 };
        _myDecks.Clear();
        foreach (var deck in isNews ? reply!.troopDatas : Numbers.Select(ReadCopy).OfType<TroopDeckData>())
            if (deck is { index: >= 1 and <= DeckDataCountLimit, troopMetaDatas.soldiers: not null })
                _myDecks[deck.index] = deck;
        // Copies all presets to the device now: the next save stores a new time stamp, and then the server no longer sends the others.
        if (isNews)
            Numbers.ForEach(WriteCopy);
    }

    /// <summary>Saves a preset. If the number is taken, the player is asked first.</summary>
    public void SaveDeckData(TroopDeckData deck)
    {
        if (_myDecks.ContainsKey(deck.index))
            UIManager.Instance.Ask("UIOrganizeTroopDeckRewritePopup", () => Save(deck).Forget());
        else
            Save(deck).Forget();
    }

    /// <summary>Deletes a preset after the player has confirmed it.</summary>
    public void DeleteDeckData(TroopDeckData deck) => UIManager.Instance.Ask("UIOrganizeTroopDeckDeletePopup", () => Delete(deck).Forget());

    private async Task Save(TroopDeckData deck)
    {
        var request = new CS_CHANGE_TROOP_DECK { troopData = deck, timeStamp = TimeUtil.Now };
        if (await NetworkManager.Instance.Send<SC_CHANGE_TROOP_DECK>(request) is not { result: EResultCS.Success })
            return;
        _myDecks[deck.index] = deck;
        Keep(deck.index, request.timeStamp);
        UIToastManager.Instance.ShowToast("DeckSavingSuccess");
    }

    private async Task Delete(TroopDeckData deck)
    {
        var request = new CS_DELETE_TROOP_DECK { troopData = deck, timeStamp = TimeUtil.Now };
        if (await NetworkManager.Instance.Send<SC_DELETE_TROOP_DECK>(request) is not { result: EResultCS.Success })
            return;
        _myDecks.Remove(deck.index);
        Keep(deck.index, request.timeStamp);
    }

    private void Keep(int number, DateTime stamp)
    {
        WriteCopy(number);
        OrvekPlayerPrefs.SetDataUnique(DeckDataLastUpdatedTimeKey, stamp);
        OnTroopDeckDataUpdated.Raise(number);
    }

    private void WriteCopy(int number)
    {
        if (GetDeckDataByNumber(number) is { } deck)
            OrvekPlayerPrefs.SetDataUnique(KeyOf(number), deck);
        else
            OrvekPlayerPrefs.DeleteUnique(KeyOf(number));
    }

    private static TroopDeckData? ReadCopy(int number)
    {
        TroopDeckData? deck = null;
        OrvekPlayerPrefs.TryGetDataUnique(KeyOf(number), ref deck);
        return deck;
    }

    private static string KeyOf(int number) => OrvekPlayerPrefsKey.OfCharacter($"MyDeckData_{number}");
}
