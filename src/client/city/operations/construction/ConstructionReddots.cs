using DataCenter;

namespace Verdanth;

/// <summary>The badge of a category of buildings: the number of kinds that can be built and paid for now.</summary>
public sealed record HasConstructableReddotFromBuildingCategory : ReddotHandler
{
    public EBuildingCategory Category { get; set; }

    public override int Internal_Evaluate() => ConstructionManager.Instance.HasReddotFromBuildingCategory(Category);

    public override bool IsQuiet => true;
}

/// <summary>The badge of the decorations: the number of kinds that the temple has just unlocked.</summary>
public sealed record HasConstructableReddotFromDecoration : ReddotHandler
{
    public override int Internal_Evaluate() => VillageManager.Instance.DecoReddotDatas.Count;

    public override bool IsQuiet => true;
}

/// <summary>The badge of one kind of decoration that the temple has just unlocked.</summary>
public sealed record HasConstructableReddotFromDecorationTID : ReddotHandler
{
    public int TemplateId { get; set; }

    public override int Internal_Evaluate() => VillageManager.Instance.DecoReddotDatas.Contains(TemplateId) ? 1 : 0;

    public override bool IsQuiet => true;
}
