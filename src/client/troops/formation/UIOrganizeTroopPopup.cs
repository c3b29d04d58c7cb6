using System.Numerics;
using DataCenter;
using R3;

namespace Verdanth;

/// <summary>The window in which a troop is formed and sent. It only shows a `Formation`, which has all the rules.</summary>
public sealed partial class UIOrganizeTroopPopup : UIPopupBase
{
    /// <summary>The list that is open in front of the list of soldiers.</summary>
    private enum EPanel
    {
        None,
        PrimaryCommander,
        SecondaryCommander,
        SaveDeck,
        LoadDeck,
    }

    [Required]
    private UIFormationCommander _primaryCommander,
        _secondaryCommander;

    [Required]
    private UIScrollListView _soldierSliderItems;

    [Required]
    private UICommanderList2 _commanderList;

    [Required]
    private UIORVEKButton _btnFillUnits,
        _btnEmptyUnits,
        _btnEnoughUnits,
        _btnRemoveSecondaryCommander,
        _btnSecondaryCommanderInfo,
        _btnStronger,
        _btnClosePanel;
    private SceneObject? _goPanel;
    private Label? _txtmPanelTitle,
        _noSoldiers;

    private EPanel _panel;
    private CommanderData? _strongerLeader;

    public Formation Formation { get; private set; } = null!;

    /// <summary>Opens the window. The task ends when the window has closed, for whatever reason.</summary>
    public static async Task Open(MarchPlan plan)
    {
        // The target may have disappeared while the server was asked for the way.
        if (!plan.HasLostTarget)
            await UIManager.UntilClosed(
                UIManager.Instance.OpenPopupAsync<UIOrganizeTroopPopup>("UIOrganizeTroopPopup", one => one.SetData(plan))
            );
    }

    public void SetData(MarchPlan plan) => Formation = new Formation(plan);

