/*
 * Fills a player's mailbox on command, to try out how the client shows and pages mails. SendAll
 * runs the groups of samples one after another and hands most of them a small function that fixes
 * the player, the category and the rewards, so the groups choose only types and contents. Rallies
 * and the raid take the same routes as real ones, through SendRallyReward and BattleReportFeature.
 * Flood sends many read mails of two kinds instead. The samples borrow neighbours, map spots and
 * the first rows of tables, so those must exist or a command fails with an exception.
 */
using System.Numerics;
using DataCenter;
using Kind = NetworkMessage.EMailContentsType;

namespace Realm;

/// <summary>
/// For trying out the mail window: the command `MailSamples` sends mails of all kinds that are rare in play, and `MailFlood n` sends `n`
/// mails of each of two kinds.
/// </summary>
internal sealed partial class SampleMailFeature : Feature
{
    /// <summary>
    /// A delegate of its own rather than an Action, because it lets callers leave out `detail`.
    /// </summary>
    private delegate void Sending(Kind kind, SharedRecord summary, SharedRecord? detail = null);

    private DataTables Tables => Realm.Tables;
    /// <summary>
    /// Built anew on every read, so two mails do not share one list of rewards.
    /// </summary>
    private List<StuffData> Gift => Realm.Feature<GiftMailFeature>().Supplies(4);
    /// <summary>
    /// Holds 25 neighbours at most and is read from the realm again on each use. The samples index
    /// its first two entries, so it must not have fewer.
    /// </summary>
    private List<Neighbour> Crowd => [.. Realm.People.Neighbours.Take(25)];

    protected override void Begin()
    {
        Command("MailSamples", (Player player) => SendAll(player));
        // A count of 500 is cut to 200 and gives 400 mails, 200 of each kind. Zero or a negative
        // count sends nothing, since the loop starts at 1.
        Command("MailFlood", (Player player, int count) => Flood(player, Math.Min(count, 200)));
    }

    private void Flood(Player player, int count)
    {
        for (var i = 1; i <= count; i++)
        {
            // The amount numbers the mails, which shows whether paging skips or repeats one. They
            // are marked as read before they are stored and shown, because Login lengthens its
            // first page to reach the oldest unread mail, which would leave nothing for the client
            // to load later.
            Realm.Mail.Send(
                player,
                EMailCategory.Report,
                Kind.ActionPointReturn,
                new ActionPointReturnMailSchema { useReason = EActionPointUseReason.Battle, amount = i },
                amend: static mail => mail.isRead = true
            );
            // The amounts rise in steps of 100, so the third mail shows 300 and an additional gain
            // of 30.
            Realm.Mail.Send(
                player,
                EMailCategory.Report,
                Kind.GatherReport,
                Gathered(player, 100 * i),
                amend: static mail => mail.isRead = true
            );
        }
    }

    /// <summary>
    /// The additional gain is a tenth in whole numbers: 4200 gives 420, and 105 would give 10.
    /// </summary>
    private GatherReportMailSchema Gathered(Player player, long amount) =>
        new()
        {
            gatherLevelTemplateId = Tables.FieldObjectGatherLevel.DataList[0].TemplateId,
            position = player.Part<Character>().Position,
            amount = amount,
            additionalGainAmount = amount / 10,
        };

    /// <summary>
    /// The category chosen for each group decides the tab its mails are listed in. Only the
    /// rankings and gifts are given rewards, so only they can hold something to claim.
    /// </summary>
    private void SendAll(Player player)
    {
        SendReports(player, (type, summary, detail) => Realm.Mail.Send(player, EMailCategory.Report, type, summary, detail));
        SendAllianceNews(player, (type, summary, detail) => Realm.Mail.Send(player, EMailCategory.Alliance, type, summary, detail));
        SendNotices((type, summary) => Realm.Mail.Send(player, EMailCategory.System, type, summary));
        SendRankings((type, summary, detail) => Realm.Mail.Send(player, EMailCategory.Reward, type, summary, detail, Gift));
        // Null rows stand for the usual gift, while an empty list means no reward at all. Other
        // rows are table entries, which the wallet first resolves for this player.
        SendGifts(
            (type, summary, rows) =>
                Realm.Mail.Send(
                    player,
                    EMailCategory.Reward,
                    type,
                    summary,
                    rewards: rows is null ? Gift : Realm.Wallet.Resolve(player, rows)
                )
        );
        SendRallies(player);
        SendRaid(player);
    }

