using DataCenter;

namespace Verdanth;

/// <summary>Shows what is needed before a tier can be trained, with buttons that lead there.</summary>
public sealed class UISoldierLockPanel : UIWidget
{
    [Required]
    private UIBaseItemList _needs;

    // Shown instead of the needed research while the city has no finished academy.
    [Required]
    private SceneObject _academyStateText;

    /// <summary>`leaving` runs before a button leads the player away.</summary>
    public void SetData(DataCenter.Soldier.DataNode soldier, Action leaving)
    {
        List<Prerequisite> needs = [];
        var research = TrainingBuilding.GetLackResearchCondition(soldier);
        var academy = ResearchManager.Instance.AcademyBuilding;
        var hasAcademy = academy is { IsUnderConstruction: false } or { IsUpgrading: true };
        _academyStateText.Active = research is not null && !hasAcademy;
        if (research is not null && hasAcademy)
            needs.Add(
                new(
                    $"icons/{research.Node.Icon}",
                    StringUtil.FormatUI("Training_RequiredResearch", research.Name),
                    () => ShortcutManager.Instance.StartShortcut($"OpenResearchPopup({research.Id})")
                )
                {
                    Refusal = static () =>
                        ResearchManager.Instance.AcademyBuilding is { IsUpgrading: true } ? "Failed_ShowResearch_AcademyUpgrade" : null,
                }
            );
        else if (research is not null && DataContext.Tables.BuildingLevel.GetDataNode(ResearchJob.TargetBuildingType, 1) is { } first)
            needs.Add(Prerequisite.Of(first));
        if (TrainingBuilding.GetLackBuildingCondition(soldier) is { } building)
            needs.Add(Prerequisite.Of(building));
        UIPrerequisiteItem.ShowAll(_needs, needs, leaving);
    }
}
