using DataCenter;

namespace Verdanth;

/// <summary>
/// The badge with the number of the alliance's building sites, without those that are cut off from its land: work there cannot go on.
/// </summary>
public sealed record HasAllianceBuildingReddot : ReddotHandler
{
    public override int Internal_Evaluate() => AllianceManager.Instance is { IsJoined: true } alliance ? alliance.HasBuildingReddot() : 0;
}

/// <summary>The badge with the number of such building sites for one type of building.</summary>
public sealed record HasAllianceBuildingReddotFromId : ReddotHandler
{
    public EAllianceBuildingType BuildingType { get; set; }

    public override int Internal_Evaluate() =>
        AllianceManager.Instance is { IsJoined: true } alliance ? alliance.HasBuildingReddotFromTypeId(BuildingType) : 0;
}