    /// <summary>
    /// Makes up a won attack on a neighbour's city and hands its record to the report feature, so
    /// the mail is written by the same code as that of a real battle. No fight is computed here.
    /// </summary>
    private void SendRaid(Player player)
    {
        // MaxBy gives null for an empty crowd, so at least one neighbour is needed. The strongest
        // temple is chosen, and this neighbour's commander and soldiers fill the defending side.
        var other = Crowd.MaxBy(static one => one.TempleLevel)!;
        // The march exists only for the record; this method neither adds it to the map nor sends
        // it out.
        var troop = new March
        {
            Troop = new UserTroopData { type = EFieldObjectType.UserTroop, characterName = player.Name },
            Home = Realm.Feature<MapFeature>().CityOf(player),
            Owner = player,
            Commanders = [.. player.Part<Army>().Commanders.Values.Take(2)],
        };
        // Both sides are given the neighbour's soldiers. The winners keep all of them standing,
        // the losers none.
        var winners = new BattleRecord.Troop(troop, other.Soldiers.ConvertAll(static group => Kind(group, group.amount)));
        // The plunder is part of the winners' troop and has to be added before the report is
        // written.
        winners.Plunder.Add(new TroopCurrencyData { currencyType = ECurrencyType.Food, amount = 24000 });
        var losers = new BattleRecord.Troop(null, other.Soldiers.ConvertAll(static group => Kind(group, 0)));
        var city = new CityData { type = EFieldObjectType.City };
        // The attacker's felled count is what the losers met the battle with, since all of those
        // fell; the defender's is 0, as the winners lost nobody.
        var raid = new BattleRecord(
            Realm.Now,
            other.Position,
            Rounds: 12,
            new(troop.Troop, player, player.CharacterId, troop.Commanders, [winners], losers.Met, HasWon: true),
            new(city, null, other.CharacterId, [other.Commanders[0]], [losers], Felled: 0, HasWon: false)
        );
        // Called directly, without going through BattleFeature's Ended, which RallyMailFeature
        // listens to.
        Realm.Feature<BattleReportFeature>().Report(raid);

        // Within this method `Kind` is this function and not the alias for mail types. A group of
        // 500 with 0 standing gives a start of 500, 500 slightly damaged and an end of 0, so the
        // last two always add up to the start.
        static SoldierDetailSchema Kind(SoldierData group, long standing) =>
            new()
            {
                soldierTID = group.templateId,
                start = group.amount,
                slightDamaged = group.amount - standing,
                end = standing,
            };
    }

