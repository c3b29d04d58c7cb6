using DataCenter;

namespace Verdanth;

/// How many kinds of buildings of a category can be put up and paid for.
public sealed record HasConstructableReddotFromBuildingCategory : ReddotHandler
{
    public EBuildingCategory Category { get; set; }

    public override int Internal_Evaluate() => ConstructionManager.Instance.HasReddotFromBuildingCategory(Category);
}
