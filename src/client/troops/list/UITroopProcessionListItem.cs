using DataCenter;

namespace Verdanth;

/// <summary>
/// A row of the march list: one of the player's troops with its march time, or a proposal for a new one. An unfolded row also shows what
/// the march costs and how the fight will end. The row's buttons are in the other half of this class.
/// </summary>
public sealed partial class UITroopProcessionListItem : UIWidget
{
    public enum EPanelIndex
    {
        NewTroop,
        MarchLoadOrAction,
        Defeated,
        TroopDetail,
        Rally,
    }

    private const float DimmedAlpha = 0.5f;

    // Ends when the row gets another troop or target.
    private readonly Lifetime _bound = new();

    [Required]
    private AlphaGroup _commanderMainPanel;

    [Required]
    private SceneObject _goEmptySlot,
        _goSelected,
        _goTick,
        _goTickBox;

    [Required]
    private UITroopIconSimple _troopIcon;

    // The commander who would lead a new troop.
    [Required]
    private UIStuffIconCommanderPortrait _readyCommander;

    [Required]
    private SceneObject _goNobodyReady,
        _goReadySoldiers,
        _goReadyFacts,
        _goReadyOutcome;

    [Required]
    private Picture _imgReadyOutcome;

    [Required]
    private Label _txtmReadyName,
        _txtmReadySoldiers,
        _txtmReadyTime,
        _txtmReadyOutcome;

    [Required]
    private Label _txtmCommanderName,
        _txtmSoldierAmount,
        _txtmEstimatedTime;

    // The panels below the row, of which one is shown while the row is unfolded.
    [Required]
    private Map<EPanelIndex, SceneObject> _panels = [];

    [Required]
    private SceneObject _goActionPoint,
        _goLoad,
        _goDifficulty;

    [Required]
    private Label _txtmActionPointCount,
        _txtmLoadCount,
        _txtmDifficulty,
        _txtmCommanderLevel;

    [Required]
    private Picture _imgDifficulty;

    [Required]
    private Map<DifficultyPowerHelper.EExpectedDifficulty, Sprite> _difficultyIcons = [];

    [Required]
    private UIBaseItemList _soldierItems;

    [Required]
    private List<Picture> _gradeStars = [];

    [Required]
    private UICommanderSkillList _commanderSkillList;

    private MarchPlan _plan = null!;
    private TimeSpan _latestEstimatedArrivalTime;
    private bool _isUnfolded,
        _isShowDetail;

    /// <summary>The troop in the row; null in the row for a new troop.</summary>
    public FieldObjectUserTroop? UserTroop { get; private set; }

    /// <summary>Called to unfold the row, or to tick or untick it.</summary>
    public Action? Clicked { get; set; }

    /// <summary>Called when the row's order was sent, refused or given up, so that the list can close.</summary>
    public Action? Acted { get; set; }

    /// <summary>Called when the number of soldiers in the row's troop has changed.</summary>
    public Action? Changed { get; set; }

    /// <summary>Shows a troop and a target. If the row shows them already, nothing happens, and the march time stays.</summary>
    public void SetTarget(MarchPlan plan, FieldObjectUserTroop? troop)
    {
        if (ReferenceEquals(_plan, plan) && UserTroop == troop)
            return;
        _bound.Clear();
        // Ends a tap that has begun, since it was meant for the troop that the row showed before.
        Fingers.LetGo(Owner);
        (_plan, UserTroop, _isShowDetail) = (plan, troop, false);
        _commanderMainPanel.Owner.Active = troop is not null;
        _goEmptySlot.Active = troop is null;
        _troopIcon.SetData(troop, bShowStateIcon: true, bShowRageGuage: false, bShowHpGauge: true);
        // A rally is always led by a new troop.
        var canGo = troop is null || plan.TargetType != ETargetType.Rally;
        _btnRow.State = canGo ? EUIButtonState.Normal : EUIButtonState.Disable;
        _commanderMainPanel.Alpha = canGo ? 1 : DimmedAlpha;
        BindButtons();
        if (troop is null)
        {
            MySoldierContextManager.Instance.OnSoldiersChanged.Listen(_bound, _ => ShowProposal());
            CommanderManager.Instance.OnCommandersUpdated.Listen(_bound, ShowProposal);
            ConstructionManager.Instance.OnCompleteConstruction.Subscribe(_bound, _ => ShowProposal());
            ShowProposal();
            return;
        }
        _txtmCommanderName.Text = troop.GetPrimaryCommanderData()?.Name;
        troop.OnSoldiersChanged.Listen(_bound, _ => SoldierCountChanged());
        troop.GatherUpdater.OnUpdateEvent.Listen(_bound, _ => UpdateLoadageResourceCount(troop));
        _bound.Run(token => UpdateEstimatedArrivalTime(troop, token));
    }