    /// <summary>
    /// Covers gathering, scouting, assistance and finds on the map. The player's own position
    /// matters for the gathering mail and for the choice of the pass; the rest is borrowed from one
    /// neighbour and the map.
    /// </summary>
    private void SendReports(Player player, Sending send)
    {
        var other = Crowd.MaxBy(static one => one.TempleLevel)!;
        // Picks the pass farthest from the player's character. The map must have one, as MaxBy
        // would otherwise give null.
        var pass = Realm
            .Ground.Spots(EFieldObjectType.Pass)
            .MaxBy(spot => Vector2.Distance(Ground.PlaceOf(spot), player.Part<Character>().Position))!;
        var memorial = Realm.Ground.Spots(EFieldObjectType.Memorial).First();
        // Shared by the scout report and both assistance mails. That works because Send writes the
        // contents to JSON at once and keeps no link to this list.
        List<CurrencyData> load = [new() { type = ECurrencyType.Food, amount = 12000 }, new() { type = ECurrencyType.Wood, amount = 8000 }];
        send(Kind.GatherReport, Gathered(player, 4200));
        send(Kind.ActionPointReturn, new ActionPointReturnMailSchema { useReason = EActionPointUseReason.Rally, amount = 150 });
        send(Kind.FailReportAttack, new FailReportAttackSchema { targetName = other.Name });
        send(Kind.FailReportScout, new FailReportScoutSchema { targetName = other.Name });
        send(Kind.ScoutFailedReport, new ReconFailMailSchema { targetUserName = other.Name });
        send(
            Kind.ScoutProtectionByPeaceShield,
            new ScoutProtectionByPeaceShieldSchema { scoutOwnerName = other.Name, targetPosition = other.Position }
        );
        send(
            Kind.ScoutWarningInfo,
            new ReconWarningMailSchema
            {
                characterId = other.CharacterId,
                characterName = other.Name,
                characterImage = other.Image,
                position = other.Position,
            }
        );
        // The same soldiers are shown three times, as the city's own, the rally's and the
        // supporters', so that all three parts of the report have something in them. The last
        // commander also serves as the rally's, so the neighbour must have at least one.
        send(
            Kind.ScoutSuccessReport,
            new ReconSuccessMailSchema { targetName = other.Name },
            new ReconSuccessDetailSchema
            {
                targetName = other.Name,
                targetCharacterImage = other.Image,
                position = other.Position,
                trackingLevel = 5,
                camouflageLevel = 3,
                wallHp = 9000,
                wallMaxHp = 12000,
                lootableCurrency = load,
                commanders = [.. other.Commanders],
                soldiers = [.. other.Soldiers],
                rallyCommanders = [other.Commanders[^1]],
                rallySoldiers = [.. other.Soldiers],
                supportSoldiers = [.. other.Soldiers],
                guardPostLevel = 4,
                guardPostHp = 800,
                guardPostMaxHp = 1000,
            }
        );
        send(
            Kind.AssistSuccess,
            new AssistSuccessMailSchema
            {
                targetName = other.Name,
                taxRate = 12.5f,
                currencies = load,
            }
        );
        send(Kind.AssistFail, new AssistFailMailSchema { targetName = other.Name, currencies = load });
        // The mail names the memorial by the spot's TemplateId, while the pass in the next one is
        // named by its SpawnId. The two ids of a spot are not interchangeable.
        send(
            Kind.Memorial,
            new MemorialSchema
            {
                spawnTemplateId = memorial.TemplateId,
                state = EMemorialState.Excavatable,
                position = Ground.PlaceOf(memorial),
            }
        );
        send(
            Kind.FindOccupied,
            new FindOccupiedSchema
            {
                type = EFieldObjectType.Pass,
                templateId = pass.SpawnId,
                position = Ground.PlaceOf(pass),
            }
        );
    }

    /// <summary>
    /// These mails have neither a detail nor a reward, so a plain Action with two arguments is
    /// enough.
    /// </summary>
    private void SendNotices(Action<Kind, SharedRecord> send)
    {
        // One summary serves both pass notices. This is possible because they have no detail: with
        // one, Send would write that mail's document address into the shared object.
        var pass = new SvSPsssOpenedSchema
        {
            svsServerId = Realm.WorldId,
            mapIndex = Realm.MapIndex,
            templateId = Realm.Ground.Spots(EFieldObjectType.Pass).First().SpawnId,
        };
        send(Kind.HospitalCapacityCaution, new HospitalCapacityCautionMailSchema { capacityPercent = 85 });
        send(Kind.HospitalCapacityExcess, new HospitalCapacityExcessMailSchema { heavyDamagedAmount = 900, deadAmount = 120 });
        // This mail and the next have the same summary type with nothing filled in, so only the
        // mail type tells them apart.
        send(Kind.HelpCenterResponse, new KelvarAnswerMailSchema());
        send(Kind.GrowthFundUnlock, new KelvarAnswerMailSchema());
        // Uses the second row of the titles, and the notice about colours below uses the second
        // colour, so both tables need at least two rows.
        send(
            Kind.KingdomTitleRemove,
            new KingdomTitleRemoveSchema
            {
                characterId = Crowd[0].CharacterId,
                characterName = Crowd[0].Name,
                templateId = Tables.KingdomTitle.DataList[1].TemplateId,
            }
        );
        send(
            Kind.SvSKingdomColorSettingNotice,
            new SvSKingdomColorSettingNoticeSchema { colorTemplateId = Tables.ColorSetting.ColorList[1].TemplateId }
        );
        send(Kind.SvSPassOpenedReadyNotice, pass);
        send(Kind.SvSPassOpenedNotice, pass);
    }

