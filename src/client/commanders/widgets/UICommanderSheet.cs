/*
 * Fills a panel with one commander's values and opens tooltips about them. `SetData` stores the
 * commander and writes the texts and icons, while `CheckBindings` ties the three buttons to
 * tooltips through `Explain`. The two meet only in the stored commander, so showing another one
 * needs no new bindings.
 */
namespace Verdanth;

/// <summary>What a commander can do: power, troops, blessing, skills and ability trees. A tap on any of them explains it.</summary>
public sealed class UICommanderSheet : UIWidget
{
    private UIORVEKButton? _godPowerButton,
        _troopButton,
        _blessingButton;
    private Label? _godPowerText,
        _troopsCountText,
        _subTroopsCountText,
        _blessingNameAndLevelText,
        _blessingDescriptionText;
    private UICommanderBlessingIcon? _blessingIcon;
    private UICommanderSkillList? _skills;

    [Below]
    private List<UICommanderAbilityIcon> _abilityGroupList = [];
    private CommanderData? _commander;

    /// <summary>Shows a commander. With `showPreview`, the tooltip of a skill lists the values of all its levels.</summary>
    public void SetData(CommanderData commander, bool showPreview)
    {
        _commander = commander;
        var troops = CharacterHelper.GetAvailableSoldierTotalCount(commander, null);
        var subTroops = CharacterHelper.GetAvailableSoldierTotalCountAsSubCommander(commander, null);
        _godPowerText.SetTextSafe(commander.GetTotalGodPower().ToThousandSeperated());
        _troopsCountText.SetTextSafe(StringUtil.FormatUI("CommanderTroopCount", troops.ToThousandSeperated()));
        _subTroopsCountText.SetTextSafe(StringUtil.FormatUI("SubCommanderTroopCount", subTroops.ToThousandSeperated()));
        // A commander who brings no soldiers as a sub-commander gets no line, instead of one that
        // reads 0.
        _subTroopsCountText.SetActiveSafe(subTroops > 0);

        var blessing = commander.BlessingData;
        _blessingIcon?.SetData(blessing, UICommanderBlessingIcon.LeftTopTooltip);
        _blessingNameAndLevelText.SetTextSafe(StringUtil.FormatUI("Blessing_LevelName", blessing.Level, blessing.BlessingName));
        _blessingDescriptionText.SetTextSafe(blessing.Description);

        // `with` changes `ShowPreview` in a copy, so the shared `LeftTopTooltip` keeps its own
        // value.
        _skills?.SetData(commander, UICommanderSkillList.LeftTopTooltip with { ShowPreview = showPreview });
        _abilityGroupList.ShowEach(commander.GetAbilityGroupNodes().ToArray(), (icon, group) => icon.SetData(commander, group));
    }

    protected override void CheckBindings()
    {
        Explain(_godPowerButton, CommanderTooltips.ShowGodPowerTooltip);
        Explain(_troopButton, CommanderTooltips.ShowTroopTooltip);
        Explain(_blessingButton, ShowBlessingTooltip);
    }

    /// <summary>
    /// Matches the delegate that `Explain` takes, so it can be passed in like the methods of
    /// `CommanderTooltips`.
    /// </summary>
    private static void ShowBlessingTooltip(SceneObject anchor, CommanderData commander) =>
        UITooltip.ShowTooltip<UITooltipCommanderBlessing>(
            UICommanderBlessingIcon.LeftTopTooltip,
            anchor,
            tooltip => tooltip.SetBlessingData(commander.BlessingData)
        );

    /// <summary>
    /// Listens for the length of `Life` and anchors the tooltip to the tapped button. A button that
    /// is null is skipped.
    /// </summary>
    private void Explain(UIORVEKButton? button, Action<SceneObject, CommanderData> show) =>
        button?.OnClick.Listen(
            Life,
            () =>
            {
                // The field is read at the tap, not at binding, so the tooltip fits the commander
                // shown last. Before the first `SetData` a tap does nothing.
                if (_commander is not null)
                    show(button.Owner, _commander);
            }
        );
}
