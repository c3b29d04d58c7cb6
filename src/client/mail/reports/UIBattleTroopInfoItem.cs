/*
 * Fills one row from a `Line`, in which a null `kind` stands for the troop itself and any other
 * value for one kind of soldier in it. `SetData` chooses between the two looks and keeps the
 * `toggle` that a tap on the button calls.
 */
using DataCenter;

namespace Verdanth;

/// <summary>A row in the list of one side's troops: a troop with its commanders, or one kind of soldier in that troop.</summary>
public sealed class UIBattleTroopInfoItem : UIWidget
{
    [Required]
    private UIStuffIconCommanderPortrait _mainCommander,
        _subCommander;

    [Required]
    private UIStuffIcon _soliderIcon;

    [Required]
    private UIBattleCounts _counts;

    [Required]
    private UIORVEKButton _expandButton;
    private UIWidgetSwitcherBoolean? _folderIconSwitcher;
    private SceneObject? _troop,
        _rallyReader;
    private Label? _playerName;
    private Action? _toggle;

    public void SetData(UIBattleTroopInfoPopup.Line line, bool isUnfolded, Action toggle)
    {
        var (troop, kind) = line;
        var soldier = DataContext.Tables.Soldier.GetDataNodeByIndex(kind?.soldierTID ?? 0);
        _toggle = toggle;
        _troop.SetActiveSafe(kind is null);
        _mainCommander.ShowCommander(troop.mainCommanderTID);
        _subCommander.ShowCommander(troop.subCommanderTID);
        _rallyReader.SetActiveSafe(troop.isLeader);
        _folderIconSwitcher.SetActiveSwitchSafe(isUnfolded);
        // The troop's name goes through `Markup.Literal` so that markup in it isn't interpreted;
        // soldier names come from the string table.
        _playerName.SetTextSafe(kind is null ? Markup.Literal(troop.name) : StringTable.GetUnitNameString(soldier?.Id ?? ""));
        _counts.SetSums(kind is null ? troop.soldierDetails : [kind]);
        _soliderIcon.SetActiveSafe(soldier is not null);
        // The rest only fills the icon, which was just hidden if there is no soldier row.
        if (soldier is null)
            return;
        _soliderIcon.SetDataBySoldier(soldier, 0).ShowAmount = false;
        _soliderIcon.Apply();
    }

    protected override void CheckBindings()
    {
        base.CheckBindings();
        // The field is read at the tap, so a later `SetData` changes the action without a new
        // listener, and a tap before the first one does nothing.
        _expandButton.OnClick.Listen(Life, () => _toggle?.Invoke());
    }
}