    /// <summary>
    /// SendAll passes a gift with each of these mails, so they can be claimed. The ranking in the
    /// detail is for display and does not decide what is paid.
    /// </summary>
    private void SendRankings(Sending send)
    {
        // The reward bands below end at ranks 1, 3 and 10. Rank 7 therefore belongs to the band
        // that ends at 10, and the mails carry that 10 as `minRank`.
        const int Band = 10;
        const int Rank = 7;
        var drop = Tables.EventProbabilityDrop.DataList[0].TemplateId;
        var nest = Tables.EventAllianceRankingNest.DataList[0].TemplateId;
        // Shared by the four ranking mails below, each of which stores its own JSON copy in its
        // own folder. The points fall with the rank: 90000 for the first, 12857 for the seventh
        // and 3600 for the twenty-fifth. The bands get supplies of 40, 13 and 4, as 40 is divided
        // in whole numbers.
        var ranking = new EventStageRankingDetailSchema
        {
            rankers =
            [
                .. Crowd.Select(
                    static (one, i) =>
                        new EventStageRankingRankerSchema
                        {
                            rank = i + 1,
                            name = one.Name,
                            point = 90000 / (i + 1),
                        }
                ),
            ],
            rewards =
            [
                .. ((int[])[1, 3, Band]).Select(last => new EventStageRankingRewardSchema
                {
                    minRank = last,
                    rewards = Realm.Feature<GiftMailFeature>().Supplies(40 / last),
                }),
            ],
        };
        send(
            Kind.EventSwitchRewardRank,
            new EventSwitchPointMailSchema
            {
                scheduleTemplateId = Tables.EventSwitchPointQuest.DataList[0].TemplateId,
                minRank = Band,
                rank = Rank,
            },
            ranking
        );
        send(
            Kind.EventProbabilityDropRankingReward,
            new EventProbabilityDropRankingMailSchema
            {
                scheduleTemplateId = drop,
                minRank = Band,
                rank = Rank,
            },
            ranking
        );
        send(
            Kind.AllianceEventRankingReward,
            new EventAllianceRankingMailSchema
            {
                scheduleTemplateId = nest,
                minRank = Band,
                rank = Rank,
            },
            ranking
        );
        send(Kind.AllianceEventPointReward, new AllianceEventPointRewardSchema { eventTemplateId = nest, index = 2 });
        // This summary has a field for a single reward and shows the last entry of a gift. What
        // the claim pays is the list that SendAll passes along.
        send(Kind.EventProbabilityDropReward, new EventProbabilityDropMailSchema { probabilityEventTemplateId = drop, rewards = Gift[^1] });
        send(
            Kind.EventStageRankingRewardRank,
            new EventStageRankingMailSchema
            {
                stage = EEventPointType.Stage2,
                minRank = Band,
                rank = Rank,
            },
            ranking
        );
    }

