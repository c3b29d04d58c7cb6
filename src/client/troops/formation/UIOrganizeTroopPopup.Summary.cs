/*
 * Keeps the formation window's figures, colours and button states in step with its `Formation`.
 * BindSummary runs once, while the window is being set up, and decides which panels the kind of
 * march needs; ShowSummary then rewrites the figures after each change of the troop or of the
 * player's resources. ShowSummary reads `_departure`, so BindSending has to run before anything
 * can call it. The bonuses go their own way through ShowBuffs, which follows commanders and stats
 * rather than amounts.
 */
using DataCenter;

namespace Verdanth;

/// <summary>The numbers in the formation window, which are updated whenever a slider moves, and the tooltips that explain them.</summary>
public sealed partial class UIOrganizeTroopPopup
{
    [Required]
    private UIORVEKButton _btnHelp,
        _btnBuffInfo;
    private List<UIFormationBuff> _buffs = [];
    private Label? _txtmTarget,
        _txtmTotalUnitAmount,
        _txtmTotalGodPower,
        _txtmCommanderGodPower,
        _txtmExpectedActionPoint,
        _txtmLoadagableAmount,
        _txtmCost,
        _txtmOutlook;
    private SceneObject? _goGodPowerPanel,
        _goCommanderGodPowerPanel,
        _goActionPointPanel,
        _goLoadagePanel,
        _goUnitCategoryPanel,
        _goOutlook;
    private Slider? _capacityBar;
    private UIWidgetSwitcherList? _switcherDifiiculty;
    private Color _enoughColor;

    private static long OwnedActionPoints => MyCharacterContextManager.Instance.GetResourceAmount(EPointType.ActionPoint);

    /// <summary>
    /// Sets what depends on the plan and the slot, which ShowSummary does not touch again. Either
    /// the action points or the load are shown: a march that costs points hides the load.
    /// </summary>
    private void BindSummary()
    {
        var plan = Formation.Plan;
        var hasPower = plan.TargetType is ETargetType.Action or ETargetType.AdventureTroopSetting;
        _goGodPowerPanel.SetActiveSafe(hasPower);
        _goCommanderGodPowerPanel.SetActiveSafe(hasPower);
        _goActionPointPanel.SetActiveSafe(Formation.ActionPoints > 0);
        _goLoadagePanel.SetActiveSafe(Formation.ActionPoints == 0);
        _goUnitCategoryPanel.SetActiveSafe(plan.TargetType == ETargetType.Rally);
        _txtmTarget.SetTextSafe(Formation.Slot is null ? StringUtil.FormatUI("Formation_Target", GetTargetName(plan)) : "");
        _btnHelp.OnClick.Listen(_disposables, OnHelpClicked);
        _btnBuffInfo.OnClick.Listen(_disposables, OnBuffInfoClicked);
        // Owned action points can change while the window is open, and both the colour of the cost
        // and the state of the buttons depend on them.
        MyCharacterContextManager.Instance.BindResourceChanged((_, _) => ShowSummary()).EndWith(_disposables);
    }

    /// <summary>
    /// A loaded object with an empty name fails the first case, so it does not leave a blank; a
    /// null target ends at the text for open ground.
    /// </summary>
    private static string GetTargetName(MarchPlan plan) =>
        plan.Target switch
        {
            FieldObjectCommon loaded when loaded.GetName().Length > 0 => Markup.Literal(loaded.GetName()),
            FieldObjectSummaryBase summary => Markup.Literal(summary.NameWithAllianceInitial),
            _ => StringTable.GetUIString("Formation_OpenGround") ?? "",
        };

    private void ShowSummary()
    {
        var count = Formation.SoldierCount;
        var commanderPower = Formation.CommanderGodPower;
        var hasPoints = OwnedActionPoints >= Formation.ActionPoints;
        _txtmTotalUnitAmount.SetTextSafe($"{count.ToThousandSeperated()}/{Formation.Capacity.ToThousandSeperated()}");
        // The cast keeps the fraction: 500 of 2,000 soldiers gives 0.25, where whole numbers would
        // give 0.
        _capacityBar.SetValueSafe(MathUtil.SafeDivide((float)count, Formation.Capacity, 0));
        _txtmCommanderGodPower.SetTextSafe(commanderPower.ToThousandSeperated());
        _txtmTotalGodPower.SetTextSafe((commanderPower + Formation.SoldierGodPower).ToThousandSeperated());
        _txtmLoadagableAmount.SetTextSafe(Formation.Load.ToThousandSeperated());
        // With a cost of 8, a saving of 2 and 100 points owned, the label reads "8 (−2) / 100".
        var saved = Formation.SavedActionPoints > 0 ? $" (−{Formation.SavedActionPoints})" : "";
        _txtmExpectedActionPoint.SetTextSafe(
            $"{Formation.ActionPoints.ToThousandSeperated()}{saved} / {OwnedActionPoints.ToThousandSeperated()}"
        );
        _txtmExpectedActionPoint.SetColorSafe(hasPoints ? _enoughColor : UIDefaultConfig.Instance.ResourceLackTextColor);
        var outlook = Formation.Outlook;
        _goOutlook.SetActiveSafe(outlook is not null);
        _txtmOutlook.SetTextSafe(outlook?.Describe() ?? "");
        // The names of the switcher's entries must match the names of the outcomes, plus "Unknown"
        // for an outlook whose foes are not known. Without an outlook the name is null.
        _switcherDifiiculty.SetActiveSwitchSafe(outlook is { Foes: null } ? "Unknown" : outlook?.Outcome?.ToString());
        var time = TimeStringFormatter.GetTimeString(Formation.MarchTime, TimeStringFormatter.ETimeFormat.CountDown);
        // A rally first waits for its members, so that time is shown, too.
        if (Formation.Plan.TargetType == ETargetType.Rally && RallyManager.Instance.RallyReadyMinuteNode is { } gathering)
            time = StringUtil.FormatUI("Formation_RallyTime", gathering.Minute, time);
        _txtmCost.SetTextSafe(count == 0 ? "--:--" : time);
        // Both buttons get the same state, as BindSending shows only one of them. OnConfirmClicked
        // still checks the soldiers itself and tells the player the reason.
        var canGo = Formation.SoldierRefusal is null && hasPoints && _departure.TargetRefusal is null;
        _btnMarch.State = _btnConfirm.State = canGo ? EUIButtonState.Normal : EUIButtonState.Dimmed;
    }

    /// <summary>
    /// ShowSummary does not call this, so moving a slider leaves the chips alone; ShowCommanders
    /// and TakeStats do.
    /// </summary>
    private void ShowBuffs() => _buffs.ShowEach(Formation.GetHighlightedBuffs(), static (chip, buff) => chip.SetData(buff));

    private void OnHelpClicked()
    {
        if (Formation.Primary is { } main)
            CommanderTooltips.ShowFormationTooltip(_btnHelp.Owner, main, Formation.Secondary);
    }

    /// <summary>
    /// The chips show only the highlighted bonuses, while this list takes them all, read when the
    /// tooltip is filled.
    /// </summary>
    private void OnBuffInfoClicked() =>
        UITooltip.ShowTooltip<UIToolTipOrganizeTroopBuffList>(
            "ToolTip_OrganizeTroopBuffList",
            _btnBuffInfo.Owner,
            tooltip => tooltip.SetData(Formation.GetAllBuffs())
        );
}
