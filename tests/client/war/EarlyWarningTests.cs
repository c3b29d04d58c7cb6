/*
 * Runs a realm and a client together and follows a warning from the enemy's march to the toast
 * that tells how it ended. Some tests let a neighbour march by a cheat, through Provoke, and wait
 * until the warning is listed. Others skip the realm and hand made-up reports to
 * UpdateEarlyWarningList, which replaces the whole list, so a report that is left out counts as
 * gone. The manager's list feeds the rotation of categories, which decides on the glow.
 * RaidManager and LastWords take battle reports and keep who raided the player and how an attack
 * ended.
 */
using Engine;
using NetworkMessage;
using Xunit;
using static Verdanth.EEarlyWarningCategory;

namespace Verdanth.Tests;

/// <summary>Tests warnings of attacks in the whole game: the glow at the screen's edge, the bar and the list.</summary>
public sealed class EarlyWarningTests : BootTest
{
    public EarlyWarningTests()
    {
        StartGame();
        StartRealm();
        Enter();
    }

    protected override bool Grown => true;

    /// <summary>
    /// Read from Instance at each use, because leaving the game state replaces the manager. A test
    /// that needs the old one has to keep it itself.
    /// </summary>
    private static EarlyWarningManager Warnings => EarlyWarningManager.Instance;
    private static EarlyWarningCategoryRotation Rotation => Warnings.CategoryRotation;

    private static string LastToast => GameStarter.ExtraContextData.LastOpenedToastId;

    /// <summary>
    /// The party's id, the target's id 2 and the category make up the key of a warning, such as
    /// 1_2_Scout. Two reports with the same party and category are therefore one warning, and a
    /// test that wants two has to pass different parties.
    /// </summary>
    private static EarlyWarningReport Report(EEarlyWarningCategory category, long party = 1) =>
        new(category, new(party, EFieldObjectType.UserTroop, "", "Rurik"), new(2, EFieldObjectType.City, 0));

    /// <summary>
    /// Returns the last entry after the list has grown. That is surely the new one only if the list
    /// was empty before, since an update may put the entries in another order than they came. The
    /// wait never ends well if the move adds no warning.
    /// </summary>
    private EarlyWarningData Provoke(string move)
    {
        var before = Warnings.FullList.Count;
        Cheat("NeighbourWar", move);
        Until(() => Warnings.FullList.Count > before);
        return Warnings.FullList[^1];
    }

    [Fact]
    public void An_attack_glows_until_it_is_muted_in_the_list_and_goes_with_the_fight()
    {
        var warning = Provoke("Attack");
        Assert.Equal(EEarlyWarningEffectType.Enemy, Rotation.ShownEffect);
        Press("warnAttack");
        Press("muteAll");
        Assert.Null(Rotation.ShownEffect);
        Press("mute");
        // The button for a single warning switches its effect back on after all were muted, so
        // mute works in both directions.
        Assert.NotNull(Rotation.ShownEffect);

        Until(() => MyCharacterContextManager.Instance.MyCityData!.IsInBattle, 300);
        // The arrival time that was announced has to match the start of the battle: it may begin
        // up to 5 seconds early or 10 seconds late.
        Assert.InRange((TimeUtil.Now - warning.ArrivalTime!.Value).TotalSeconds, -5, 10);
        Until(() => Warnings.FullList.Count == 0, 120);
        Assert.Null(Rotation.ShownEffect);
        Assert.Null(Seen("warnAttack"));
        Assert.NotNull(Seen("quiet"));
        Assert.Equal("", Errors());
    }