    /// <summary>Forms a troop for a slot in an adventure's line-up.</summary>
    public void SetData(AdventureSlot slot) => Formation = Formation.Of(slot);

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (Formation is null || Formation.Plan.HasLostTarget)
        {
            Close();
            return;
        }
        BindSending();
        BindCommanders();
        BindSummary();
        BindPresets();
        _btnFillUnits.OnClick.Listen(_disposables, Formation.Fill);
        _btnEmptyUnits.OnClick.Listen(_disposables, Formation.Empty);
        _btnEnoughUnits.OnClick.Listen(_disposables, Formation.TakeEnough);
        _btnClosePanel.OnClick.Listen(_disposables, () => ShowPanel(EPanel.None));
        Formation.CommandersChanged.Listen(_disposables, ShowCommanders);
        Formation.Changed.Listen(_disposables, ShowAmounts);
        StatManager.Instance.StatChanged.Subscribe(_disposables, _ => TakeStats());
        ConstructionManager.Instance.OnCompleteConstruction.Subscribe(_disposables, _ => TakeStats());
        MySoldierContextManager.Instance.OnSoldiersChanged.Listen(_disposables, _ => TakeSoldiers());
        CommanderManager.Instance.OnCommandersUpdated.Listen(_disposables, TakeCommanders);
        FieldObjectContextManager.Instance.OnDestroying.Listen(_disposables, OnObjectGone);
        ShowPanel(EPanel.None);
        ShowCommanders();
        ShowAmounts();
    }

    private void BindCommanders()
    {
        _primaryCommander.OnClick.Listen(_disposables, () => TogglePanel(EPanel.PrimaryCommander));
        _secondaryCommander.OnClick.Listen(_disposables, OnSecondaryCommanderChangeClicked);
        _btnRemoveSecondaryCommander.OnClick.Listen(_disposables, RemoveSecondaryCommander);
        _btnSecondaryCommanderInfo.OnClick.Listen(_disposables, ExplainSecondaryCommander);
        _btnStronger.OnClick.Listen(_disposables, MakeStronger);
        _commanderList.ItemSelectEvent.Listen(_disposables, OnCommanderSelected);
    }

    // Closes the window when its target is an alliance's building that disappears or is no longer loaded. For other targets the window
    // stays open: they may only have left the loaded map, and the server refuses the march if need be.
    private void OnObjectGone(FieldObjectCommon gone)
    {
        if (gone.ObjectId == Formation.Plan.TargetObjectId && gone.FieldObjectType == EFieldObjectType.AllianceBuilding)
            Close();
    }

    private void TakeStats()
    {
        Formation.TakeStats();
        ShowBuffs();
    }

    // Does nothing while the troop is being sent: the soldiers that leave with it still belong to what the window shows.
    private void TakeSoldiers()
    {
        if (_departure.IsBusy)
            return;
        var before = Formation.Rows;
        Formation.TakeSoldiers();
        // If the kinds are the same, only their amounts are updated, so that the player can go on typing a number.
        if (Formation.Rows.SequenceEqual(before))
            _soldierSliderItems.Refill();
        else
            ShowSoldiers(keepPlace: true);
    }

    private void TakeCommanders()
    {
        if (_departure.IsBusy)
            return;
        _strongerLeader = Formation.StrongerLeader;
        ShowAmounts();
        if (_commanderList.Owner.Active)
            _commanderList.Refresh();
    }

    private void ShowCommanders()
    {
        var main = Formation.Primary;
        var isLocked = main?.IsPossibleRegisterSubCommander() == false;
        _primaryCommander.SetData(main);
        _secondaryCommander.SetData(Formation.Secondary, isLocked ? main!.GetMinGradeCanUseSubCommander() : null);
        _btnRemoveSecondaryCommander.Owner.Active = Formation.Secondary is not null;
        _strongerLeader = Formation.StrongerLeader;
        ShowSoldiers(keepPlace: false);
        ShowBuffs();
    }

    private void ShowSoldiers(bool keepPlace)
    {
        _soldierSliderItems.Show<UISoldierSliderItem, UISoldierSliderItemViewData>(
            Formation.Rows,
            (item, row) => item.SetData(Formation, row),
            keepPlace: keepPlace
        );
        _noSoldiers?.Owner.Active = Formation.Rows.Count == 0;
        _noSoldiers.SetTextSafe(
            StringTable.GetUIString(Formation.Slot?.TakenSoldiers.Count > 0 ? "Formation_AllPlaced" : "Formation_NoSoldiers")
        );
    }

    private void ShowAmounts()
    {
        _btnStronger.Owner.Active = _strongerLeader is not null || Formation.CanTakeStrongest;
        _btnStronger.Text = _strongerLeader is { } leader
            ? StringUtil.FormatUI("Formation_Stronger", leader.Name)
            : StringTable.GetUIString("Formation_StrongerSoldiers");
        foreach (var row in _soldierSliderItems.VisibleRows)
            row.Root.Find<UISoldierSliderItem>()?.ShowAmount();
        _btnFillUnits.Owner.Active = Formation.CanFill;
        _btnEmptyUnits.Owner.Active = !Formation.CanFill;
        _btnEnoughUnits.Owner.Active = Formation.CanTakeEnough;
        ShowSummary();
        ShowLoadedDeck();
        Formation.ExpectPictures();
    }

    private void OnSecondaryCommanderChangeClicked()
    {
        if (Formation.Primary?.IsPossibleRegisterSubCommander() != true)
            ExplainSecondaryCommander();
        else if (Formation.Slot is null && !CommanderManager.Instance.CommanderList.Any(Formation.CanBeSecond))
            UIToastManager.Instance.ShowToast("NoneOfCommander");
        else
            TogglePanel(EPanel.SecondaryCommander);
    }

    // Chooses the stronger commander, if there is one, and then the strongest soldiers.
    private void MakeStronger()
    {
        ShowPanel(EPanel.None);
        if (_strongerLeader is { } leader)
            Formation.ChoosePrimary(leader);
        if (Formation.CanTakeStrongest)
            Formation.TakeStrongest();
    }

    private void RemoveSecondaryCommander()
    {
        ShowPanel(EPanel.None);
        Formation.RemoveSecondary();
    }

    private void ExplainSecondaryCommander() =>
        UITooltip.ShowTooltip<UITooltipTextOnly>(
            "ToolTip_TroopsFound_SubCommander",
            _btnSecondaryCommanderInfo.Owner,
            static tooltip => tooltip.SetText(StringTable.GetUIString("TroopsFound_SubCommander"))
        );

    private void OnCommanderSelected(CommanderData commander)
    {
        var panel = _panel;
        ShowPanel(EPanel.None);
        if (panel == EPanel.PrimaryCommander)
            Formation.ChoosePrimary(commander);
        else if (panel == EPanel.SecondaryCommander)
            Formation.ChooseSecondary(commander);
    }

    // Opens a panel, or closes it if it is open already.
    private void TogglePanel(EPanel panel) => ShowPanel(_panel == panel ? EPanel.None : panel);

    private void ShowPanel(EPanel panel)
    {
        _panel = panel;
        _goPanel.SetActiveSafe(panel != EPanel.None);
        _commanderList.Owner.Active = panel is EPanel.PrimaryCommander or EPanel.SecondaryCommander;
        _deckList.Owner.Active = panel is EPanel.SaveDeck or EPanel.LoadDeck;
        _primaryCommander.SetSelected(panel == EPanel.PrimaryCommander);
        _secondaryCommander.SetSelected(panel == EPanel.SecondaryCommander);
        if (panel == EPanel.None)
            return;
        _txtmPanelTitle.SetTextSafe(StringTable.GetUIString($"Formation_{panel}"));
        if (_deckList.Owner.Active)
        {
            ShowDeckList();
            return;
        }
        var isPrimary = panel == EPanel.PrimaryCommander;
        _commanderList.Initialize(ECommanderListContextType.Organize, isPrimary ? Formation.IsFree : Formation.CanBeSecond);
        _commanderList.CommanderSelect(isPrimary ? Formation.Primary : Formation.Secondary);
    }
}
