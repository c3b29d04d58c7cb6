using DataCenter;

namespace Verdanth;

/// <summary>Kinds of buildings of that category that the player can pay for.</summary>
public sealed record HasConstructableReddotFromBuildingCategory : ReddotHandler
{
    public EBuildingCategory Category { get; set; }

    public override int Internal_Evaluate() => ConstructionManager.Instance.HasReddotFromBuildingCategory(Category);

    public override bool IsQuiet => true;
}

/// <summary>Decorations that the temple has just opened.</summary>
public sealed record HasConstructableReddotFromDecoration : ReddotHandler
{
    public override int Internal_Evaluate() => VillageManager.Instance.DecoReddotDatas.Count;

    public override bool IsQuiet => true;
}

/// <summary>One of them.</summary>
public sealed record HasConstructableReddotFromDecorationTID : ReddotHandler
{
    public int TemplateId { get; set; }

    public override int Internal_Evaluate() => VillageManager.Instance.DecoReddotDatas.Contains(TemplateId) ? 1 : 0;

    public override bool IsQuiet => true;
}