    [Fact]
    public void An_attacker_out_of_sight_has_a_short_line_until_it_is_seen_and_its_victory_is_not_the_players()
    {
        var home = MyCharacterContextManager.Instance.MyCityData!;
        var camera = CameraManager.Instance;
        var hasCelebrated = false;
        // Attached before the attack is provoked, so that a celebration at any time of the fight
        // is noticed.
        UISceneManager.Instance.OnFieldBattleWinCityEffect += (_, _) => hasCelebrated = true;
        Provoke("Attack");
        // The id comes from the summary of troops that aim at the city, because the troop itself
        // may not be known to the client yet. The test waits for it further down.
        var attacker = MyTroopContextMananger.Instance.LatestTroopTargetSummaryData[home.ObjectId].targetOnMeDetail[0].objectId;

        camera.DistanceFromViewPoint = 600;
        // The view goes 2000 units away from the city, so that the path of the attacker lies
        // outside of it.
        camera.SetViewPointOnField(home.Position + new System.Numerics.Vector2(2000, 0), teleport: true);
        Until(() => SpatialUIManager.Instance.ContainPathOutViewport(attacker));
        camera.SetViewPointOnField(home.Position, teleport: true);
        Until(() => FieldObjectContextManager.Instance.GetTroop(attacker) is not null, 300);
        // The limit is short on purpose: once the client knows the troop, the short line has to
        // give way within a second.
        Until(() => !SpatialUIManager.Instance.ContainPathOutViewport(attacker), 1);

        Until(() => Warnings.FullList.Count == 0, 400);
        Assert.False(hasCelebrated);
        Assert.Equal("", Errors());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_player_is_told_beforehand_how_an_attack_will_end_and_afterwards_how_it_did(bool hasShield)
    {
        var warning = Provoke("Attack");
        // The shield comes after the attack was announced, so the outlook has to take in what
        // changes while the enemy marches.
        if (hasShield)
            Cheat("BuffAdd", "PeaceShield_8H");
        Until(() => BuffManager.Instance.HasPeaceShield == hasShield);
        var outlook = WarningOutlook.Of(warning, []);
        Assert.Equal(hasShield, outlook == EWarningOutlook.Shielded);
        // Covers the case without a shield, where the line above would also accept that there is
        // no outlook at all.
        Assert.NotNull(outlook);

        Until(() => Warnings.FullList.Count == 0, 400);
        Until(() => LastToast.StartsWith("AttackEnded_"), 10);
        Assert.Equal(hasShield, LastToast == "AttackEnded_Shield");
        Assert.NotEqual("AttackEnded_None", LastToast);
        Assert.Equal("", Errors());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_report_that_is_late_still_says_how_the_attack_has_ended_unless_another_troop_met_the_enemy_elsewhere(bool isAtCity)
    {
        var enemy = Provoke("Attack").ActionOwnerData.Id;
        // Takes the warning away without any report of a battle. For the next 6 seconds the client
        // must not claim an ending, as the report may still come.
        Warnings.UpdateEarlyWarningList([]);
        Runtime.Run(6, 0.1);
        Assert.DoesNotContain("AttackEnded_", LastToast);
        // The enemy is the same in both cases, only the place differs. A victory 50 units from the
        // city says nothing about the attack on the city, so the toast has to be AttackEnded_None
        // then.
        var place = MyCharacterContextManager.Instance.CityPosition + (isAtCity ? default : new System.Numerics.Vector2(50, 0));
        var fight = new LocalSummaryLogSchema
        {
            enemyObjectId = enemy,
            position = place,
            me = new LocalSummaryMemberSchema { result = EBattleResult.Win },
        };
        LastWords.Instance.TakeReport(new GlobalLogSchema { endTime = TimeUtil.Now, localSummaryLogs = [fight] });
        Until(() => LastToast == (isAtCity ? "AttackEnded_Win" : "AttackEnded_None"), 25);
    }

    [Fact]
    public void How_an_attack_has_ended_is_told_when_the_player_is_back_on_the_main_screen()
    {
        UIManager.Instance.OpenPopupAsync("UIGameSettingPopup");
        Until(() => Seen("UIGameSettingPopup") is not null);
        UIToastManager.Instance.ShowToastFormat("AttackEnded_Lose", "Rurik", "Field");
        // The toast would have had time to open. It has to be held back while the popup covers the
        // main screen, and not be dropped, since it is expected after closing.
        Runtime.Run(6, 0.1);
        Assert.NotEqual("AttackEnded_Lose", LastToast);
        UIManager.Instance.ClosePopupAll();
        Until(() => LastToast == "AttackEnded_Lose", 5);
    }

    [Fact]
    public void A_muted_warning_stays_muted_away_from_home_and_after_a_restart()
    {
        var key = Provoke("Attack").Key;
        var arrival = Warnings.FullList[0].ArrivalTime;
        // Switched off on the warning itself. Each of the three ways of filling the list again
        // below has to bring back the same warning with its effect still off.
        Warnings.FullList[0].SetEffectEnable(false);

        Warnings.InitializeWithPortable();
        Until(() => Warnings.FullList.Count == 1);
        Assert.Equal(
            (key, false, arrival),
            (Warnings.FullList[0].Key, Warnings.FullList[0].EffectEnabled, Warnings.FullList[0].ArrivalTime)
        );

        Runtime.Run(3, 0.1);
        Warnings.Initialize();
        // Nothing runs between Initialize and this check, so the list has to be filled and the
        // mute applied within the call.
        Assert.False(Assert.Single(Warnings.FullList).EffectEnabled);
        Assert.Equal(arrival, Warnings.FullList[0].ArrivalTime);

        var before = Warnings;
        GameStarter.FlushGameState(FlushGameStateParam.WorldVisit(null, null)).Forget();
        Until(() => GameStarter.GameState != GameStarter.EGameState.Ingame);
        Enter();
        // With a new manager, the mute cannot have come from the old object's memory. It has to be
        // stored outside of it.
        Assert.NotSame(before, Warnings);
        Assert.False(Assert.Single(Warnings.FullList).EffectEnabled);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void Away_from_home_too_an_attack_on_a_friend_whom_the_players_troop_guards_is_none_on_his_city()
    {
        InRealm(player =>
        {
            var map = Realm!.Feature<global::Realm.MapFeature>();
            var home = map.CityOf(player);
            // Groups the other unshielded cities by alliance. A lookup gives an empty group for an
            // unknown key, so First throws here if the realm has no fitting friend or raider, and
            // the test cannot pass without its set-up.
            var cities = map.Objects.OfType<CityData>().Where(one => one != home && !one.usingPeaceShield).ToLookup(one => one.allianceId);
            var friend = cities[home.allianceId].First()!;
            var commander = player.Part<global::Realm.Army>().Commanders.Keys.First();
            var goal = new MoveTargetData { targetObjectId = friend.objectId };
            var guard = Realm.Feature<global::Realm.MarchFeature>().Muster(player, commander, 0, [], goal);
            // The guard is put at the friend's city directly, without a march, so that it is there
            // before the raid sets out.
            map.Marches.Stand(guard, EMoveState.StopNormal);
            map.Marches.Stay(guard, friend.objectId);
            var raid = map.Marches.MakeForNeighbour(cities[0].First()!, friend.position)!;
            raid.IsRaid = true;
            map.Marches.Go(raid, friend.position, friend.objectId);
        });
        Provoke("Attack");
        Warnings.InitializeWithPortable();
        Until(() => Warnings.FullList.Count > 0);
        // Two attacks are under way, and the player's troop is involved in both. Only the one that
        // aims at the player's own city may be listed.
        Assert.Equal(MyCharacterContextManager.Instance.MyCityData!.ObjectId, Assert.Single(Warnings.FullList).TargetOwnerData.Id);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_scout_is_announced_and_its_warning_ends_when_it_has_looked(bool isLoginMeanwhile)
    {
        Assert.Equal(Scout, Provoke("Scout").Category);
        if (isLoginMeanwhile)
        {
            Runtime.Run(10, 0.1);
            // Ten seconds after the announcement the scout is still on its way, so the new login
            // has to list its warning again, and once only.
            GameStarter.FlushGameState(FlushGameStateParam.Reconnect()).Forget();
            Until(() => GameStarter.GameState != GameStarter.EGameState.Ingame);
            Enter();
            Assert.Single(Warnings.FullList);
        }
        Until(() => Warnings.FullList.Count == 0, 120);
        var reports = MailManager.Instance.GetMailsOfCategory(EMailCategory.Report);
        Until(() => reports.MailGroups.Exists(static group => group.MailContentsType == EMailContentsType.ScoutWarningInfo));
        // The scout's march has shown the client where its ruler lives.
        Until(static () => RaidManager.Instance.Scouter is not null);
        var scouter = RaidManager.Instance.Scouter!.characterName;
        var home = Realm!.People.Neighbours.Single(one => one.Name == scouter).Position;
        // The home is an estimate drawn from the march, so it may lie up to 40 units from the true
        // place, which is read from the realm.
        Assert.InRange(System.Numerics.Vector2.Distance(home, RaidManager.Instance.FindHome(scouter)!.Value), 0, 40);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void Categories_take_turns_and_one_that_goes_hands_over_to_the_next()
    {
        Warnings.UpdateEarlyWarningList([Report(Scout), Report(Attack), Report(Attack)]);
        // The three reports make two warnings, as both attacks have the same key. Attack stands
        // before Scout although it was reported later.
        Assert.Equal([Attack, Scout], Warnings.FullList.Select(one => one.Category));
        Assert.Equal(Attack, Rotation.CurrentCategory);

        Warnings.UpdateEarlyWarningList([Report(Scout), Report(Attack), Report(Support)]);
        // A category that is new takes the turn at once, and the others follow within 5 seconds
        // each: Support, Attack, Scout.
        Assert.Equal((Support, EEarlyWarningEffectType.Ally), (Rotation.CurrentCategory, Rotation.ShownEffect));
        Until(() => Rotation.CurrentCategory == Attack, 5);
        Until(() => Rotation.CurrentCategory == Scout, 5);

        Warnings.UpdateEarlyWarningList([Report(Attack), Report(Support)]);
        // Scout had the turn when it went. The turn passes on to the start of the order, which is
        // Support, and not to nothing.
        Assert.Equal(Support, Rotation.CurrentCategory);
        Assert.Null(Seen("warnScout"));
    }

    [Fact]
    public void Help_glows_near_the_city_while_it_is_news_and_is_listed_until_it_is_there()
    {
        Warnings.UpdateEarlyWarningList([Report(Support)]);
        Assert.Equal(EEarlyWarningEffectType.Ally, Rotation.ShownEffect);
        CameraManager.Instance.DistanceFromViewPoint = 6000;
        Runtime.Run(5, 0.1);
        // Far from the ground only the glow goes, while the button in the bar stays. Coming back
        // to 400 has to bring the glow again.
        Assert.Equal((true, null), (Seen("warnSupport") is not null, Rotation.ShownEffect));
        CameraManager.Instance.DistanceFromViewPoint = 400;
        Until(() => Rotation.ShownEffect is not null, 5);
        Runtime.Run(35, 0.1);
        // Here the glow has ended by time and not by distance. The warning itself is still listed,
        // so its list can be opened below.
        Assert.Null(Rotation.ShownEffect);
        Press("warnSupport");
        Until(() => Seen("mute") is not null);
        Warnings.UpdateEarlyWarningList([]);
        Assert.Null(Seen("warnSupport"));
    }

    [Fact]
    public void Only_a_warning_that_is_still_there_mutes_itself_when_its_time_is_up()
    {
        Warnings.UpdateEarlyWarningList([Report(Scout, 1), Report(Scout, 3), Report(Attack)]);
        Warnings.UpdateEarlyWarningList([Report(Scout, 1), Report(Attack)]);
        Runtime.Run(31, 0.1);
        // Attack comes first in the list and still glows, while the scout of party 1 has muted
        // itself within the 31 seconds. For party 3, whose warning had gone before its time was
        // up, nothing may be stored.
        Assert.Equal([true, false], Warnings.FullList.Select(one => one.EffectEnabled));
        Assert.True(OrvekPlayerPrefs.TryGetBoolEarlyWarning("1_2_Scout", out _));
        Assert.False(OrvekPlayerPrefs.TryGetBoolEarlyWarning("3_2_Scout", out _));
    }

    [Fact]
    public void A_beaten_guest_is_not_the_citys_defeat_and_it_has_held_when_nobody_attacks_it_any_more()
    {
        List<string> results = [];
        var battles = BattleManager.Instance;
        battles.OnBattleResultVictory.Listen(battles.Life, view => results.Add($"{view.GetObjectType()} won"));
        battles.OnBattleResultDefeat.Listen(battles.Life, view => results.Add($"{view.GetObjectType()} lost"));
        // The results are told with a view of the object, so the camera stays at the city for the
        // whole fight.
        CameraManager.Instance.DistanceFromViewPoint = 600;
        CameraManager.Instance.SetViewPointOnField(MyCharacterContextManager.Instance.CityPosition, teleport: true);
        Provoke("Support");
        Until(() => Warnings.FullList.Count == 0, 400);
        InRealm(player =>
        {
            var guest = Realm!
                .Feature<global::Realm.StationFeature>()
                .At(player.Part<global::Realm.Character>().CityId.objectId)[0]
                .March.Troop;
            // Leaves the guest so weak that it is beaten first. The current amount has to be the
            // sum of the groups, for example 30 for three groups of 10, or the troop would
            // contradict itself.
            guest.troop.soldierData.ForEach(static group => group.amount = 10);
            guest.battleData.curSoldierAmount = guest.troop.soldierData.Sum(static group => group.amount);
        });
        Provoke("Attack");
        Until(() => results.Count > 0, 400);
        // The list is compared as a whole, so a defeat told for the guest or for the city before
        // the victory would fail here.
        Assert.Equal(["City won"], results);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_raid_is_told_at_once_named_in_the_report_and_paid_back_by_the_next_aim()
    {
        Cheat("StoryChapter", "99");
        // Without soldiers the city cannot hold, so the attack becomes a raid. The keys are copied
        // first because the loop writes to the same collection.
        InRealm(static player =>
        {
            var soldiers = player.Part<global::Realm.Army>().Soldiers;
            foreach (var kind in soldiers.Keys.ToArray())
                soldiers[kind] = 0;
        });
        Provoke("Attack");
        Until(() => LastToast.StartsWith("CityRaided"), 400);
        var raider = RaidManager.Instance.Raider!;
        var report = MailManager
            .Instance.GetMailsOfCategory(EMailCategory.Report)
            .FindMailGroupsOfContentType(EMailContentsType.BattleReport)[0];
        Assert.Equal(
            MailTexts.Summary("BattleReport_Raided"),
            report.RawMails[0].MailViewModel.GetValue<string>(EMailCommonPropertyID.FirstTitle)
        );
        Assert.Equal(
            MailTexts.Title("BattleReport_Raided", raider.name),
            report.RawMails[0].MailViewModel.GetValue<string>(EMailCommonPropertyID.SecondTitle)
        );

        // The raider's city moves, and the card leads to its new place.
        var place = System.Numerics.Vector2.Zero;
        InRealm(player =>
        {
            var map = Realm!.Feature<global::Realm.MapFeature>();
            var city = map.Objects.OfType<CityData>().Single(one => one.characterName == raider.name);
            place = map.CityOf(player).position + new System.Numerics.Vector2(0, 120);
            map.MoveCity(city, place, ETeleportType.Targeted);
        });
        GovernorManager.Instance.WallStatusData.SeeFire();
        Runtime.Run(1.5, 0.1);
        Press("NextAim");
        Until(() => System.Numerics.Vector2.Distance(CameraManager.Instance.ViewPointOnField, place) < 10);

        // The card proposes no revenge on an ally.
        InRealm(player =>
        {
            // The raider has to leave its former alliance, if it has one, before it joins the
            // player's.
            var raiderId = Realm!.People.Neighbours.Single(one => one.Name == raider.name).CharacterId;
            if (Realm.Alliances.Of(raiderId) is { } former)
                Realm.Alliances.Leave(former, raiderId);
            Realm.Alliances.Join(Realm.Alliances.Of(player)!, raiderId);
        });
        Assert.Null(RaidManager.Instance.Raider);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_raid_that_is_paid_back_stays_so_when_an_older_report_arrives()
    {
        var me = new LocalSummaryMemberSchema
        {
            objectType = EFieldObjectType.City,
            result = EBattleResult.Lose,
            position = MyCharacterContextManager.Instance.CityPosition,
        };
        var home = new System.Numerics.Vector2(700, 700);
        var city = new LocalSummaryMemberSchema
        {
            objectType = EFieldObjectType.City,
            name = "Rurik",
            position = home,
        };
        var won = new LocalSummaryMemberSchema { result = EBattleResult.Win };
        // The scout set out from (350,350), half way to the city's later place. Scout and city are
        // matched by the name Rurik, so the newer report has to replace this place with (700,700).
        var scout = new EarlyWarningReport.Troop([], [], 0, [], TimeUtil.Now, home / 2);
        var report = Report(Scout);
        RaidManager.Instance.TakeScout(new(report with { ActionOwnerData = report.ActionOwnerData with { DetailData = scout } }));
        Take(me, -2);
        Assert.NotNull(RaidManager.Instance.Raider);
        // The ruler's city has moved since the scout came.
        Assert.Equal(home, RaidManager.Instance.FindHome("Rurik"));
        // The reports arrive out of order: a defeat 2 minutes old, a victory 1 minute old, then a
        // victory 3 minutes old. The middle one pays the raid back, and the last, which is older
        // than the raid, must not change that.
        Take(won, -1);
        Take(won, -3);
        Assert.Null(RaidManager.Instance.Raider);

        void Take(LocalSummaryMemberSchema side, int minutes) =>
            RaidManager.Instance.TakeReport(
                new GlobalLogSchema
                {
                    endTime = TimeUtil.Now.AddMinutes(minutes),
                    localSummaryLogs =
                    [
                        new LocalSummaryLogSchema
                        {
                            isPC = true,
                            me = side,
                            opponent = city,
                        },
                    ],
                }
            );
    }
}
