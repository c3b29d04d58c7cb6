namespace DataCenter.PubMileageReward;

/// Extra draws for having drawn often.
[Table(183)]
public sealed partial class Root
{
    public MileagePointDataNode[] MileagePointDataList { get; private set; }
}

[Row]
public sealed partial class MileagePointDataNode
{
    public EPointType PubMileagePoint { get; private set; }
    public string StartRewardGroupId { get; private set; }
    public int PushMileageCount { get; private set; }
    [Reference("Gacha.Data@id")] public string PushMileageGachaId { get; private set; }
    public int MileageCost { get; private set; }
    public bool IsAutoUse { get; private set; }
}
