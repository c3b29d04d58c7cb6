/*
 * Turns the record of a finished battle into report mails for the players who marched in it.
 * Report runs on BattleFeature's Ended event, pairs the attacker's members with their spoils, and
 * picks TellOfNest or TellOfMonster by what was defending. The mails only show the spoils and
 * carry no rewards to claim.
 */
using DataCenter;
using NetworkMessage;

namespace Realm;

/// <summary>After a rally has beaten a monster, each player in it learns who got what. The troops carry the spoils home themselves.</summary>
internal sealed class RallyMailFeature : Feature
{
/// <summary>
/// Reader is null for a member whose march has no player as its owner; such a member is listed but
/// gets no mail.
/// </summary>
private sealed record Share(Person Member, Player? Reader, List<StuffData> Rewards);

protected override void Begin() => Realm.Feature<BattleFeature>().Ended += Report;

private void Report(BattleRecord battle)
{
// Also protects `Values.First()` below, which throws on an empty dictionary.
if (battle.Shares.Count == 0)
return;
// Neighbours keep no account of their spoils, and are shown with those of a player.
List<Share> shares = [.. from march in battle.Attacker.Members
let member = Realm.People.Find(march.Troop.characterId)
where member is not null
select new Share(member, march.Owner, battle.Shares.GetValueOrDefault(march.Troop.characterId) ?? battle.Shares.Values.First())];
foreach (var own in shares.Where(static share => share.Reader is not null))
{
// A nest is reported even to a player who came alone, a monster only when at least two shares were
// found.
if (battle.Defender.Shown is MonsterNestData nest)
TellOfNest(own, shares, nest);
else if (battle.Defender.Shown is RallyNPCData monster && shares.Count > 1)
TellOfMonster(own, shares, monster);
}
}

// The leader comes first, then the others as they arrived.
private void TellOfNest(Share own, List<Share> shares, MonsterNestData nest)
{
var leader = shares[0];
// `value` counts from 1 like the sections below, so the third member gets 3 and finds their own
// rewards in section 3.
var detail = new RallyRewardMailDetailSchema { rallyTargetTemplateId = nest.levelTemplateId, leaderName = leader.Member.Name, leaderImage = leader.Member.Image, isLeader = own == leader, leaderRewards = leader.Rewards, personalRewards = own.Rewards, participants = shares.Count, value = shares.IndexOf(own) + 1 };
var sections = shares.Select(static (share, i) => new RallyRewardRakingSectionSchema { value = i + 1, rewards = share.Rewards, members = [new() { rank = i + 1, name = share.Member.Name }] });
Realm.Mail.SendRallyReward(own.Reader!, detail, new RallyRewardRakingSchema { rankings = [.. sections] });
}

private void TellOfMonster(Share own, List<Share> shares, RallyNPCData monster)
{
var leader = shares[0];
var detail = new RallyNpcRewardMailDetailSchema
{
rallyNpcTemplateId = monster.rallyNpcTemplateId, leaderId = leader.Member.CharacterId, leaderName = leader.Member.Name, leaderRewards = leader.Rewards,
memberRewards = shares.ConvertAll(static share => new RallyNpcPersonalRewardSchema { characterId = share.Member.CharacterId, characterName = share.Member.Name, characterImage = share.Member.Image, receivedRewards = share.Rewards }),
};
// No rewards are passed here, since claiming them would pay the spoils a second time.
Realm.Mail.Send(own.Reader!, EMailCategory.Report, EMailContentsType.RallyNpcReward, new RallyNpcRewardMailSchema { rallyNpcTemplateId = monster.rallyNpcTemplateId }, detail);
}
}
