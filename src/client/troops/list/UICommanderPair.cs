/*
 * Fills two slots of portrait and name by running the same routine once for each commander, so
 * either slot can be filled or emptied without touching the other.
 */
namespace Verdanth;

/// <summary>The portraits and names of a troop's two commanders. The part of a missing one is hidden.</summary>
public sealed class UICommanderPair : Component
{
    [Required]
    private UIStuffIconCommanderPortrait _mainCommander,
        _subCommander;

    [Required]
    private Label _mainName,
        _subName;

    public void SetData(CommanderData? main, CommanderData? sub)
    {
        Show(_mainCommander, _mainName, main);
        Show(_subCommander, _subName, sub);
    }

    private static void Show(UIStuffIconCommanderPortrait portrait, Label name, CommanderData? commander)
    {
        portrait.Owner.Active = commander is not null;
        // Set before the return, so that a label which showed a commander earlier doesn't keep the
        // old name when its slot becomes empty.
        name.Text = commander?.Name;
        if (commander is null)
            return;
        portrait.SetDataByCommander(commander, useGrowthable: false, useWallStay: true);
        portrait.ShowLevelUI = true;
        portrait.ShowGradeUI = false;
        portrait.Apply();
    }
}
