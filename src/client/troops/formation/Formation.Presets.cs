namespace Verdanth;

/// <summary>Saves a formation as a preset, and loads one.</summary>
public sealed partial class Formation
{
    private long _loadedSoldierCount;

    /// <summary>The number of the loaded preset; null once the commanders or the number of soldiers have changed.</summary>
    public int? LoadedDeckNumber { get; private set; }

    /// <summary>Whether all commanders and soldiers of the loaded preset were available.</summary>
    public bool IsDeckWhole { get; private set; }

    public TroopDeckData ToDeck(int number) =>
        new()
        {
            index = number,
            troopMetaDatas = new TroopMetaData
            {
                commanderTId = Primary?.TemplateId ?? 0,
                subCommanderTId = Secondary?.TemplateId ?? 0,
                soldiers = _rows.ConvertAll(static row => new SoldierDeckData
                {
                    templateId = row.Soldier.TemplateId,
                    amount = row.CurrentAmount,
                }),
            },
        };

    /// <summary>The toast that says why a preset cannot be loaded; null when it can.</summary>
    public string? GetLoadRefusal(TroopDeckData? deck)
    {
        if (deck is null)
            return "ServerError_FailedDeckLoadingEmptySlot";
        if (Commanders.GetCommander(deck.troopMetaDatas.commanderTId) is { } main && IsFree(main))
            return null;
        return Slot is null ? "ServerError_FailedDeckLoadingEmptyPrimary" : "AdventureFailedDeckLoadingEmptyPrimary";
    }

    /// <summary>Loads a preset, with as many of its commanders and soldiers as are available and allowed.</summary>
    public void LoadDeck(TroopDeckData deck)
    {
        var saved = deck.troopMetaDatas;
        var main = Commanders.GetCommander(saved.commanderTId);
        var sub = Commanders.GetCommander(saved.subCommanderTId);
        var canBeSecond = sub is not null && sub != main && IsFree(sub) && main?.IsPossibleRegisterSubCommander() == true;
        SetCommanders(main, canBeSecond ? sub : null);
        foreach (var kind in saved.soldiers)
            RowOf(kind.templateId)?.CurrentAmount = Math.Min(kind.amount, Capacity - SoldierCount);
        (LoadedDeckNumber, _loadedSoldierCount) = (deck.index, SoldierCount);
        IsDeckWhole = SoldierCount == saved.soldiers.Sum(static kind => kind.amount) && (canBeSecond || saved.subCommanderTId == 0);
        RaiseCommandersChanged();
    }

    /// <summary>
    /// Called when the preset with that number was overwritten or deleted: the formation no longer counts as that preset.
    /// </summary>
    public void ForgetDeck(int number)
    {
        if (LoadedDeckNumber == number)
            LoadedDeckNumber = null;
    }
}
