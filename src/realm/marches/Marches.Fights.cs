/*
 * A march that attacks a monster halts and gets a Fight, whose callback hands the result to
 * EndAttack. A loss sends the troop home at once. A win counts the kill, adds the rewards to the
 * march's loot and replaces the monster, and then the troop either stays there or goes home.
 */
using NetworkMessage;

namespace Realm;

/// <summary>What a troop does at a monster.</summary>
internal sealed partial class Marches
{
    private static bool IsIdle(NPCData monster) => monster.battleData.targetObjectId == 0;

    private bool Attack(March march, NPCData monster)
    {
        // A troop without an owner leaves a monster that already has a target; an owner's troop
        // fights it all the same.
        if (march.Owner is null && !IsIdle(monster))
            return false;
        Stand(march, EMoveState.StopBattle);
        march.Fight = new Fight(realm, map, march, monster, hasWon => EndAttack(march, monster, hasWon));
        return true;
    }

    private void EndAttack(March march, NPCData monster, bool hasWon)
    {
        march.Fight = null;
        if (!hasWon)
        {
            GoHome(march, EMoveState.DeathMove);
            return;
        }
        march.Troop.npcKillCount++;
        foreach (var reward in realm.Tables.NpcLevel.GetDataNodeByIndex(monster.npcTemplateId)?.DisplayRewardList ?? [])
            if (realm.ToStuff(reward.StuffType, reward.StuffId, reward.StuffAmount) is { } loot)
                march.Loot.Add(loot);
        map.Replace(monster);
        if (march.StaysAfterFight)
        {
            Stand(march, EMoveState.StopNormal);
            Tell(march);
        }
        else
            GoHome(march);
    }
}
