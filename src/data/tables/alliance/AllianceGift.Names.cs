/*
 * Gives a gift row its item name, looked up by Id.
 */
namespace DataCenter.AllianceGift;

public sealed partial class DataNode
{
    public string? ItemName_Id => StringTable.GetItemNameString(Id);
}
