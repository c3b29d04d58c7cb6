using System.Globalization;
using NetworkMessage;

namespace DataCenter;

/// <summary>
/// So many soldiers of a kind, from recruits or, with `From`, from soldiers of a lower tier. Client and realm price an order alike.
/// </summary>
public sealed record TrainingOrder(Soldier.DataNode Soldier, int Amount, Soldier.DataNode? From = null)
{
    /// <summary>The stat by which a buff makes orders larger, and the id of that buff.</summary>
    public const string AmountUpStat = "TrainingAmountUp_All";

    /// <summary>An upgrade costs the difference between the two tiers.</summary>
    public List<Cost> Costs => Cost.Sum((Soldier.TrainingCostList, Amount), (From?.TrainingCostList ?? [], -Amount));

    /// <summary>The stat that makes only this category faster.</summary>
    public string SpeedStat => $"SpeedUp_Training_{Soldier.UnitCategory}";

    /// <summary>How long it takes by the formula "SpeedUpTraining" and the value of `SpeedStat`; no training is shorter than a second.</summary>
    public int GetSeconds(StatFormula? formula, float speed)
    {
        var plain = Math.Max(1f, Soldier.TrainingTime - (From?.TrainingTime ?? 0)) * Amount;
        return Math.Max(1, (int)(formula?.GetResult((EStatCalcArg.Arg0, plain), (EStatCalcArg.Arg2, speed)) ?? plain));
    }

    /// <summary>What a soldier waits for before he can be trained: buildings, and of several researches the first.</summary>
    public static IEnumerable<DataCenter.Soldier.TrainingConditionNode> NeedsOf(DataCenter.Soldier.DataNode soldier) =>
        soldier
            .TrainingConditionList.Where(static one => one.ConditionType == ETrainingConditionType.Building)
            .Concat(soldier.TrainingConditionList.Where(static one => one.ConditionType == ETrainingConditionType.Research).Take(1));

    /// <summary>The largest order that a barracks of this level takes without a buff; 0 when the level does not say.</summary>
    public static int LimitOf(BuildingLevel.DataNode? level)
    {
        var stat = level?.StatDataList.FirstOrDefault(static one =>
            one.RefNodeBy_StatId() is { StatType: EStatType.TrainingAmount, TargetDataNode.TargetType: EStatTargetType.UnitCategory }
        );
        return double.TryParse(stat?.StatValue, NumberStyles.Any, CultureInfo.InvariantCulture, out var limit) ? (int)limit : 0;
    }
}
