/*
 * Looks the item's texts up in StringTable by Id on each access.
 */
namespace DataCenter.ItemNormal;

public sealed partial class DataNode
{
    public string? ItemName_Id => StringTable.GetItemNameString(Id);
    public string? ItemDesc_Id => StringTable.GetItemDescString(Id);
}
