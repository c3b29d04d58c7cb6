using DataCenter;
using NetworkMessage;

namespace Verdanth;

/// <summary>Something that has to be done first, and the way there.</summary>
public sealed record Prerequisite(string? ImagePath, string Text, Action Go)
{
    /// <summary>Gives the toast that says why the way is closed just now; null when it is open.</summary>
    public Func<string?>? Refusal { get; init; }

    /// <summary>A level of a building: the way leads to its upgrade button, or to the menu while the city has no such building.</summary>
    public static Prerequisite Of(DataCenter.BuildingLevel.DataNode need)
    {
        var row = DataContext.Tables.BuildingBasic.GetDataNode(need.BuildingType)!;
        var picture = UIBuildingThumbnail.PathOf(row, need.Level, VillageManager.MyVillageData.LatestAge.Value);
        return new(picture, BuildingUtils.GetLevelName(row, need.Level), () => GoTo(need.BuildingType));
    }

    /// <summary>A mission of the story: the way leads to its row in the story's window.</summary>
    public static Prerequisite Of(GuideMissionAttainmentData mission)
    {
        var shortcut = FormattableString.Invariant($"OpenGuideMissionPopup({mission.TemplateId}, {mission.QuestNumberTag})");
        var text = StringUtil.FormatUI(mission.IsClaimable ? "GuideMission_NeedClaim" : "GuideMission_NeedClear", mission.QuestNumberTag);
        return new("icons/book-green", text, () => ShortcutManager.Instance.StartShortcut(shortcut));
    }

    /// <summary>To the building's next level, or to where it is built.</summary>
    public static void GoTo(EBuildingType type) =>
        ShortcutManager.Instance.StartShortcut(
            VillageManager.Instance.HaveMyBuilding(type) ? $"SelectDesignatedBuilding({type},Upgrade)" : $"OpenBuildingLayerPopup({type})"
        );
}
