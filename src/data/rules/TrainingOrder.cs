using System.Globalization;
using NetworkMessage;

namespace DataCenter;

/// <summary>
/// An order to train soldiers of one kind, from recruits or, with `From`, from soldiers of a lower tier. Client and realm both use it for
/// the price and the time.
/// </summary>
public sealed record TrainingOrder(Soldier.DataNode Soldier, int Amount, Soldier.DataNode? From = null)
{
    /// <summary>The id of the stat that allows larger orders, which is also the id of the buff that gives it.</summary>
    public const string AmountUpStat = "TrainingAmountUp_All";

    /// <summary>The order's price. An upgrade costs the difference between the two tiers.</summary>
    public List<Cost> Costs => Cost.Sum((Soldier.TrainingCostList, Amount), (From?.TrainingCostList ?? [], -Amount));

    /// <summary>The id of the stat that makes the training of this category faster.</summary>
    public string SpeedStat => $"SpeedUp_Training_{Soldier.UnitCategory}";

    /// <summary>
    /// Returns how long the training takes by the formula "SpeedUpTraining", but at least 1. `speed` is the value of `SpeedStat`.
    /// </summary>
    public int GetSeconds(StatFormula? formula, float speed)
    {
        var plain = Math.Max(1f, Soldier.TrainingTime - (From?.TrainingTime ?? 0)) * Amount;
        return Math.Max(1, (int)(formula?.GetResult((EStatCalcArg.Arg0, plain), (EStatCalcArg.Arg2, speed)) ?? plain));
    }

    /// <summary>
    /// Returns what is needed before a soldier of this kind can be trained: all its buildings, and the first of its researches.
    /// </summary>
    public static IEnumerable<DataCenter.Soldier.TrainingConditionNode> NeedsOf(DataCenter.Soldier.DataNode soldier) =>
        soldier
            .TrainingConditionList.Where(static one => one.ConditionType == ETrainingConditionType.Building)
            .Concat(soldier.TrainingConditionList.Where(static one => one.ConditionType == ETrainingConditionType.Research).Take(1));

    /// <summary>Returns the largest order that a barracks of this level takes without a buff; 0 when the level has no such stat.</summary>
    public static int LimitOf(BuildingLevel.DataNode? level)
    {
        var stat = level?.StatDataList.FirstOrDefault(static one =>
            one.RefNodeBy_StatId() is { StatType: EStatType.TrainingAmount, TargetDataNode.TargetType: EStatTargetType.UnitCategory }
        );
        return double.TryParse(stat?.StatValue, NumberStyles.Any, CultureInfo.InvariantCulture, out var limit) ? (int)limit : 0;
    }
}
