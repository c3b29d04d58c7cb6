/*
 * Copies a commander's row, level, grade, level colour and role into a portrait widget, and calls
 * its `Apply` after all of them are set.
 */
namespace Verdanth;

public static class CommanderPortraitExtensions
{
    /// <summary>Fills a portrait and shows it at once; without a commander it is hidden.</summary>
    public static void ShowCommander(
        this UIStuffIconCommanderPortrait portrait,
        CommanderData? commander,
        bool showLevel = false,
        bool showGrade = false
    )
    {
        // A commander without a table row counts as none: the portrait is hidden and its other
        // values stay untouched.
        portrait.Owner.Active = commander?.DataNode is not null;
        if (commander?.DataNode is not { } row)
            return;
        portrait.SetDataByCommander(row, loadFullImage: false);
        (portrait.Level, portrait.Grade) = (commander.Level, commander.Grade);
        (portrait.ShowLevelUI, portrait.ShowGradeUI) = (showLevel, showGrade);
        portrait.LevelColor = CommanderResource.Instance.FindLevelColor(commander);
        portrait.IsWallStay = commander.RoleType != NetworkMessage.ECommanderRoleType.None;
        portrait.Apply();
    }
}
