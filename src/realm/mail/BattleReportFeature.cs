/*
 * Writes a report by mail to each player concerned when a battle has ended. The public Report
 * handles both sides in turn, each as `mine` once; the next overload collects the readers of a
 * side, and the last one builds and sends the mail for one reader. Describe sums up a side,
 * Identify then sets the names and levels of monsters and places, and TroopsOf lists the troops in
 * detail. The mail itself holds only a short summary, while the battle log and the troop details
 * travel as two JSON papers.
 */
using DataCenter;

namespace Realm;

/// <summary>Sends the players on each side of a fight a report by mail.</summary>
internal sealed class BattleReportFeature : Feature
{
    /// <summary>
    /// Stands both in the log's `contentsUrl` and in the path of the troop details, which must
    /// agree.
    /// </summary>
    private const string TroopFolder = "troops-";

    protected override void Begin() => Realm.Feature<BattleFeature>().Ended += Report;

    private static List<CurrencyData> ToCurrencies(IEnumerable<TroopCurrencyData> plunder) =>
        [.. plunder.Select(static one => new CurrencyData { type = one.currencyType, amount = one.amount })];

    private EBattleResult ResultOf(BattleRecord.Side side, BattleRecord.Side other)
    {
        // A city whose own soldiers are beaten isn't lost while an ally's troop still defends it.
        if (
            side is { Standing: 0, Shown: CityData, Troops: [{ March: null }] }
            && Realm.Feature<SiegeFeature>().DefenderOf(side.Shown) is not null
        )
            return EBattleResult.Draw;
        // The own side is looked at first, so if nobody is left standing on either side, both
        // sides get Lose.
        if (side.Standing == 0)
            return EBattleResult.Lose;
        // If both sides still have soldiers standing, it is a draw for both.
        return other.Standing == 0 ? EBattleResult.Win : EBattleResult.Draw;
    }

    // Returns the side's troops for the report. A rally's army is shown as its members' troops.
    private static List<LocalFullMemberSchema> TroopsOf(LocalSummaryMemberSchema summary, BattleRecord.Side side) =>
        side.Troops.Count == 1
            ? [TroopOf(summary, SoldiersOf(side))]
            : side.Troops.ConvertAll(troop => TroopOf(troop, isLeader: troop == side.Troops[0]));

    /// <summary>
    /// If only watchmen have fought, the list is empty, and the sums that Describe takes from it
    /// are all 0.
    /// </summary>
    private static List<SoldierDetailSchema> SoldiersOf(BattleRecord.Side side) =>
        side.HasOnlyWatchmen ? [] : [.. side.Troops.SelectMany(static troop => troop.Soldiers)];

    private static LocalFullMemberSchema TroopOf(BattleRecord.Troop troop, bool isLeader)
    {
        // The troop must have a march, since its name, home and commanders come from there.
        // Soldiers who belong to a city itself have none and go through the other overload.
        var member = troop.March!;
        // A march may have fewer than two commanders. A missing one is reported with id 0 and
        // level 0.
        var (main, sub) = (member.Commanders.ElementAtOrDefault(0), member.Commanders.ElementAtOrDefault(1));
        return new()
        {
            objectType = member.Troop.type,
            name = member.Troop.characterName,
            position = member.Home.position,
            isLeader = isLeader,
            mainCommanderTID = main?.templateId ?? 0,
            mainCommanderLevel = main?.level ?? 0,
            subCommanderTID = sub?.templateId ?? 0,
            subCommanderLevel = sub?.level ?? 0,
            soldierDetails = troop.Soldiers,
        };
    }

    /// <summary>
    /// Describes a side that has a single troop. It takes over what Describe and Identify have put
    /// into the summary, so the summary must be complete before this is called.
    /// </summary>
    private static LocalFullMemberSchema TroopOf(LocalSummaryMemberSchema side, List<SoldierDetailSchema> kinds) =>
        new()
        {
            objectType = side.objectType,
            name = side.name,
            position = side.position,
            isLeader = true,
            mainCommanderTID = side.mainCommanderTID,
            mainCommanderLevel = side.mainCommanderLevel,
            subCommanderTID = side.subCommanderTID,
            subCommanderLevel = side.subCommanderLevel,
            soldierDetails = kinds,
        };

    public void Report(BattleRecord battle)
    {
        Report(battle, battle.Attacker, battle.Defender);
        Report(battle, battle.Defender, battle.Attacker);
    }

    // Sends the report to all players with troops on this side. The ruler of an attacked city gets it, too, when only guests have fought.
    private void Report(BattleRecord battle, BattleRecord.Side mine, BattleRecord.Side theirs)
    {
        // Null if the side isn't shown as a city or if no player rules that city.
        var host = mine.Shown is CityData city ? Realm.People.PlayerOf(city.characterId) : null;
        // OfType drops a null host, and Distinct keeps a ruler whose own troop fought as well from
        // getting two reports.
        foreach (var reader in mine.Players.Append(host).OfType<Player>().Distinct())
            Report(reader, battle, mine, theirs);
    }

