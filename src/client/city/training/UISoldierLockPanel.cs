using DataCenter;
using Engine;

namespace Verdanth;

/// <summary>What a tier that cannot be trained yet waits for, and the way there.</summary>
public sealed class UISoldierLockPanel : UIWidget
{
    [Required]
    private UIBaseItemList _needs = null!;

    /// <summary>In place of the way to a research while the city has no academy that stands.</summary>
    [Required]
    private SceneObject _academyStateText = null!;

    /// <summary>The action runs before the player is led away.</summary>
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
