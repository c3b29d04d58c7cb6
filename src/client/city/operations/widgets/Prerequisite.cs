using DataCenter;

namespace Verdanth;

/// <summary>Something that has to be done first, and the action that leads the player there.</summary>
public sealed record Prerequisite(string? ImagePath, string Text, Action Go)
{
    /// <summary>Returns the toast that says why `Go` cannot be used now; null when it can.</summary>
    public Func<string?>? Refusal { get; init; }

    /// <summary>
    /// Returns the prerequisite to have a building of this level. `Go` leads to its upgrade, or to the building menu while there is none.
    /// </summary>
    public static Prerequisite Of(DataCenter.BuildingLevel.DataNode need)
    {
        var row = DataContext.Tables.BuildingBasic.GetDataNode(need.BuildingType)!;
        var picture = UIBuildingThumbnail.PathOf(row, need.Level, VillageManager.MyVillageData.LatestAge.Value);
        return new(picture, BuildingUtils.GetLevelName(row, need.Level), () => GoTo(need.BuildingType));
    }

    /// <summary>Returns the prerequisite to finish a mission of the story. `Go` leads to the mission's row in the story's window.</summary>
    public static Prerequisite Of(GuideMissionAttainmentData mission)
    {
        var shortcut = FormattableString.Invariant($"OpenGuideMissionPopup({mission.TemplateId}, {mission.QuestNumberTag})");
        var text = StringUtil.FormatUI(mission.IsClaimable ? "GuideMission_NeedClaim" : "GuideMission_NeedClear", mission.QuestNumberTag);
        return new("icons/book-green", text, () => ShortcutManager.Instance.StartShortcut(shortcut));
    }

    /// <summary>Leads the player to the upgrade of a building of this type, or to the building menu while the city has none.</summary>
    public static void GoTo(EBuildingType type) =>
        ShortcutManager.Instance.StartShortcut(
            VillageManager.Instance.HaveMyBuilding(type) ? $"SelectDesignatedBuilding({type},Upgrade)" : $"OpenBuildingLayerPopup({type})"
        );
}
