/*
 * Turns the end of a battle into one reward mail for each player with a troop in
 * `battle.Attacker.Staying`. `ReportSpoils` runs on the `Ended` event of `BattleFeature`, finds
 * the rally, ranks its members once, and picks the mail by what was attacked. `ReportNest` and
 * `ReportMonster` get that same ranked list, so a member's index plus one is the rank shown. The
 * rally must still be in `_rallies` at that time, or nothing is sent.
 */
namespace Realm;

/// <summary>
/// Sends the mail about the rewards of a rally that has won. All members get the same, and are listed by how many soldiers they brought.
/// </summary>
internal sealed partial class RallyFeature
{
    private void ReportSpoils(BattleRecord battle)
    {
        if (!battle.Attacker.HasWon || Find(battle.Attacker.Shown.objectId) is not { } rally)
            return;
        // `OfType` drops members whom `People` doesn't know, and those below move up: if the
        // second of three is unknown, the third gets rank 2.
        var members = rally
            .Arrived.OrderByDescending(static member => member.Troop.battleData.maxSoldierAmount)
            .Select(member => Realm.People.Find(member.Troop.characterId))
            .OfType<Person>()
            .ToList();
        // Both mails name the leader, so without a known leader nobody gets one.
        if (members.Find(member => member.CharacterId == rally.Record.characterId) is not { } leader)
            return;
        // Troops without a player are skipped. A target that is neither a nest nor a rally
        // monster, such as a city, leads to no mail.
        foreach (var troop in battle.Attacker.Staying)
            if (troop.March!.Owner is not { } reader)
                continue;
            else if (battle.Defender.Shown is MonsterNestData nest)
                ReportNest(reader, nest, leader, members, troop.Loot);
            else if (battle.Defender.Shown is RallyNPCData monster)
                ReportMonster(reader, monster, leader, members, troop.Loot);
    }

    private void ReportNest(Player reader, MonsterNestData nest, Person leader, List<Person> members, List<StuffData> loot)
    {
        var readerId = Map.CityOf(reader).characterId;
        // `value` is the reader's own rank. `FindIndex` gives -1 for a reader who isn't listed,
        // which becomes 0.
        var detail = new RallyRewardMailDetailSchema
        {
            rallyTargetTemplateId = nest.levelTemplateId,
            leaderName = leader.Name,
            leaderImage = leader.Image,
            isLeader = leader.CharacterId == readerId,
            personalRewards = loot,
            participants = members.Count,
            value = members.FindIndex(member => member.CharacterId == readerId) + 1,
        };
        var everybody = new RallyRewardRakingSectionSchema
        {
            value = members.Count,
            rewards = loot,
            members =
            [
                .. members.Select(static (member, index) => new RallyRewardRakingMemberSchema { rank = index + 1, name = member.Name }),
            ],
        };
        Realm.Mail.SendRallyReward(reader, detail, new RallyRewardRakingSchema { rankings = [everybody] });
    }

    private void ReportMonster(Player reader, RallyNPCData monster, Person leader, List<Person> members, List<StuffData> loot)
    {
        var summary = new RallyNpcRewardMailSchema { rallyNpcTemplateId = monster.rallyNpcTemplateId };
        var detail = new RallyNpcRewardMailDetailSchema
        {
            rallyNpcTemplateId = monster.rallyNpcTemplateId,
            leaderId = leader.CharacterId,
            leaderName = leader.Name,
            memberRewards = [.. members.Select(DescribeShare)],
        };
        Realm.Mail.Send(reader, EMailCategory.Report, EMailContentsType.RallyNpcReward, summary, detail);

        // `loot` comes from the reader's own troop, and is shown in the row of each member.
        RallyNpcPersonalRewardSchema DescribeShare(Person member, int index) =>
            new()
            {
                value = index + 1,
                characterId = member.CharacterId,
                characterName = member.Name,
                characterImage = member.Image,
                receivedRewards = loot,
            };
    }
}