    private void Report(Player reader, BattleRecord battle, BattleRecord.Side mine, BattleRecord.Side theirs)
    {
        // Both sides are described anew for each reader, because the spoils added to `me` differ
        // from reader to reader. The two results are worked out separately and need not mirror
        // each other: when a city's own soldiers are beaten but an ally still defends it, the city
        // reads Draw while an attacker still standing reads Win.
        var (me, opponent) = (Describe(battle, mine, theirs), Describe(battle, theirs, mine));
        if (mine == battle.Attacker)
            AddSpoils(me, battle, reader);
        else
            me.cityLose.loseCurrencies = ToCurrencies(battle.Plunder);
        // A round counts as one second, so a battle of 90 rounds began 90 seconds before its end.
        var began = battle.Ended.UtcDateTime.AddSeconds(-battle.Rounds);
        var engagement = new LocalSummaryLogSchema
        {
            position = battle.Position,
            startTime = began,
            enemyObjectId = theirs.Shown.objectId,
            isPC = theirs.CharacterId != 0,
            me = me,
            opponent = opponent,
        };
        // Each report takes a new battle id, so two readers of the same battle have different ids
        // and different paths for the troop details.
        var log = new GlobalLogSchema
        {
            name = me.name,
            startTime = began,
            endTime = battle.Ended.UtcDateTime,
            result = me.result,
            contentsUrl = TroopFolder,
            battleId = Realm.NextId().objectId,
            localSummaryLogs = [engagement],
        };
        var troops = new LocalFullLogSchema
        {
            result = me.result,
            position = battle.Position,
            startTime = began,
            myMembers = TroopsOf(me, mine),
            opponentMembers = TroopsOf(opponent, theirs),
        };
        var papers = new MailPapers();
        // The name must be the same as `detailUrl` in the summary below, which points to this
        // paper.
        papers.Add("battle.json", log);
        // The path is made of the folder prefix, the battle id and the enemy's object id, all of
        // which are in the log too. Battle 812 against object 45 gives troops-812/45_0.json.
        // Change the parts only together with the log.
        papers.Add($"{TroopFolder}{log.battleId}/{engagement.enemyObjectId}_0.json", troops);
        // The title shows the commanders of the reader's own troop. A reader who only owned the defended city has none.
        var leaders = OwnTroopOf(reader, mine)?.March?.Commanders ?? [];
        var summary = new BattleReportMailSchema
        {
            result = me.result,
            mainCommander = leaders.ElementAtOrDefault(0)?.templateId ?? 0,
            subCommander = leaders.ElementAtOrDefault(1)?.templateId ?? 0,
            baseUrl = papers.FolderAddress(),
            detailUrl = "battle.json",
            version = EBattleReportVersion.SinceM34,
        };
        // A victory over monsters is marked as read, since the player has been told of it on the map.
        var isKnown = mine == battle.Attacker && mine is { HasWon: true, Standing: > 0 } && theirs.CharacterId == 0;
        Realm.Mail.Send(
            reader,
            EMailCategory.Report,
            EMailContentsType.BattleReport,
            summary,
            papers: papers,
            amend: mail => mail.isRead = isKnown
        );
    }

    /// <summary>
    /// Null if the reader has no march on this side, as for a ruler whose city was defended by its
    /// own soldiers or by guests.
    /// </summary>
    private static BattleRecord.Troop? OwnTroopOf(Player reader, BattleRecord.Side side) =>
        side.Troops.Find(troop => troop.March?.Owner == reader);

    // Adds the reader's own part of a monster's reward, and what each troop has taken from a city.
    private static void AddSpoils(LocalSummaryMemberSchema me, BattleRecord battle, Player reader)
    {
        // Experience and loot come from the reader's own troop only, so each member of a rally
        // sees a different reward.
        if (OwnTroopOf(reader, battle.Attacker) is { } own)
            me.npcReward = new NPCRewardSchema { exp = own.Experience, stuffs = own.Loot };
        if (battle.IsCargoFull)
            me.cityLoot.lootResult = ECityLootResult.FailedTroopCargoIsFull;
        // The plunder, in contrast, is listed for all troops that took some, so each reader on the
        // attacking side sees the whole of it. Such a troop must have a march, because TroopOf
        // reads its name and commanders from there.
        foreach (var troop in battle.Attacker.Troops.Where(static troop => troop.Plunder.Count > 0))
        {
            var carrier = TroopOf(troop, isLeader: false);
            me.cityLoot.lootData.Add(
                new CityLootTroopData
                {
                    name = carrier.name,
                    mainCommanderTID = carrier.mainCommanderTID,
                    mainCommanderLevel = carrier.mainCommanderLevel,
                    subCommanderTID = carrier.subCommanderTID,
                    subCommanderLevel = carrier.subCommanderLevel,
                    currencies = ToCurrencies(troop.Plunder),
                }
            );
        }
    }