    /// <summary>
    /// The third argument of `send` chooses the reward: null for the usual gift, an empty list for
    /// none, or rows from the tables to pay what the game itself sets for that occasion.
    /// </summary>
    private void SendGifts(Action<Kind, SharedRecord, IEnumerable<IStuff>?> send)
    {
        var (vip, package, exchange) = (Tables.Vip.DataList[1], Tables.Package.DataList[0], Tables.EventItemExchange.DataList[0]);
        var token = exchange.RemovalStuffInfoList[0];
        // Finds the event that the exchange belongs to by its contents id. First throws if no
        // event refers to it, which also stops the samples that would follow.
        var fair = Tables.Event.DataList.First(row => row.ContentsId == exchange.Id);
        var crack = Realm.Ground.Spots(EFieldObjectType.Crack).First();
        var memorial = Realm.Ground.Spots(EFieldObjectType.Memorial).First();
        send(Kind.TempleLevelReward, new TempleLevelRewardMailSchema { templeLevel = 4 }, null);
        send(Kind.WebCouponReward, new WebCouponRewardMailSchema(), null);
        send(Kind.RewardVIPDailyChest, new VipDailyRewardSchema { vipTemplateId = vip.TemplateId }, vip.DailyRewardList);
        // The package mails and the first purchase get empty lists, since Send marks these three
        // types as claimed from the start and a reward in them could not be claimed.
        send(Kind.GoodsPackage, new PackagePurchaseSchema { templateId = package.TemplateId }, []);
        send(Kind.GoodsOpen, new PackageOpenSchema { templateId = package.TemplateId }, []);
        send(
            Kind.FirstPurchaseRewardReceive,
            new FirstPurchaseRewardReceive { templateId = Tables.PackageFirstPurchase.DataList[0].TemplateId },
            []
        );
        // Shows one leftover event item being exchanged. The reward is what the table gives for
        // removing that same token, so the text and the payment agree.
        send(
            Kind.ItemRemovalReward,
            new EventItemRemovalMailSchema
            {
                eventTemplateId = fair.TemplateId,
                itemTemplateId = Tables.ItemNormal.GetDataNode(token.StuffId)!.TemplateId,
                amount = 1,
            },
            token.RewardStuffInfoList
        );
        // The summary names the crack by its TemplateId, but the row with the rewards is found by
        // its SpawnId, which the table takes as an index. The memorial below works the same way.
        send(
            Kind.RewardFirstOccupy,
            new FieldObjectFirstOccupyRewardSchema
            {
                mapIndex = Realm.MapIndex,
                type = EFieldObjectType.Crack,
                spawnTemplateId = crack.TemplateId,
            },
            Tables.FieldObjectCrack.GetDataNodeByIndex(crack.SpawnId)!.FirstOccupationRewardList
        );
        // The table holds a single reward here, so it is wrapped in a list to fit `send`.
        send(
            Kind.RewardMemorial,
            new MemorialRestoreRewardSchema { mapIndex = Realm.MapIndex, spawnTemplateId = memorial.TemplateId },
            [Tables.FieldObjectMemorial.GetDataNodeByIndex(memorial.SpawnId)!.MemorialRestoreRewardNode]
        );
    }

    /// <summary>
    /// Sends the two kinds of rally report, for a nest and for a monster. Neither pays anything:
    /// the gifts appear in the details only, as with the mails of real rallies.
    /// </summary>
    private void SendRallies(Player player)
    {
        var leader = Crowd[0];
        var monster = Tables.FieldObjectRallyNpc.DataList[0].TemplateId;
        // The player is appended last, behind up to 25 neighbours, and this order decides who
        // appears in the sections below.
        var members = Crowd.Select(NeighbourFeature.Describe).Append(Realm.People.Describe(player)).ToList();
        var nest = new RallyRewardMailDetailSchema
        {
            rallyTargetTemplateId = Tables.FieldObjectMonsterNestLevel.DataList[0].TemplateId,
            leaderName = leader.Name,
            leaderImage = leader.Image,
            leaderRewards = Gift,
            personalRewards = Gift,
            participants = 3,
            value = 2,
        };
        // Keeps the player and the last two neighbours before them. The index starts again at 0
        // after TakeLast, so the sections are numbered 1 to 3.
        var sections = members
            .TakeLast(3)
            .Select(
                (one, i) =>
                    new RallyRewardRakingSectionSchema
                    {
                        value = i + 1,
                        rewards = Gift,
                        members = [new() { rank = i + 1, name = one.Name }],
                    }
            );
        Realm.Mail.SendRallyReward(player, nest, new RallyRewardRakingSchema { rankings = [.. sections] });
        // Unlike the nest's ranking this lists all members, up to 26 with the player, which also
        // tries out a long list in the client.
        var shares = members.ConvertAll(one => new RallyNpcPersonalRewardSchema
        {
            characterId = one.CharacterId,
            characterName = one.Name,
            characterImage = one.Image,
            receivedRewards = Gift,
        });
        Realm.Mail.Send(
            player,
            EMailCategory.Report,
            Kind.RallyNpcReward,
            new RallyNpcRewardMailSchema { rallyNpcTemplateId = monster },
            new RallyNpcRewardMailDetailSchema
            {
                leaderId = leader.CharacterId,
                leaderName = leader.Name,
                leaderRewards = Gift,
                memberRewards = shares,
            }
        );
    }
}
