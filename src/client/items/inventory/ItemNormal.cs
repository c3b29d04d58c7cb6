using DataCenter;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// Things of one kind that the player has, or could buy. `SelectRewardTarget` is what is taken out of a crate that offers a choice.
/// </summary>
public sealed record ItemNormal(
    DataCenter.ItemNormal.DataNode Row,
    ObjectIdType ItemObjectId,
    long Amount,
    DataCenter.ItemNormal.DataNode? SelectRewardTarget = null
)
{
    public string Id => Row.Id;
    public int TemplateId => Row.TemplateId;

    /// <summary>False for what stands in the store.</summary>
    public bool IsOwnItem => ItemObjectId != ObjectIdType.Null;

    /// <summary>What using it gives.</summary>
    public DataCenter.ItemNormal.DataNode Content => SelectRewardTarget ?? Row;

    /// <summary>What one costs in the store, in gems.</summary>
    public long Price => DataContext.Tables.StoreNormal.GetDataNode(Id)?.CostNode.StuffAmount ?? InstantPacks.NotForSale;

    /// <summary>The server knows a choice by its place in the crate.</summary>
    public int SelectIndex =>
        DataContext.Tables.Select.GetDataNode(Id)?.SelectDataList.FirstOrDefault(one => one.StuffId == SelectRewardTarget?.Id)?.DisplayOrder
        ?? -1;
}