    /// <summary>
    /// Sums up one side as seen in the report. A side shown as a city or stronghold must have at
    /// least one troop, since the first decides whether a guest is shown in its place.
    /// </summary>
    private LocalSummaryMemberSchema Describe(BattleRecord battle, BattleRecord.Side side, BattleRecord.Side other)
    {
        var kinds = SoldiersOf(side);
        // Null for monsters; their name stays empty until Identify sets it.
        var person = Realm.People.Find(side.CharacterId);
        // When a troop that stays in a city or stronghold has defended it, the report shows that troop and not the place.
        var guest = side.Shown is CityData || SiegeFeature.IsStronghold(side.Shown) ? side.Troops[0].March : null;
        var (main, sub) = (side.Commanders.ElementAtOrDefault(0), side.Commanders.ElementAtOrDefault(1));
        // `godPowerDelta` counts the dead and the heavily damaged but not the slightly damaged: 10
        // dead and 5 heavily damaged soldiers with a GodPower of 3 give -45. A kind of soldier
        // without a row in the table counts 0.
        var member = new LocalSummaryMemberSchema
        {
            result = ResultOf(side, other),
            objectType = guest?.Troop.type ?? side.Shown.type,
            name = person?.Name ?? "",
            characterImage = person?.Image ?? 0,
            allianceInitial = Realm.Alliances.Of(side.CharacterId)?.Initial ?? "",
            position = guest is null && person is not null ? person.Position : battle.Position,
            mainCommanderTID = main?.templateId ?? 0,
            mainCommanderLevel = main?.level ?? 0,
            subCommanderTID = sub?.templateId ?? 0,
            subCommanderLevel = sub?.level ?? 0,
            start = kinds.Sum(static kind => kind.start),
            heal = kinds.Sum(static kind => kind.heal),
            dead = kinds.Sum(static kind => kind.dead),
            heavyDamaged = kinds.Sum(static kind => kind.heavyDamaged),
            slightDamaged = kinds.Sum(static kind => kind.slightDamaged),
            end = kinds.Sum(static kind => kind.end),
            godPowerDelta = -kinds.Sum(kind =>
                (kind.dead + kind.heavyDamaged) * (Realm.Tables.Soldier.GetDataNodeByIndex(kind.soldierTID)?.GodPower ?? 0)
            ),
        };
        // Must come after the member is filled, because it keeps the person's name for some kinds
        // of object and replaces it for others. It gets the guest's troop under the same condition
        // as `objectType`, so that both describe the same object.
        Identify(member, guest?.Troop ?? side.Shown);
        return member;
    }

    // Sets the name, row and level of monsters and places.
    private void Identify(LocalSummaryMemberSchema member, FieldObjectData shown)
    {
        // The right side of the assignment is worked out first, so the cases that return
        // `member.name` keep the name set by Describe. A monster without a row gets an empty name,
        // and a place without one gets level 1. Objects not listed, such as cities, keep their
        // name and get 0 for row and level.
        var tables = Realm.Tables;
        (member.name, member.templateId, member.level) = shown switch
        {
            NPCData one => (tables.NpcLevel.GetDataNodeByIndex(one.npcTemplateId)?.Id ?? "", one.npcTemplateId, one.npcLevel),
            RallyNPCData one => (
                tables.FieldObjectRallyNpc.GetDataNodeByIndex(one.rallyNpcTemplateId)?.Id ?? "",
                one.rallyNpcTemplateId,
                1
            ),
            RaidBossData one => (
                tables.FieldObjectRaidBoss.GetDataNodeByIndex(one.raidBossTemplateid)?.Id ?? "",
                one.raidBossTemplateid,
                1
            ),
            MonsterNestData one => ("", 0, tables.FieldObjectMonsterNestLevel.GetDataNodeByIndex(one.levelTemplateId)?.Level ?? 1),
            CrackObjectData one => (member.name, one.templateId, ConquestRow.Of(tables, one)?.Level ?? 1),
            PassObjectData one => (member.name, one.templateId, ConquestRow.Of(tables, one)?.Level ?? 1),
            LokiSanctuaryObjectData one => (member.name, one.templateId, 1),
            AllianceBuildingData one => (member.name, one.templateId, 1),
            _ => (member.name, 0, 0),
        };
        // The client finds a monster's row by its commander's level.
        if (shown is NPCData)
            member.mainCommanderLevel = member.level;
    }
}
