using DataCenter;
using BuildingRow = DataCenter.AllianceBuilding.DataNode;
using CostSection = DataCenter.AllianceBuildingCost.SectionNode;

namespace Verdanth;

/// <summary>Names and texts of alliances, and the prices of their buildings.</summary>
public static partial class AllianceUtil
{
    /// <summary>Returns the name with the alliance's tag before it; only the name when the tag is empty.</summary>
    public static string GetFullName(string? initial, string name) => StringUtil.GetAllianceInitialAndName(name, initial);

    /// <summary>Returns the full name for a label: on one line, and with markup shown as plain text.</summary>
    public static string GetShownName(string? initial, string name) => Markup.Literal(GetFullName(initial, name).ReplaceLineEndings(" "));

    /// <summary>
    /// Returns the building's name with its alliance's tag before it. Without a tag, a text says that the alliance was disbanded.
    /// </summary>
    public static string GetBuildingName(string? initial, BuildingRow? row) =>
        GetFullName(
            string.IsNullOrEmpty(initial) ? StringUtil.FormatUI("AllianceDisbanded") : initial,
            StringTable.GetAllianceBuildingNameString(row?.Id ?? "") ?? ""
        );

    public static string GetJoinTypeName(EAllianceJoinType type) =>
        type == EAllianceJoinType.Instant ? StringUtil.FormatUI("AllianceJoinType_Open") : StringUtil.FormatUI("AllianceJoinType_Closed");

    public static string GetRankName(EAllianceMemberRank rank) =>
        StringTable.GetAllianceRankString(KnownTexts.Of($"Rank{(int)rank}")) ?? "";

    /// <summary>Returns the price of the alliance's next building of this kind; null when the table has none.</summary>
    public static CostSection? GetConstructionAllianceBuildingCost(BuildingRow row) =>
        GetConstructionAllianceBuildingCost(row, AllianceManager.Instance.GetBuildings(row.TemplateId).Count() + 1);

    /// <summary>
    /// Returns the price of the alliance's building number `buildingCount` of this kind. `HoldingFeature.PriceOf` in the realm chooses it by
    /// the same number.
    /// </summary>
    public static CostSection? GetConstructionAllianceBuildingCost(BuildingRow row, int buildingCount) =>
        row.RefNodeBy_CostGroupId()
            ?.SectionList.FirstOrDefault(one => one.MinBuildingCount <= buildingCount && buildingCount <= one.MaxBuildingCount);

    public static bool IsEnoughConstructionAllianceBuildingCost(CostSection? section, EAllianceBuildingType type) =>
        (section?.CostList ?? []).All(cost =>
        {
            var currency = StuffUtil.FindAllianceCurrency(cost.StuffId)?.Id ?? EAllianceCurrencyType.AllianceCredit;
            return StuffUtil.IsEnoughStuff(
                cost.StuffType,
                cost.StuffId,
                AllianceStatUtil.GetBuildingConstructionCost(type, currency, cost.StuffAmount)
            );
        });

    public static bool IsInWrongWorld(BuildingRow row) =>
        row.ConditionNode.BuildableWorldType is { } world && world != MyCharacterContextManager.Instance.MyWorldType();
}
