/*
 * Works as a cycle: `Select` stores the tier and the mode, `Refresh` redraws the window from them
 * and from the barracks' job, and `Offer` puts the price and time of the current order on the
 * start panel. News of jobs, soldiers, stats and buffs runs `Refresh` again, but a new amount runs
 * only `Offer`. The trainer must be set before `HandleInitialize`, which otherwise stops before it
 * subscribes to anything. Orders go through `TrainingManager`.
 */
using DataCenter;
using R3;
using SoldierRow = DataCenter.Soldier.DataNode;

namespace Verdanth;

/// <summary>
/// The window of a barracks: its tiers, the soldiers to train or upgrade, and the running job. All that it shows follows from the chosen
/// tier, the upgrade mode and the amount.
/// </summary>
public sealed class UISoldierTrainingPopup : UIPopupBase, IBuildingPopup
{
    private readonly AssetSlot<Sprite> _character = new();

    [Required]
    private UIBaseItemList _soldierList;

    [Required]
    private Picture _figure;

    [Required]
    private Label _categoryTierNameText;

    [Required]
    private Label _ownedText;

    [Required]
    private Label _aboutText;

    [Required]
    private UIORVEKButton _upgradeButton;

    [Required]
    private UIORVEKButton _backButton;

    [Required]
    private UIStuffIconSoldier _upgradeSoldierBefore;

    [Required]
    private UIStuffIconSoldier _upgradeSoldierAfter;

    [Required]
    private UIWidgetSwitcherBoolean _upgradePanelSwitcher;

    // Shown only while an order can be given.
    [Required]
    private SceneObject _orderPanel;

    [Required]
    private UIItemAmountControl _amount;

    [Required]
    private Label _trainingAmountBuffText;

    // Says whether a training or an upgrade runs.
    [Required]
    private Label _runningText;

    [Required]
    private UIWorkStartPanel _start;

    [Required]
    private UISoldierLockPanel _lockPanel;

    [Required]
    private UISoldierInfoPanel _info;

    /// <summary>
    /// Null until the first `Select`. In upgrade mode this is the tier that is given up, not the
    /// one that results.
    /// </summary>
    private SoldierRow? _selected;
    private bool _isUpgradePanelOn;

    public TrainingBuilding? Trainer { get; private set; }

    /// <summary>Sets the barracks. To be called before the window opens.</summary>
    public void SetData(TrainingBuilding trainer) => Trainer = trainer;

    void IBuildingPopup.SetBuilding(Building building) => SetData(new TrainingBuilding(building));

    /// <summary>
    /// Looked up anew on each use. A finished job still counts until its soldiers are collected, so
    /// no order can be given before that.
    /// </summary>
    private TrainingJob? Job => TrainingManager.Instance.JobAt(Trainer!.Building);

