using DataCenter;
using static Verdanth.AllianceGiftLists;

namespace Verdanth;

/// <summary>One gift from the alliance (not a list, despite the name).</summary>
public sealed class AllianceGiftList(AllianceGiftData data, DataCenter.AllianceGift.DataNode row)
{
    public AllianceGiftData Data { get; internal set; } = data;
    public DataCenter.AllianceGift.DataNode Row => row;

    public long ObjectId => Data.id;

    [Listed]
    public string Name => row.ItemName_Id ?? "";
    public EAllianceGiftType Type => Data.type;
    public StuffData RewardStuffData => Data.reward;
    public long GiftPoint => row.ConstantRewardNode.AllianceGiftPoint;

    [Listed]
    public long CrystalChestPoint => row.ConstantRewardNode.AllianceCrystalChestPoint;
    public DateTime ExpireTime => Data.createTime.AddMilliseconds(EAllianceSetting.AllianceGiftExpireTime.GetNodeValue());
    public DateTime DeletedTime => Data.createTime.AddMilliseconds(EAllianceSetting.AllianceGiftDeleteTime.GetNodeValue());

    /// <summary>The name of the ally who bought the package that the gift came with.</summary>
    public string PackageSender => Data.customerName;

    /// <summary>Empty when the gift came with no package.</summary>
    public string PackageName =>
        DataContext.Tables.Package.GetDataNodeByIndex(Data.packageTemplateId) is { } package
            ? StringTable.GetPackageNameString(package.Id) ?? ""
            : "";

    public GiftState State
    {
        get
        {
            if (Data.isReceived)
                return GiftState.Received;
            return ExpireTime < TimeUtil.Now ? GiftState.Expired : GiftState.Receiveable;
        }
    }

    /// <summary>The `State` by which the gift was last sorted. `AllianceGiftLists` sorts the gift anew when `State` has changed.</summary>
    internal GiftState Group { get; set; }
}
