using DataCenter;
using NetworkMessage;

namespace Verdanth;

/// Things of one kind that the player has, or could buy. `SelectRewardTarget` is what is taken out of a crate that offers a choice.
public sealed record ItemNormal(DataCenter.ItemNormal.DataNode Row, ObjectIdType ItemObjectId, long Amount, DataCenter.ItemNormal.DataNode? SelectRewardTarget = null)
{
    public string Id => Row.Id;
    public int TemplateId => Row.TemplateId;

    /// False for what stands in the store.
    public bool IsOwnItem => ItemObjectId != ObjectIdType.Null;

    /// What using it gives.
    public DataCenter.ItemNormal.DataNode Content => SelectRewardTarget ?? Row;

    /// What one costs in the store, in gems.
    public long Price => DataContext.Tables.StoreNormal.GetDataNode(Id)?.CostNode.StuffAmount ?? InstantPacks.NotForSale;

    /// The server knows a choice by its place in the crate.
    public int SelectIndex => DataContext.Tables.Select.GetDataNode(Id)?.SelectDataList.FirstOrDefault(one => one.StuffId == SelectRewardTarget?.Id)?.DisplayOrder ?? -1;
}
