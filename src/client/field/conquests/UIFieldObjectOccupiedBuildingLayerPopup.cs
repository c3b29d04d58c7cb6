/*
 * Fills the panel of the selected building and connects its buttons. HandleInitialize highlights
 * the territory and attaches the click handlers. UpdateProperty writes the building's current
 * values, through ShowState for the state and its countdown and through ShowGains for bonuses,
 * points and rewards. It also works out whether the sanctuary is locked, which decides the state
 * of the buttons, the first rewards and the offered actions. If the target is no full building
 * object, both methods stop after their base call.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The panel of a crack, a pass or the sanctuary: its state, its holder and its rewards.</summary>
public sealed class UIFieldObjectOccupiedBuildingLayerPopup : UIFieldObjectBasePopup
{
    [Required]
    private Label _txtmState,
        _txtmCountDownCaption;

    [Required]
    private Picture _imgState;

    [Required]
    private FieldFact _countDown,
        _holder,
        _king;

    [Required]
    private SceneObject _goFirstRewardPanel,
        _goFirstPointsPanel,
        _goStateExplained,
        _goFieldObjectPassText,
        _contentsLockObject;

    [Required]
    private UIBaseItemList _rewardStuffs,
        _firstOccupiedSvsPointIconLists;

    [Required]
    private UIORVEKButton _btnHelp,
        _btnAllianceInfo,
        _btnStateGroup,
        _btnKing;

    private List<FieldFact> _stats = [];

    // One line for each kind of points that holding the building earns in the war of the kingdoms.
    private List<FieldFact> _svsPointLists = [];
    private Map<EOccupiedBuildingState, Sprite> _stateIcons = [];

    /// <summary>
    /// Null if the target is of another class, such as OccupiedBuildingSummary.
    /// </summary>
    private FieldObjectOccupiedBuilding? Building => TargetFieldObject as FieldObjectOccupiedBuilding;

    protected override void HandleInitialize()
    {
        base.HandleInitialize();
        if (Building is not { } building)
            return;
        // The highlight's removal is tied to the end of _disposables; without that, nothing in
        // this class would take it away again.
        building.ShowHighlightTerritory();
        _disposables.OnEnd(FieldObjectOccupiedBuilding.HideHighlightTerritory);
        // The handlers keep the building object but read its values at the click, so they use the
        // holder and state of that moment.
        OnClick(_btnHelp, () => OpenHelp(building.Row?.SubType ?? ""));
        OnClick(_btnAllianceInfo, () => AllianceManager.Instance.OpenOtherAllianceInfoPopup(building.AllianceId));
        OnClick(_btnStateGroup, () => ExplainState(building.BuildingState));
        OnClick(_btnKing, OpenKingTitlePopup);
    }

    protected override void UpdateProperty()
    {
        base.UpdateProperty();
        if (Building is not { } building)
            return;
        var sanctuary = building as FieldObjectLokiSanctuary;
        var isLocked = sanctuary is not null && ContentsHelper.IsLocked(EContentsKey.LokiSanctuary);
        ShowState(building);
        _holder.Show(AllianceOrNone(building.AllianceInitial, building.AllianceName));
        _btnAllianceInfo.Owner.Active = building.IsOccupiedAlliance();
        _king.Show(sanctuary is null ? null : NameOrNone(sanctuary.AllianceInitial, sanctuary.AllianceLeaderName));
        // A locked sanctuary still shows this button, disabled by the next line. It is hidden only
        // if one of these three conditions fails.
        _btnKing.Owner.Active = sanctuary is not null && SocialServerManager.Instance.InOrginServer && !IsVisiting;
        _btnKing.State = isLocked ? EUIButtonState.Disable : EUIButtonState.Normal;
        // Must come before the check of isExplained, which may disable the button once more; in
        // the other order this line would undo that.
        _btnStateGroup.State = _btnKing.State;
        // There is no help text for the state in which alliances can attack the building for the first time, so the help is hidden.
        var isExplained = building.BuildingState != EOccupiedBuildingState.FirstOpened;
        _goStateExplained.Active = isExplained;
        if (!isExplained)
            _btnStateGroup.State = EUIButtonState.Disable;
        _contentsLockObject.Active = isLocked;
        _goFieldObjectPassText.Active = building is FieldObjectPass;
        ShowGains(building, isLocked);

        if (isLocked)
            ShowActions(EAction.None);
        else
            ShowActions(building.IsAlly() ? EAction.Support : EAction.Scout | EAction.Rally | EAction.Attack);
    }

    private void ShowState(FieldObjectOccupiedBuilding building)
    {
        var state = building.BuildingState;
        // A missing setting node counts as not kept open. For example, an Opened building with
        // KeepOpened false but its first reward still to be won stays open: it gets the
        // NoProtectTime text and no countdown.
        var staysOpen =
            state == EOccupiedBuildingState.Opened
            && (building.OccupiedBuildingStateSettingNode?.KeepOpened == true || building.CanFirstReward);
        // The state's enum name is part of the text key, so renaming a state also needs a new key
        // in the string table.
        _txtmState.Text = StringTable.GetUIString(staysOpen ? "OccupiedBuildingState_NoProtectTime" : $"OccupiedBuildingState_{state}");
        _imgState.Sprite = _stateIcons.Get(state);
        _txtmCountDownCaption.Text = StringUtil.FormatUI(
            state == EOccupiedBuildingState.Opened ? "OccupiedBuilding_ClosesIn" : "OccupiedBuilding_OpensIn"
        );
        // An open crack that nobody holds does not close: when its time is up, it opens anew.
        var opensAnew = state == EOccupiedBuildingState.Opened && building is FieldObjectCrack && !building.IsOccupiedAlliance();
        // A crack that opens anew loses only the countdown; its state text is still the ordinary
        // one unless staysOpen holds too.
        _countDown.CountDown(staysOpen || opensAnew ? null : building.GetNextStateDateTime());
    }

    private void ShowGains(FieldObjectOccupiedBuilding building, bool isLocked)
    {
        var row = building.Row;
        // Runs over the panel's lines, not over the bonuses. With two bonuses and three lines, the
        // third gets a default pair and is cleared by Show(null); with four bonuses, the last is
        // left out.
        for (var i = 0; i < _stats.Count; i++)
        {
            var (statId, value) = row?.Stats.ElementAtOrDefault(i) ?? default;
            if (DataContext.Tables.Stat.GetDataNode(statId ?? "") is { } stat)
                _stats[i].Show(StringTable.GetStatNameString(stat.Id), stat.GetStatString(value));
            else
                _stats[i].Show(null);
        }
        ShowPoints(row?.HoldingPoints ?? []);
        // Points need a building without a holder, while the reward panel below tests
        // CanFirstReward and the lock but not the holder.
        var first = building.CanFirstReward && !building.IsOccupiedAlliance() ? row?.FirstPoints ?? [] : [];
        _goFirstPointsPanel.Active = first.Count > 0;
        _firstOccupiedSvsPointIconLists.AddOrUpdateItems<UIStuffIcon>(
            first.Count,
            (index, icon) => icon.SetDataBySVSPoint(first[index].Type, first[index].Amount).Apply()
        );
        _goFirstRewardPanel.Active = !isLocked && building.CanFirstReward && row?.Rewards.Count > 0;
        ShowRewards(_rewardStuffs, row?.Rewards ?? []);
    }

    private void ShowPoints(IReadOnlyList<(ESvSPointType Type, long Amount)> points)
    {
        foreach (var (place, line) in _svsPointLists.Index())
        {
            var (type, amount) = points.ElementAtOrDefault(place);
            // The position, not the amount, tells whether there is an entry: with one entry and
            // two lines, the second line gets null, while a real entry of 0 would still be written
            // out.
            line.Show(
                StringTable.GetSvSPointNameString(type.ToString()),
                place < points.Count ? StringUtil.FormatUI("OccupySvSPointStandardAmount", amount.ToThousandSeperated()) : null
            );
            line.ShowIcon(FieldSprites.Get(DataContext.Tables.SvSPoint.GetDataNode(type)?.Icon));
        }
    }

    private void ExplainState(EOccupiedBuildingState state)
    {
        // OpenWait and Closed share one explanation. Other states use their own name: PartOpened
        // leads to the text OccupiedBuildingPartOpenedInfoTooltip.
        var name = state is EOccupiedBuildingState.OpenWait or EOccupiedBuildingState.Closed ? "Protect" : state.ToString();
        UITooltip.ShowTooltip<UITooltipTextOnly>(
            $"ToolTip_OccupiedBuilding{name}Info",
            _btnStateGroup.Owner,
            tooltip => tooltip.SetText(StringTable.GetUIString($"OccupiedBuilding{name}InfoTooltip"))
        );
    }

    private void OpenHelp(string subType)
    {
        UIManager.Instance.OpenPopupAsync<UIPopupBase>(
            "UIOccupiedBuildingHelpPopup",
            popup =>
            {
                popup.OverrideTitle = StringTable.GetUIOccupiedBuildingHelpPopupTitleString(subType) ?? "";
                popup.OverrideDesc = StringTable.GetUIOccupiedBuildingHelpPopupDescString(subType) ?? "";
                // Closing the help also closes this panel, which stays open beneath it until then.
                popup.ClosedEvent.Subscribe(_disposables, _ => Close());
            }
        );
    }

    private void OpenKingTitlePopup()
    {
        // Unlike the help, this popup replaces the panel: Close follows at once, without waiting
        // for the popup to load.
        UIManager.Instance.OpenPopupAsync("UILokiSanctuaryPopup");
        Close();
    }
}
