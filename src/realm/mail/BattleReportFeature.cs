using DataCenter;
using NetworkMessage;

namespace Realm;

/// <summary>After each fight, a report for each side that a player owns.</summary>
internal sealed class BattleReportFeature : Feature
{
    private const string TroopFolder = "troops-";

    protected override void Begin() => Realm.Feature<BattleFeature>().Ended += Report;

    private static List<CurrencyData> PlunderOf(BattleRecord battle) =>
        battle.Plunder.ConvertAll(static one => new CurrencyData { type = one.currencyType, amount = one.amount });

    // Whoever has nobody left has lost, also where the last blow came from somebody else.
    private static EBattleResult ResultOf(BattleRecord.Side side, BattleRecord.Side other)
    {
        if (side.HasWon || other.HasWon)
            return side.HasWon ? EBattleResult.Win : EBattleResult.Lose;
        if (HasFallen(side) == HasFallen(other))
            return EBattleResult.Draw;
        return HasFallen(other) ? EBattleResult.Win : EBattleResult.Lose;
    }

    private static bool HasFallen(BattleRecord.Side side) =>
        Count(side.Before, ESoldierState.Alive) > 0 && Count(side.After, ESoldierState.Alive) == 0;

    // The lightly wounded who stood up again are the fallen that are not missing at the end.
    private static List<SoldierDetailSchema> KindsOf(BattleRecord.Side side, BattleRecord.Side other)
    {
        var (before, after) = (Count(side.Before, ESoldierState.Alive), Count(side.After, ESoldierState.Alive));
        var healed = Math.Max(0, other.Felled - (before - after));
        return [.. side.Before.Select(static group => group.templateId).Distinct().Select(Describe).Where(static kind => kind.start > 0)];

        SoldierDetailSchema Describe(int templateId)
        {
            var kind = new SoldierDetailSchema
            {
                soldierTID = templateId,
                start = Count(side.Before, ESoldierState.Alive, templateId),
                end = Count(side.After, ESoldierState.Alive, templateId),
            };
            kind.heal = Math.Max(kind.end - kind.start, healed * kind.start / Math.Max(1, before));
            var fallen = kind.start + kind.heal - kind.end;
            if (side.CharacterId == 0)
                kind.dead = fallen;
            else
                kind.heavyDamaged = Math.Clamp(
                    Count(side.After, ESoldierState.HeavyDamaged, templateId) - Count(side.Before, ESoldierState.HeavyDamaged, templateId),
                    0,
                    fallen
                );
            kind.slightDamaged = fallen - kind.dead - kind.heavyDamaged;
            return kind;
        }
    }

    private static long Count(List<SoldierData> groups, ESoldierState state, int? templateId = null) =>
        groups
            .Where(group => group.state == state && group.templateId == (templateId ?? group.templateId))
            .Sum(static group => group.amount);

    // A rally's army is shown troop by troop.
    private static List<LocalFullMemberSchema> TroopsOf(LocalSummaryMemberSchema summary, BattleRecord.Side side, BattleRecord.Side other)
    {
        var kinds = KindsOf(side, other);
        if (side.Members.Count < 2)
            return [TroopOf(summary, kinds)];
        var troops = side.Members.ConvertAll(member => TroopOf(member, isLeader: member == side.Members[0]));
        foreach (var kind in kinds)
        {
            var brought = side.Members.ConvertAll(member => Count(member.Troop.troop.soldierData, ESoldierState.Alive, kind.soldierTID));
            for (var i = 0; i < troops.Count; i++)
                if (brought[i] > 0)
                    troops[i].soldierDetails.Add(ShareOf(kind, brought.Take(i).Sum(), brought[i], brought.Sum()));
        }
        return troops;
    }

    // Each troop bears the army's figures by what it brought. The shares add up exactly.
    private static SoldierDetailSchema ShareOf(SoldierDetailSchema kind, long ofEarlierTroops, long own, long ofAll)
    {
        return new()
        {
            soldierTID = kind.soldierTID,
            start = Share(kind.start),
            heal = Share(kind.heal),
            dead = Share(kind.dead),
            heavyDamaged = Share(kind.heavyDamaged),
            slightDamaged = Share(kind.slightDamaged),
            end = Share(kind.end),
        };

        long Share(long count) => count * (ofEarlierTroops + own) / ofAll - count * ofEarlierTroops / ofAll;
    }

