using NetworkMessage;

namespace Verdanth;

/// <summary>A formation is saved as a preset, and made from one.</summary>
public sealed partial class Formation
{
    private long _loadedSoldierCount;

    /// <summary>The preset that was loaded, until the commanders or the number of soldiers are others.</summary>
    public int? LoadedDeckNumber { get; private set; }

    /// <summary>Nothing of the loaded preset was missing.</summary>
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

    /// <summary>Takes as much of a preset as is there and fits.</summary>
    public void LoadDeck(TroopDeckData deck)
    {
        var saved = deck.troopMetaDatas;
        var main = Commanders.GetCommander(saved.commanderTId);
        var sub = Commanders.GetCommander(saved.subCommanderTId);
        var canBeSecond = sub is not null && sub != main && IsFree(sub) && main?.IsPossibleRegisterSubCommander() == true;
        Lead(main, canBeSecond ? sub : null);
        foreach (var kind in saved.soldiers)
            RowOf(kind.templateId)?.CurrentAmount = Math.Min(kind.amount, Capacity - SoldierCount);
        (LoadedDeckNumber, _loadedSoldierCount) = (deck.index, SoldierCount);
        IsDeckWhole = SoldierCount == saved.soldiers.Sum(static kind => kind.amount) && (canBeSecond || saved.subCommanderTId == 0);
        TellCommanders();
    }

    /// <summary>The preset of that number was saved over or deleted.</summary>
    public void ForgetDeck(int number)
    {
        if (LoadedDeckNumber == number)
            LoadedDeckNumber = null;
    }
}
