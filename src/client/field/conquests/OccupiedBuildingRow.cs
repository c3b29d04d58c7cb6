using DataCenter;

namespace Verdanth;

/// <summary>The values of one crack, pass or sanctuary, read from the game's data tables.</summary>
public sealed record OccupiedBuildingRow(string Name, int Level, string SubType, DataCenter.FieldObjectAsset.DataNode? Asset)
{
    public bool IsOneTroopPerUser { get; private init; }
    public int MaxTroopSize { get; private init; }
    public int FullOpenWaitMinute { get; private init; }

    /// <summary>The rewards for the first alliance that ever conquers the building, as the building's panel lists them.</summary>
    public IReadOnlyList<DisplayReward> Rewards { get; private init; } = [];

    /// <summary>The bonuses that the building gives to the alliance that holds it. Only cracks give any.</summary>
    public IReadOnlyList<(string StatId, string Value)> Stats { get; private init; } = [];

    /// <summary>Points in the war of the kingdoms for the first alliance that ever conquers the building.</summary>
    public IReadOnlyList<(ESvSPointType Type, long Amount)> FirstPoints { get; private init; } = [];

    /// <summary>Points in the war of the kingdoms for each hour in which an alliance holds the building.</summary>
    public IReadOnlyList<(ESvSPointType Type, long Amount)> HoldingPoints { get; private init; } = [];

    /// <summary>
    /// Returns the building's values; null for objects that are no crack, pass or sanctuary, and if the table has no row with this id.
    /// </summary>
    public static OccupiedBuildingRow? Find(EFieldObjectType type, int templateId) =>
        type switch
        {
            EFieldObjectType.Crack when DataContext.Tables.FieldObjectCrack.GetDataNodeByIndex(templateId) is { } row => Of(row),
            EFieldObjectType.Pass when DataContext.Tables.FieldObjectPass.GetDataNodeByIndex(templateId) is { } row => Of(row),
            EFieldObjectType.LokiSanctuary when DataContext.Tables.FieldObjectLokiSanctuary.GetDataNodeByIndex(templateId) is { } row => Of(
                row
            ),
            _ => null,
        };

    private static OccupiedBuildingRow Of(DataCenter.FieldObjectCrack.DataNode row) =>
        new(StringTable.GetCrackNameString(row.Id) ?? "", row.Level, row.CrackType.ToString(), row.RefNodeBy_AssetId())
        {
            IsOneTroopPerUser = row.StationNode.IsOneTroopPerUser,
            MaxTroopSize = row.StationNode.MaxTroopSize,
            Rewards = Shown(
                row.FirstOccupationRewardList,
                static one => (one.IsLayerPopupDisplayAble, new(one.Index, one.StuffType, one.StuffId, one.StuffAmount))
            ),
            Stats = [.. row.StatDataList.Select(static one => (one.StatId, one.StatValue))],
            FirstPoints = [.. row.FirstOccupationSvSPointRewardList.Select(static one => (one.SvsPointType, one.Amount))],
            HoldingPoints = [.. row.OccupySvSPointDurationRewardList.Select(static one => (one.SvsPointType, one.Amount))],
        };

    private static OccupiedBuildingRow Of(DataCenter.FieldObjectPass.DataNode row) =>
        new(StringTable.GetPassNameString(row.Id) ?? "", row.Level, row.PassType.ToString(), row.RefNodeBy_AssetId())
        {
            IsOneTroopPerUser = row.StationNode.IsOneTroopPerUser,
            MaxTroopSize = row.StationNode.MaxTroopSize,
            FullOpenWaitMinute = row.PartOpenedToFullOpenDataNode?.FullOpenWaitMinute ?? 0,
            Rewards = Shown(
                row.FirstOccupationRewardList,
                static one => (one.IsLayerPopupDisplayAble, new(one.Index, one.StuffType, one.StuffId, one.StuffAmount))
            ),
            FirstPoints = [.. row.FirstOccupationSvSPointRewardList.Select(static one => (one.SvsPointType, one.Amount))],
        };

    private static OccupiedBuildingRow Of(DataCenter.FieldObjectLokiSanctuary.DataNode row) =>
        new(StringUtil.FormatUI("LokiSanctuaryName"), 0, row.LokiSanctuaryType.ToString(), row.RefNodeBy_AssetId())
        {
            IsOneTroopPerUser = row.StationNode.IsOneTroopPerUser,
            MaxTroopSize = row.StationNode.MaxTroopSize,
            Rewards = Shown(
                row.FirstOccupationRewardList,
                static one => (one.IsLayerPopupDisplayAble, new(one.Index, one.StuffType, one.StuffId, one.StuffAmount))
            ),
        };

    private static DisplayReward[] Shown<T>(T[] rows, Func<T, (bool IsShown, DisplayReward Reward)> read) =>
        [.. rows.Select(read).Where(static one => one.IsShown).Select(static one => one.Reward).OrderBy(static one => one.Index)];
}