    /// <summary>
    /// An upgrade goes from the selected tier straight to the best one: with tier 2 selected, tier
    /// 4 the best and an amount of 50, 50 soldiers go from tier 2 to tier 4. Otherwise the selected
    /// tier itself is trained.
    /// </summary>
    private TrainingOrder Order =>
        _isUpgradePanelOn ? new(Trainer!.BestSoldier!, (int)_amount.Amount, _selected) : new(_selected!, (int)_amount.Amount);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        // `lowest` is the tier to show when there is neither a known soldier in a job nor a best
        // soldier.
        if (Trainer is not { Soldiers: [var lowest, ..] })
            return;
        _titleText.SetTextSafe(StringTable.GetUIPopupTitleString($"Training_{Trainer.TrainingCategory}"));
        TrainingManager.Instance.OnUpdatedObservable.Listen(_disposables, Refresh);
        TrainingManager.Instance.OnTimeJobDoneObservable.Listen(_disposables, CloseIfOwn);
        MySoldierContextManager.Instance.OnSoldiersChanged.Listen(_disposables, _ => Refresh());
        StatManager.Instance.StatChanged.Subscribe(_disposables, _ => Refresh());
        BuffManager.Instance.BuffChanged.Listen(_disposables, Refresh);
        // `Refresh` would set the limits of this same control from within its own event; only the
        // price and time depend on the amount.
        _amount.AmountChanged.Listen(_disposables, _ => Offer());
        _upgradeButton.OnClick.Listen(_disposables, OnUpgradeClicked);
        _backButton.OnClick.Listen(_disposables, () => Select(Trainer.BestSoldier ?? lowest, upgrades: false));
        Select(Job?.Soldier ?? Trainer.BestSoldier ?? lowest, upgrades: false);
    }

    // Chooses a tier, and proposes the largest possible number of soldiers.
    private void Select(SoldierRow soldier, bool upgrades)
    {
        (_selected, _isUpgradePanelOn) = (soldier, upgrades);
        // Must come before `Maximize`, because it sets the limits for the new tier. In the other
        // order, the amount would be raised to the previous tier's limit.
        Refresh();
        _amount.Maximize();
    }

    private void Refresh()
    {
        // News can arrive before a tier is chosen or after the building is gone.
        if (Trainer is not { } trainer || _selected is not { } soldier || !trainer.Building.IsAlive())
            return;
        var job = Job;
        var isOpen = TrainingBuilding.CanTrainable(soldier);
        // Clicking a tier keeps the mode, so the mode ends here if that tier cannot be upgraded.
        // This has to happen before the panels and `Order` read it.
        _isUpgradePanelOn &= trainer.CanUpgrade(soldier);
        ShowTiers(trainer);
        ShowSoldier(soldier);
        ShowUpgrade(trainer, soldier);
        // Three cases: a job shows only its progress on the start panel, an open tier without a
        // job shows the order and start panels, and a locked tier shows only the lock panel.
        // `Offer` relies on this flag, so it is set before `ShowOrder` runs.
        _orderPanel.Active = job is null && isOpen;
        _lockPanel.Owner.Active = job is null && !isOpen;
        _start.Owner.Active = job is not null || isOpen;
        _runningText.Owner.Active = job is not null;
        if (job is not null)
        {
            _runningText.Text = StringTable.GetUIString(job.Jobtype == ETimeJobType.SoldierUpgrade ? "Upgrading" : "Train_InProgress");
            _start.Follow(job, canceled: () => Close());
        }
        else if (isOpen)
            ShowOrder(trainer, soldier);
        else
            _lockPanel.SetData(soldier, leaving: () => Close());
    }

    private void ShowTiers(TrainingBuilding trainer)
    {
        var soldiers = trainer.Soldiers;
        _soldierList.AddOrUpdateItems<UIStuffIconSoldier>(
            soldiers.Count,
            (i, icon) =>
            {
                var soldier = soldiers[i];
                icon.Owner.Name = $"Tier{soldier.UnitTier}";
                icon.SetDataBySoldier(soldier, TrainingBuilding.CountInCity(soldier));
                icon.IsGrowthable = trainer.CanUpgrade(soldier);
                icon.IsSelected = soldier == _selected;
                icon.ButtonState = TrainingBuilding.CanTrainable(soldier) ? EUIButtonState.Normal : EUIButtonState.Dimmed;
                icon.OnClickedEvent = _ => Select(soldier, _isUpgradePanelOn);
                icon.Apply();
            }
        );
    }

    private void ShowSoldier(SoldierRow soldier)
    {
        _categoryTierNameText.Text = StringTable.GetUnitNameString(soldier.Id);
        _ownedText.Text = StringUtil.FormatUI("SoldiersInCity", TrainingBuilding.CountInCity(soldier).ToThousandSeperated());
        _aboutText.Text = StringTable.GetUnitDescString(soldier.Id);
        _info.SetData(soldier);
        if (DataContext.Tables.UICharacterSpine.GetDataNode(soldier.TrainingCharacter ?? "")?.SpinePath is { Length: > 0 } path)
            _figure.Sprite = _character.Get(path, Use);
        _figure.Grey = !TrainingBuilding.CanTrainable(soldier);
    }

    private void ShowUpgrade(TrainingBuilding trainer, SoldierRow soldier)
    {
        _upgradeButton.Owner.Active = !_isUpgradePanelOn && trainer.CanUpgrade(soldier);
        _backButton.Owner.Active = _isUpgradePanelOn;
        _upgradePanelSwitcher.SetActiveSwitch(_isUpgradePanelOn);
        if (!_isUpgradePanelOn)
            return;
        foreach (var (icon, row) in new[] { (_upgradeSoldierBefore, soldier), (_upgradeSoldierAfter, trainer.BestSoldier) })
        {
            // The 0 is never seen, since the amount is hidden.
            icon.SetDataBySoldier(row, 0).ShowAmount = false;
            icon.Apply();
        }
    }

    private void ShowOrder(TrainingBuilding trainer, SoldierRow soldier)
    {
        long most = TrainingManager.GetMaxTrainingCount(trainer.Building);
        // Only soldiers in the city can be upgraded: with a limit of 500 and 120 of them there,
        // the most is 120.
        if (_isUpgradePanelOn)
            most = Math.Min(most, TrainingBuilding.CountInCity(soldier));
        // With none available both limits are 0, so that the least does not exceed the most.
        // `RefusalOf` then rejects the amount.
        _amount.SetLimits(most, least: Math.Min(1, most));
        var stacks = BuffManager.Instance.GetBuffStackCount(TrainingOrder.AmountUpStat);
        _trainingAmountBuffText.Text =
            stacks < 1
                ? ""
                : $"{StringTable.GetUIString("TrainingBuffAmount")} +{TrainingManager.BuffAmount}   {StringTable.GetUIString("TrainingBuffStackAmount")} {stacks}";
        // Needed even if the amount stays the same, since a buff or stat may have changed the
        // time.
        Offer();
    }

    private void Offer()
    {
        // `Select` also maximizes the amount while a job runs or the tier is locked. An offer then
        // would replace the job that the start panel follows.
        if (!_orderPanel.Active)
            return;
        // Taken once, so that the price, time, refusal and start all concern the same order.
        var (barracks, order) = (Trainer!.Building, Order);
        var making = Trainer.TrainingCategory == EUnitCategory.Siege ? "BuildingButton_SiegeMaker" : "Train";
        var caption = order.From is null ? making : "Upgrade";
        _start.Offer(
            new WorkOffer(caption, order.Costs, TrainingManager.GetSeconds(order), Start)
            {
                Refusal = () => TrainingManager.RefusalOf(order),
                Refused = CloseWithoutSoldiers,
            }
        );

        async Task Start(bool instant)
        {
            var start = TrainingManager.Instance.Training(barracks, order, instant);
            // Closes the window before the news of the job can redraw it.
            if (!instant)
                Close();
            // When an instant upgrade has used up the selected tier, for example 120 of 120
            // soldiers, the window moves on to the tier they became. It stays put if the player
            // has meanwhile chosen another tier.
            if (
                await start
                && instant
                && !IsClosingOrClosed
                && order.From is { } upgraded
                && upgraded == _selected
                && TrainingBuilding.CountInCity(upgraded) == 0
            )
                Select(order.Soldier, upgrades: false);
        }
    }

    // Closes the window when the soldiers to upgrade have left the city since it was opened.
    private void CloseWithoutSoldiers(string refusal)
    {
        // Other refusals, such as a battle in the city, leave the window open.
        if (refusal == TrainingManager.NotEnoughSoldiers)
            Close();
    }

    private void OnUpgradeClicked()
    {
        // `RefusalOf` checks this again at the start, because a battle can begin while the upgrade
        // panel is open.
        if (TrainingManager.IsCityInBattle)
            UIToastManager.Instance.ShowToast("FailedSoldierUpgrade_CityUnderAttack");
        else
            Select(_selected!, upgrades: true);
    }

    private void CloseIfOwn(TrainingJob done)
    {
        // The manager serves all the barracks, so a job done elsewhere must not close this window.
        if (done.BelongsTo(Trainer!.Building.ObjectId))
            Close();
    }
}
