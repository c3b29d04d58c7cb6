using DataCenter;

namespace Verdanth;

/// <summary>The alliance's sites that want builders.</summary>
public sealed record HasAllianceBuildingReddot : ReddotHandler
{
    public override int Internal_Evaluate() => AllianceManager.Instance is { IsJoined: true } alliance ? alliance.HasBuildingReddot() : 0;
}

/// <summary>The sites of one type of building that want builders.</summary>
public sealed record HasAllianceBuildingReddotFromId : ReddotHandler
{
    public EAllianceBuildingType BuildingType { get; set; }

    public override int Internal_Evaluate() =>
        AllianceManager.Instance is { IsJoined: true } alliance ? alliance.HasBuildingReddotFromTypeId(BuildingType) : 0;
}
