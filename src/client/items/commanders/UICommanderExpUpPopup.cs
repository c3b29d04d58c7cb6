using ClientNetwork;
using DataCenter;

namespace Verdanth;

/// <summary>Gives a commander experience from books. Each new level shows its gains for some seconds.</summary>
public sealed class UICommanderExpUpPopup : UIItemUsePopupBase
{
    private const double SecondsPerLevelUp = 3;

    [Required]
    private UIGrowingBar _gauge;

    // How many books the next tap takes.
    [Required]
    private UIItemAmountControl _amount;
    private Label? _levelText;
    private SceneObject? _fxLevelUp,
        _attributeLine;
    private Label? _newLevelText,
        _txtmAttribute,
        _txtmTroops;

    private Running? _celebration;
    private CommanderData _commander = null!;
    private bool _isReading;
    private int _declinedCount;

    public static void Open(CommanderData commander) =>
        UIManager.Instance.OpenPopupAsync<UICommanderExpUpPopup>("UICommanderExpUpPopup", popup => popup._commander = commander);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        _fxLevelUp.SetActiveSafe(false);
        if (_commander is null)
            return;
        CommanderManager.Instance.OnUpdateCommander.Listen(_disposables, OnUpdateCommander);
        InventoryManager.Instance.OnItemChangedObservable.Subscribe(_disposables, _ => LimitAmount());
        LimitAmount();
        _stuffTarget.SetDataByCommander(_commander, UIStuffIconContextParams.ShowTooltipOnly).Apply();
        ShowStanding();
    }

    protected override IReadOnlyList<object> ListEntries() => InventoryManager.Instance.GetLevelUpItems();

    // Greys the books' buttons out while the commander cannot gain experience.
    protected override OrvekScrollVHExtention JointOf(object entry) =>
        new OrvekScrollVHExtention<UIItemUseListItem, ItemNormal>(
            (row, item) =>
            {
                row.SetData(item, OnItemUseClicked);
                if (_commander.LevelUpRefusal is not null)
                    row.Button.State = EUIButtonState.Dimmed;
            }
        );

    // Resets the amount to 1: it was chosen for this kind of book, not for a more valuable one that may be tapped next.
    protected override void OnItemUseClicked(ClickedEventData click)
    {
        var count = _amount.Amount;
        _amount.SetAmount(1);
        UseInTurn(click, count).Forget();
    }

    private void LimitAmount()
    {
        var most = InventoryManager.Instance.GetLevelUpItems().Select(static book => book.Amount).DefaultIfEmpty().Max();
        _amount.Owner.Active = most > 0;
        _amount.SetLimits(Math.Max(1, most));
    }

    // Handles the taps on books one after another, since the player may tap faster than the server replies. The experience from one tap's
    // books is counted before the next tap is handled. When the player is asked whether to waste experience and declines, the waiting taps
    // are dropped, too.
    private async Task UseInTurn(ClickedEventData click, long count)
    {
        var declined = _declinedCount;
        while (_isReading)
            await Wait.Until(() => !_isReading);
        if (declined != _declinedCount)
            return;
        _isReading = true;
        try
        {
            await UseItems(click, count);
        }
        finally
        {
            _isReading = false;
        }
    }

    private async Task UseItems(ClickedEventData click, long wanted)
    {
        var item = click.Item;
        if (item.Row.LevelUpInfoNode is not { LevelExp: > 0 } book)
            return;
        if (_commander.LevelUpRefusal is { } refusal)
        {
            UIToastManager.Instance.ShowToast(refusal);
            return;
        }
        // Experience beyond the grade's last level is lost. So no more books are used than can give all of their experience, but always at
        // least one.
        var useful = _commander.GetRequiredExpToReachMaxLevelInGrade() / book.LevelExp;
        var count = CalcFinalResonableAmount(item, Math.Min(wanted, Math.Max(1, useful)), StockOf(item));
        if (count < 1)
            return;
        var waste = book.LevelExp * count - _commander.GetRequiredExpToReachMaxLevelInGrade();
        var isWasteful = waste > book.ExpWasteAllowRatio / 100 * book.LevelExp;
        if (isWasteful && !await UIManager.Instance.AskAsync("UIPopupEXPWasteNotice", waste.ToThousandSeperated()))
        {
            _declinedCount++;
            return;
        }
        var request = new CS_COMMANDER_LEVELEXP_ADD_ITEM
        {
            commanderTemplateId = _commander.TemplateId,
            itemObjectId = item.ItemObjectId,
            amount = (int)count,
        };
        if (await NetworkManager.Instance.Send<SC_COMMANDER_LEVELEXP_ADD_ITEM>(request) is not { result: EResultCS.Success })
            return;
        UIToastManager.Instance.ShowToastFormat("UseItemNotice", item.Name, count.ToThousandSeperated());
        if (!_commander.IsMaxLevelByGrade())
            OfferMore(click, BooksToNextLevel(book.LevelExp), _ => UseInTurn(click, BooksAtTheTap()).Forget());

        long BooksAtTheTap() => CalcFinalResonableAmount(item, Math.Max(1, BooksToNextLevel(book.LevelExp)), StockOf(item));
    }

    // Returns how many books reach the next level. Rounds down when that is the grade's last level, since experience beyond it would be
    // lost.
    private long BooksToNextLevel(int expOfBook)
    {
        var books = (double)(_commander.GetRequiredExp() - _commander.Exp) / expOfBook;
        return (long)(_commander.GetMaxLevelInCurGrade() < _commander.Level + 2 ? books : Math.Ceiling(books));
    }

    private void OnUpdateCommander(CommanderData commander)
    {
        if (commander != _commander)
            return;
        ShowItems(keepPlace: true);
        if (commander.AccumulatedExp <= commander.PreviousAccumulatedExp)
            return;
        _gauge.ShowGain(commander.AccumulatedExp - commander.PreviousAccumulatedExp);
        _gauge.GrowOverLevels(
            (commander.PreviousLevel, commander.PreviousExp),
            (commander.Level, commander.Exp),
            level => commander.GetRequiredExp(level, level + 1),
            ShowStanding,
            ShowLevel
        );
        if (commander.Level == commander.PreviousLevel)
            return;
        // Ends the display of earlier level-ups, so that the newest one is shown at once.
        _celebration?.Dispose();
        _celebration = _disposables.Run(token => ShowCommanderLevelUpContents(commander.PreviousLevel, commander.Level, token));
    }

    private void ShowStanding()
    {
        ShowLevel(_commander.Level);
        var isAtLimit = _commander.IsMaxLevelByGrade();
        var need = isAtLimit ? _commander.GetRequiredExp(_commander.Level - 1, _commander.Level) : _commander.GetRequiredExp();
        _gauge.Show(isAtLimit ? need : _commander.Exp, need);
    }

    private void ShowLevel(int level) => _levelText.SetTextSafe(StringUtil.FormatUI("LevelString", level));

    private async Task ShowCommanderLevelUpContents(int previous, int current, CancellationToken token)
    {
        for (var level = previous + 1; level <= current; level++)
        {
            if (_commander.GetLevelNode(level - 1) is not { } before || _commander.GetLevelNode(level) is not { } now)
                continue;
            _newLevelText.SetTextSafe(StringUtil.FormatUI("ExpUp_LevelUp", level));
            _txtmAttribute.SetTextSafe($"+{now.GetAbilityPoint}");
            _attributeLine.SetActiveSafe(now.GetAbilityPoint > 0);
            _txtmTroops.SetTextSafe($"+{CommanderStats.TroopsOf(now) - CommanderStats.TroopsOf(before)}");
            _fxLevelUp.SetActiveSafe(false);
            _fxLevelUp.SetActiveSafe(true);
            SoundEventContainer.Play("ui_level_up");
            UIToastManager.Instance.ShowToastFormat(
                "CommanderLevelUp_LevelUp",
                ((long)now.GodPower - before.GodPower).ToThousandSeperated()
            );
            await Wait.Seconds(SecondsPerLevelUp, token);
            _fxLevelUp.SetActiveSafe(false);
        }
    }
}
