/*
 * Builds the Card for a rally monster from its data row; without that row the base class gets null
 * and draws no card.
 */
namespace Verdanth;

/// <summary>The panel of a giant monster that only rallies can attack.</summary>
public sealed class UIFieldObjectRallyNpcLayerPopup : UIFieldObjectMonsterPopup
{
    protected override Card? Describe() =>
        TargetFieldObject is FieldObjectRallyNpc { Node: { } row } npc
            ? new Card(
                row.DisplayRewardList.Select(static one => new DisplayReward(one.Index, one.StuffType, one.StuffId, one.StuffAmount)),
                EAction.Rally
            )
            {
                // Both numbers come from the same row and are shown as one line.
                Recommended = (row.RecommendUnitCount, row.RecommendUnitTier),
                LeavesAt = EndOf(npc.SpawnTime, row.AliveTimeSec),
            }
            : null;
}
