/*
 * Turns a nest and its level row into the Card that the base class draws, with Rally as the only
 * action.
 */
namespace Verdanth;

/// <summary>The panel of a nest, which only a rally can beat.</summary>
public sealed class UIFieldObjectMonsterNestLayerPopup : UIFieldObjectMonsterPopup
{
    protected override Card? Describe()
    {
        if (TargetFieldObject is not FieldObjectMonsterNest nest)
            return null;
        // Without a row the card is still shown, with an empty list of rewards and no recommended
        // troop.
        var row = nest.LevelDataNode;
        var rewards = row?.DisplayRewardList.Select(static one => new DisplayReward(
            one.Index,
            one.StuffType,
            one.StuffId,
            one.StuffAmount
        ));
        return new Card(rewards ?? [], EAction.Rally)
        {
            Recommended = row is null ? null : (row.RecommendUnitCount, row.RecommendUnitTier),
            LeavesAt = EndOf(nest.SpawnTime, nest.AliveTimeSec),
        };
    }
}