    /// <summary>Marks a selected row: while several can be selected it gets a tick, otherwise it is unfolded.</summary>
    public void Select(bool isMultiSelectionMode, bool isChosen)
    {
        _isUnfolded = isChosen && !isMultiSelectionMode;
        _isShowDetail &= _isUnfolded;
        _goSelected.Active = isChosen;
        _goTickBox.Active = isMultiSelectionMode && UserTroop?.IsMultiSelectable() == true;
        _goTick.Active = isChosen;
        UpdateProperty();
    }

    protected override void HandleRelease()
    {
        base.HandleRelease();
        _bound.Clear();
        (_plan, UserTroop) = (null!, null);
        Clicked = Acted = Changed = null;
    }

    protected override void OnDestroyed()
    {
        _bound.Dispose();
        base.OnDestroyed();
    }

    private void SoldierCountChanged()
    {
        UpdateProperty();
        Changed?.Invoke();
    }

    private void UpdateProperty()
    {
        var shown = GetPanelIndex();
        foreach (var (index, panel) in _panels)
            panel.Active = _isUnfolded && index == shown;
        if (UserTroop is not { } troop)
            return;
        _txtmSoldierAmount.Text = troop.CurrentSoldierCount.ToThousandSeperated();
        _btnDetailInfo.Owner.Active = _isUnfolded && shown != EPanelIndex.Rally;
        if (!_isUnfolded)
            return;
        UpdateActionPoints(troop);
        UpdateLoadageResourceCount(troop);
        UpdateDifficulty(troop);
        UpdateButtons(troop);
        if (_isShowDetail)
            UpdateDetail(troop);
    }

    // Shows the troop that the formation window would begin with.
    private void ShowProposal()
    {
        var proposal = new Formation(_plan);
        proposal.ExpectPictures();
        var leader = proposal.Primary;
        _readyCommander.ShowCommander(leader);
        _goNobodyReady.Active = leader is null;
        _goReadySoldiers.Active = leader is not null;
        _txtmReadyName.Text = leader?.Name ?? StringTable.GetUIString("MarchList_NewTroop");
        _txtmReadySoldiers.Text = proposal.SoldierCount.ToThousandSeperated();
        _goReadyFacts.Active = proposal.SoldierCount > 0;
        var time = GetTimeText(proposal.MarchTime);
        // Only a row for joining a rally shows the action points. For other targets, the panel that opened this list has shown them
        // already.
        var isPriced = _plan.TargetType == ETargetType.RallyJoin && proposal.ActionPoints > 0;
        _txtmReadyTime.Text = isPriced ? StringUtil.FormatUI("MarchList_TimeAndPoints", time, proposal.ActionPoints) : time;
        // In the tutorial's fight the player is led through the formation window.
        _btnMarchAsProposed.Owner.Active = !ForcedTutorialManager.IsLeading;
        _btnMarchAsProposed.State = proposal.SoldierRefusal is null ? EUIButtonState.Normal : EUIButtonState.Dimmed;
        ShowOutcome(_goReadyOutcome, _imgReadyOutcome, _txtmReadyOutcome, proposal.Outlook?.Outcome);
    }

    private void ShowOutcome(SceneObject line, Picture icon, Label words, DifficultyPowerHelper.EExpectedDifficulty? outcome)
    {
        line.Active = outcome is not null;
        if (outcome is not { } known)
            return;
        icon.Sprite = _difficultyIcons.Get(known);
        words.Text = StringTable.GetUIString($"MarchOutcome_{known}");
    }

