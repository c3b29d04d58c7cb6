/*
 * Draws one commander in the deploy window's list, with portrait, blessing, name and current post.
 * SetData fills it from the commander and the building on display, and stores the action that the
 * button's listener runs. A commander not summoned yet looks dimmed but still reports taps, so the
 * window must itself refuse to deploy such a one.
 */
using DataCenter;

namespace Verdanth;

/// <summary>One commander who can be put in charge of the selected building. Commanders not summoned yet are shown, too.</summary>
public sealed class UIDeployCommander : UIWidget
{
    [Required]
    private UIStuffIconCommanderPortrait _commanderPortrait;

    [Required]
    private UICommanderBlessingIcon _blessingIcon;
    private UIORVEKButton? _button;
    private Label? _nameText,
        _postText;
    private SceneObject? _isDeployedObject,
        _satateSelectedObject;
    private Action? _clicked;

    public void SetData(CommanderData commander, EBuildingType shownBuilding, bool isSelected, Action<CommanderData> clicked)
    {
        var state = commander.IsSummoned ? EUIButtonState.Normal : EUIButtonState.Dimmed;
        _clicked = () => clicked(commander);
        _commanderPortrait.ShowCommander(commander, showLevel: commander.IsSummoned);
        _commanderPortrait.UpdateButtonState(state, bApply: true);
        _blessingIcon.SetData(commander.BlessingData, "ToolTip_CommanderBlessing_LeftBottom");
        _blessingIcon.SetButtonState(state);
        _nameText.SetTextSafe(commander.Name);
        _postText.SetTextSafe(GetPost(commander));
        // Compares with the building on display: a commander who serves elsewhere gets no mark
        // here, but _postText names that other building.
        _isDeployedObject.SetActiveSafe(commander.DeployedBuildingType == shownBuilding);
        _satateSelectedObject.SetActiveSafe(isSelected);
    }

    protected override void CheckBindings() => _button?.OnClick.Listen(Life, () => _clicked?.Invoke());

    private static string? GetPost(CommanderData commander)
    {
        // Tested first, so that None means free only for a summoned commander. An unsummoned one
        // with None gets the not-summoned text, a summoned one with None gets Deploy_Free.
        if (!commander.IsSummoned)
            return StringTable.GetUIString("CommanderList_NotSummoned");
        return commander.DeployedBuildingType == EBuildingType.None
            ? StringTable.GetUIString("Deploy_Free")
            : StringTable.GetBuildingNameString(commander.DeployedBuildingType.ToString());
    }
}
