/*
 * Builds the Card for a raid boss, taking the rewards from its data row and the story from the
 * boss object.
 */
namespace Verdanth;

/// <summary>The panel of the boss that a whole kingdom fights.</summary>
public sealed class UIFieldObjectRaidBossTroopLayerPopup : UIFieldObjectMonsterPopup
{
    protected override Card? Describe() =>
        TargetFieldObject is FieldObjectRaidBoss { RaidBossNode: { } row } boss
            ? new Card(
                row.DisplayRewardList.Select(static one => new DisplayReward(one.Index, one.StuffType, one.StuffId, one.StuffAmount)),
                EAction.Scout | EAction.Rally | EAction.Attack
            )
            {
                // No recommended troop or end time is set, so those lines stay hidden.
                Story = boss.TroopInfoString,
            }
            : null;
}
