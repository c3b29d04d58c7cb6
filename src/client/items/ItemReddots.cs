namespace Verdanth;

/// <summary>The badge that counts the new stacks in one tab of the bag.</summary>
public sealed record HasReddotInventoryFromCategory : ReddotHandler
{
    public EItemInventoryCategory Category { get; set; }

    public override int Internal_Evaluate() => InventoryManager.Instance.HasReddotFromCategory(Category);
}

/// <summary>The badge for a currency of which the open resupply window still needs more.</summary>
public sealed record HasReddotResupplyFromType : ReddotHandler
{
    public ECurrencyType Type { get; set; }

    public override int Internal_Evaluate() => ResupplyMananger.Instance.HasReddotFromType(Type);
}
