using DataCenter;

namespace Verdanth;

/// <summary>Applies the alliance's bonuses to values from the data tables.</summary>
public static class AllianceStatUtil
{
    public static long GetStorageMaxValue(EAllianceCurrencyType type, long defaultValue) =>
        TerritoryRules.StorageOf(StatManager.Instance, defaultValue, BonusOf(EStatType.AllianceStorageUp, type));

    /// <summary>
    /// Returns the cost after the alliance's bonuses. They are the same for every type of building, so `type` is not used.
    /// </summary>
    public static long GetBuildingConstructionCost(EAllianceBuildingType type, EAllianceCurrencyType currencyType, long defaultValue) =>
        TerritoryRules.PriceOf(StatManager.Instance, defaultValue, BonusOf(EStatType.AllianceBuildingCostDown, currencyType));

    [Listed]
    public static long GetBuildingMaxHp(long defaultValue) =>
        (long)MathF.Round(StatManager.Instance.GetStatFormula("AllianceBuildingMaxHp")?.GetResult((EStatCalcArg.Arg0, defaultValue)) ?? 0);

    /// <summary>Returns how many buildings of a type the alliance may have. Bonuses raise the limit, except for forts.</summary>
    public static int GetBuildingLimitCount(EAllianceBuildingType type, int defaultValue)
    {
        if (type == EAllianceBuildingType.AllianceFort)
            return defaultValue;
        return defaultValue
            + (int)StatManager.Instance.GetTotal(EStatType.AllianceBuildingLimitUp, EStatTargetType.AllianceBuilding, type.ToString());
    }

    public static DataCenter.SkillCore.FunctionNode? GetFunctionNode(string skillId) =>
        DataContext.Tables.SkillCore.GetDataNode(skillId)?.FunctionSetList.FirstOrDefault()?.FunctionList.FirstOrDefault();

    public static EStatUnit GetSkillStatUnit(string skillId) =>
        GetFunctionNode(skillId)?.RefNodeBy_Id()
            is { FunctionType: ESkillFunctionType.StatAdd or ESkillFunctionType.StatAdd_Toggle, FunctionArgument: { } stat }
            ? DataContext.Tables.Stat.GetDataNode(stat)?.StatUnit ?? EStatUnit.Number
            : EStatUnit.Number;

    public static string GetSkillValue(string skillId) => GetFunctionNode(skillId)?.Value ?? "";

    private static float BonusOf(EStatType stat, EAllianceCurrencyType currency) =>
        StatManager.Instance.GetTotal(stat, EStatTargetType.AllianceCurrency, currency.ToString());
}
