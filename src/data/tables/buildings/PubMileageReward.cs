namespace DataCenter.PubMileageReward;

/// <summary>The extra draws that a player gets in the pub after many draws.</summary>
[Table(183)]
public sealed partial class Root
{
    public partial MileagePointDataNode[] MileagePointDataList { get; }
}

[Row]
public sealed partial class MileagePointDataNode
{
    public partial EPointType PubMileagePoint { get; }
    public partial string StartRewardGroupId { get; }
    public partial int PushMileageCount { get; }
    [Reference("Gacha.Data@id")] public partial string PushMileageGachaId { get; }
    public partial int MileageCost { get; }
    public partial bool IsAutoUse { get; }
}