    private static LocalFullMemberSchema TroopOf(March member, bool isLeader)
    {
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
        };
    }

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

    private void Report(BattleRecord battle, BattleRecord.Side mine, BattleRecord.Side theirs)
    {
        foreach (var reader in mine.Members.Select(static member => member.Owner).Append(mine.Owner).OfType<Player>().Distinct())
            Report(reader, battle, mine, theirs);
    }

    private void Report(Player reader, BattleRecord battle, BattleRecord.Side mine, BattleRecord.Side theirs)
    {
        var (me, opponent) = (Describe(battle, mine, theirs), Describe(battle, theirs, mine));
        if (mine == battle.Attacker)
            AddSpoils(me, battle, reader);
        else
            me.cityLose.loseCurrencies = PlunderOf(battle);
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
            myMembers = TroopsOf(me, mine, theirs),
            opponentMembers = TroopsOf(opponent, theirs, mine),
        };
        var papers = new MailPapers();
        papers.Add("battle.json", log);
        papers.Add($"{TroopFolder}{log.battleId}/{engagement.enemyObjectId}_0.json", troops);
        var summary = new BattleReportMailSchema
        {
            result = me.result,
            mainCommander = me.mainCommanderTID,
            subCommander = me.subCommanderTID,
            baseUrl = papers.FolderAddress(),
            detailUrl = "battle.json",
            version = EBattleReportVersion.SinceM34,
        };
        // A victory over monsters has been celebrated on the spot.
        var isKnown = mine == battle.Attacker && mine.HasWon && theirs.CharacterId == 0;
        Realm.Mail.Send(
            reader,
            EMailCategory.Report,
            EMailContentsType.BattleReport,
            summary,
            papers: papers,
            amend: mail => mail.isRead = isKnown
        );
    }

    private static void AddSpoils(LocalSummaryMemberSchema me, BattleRecord battle, Player reader)
    {
        me.npcReward = new NPCRewardSchema { exp = battle.Experience, stuffs = battle.Shares.GetValueOrDefault(reader.CharacterId, []) };
        if (battle.IsCargoFull)
            me.cityLoot.lootResult = ECityLootResult.FailedTroopCargoIsFull;
        if (battle.Plunder.Count > 0)
            me.cityLoot.lootData.Add(
                new CityLootTroopData
                {
                    name = me.name,
                    mainCommanderTID = me.mainCommanderTID,
                    mainCommanderLevel = me.mainCommanderLevel,
                    subCommanderTID = me.subCommanderTID,
                    subCommanderLevel = me.subCommanderLevel,
                    currencies = PlunderOf(battle),
                }
            );
    }

    private LocalSummaryMemberSchema Describe(BattleRecord battle, BattleRecord.Side side, BattleRecord.Side other)
    {
        var kinds = KindsOf(side, other);
        var person = Realm.People.Find(side.CharacterId);
        var (main, sub) = (side.Commanders.ElementAtOrDefault(0), side.Commanders.ElementAtOrDefault(1));
        var member = new LocalSummaryMemberSchema
        {
            result = ResultOf(side, other),
            objectType = side.Shown.type,
            name = person?.Name ?? "",
            characterImage = person?.Image ?? 0,
            allianceInitial = Realm.Feature<AllianceFeature>().Of(side.CharacterId)?.Initial ?? "",
            position = person?.Position ?? battle.Position,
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
        Identify(member, side.Shown);
        return member;
    }

    // What is no player goes by its row.
    private void Identify(LocalSummaryMemberSchema member, FieldObjectData shown)
    {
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
            CrackObjectData one => (member.name, one.templateId, tables.FieldObjectCrack.GetDataNodeByIndex(one.templateId)?.Level ?? 1),
            PassObjectData one => (member.name, one.templateId, tables.FieldObjectPass.GetDataNodeByIndex(one.templateId)?.Level ?? 1),
            LokiSanctuaryObjectData one => (member.name, one.templateId, 1),
            AllianceBuildingData one => (member.name, one.templateId, 1),
            _ => (member.name, 0, 0),
        };
        // The client finds a monster's row by its commander's level.
        if (shown is NPCData)
            member.mainCommanderLevel = member.level;
    }
}