    private EPanelIndex GetPanelIndex()
    {
        if (_plan.TargetType == ETargetType.Rally)
            return EPanelIndex.Rally;
        if (UserTroop is null)
            return EPanelIndex.NewTroop;
        if (_isShowDetail)
            return EPanelIndex.TroopDetail;
        var isBeaten = UserTroop.CurrentSoldierCount == 0 || UserTroop.CurrentTroopState == TroopState.Defeating;
        return isBeaten ? EPanelIndex.Defeated : EPanelIndex.MarchLoadOrAction;
    }

    private void UpdateActionPoints(FieldObjectUserTroop troop)
    {
        var monster = _plan.Target as INeedActionPoint;
        _goActionPoint.Active = monster is not null;
        _goLoad.Active = monster is null;
        if (monster is null)
            return;
        var cost = troop.CalcCorrectNeedActionPoint(monster);
        var saved = monster.NeedActionPoint - cost;
        // Each monster that the troop has beaten on this march makes the next fight cheaper.
        var reason =
            troop.CommandersSaving == 0 ? "MarchList_CheaperByWins"
            : troop.NpcKillCount == 0 ? "MarchList_CheaperByCommanders"
            : "MarchList_CheaperByBoth";
        _txtmActionPointCount.Text = saved > 0 ? StringUtil.FormatUI(reason, cost, saved) : cost.ToThousandSeperated();
    }

    // Shows how much the troop carries, and how much it can. For a gather point both are in units of its resource, which can be heavier
    // than others.
    private void UpdateLoadageResourceCount(FieldObjectUserTroop troop)
    {
        var unit = Math.Max(1, (_plan.Target as FieldObjectGatherable)?.DataNode?.CurrencyLoad ?? 1);
        var gathered = troop.CurrentTroopState == TroopState.Gathering ? troop.GatherUpdater.GetCurrentLoadAmountByRatio(1) : 0;
        var load = Math.Min(troop.GetLoadedCurrencyCountByLoadRatio(1) + gathered, troop.MaxLoadage);
        _txtmLoadCount.Text = $"{(load / unit).ToThousandSeperated()}/{(troop.MaxLoadage / unit).ToThousandSeperated()}";
    }

    private void UpdateDifficulty(FieldObjectUserTroop troop) =>
        ShowOutcome(_goDifficulty, _imgDifficulty, _txtmDifficulty, FightOutlook.Of(_plan, [troop])?.Outcome);

    private void UpdateDetail(FieldObjectUserTroop troop)
    {
        if (troop.GetPrimaryCommanderData() is not { } commander)
            return;
        _txtmCommanderLevel.Text = StringUtil.FormatUI("LevelString", commander.Level);
        for (var i = 0; i < _gradeStars.Count; i++)
            _gradeStars[i].Owner.Active = i < commander.Grade;
        _commanderSkillList.SetData(commander);
        _soldierItems.ShowSoldiers(SoldierLists.Of(troop));
    }

    // Shows the time of the march: at first for a straight line, and then for the way that the server finds.
    private async Task UpdateEstimatedArrivalTime(FieldObjectUserTroop troop, CancellationToken token)
    {
        var (from, to) = (troop.GetWorldPosition(), _plan.Destination);
        var speed = FieldObjectTimeUtil.GetTroopSpeed(troop.Soldiers, troop.PrimaryCommanderId, troop.SecondaryCommanderId);
        ShowTime(FieldObjectTimeUtil.GetEstimatedArrivalTime(from, to, speed));
        if (FieldManager.Instance.GetCurrFieldType() is EClientFieldType.Adventure or EClientFieldType.ForcedTutorialBattle)
            return;
        if (await FieldObjectPathUtil.RequestPathQuietly(from, to, token) is { } path)
            ShowTime(FieldObjectTimeUtil.GetEstimatedArrivalTime(path, speed));
    }

    private void ShowTime(TimeSpan time)
    {
        _latestEstimatedArrivalTime = time;
        _txtmEstimatedTime.Text = GetTimeText(time);
    }

    private static string GetTimeText(TimeSpan time) =>
        FieldObjectTimeUtil.GetCountDownText(time > TimeSpan.Zero ? time : TimeSpan.FromSeconds(1));
}
