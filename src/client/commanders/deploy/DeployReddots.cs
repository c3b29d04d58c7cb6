using DataCenter;

namespace Verdanth;

/// <summary>Badge of a building: shown when the player owns a better commander for it than the present one and those seen before.</summary>
public sealed record HasDeployReddotForBuildingType : ReddotHandler
{
    public HasDeployReddotForBuildingType() => ActivationTag = ReddotTagHelper.DeployReddotTag.TagValue;

    public EBuildingType BuildingType { get; set; }

    public override int Internal_Evaluate()
    {
        if (!ContentsManager.Instance.TryCheckUnlock(EContentsType.Deploy))
            return 0;
        if (VillageManager.Instance.GetMyBuilding(BuildingType) is not { IsDeployable: true })
            return 0;
        var deploy = DeployManager.Instance;
        return deploy.HasBetterCommander(BuildingType, deploy.GetHighestCommanderPriorityForBuildingType(BuildingType)) ? 1 : 0;
    }
}

/// <summary>Counts the buildings for which the player owns a better commander than those already seen.</summary>
public sealed record HasDeployReddot : ReddotHandler
{
    public override int Internal_Evaluate() =>
        DeployManager.DeployableBuildings.Sum(static row =>
            new HasDeployReddotForBuildingType { BuildingType = row.Id }.Internal_Evaluate()
        );
}
