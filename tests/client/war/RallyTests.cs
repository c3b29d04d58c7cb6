/*
 * Plays rallies through the client's own windows and managers while a realm answers. A test sets
 * the scene with cheats, presses buttons by name, waits until the state has arrived and then
 * asserts. Rallies led by the player start in RallyAgainstNest, those of others in Provoke, and
 * FormTroop takes either kind through the formation window. The RallyInfoData they return is kept
 * as a live object: later waits poll its State, Members and IsDisposed, so a test can still ask it
 * after the rally has ended.
 */
using DataCenter;
using Engine;
using NetworkMessage;
using Xunit;
using static Verdanth.UITroopBalloonFloating.EButtonType;

namespace Verdanth.Tests;

/// <summary>Tests rallies in the whole game: how they are called, joined, left, fought and called off.</summary>
public sealed class RallyTests : WarTest
{
    private static RallyManager Rallies => RallyManager.Instance;

    /// <summary>
    /// Lets a neighbour act and returns the rally that comes of it. New rallies are taken to be
    /// added at the end of the list: with one rally there already, the new one is at index 1.
    /// </summary>
    private RallyInfoData Provoke(string move)
    {
        // Read before the cheat, as the wait below needs the old number to notice the growth.
        var before = Rallies.RallyInfos.Count;
        Cheat("NeighbourWar", move);
        Until(() => Rallies.RallyInfos.Count > before);
        return Rallies.RallyInfos.ElementAt(before);
    }

    // Forms a troop: opens the formation window with this button of the troop list, and sends the proposed troop.
    private void FormTroop(string button)
    {
        Press(button);
        Until(() => Told == "UIOrganizeTroopPopup");
        Press("March");
        // A notice also ends the wait, because the game may ask something before it sends the
        // troop. The formation window then stays open, and the caller has to answer or check the
        // notice.
        Until(() => Told != "UIOrganizeTroopPopup" || Seen("NoticePopup") is not null);
    }

    /// <summary>
    /// Follows a battle report to the full log it points to and checks that the log agrees with the
    /// summary. The report's details must have been loaded, and they must hold exactly one battle.
    /// </summary>
    private void AssertListsItsTroops(MailGroup report)
    {
        var mail = (BattleReportMailData)report.RawMails[0];
        var log = mail.DetailData!.localSummaryLogs.Single();
        var address = new BattleEngagement(log, mail.DetailData, mail.SummaryData!.version, mail.SummaryData.baseUrl).TroopInfoURL;
        var document = AzureBlobManager.Instance.GetDataFromJson<LocalFullLogSchema>(address);
        // Result is read only once the task has completed, so it doesn't block the thread.
        Until(() => document.IsCompleted);
        var troops = document.Result!.myMembers;
        // More than one troop means that the log lists allies beside the player.
        Assert.True(troops.Count > 1);
        // The soldiers left in each troop, added up over all kinds, must give the total that the
        // summary names for the player's side.
        Assert.Equal(log.me.end, troops.SelectMany(troop => troop.soldierDetails).Sum(kind => kind.end));
    }

    // Checks that the troop is drawn near its own position on the way home, and not at the city's gate, where the player has seen it
    // before.
    private void AssertGoesHomeFromTheField()
    {
        var troop = Troops.Single();
        // The view has no drawn position to compare until its appearance is there.
        Until(() => FieldObjectManager.Instance.GetFieldObject<Troop>(troop.ViewId) is { TroopAppearance: not null });
        var seen = MathUtil.SwizzleXY(FieldObjectManager.Instance.GetFieldObject<Troop>(troop.ViewId)!.Centre.Position);
        Assert.True(System.Numerics.Vector2.Distance(seen, troop.GetWorldPosition()) < 60);
    }

    // Checks that armies don't jump when the allies' troops leave the rally in one place and part.
    private void AssertNobodyJumps()
    {
        // The last place seen of each army, by object id. An army's first sighting is only
        // recorded, as there is nothing to compare it with.
        var places = new Dictionary<long, System.Numerics.Vector2>();
        for (var frame = 0; frame < 90; frame++)
        {
            // One step of a thirtieth of a second for each pass, so 90 passes watch three seconds.
            Runtime.Run(1 / 30.0, 1 / 30.0);
            foreach (var view in FieldObjectManager.Instance.Views)
            {
                if (view is not BattleTroop { TroopAppearance: not null } army || !army.IsTroopMove())
                    continue;
                var place = MathUtil.SwizzleXY(army.Centre.Position);
                // Only a jump that starts within the camera's view counts. The limit of 5 is the
                // way an army may go between two sightings, which are normally one frame apart.
                if (places.TryGetValue(army.GetObjectId(), out var before) && CameraManager.Instance.ViewBox2D.Contains(before))
                    Assert.InRange(System.Numerics.Vector2.Distance(before, place), 0, 5);
                places[army.GetObjectId()] = place;
            }
        }
        // Without this the check would pass even if no armies had been drawn.
        Assert.True(places.Count > 1);
    }

    /// <summary>
    /// Finds a nest of exactly this level near the city, calls a rally against it and returns that
    /// rally once the player's troop belongs to it. No other rally may be listed at the end, or
    /// Single throws.
    /// </summary>
    private RallyInfoData RallyAgainstNest(int level = 1)
    {
        Cheat("FogAllClear");
        FieldObjectCommon? nest = null;
        for (var i = 0; nest is null && i < 9; i++)
        {
            // Goes through a grid of three by three places, 200 apart, with the city first: i = 0
            // gives (0, 0), i = 1 gives (200, 0), i = 2 gives (-200, 0) and i = 3 gives (0, 200).
            Look(Home + new System.Numerics.Vector2((i + 1) % 3 - 1, (i / 3 + 1) % 3 - 1) * 200);
            nest = Objects.FieldObjects.OfType<FieldObjectMonsterNest>().FirstOrDefault(one => one.GetLevel() == level);
        }
        // Not awaited, because the test itself has to press the buttons that come next.
        PanelActions.StartRally(nest!).Forget();
        FormTroop("rally");
        Until(Rallies.HaveMyRallyTroop);
        return Rallies.RallyInfos.Single();
    }

    [Fact]
    public void The_players_rally_gathers_allies_beats_a_nest_and_everybody_comes_home_with_the_reward()
    {
        var rally = RallyAgainstNest(level: 5);
        // Counts the marching troop too, since its soldiers are away from home by now. When all
        // are back, the two sums at home alone must reach this number again, which shows that
        // nobody died for good.
        var soldiers = AtHome(ESoldierState.Alive) + AtHome(ESoldierState.HeavyDamaged) + Troops.Single().TotalSoldierCount;
        var before = StuffUtil.GetAmount(EStuffType.Item, "Material_Moon_Legend");
        // The same target is refused as already rallied against. Any other id, here 1, is refused
        // because the player already leads a rally.
        Assert.Equal(RallyManager.ERallyStartReason.AlreadyRallyStart, Rallies.CheckForStartRally(rally.Target.GetObjectId()));
        Assert.Equal(RallyManager.ERallyStartReason.StartDuplication, Rallies.CheckForStartRally(1));
        Await(() => EarlyWarningManager.Instance.Categories.Contains(EEarlyWarningCategory.Support));
        Await(() => rally.StationData.stayTroops.Count > 1);

        Cheat("RallyMoveStart");
        Await(() => rally.State == ERallyStateType.Move && Objects.GetTroop(rally.ObjectId) is not null);
        Await(() => rally.State == ERallyStateType.Battle);
        Look(Home);
        // Counted as the battle begins, so that a later fall in the number can only come from the
        // fight.
        var allies = CountAllies();
        // The end of the rally also ends the wait, or a battle without losses among the allies
        // would only run into a timeout. The assertion below then tells the two cases apart.
        Await(() => rally.IsDisposed || CountAllies() < allies);
        Assert.False(rally.IsDisposed, "Only the player's soldiers fall");
        Look(Objects.GetTroop(rally.ObjectId)!.GetWorldPosition());
        Await(() => rally.IsDisposed);
        // Must follow the end of the rally at once, as it watches the very moments in which the
        // troops part.
        AssertNobodyJumps();
        AssertGoesHomeFromTheField();
        Await(() => Troops.Count == 0);
        Until(UIManager.Instance.HasOpened<UIRewardToast>);
        Assert.Contains(
            UIManager.Instance.GetOpenedUI<UIRewardToast>()!.Owner.FindAllBelow<UIStuffIcon>(),
            static icon => icon.StuffId == "Material_Moon_Legend"
        );
        Assert.True(StuffUtil.GetAmount(EStuffType.Item, "Material_Moon_Legend") > before);
        Assert.Equal(soldiers, AtHome(ESoldierState.Alive) + AtHome(ESoldierState.HeavyDamaged));
        Assert.Null(Seen("rallies"));
        var reports = MailManager.Instance.GetMailsOfCategory(EMailCategory.Report).MailGroups;
        AssertListsItsTroops(Assert.Single(reports, group => group.MailContentsType == EMailContentsType.BattleReport));
        // Action points come back when a rally is called off, not when it has fought.
        Assert.DoesNotContain(reports, group => group.MailContentsType == EMailContentsType.ActionPointReturn);
        Assert.Single(reports, group => group.MailContentsType == EMailContentsType.RallyReward);
        Assert.Equal("", Errors());

        // The first staying troop is the leader's, here the player's, and is left out.
        long CountAllies() => Stations.CountSoldiers(rally.StationData.stayTroops.Skip(1));
    }

    [Fact]
    public void A_rally_sets_a_rivals_flag_on_fire_and_its_leader_is_told_also_where_the_map_shows_icons()
    {
        Cheat("FogAllClear");
        Cheat("AllianceRival");
        AllianceBuildingData? flag = null;
        // Takes the flag with the highest object id in the realm, as the cheat has just put up the
        // rival's. The realm's own object is kept, so its state can be checked there after the
        // battle.
        InRealm(_ => flag = Realm!.Feature<global::Realm.MapFeature>().Objects.OfType<AllianceBuildingData>().MaxBy(one => one.objectId));
        Look(flag!.position);
        PanelActions.StartRally(Objects.GetFieldObject(flag.objectId)!).Forget();
        FormTroop("rally");
        // The notice doesn't come in every run, so it is answered only if it is there.
        if (Seen("NoticePopup") is not null)
            Press("button1");
        Until(Rallies.HaveMyRallyTroop);
        var rally = Rallies.RallyInfos.Single();
        Await(() => rally.StationData.stayTroops.Count > 1);
        Cheat("RallyMoveStart");
        List<FieldObjectBase> winners = [];
        // Has to listen before the battle ends, or the victory would be missed.
        BattleManager.Instance.OnBattleResultVictory.Listen(BattleManager.Instance.Life, winners.Add);
        Look(flag.position, 1500);
        Await(() => rally.IsDisposed);
        Until(() => winners.Count > 0);

        InRealm(_ => Assert.Equal(EAllianceBuildingState.Burning, flag.buildingState));
        Await(() => Troops.Count == 0);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_result_that_nobody_has_seen_is_not_told_when_the_same_commander_sets_out_again()
    {
        var rally = RallyAgainstNest(level: 5);
        Cheat("RallyMoveStart");
        // Waits for the battle to begin and then to end. Waiting only for its end would succeed at
        // once, as the troop isn't fighting while it marches.
        Await(() => Objects.GetTroop(rally.ObjectId) is { IsInBattle: true });
        Await(() => Objects.GetTroop(rally.ObjectId) is { IsInBattle: false });
        // The point opposite the nest, seen from the city: with the city at (500, 500) and the
        // nest at (600, 550) it is (400, 450). The result of the battle thus stays out of sight.
        Look(2 * Home - rally.Target.GetWorldPosition());
        Await(() => Troops.Count == 0);

        List<FieldObjectBase> winners = [];
        // Listens only from here on, so whatever is caught comes after the first fight.
        BattleManager.Instance.OnBattleResultVictory.Listen(BattleManager.Instance.Life, winners.Add);
        RallyAgainstNest();
        Look(Home);
        Cheat("RallyMoveStart");
        Await(() => Rallies.RallyInfos.Single().State == ERallyStateType.Move);
        // Two seconds on the march give an old result time to show up. The new rally must not have
        // won within them.
        Runtime.Run(2, 1 / 30.0);
        Assert.Empty(winners);
    }

    [Fact]
    public void The_leader_expels_a_member_changes_the_wanted_kinds_and_calls_it_off()
    {
        var rally = RallyAgainstNest();
        Await(() => rally.Members.Count() == 4);
        Press("rallies");
        Press("details");
        Press("wantSiege");
        Press("expel");
        Press("button1");
        Until(() => rally.Members.Count() == 3);
        // The press above has switched the kind off in the window only. The rally still wants it
        // until the window is closed, which is why the flag is still set here and gone after the
        // close.
        Assert.True(rally.UnitRecommendFlag.HasFlag(ERallyUnitRecommendFlag.Siege));
        // The question about the expulsion must be gone before the window below it can be closed.
        Until(() => Seen("button1") is null);
        Press("close");
        Until(() => !rally.UnitRecommendFlag.HasFlag(ERallyUnitRecommendFlag.Siege));

        Press("details");
        Press("callOff");
        Press("button1");
        Until(() => Told == "UIRallyPopup" && Seen("none") is not null);
        // Exactly one report says that the action points spent on the rally have come back.
        Assert.Single(
            MailManager.Instance.GetMailsOfCategory(EMailCategory.Report).FindMailGroupsOfContentType(EMailContentsType.ActionPointReturn)
        );
        Await(() => Troops.Count == 0);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void An_allys_rally_is_joined_once_and_left_again_while_it_marches()
    {
        var rally = Provoke("AllyRally");
        Look(rally.Target.GetWorldPosition());
        Until(() => Objects.GetFieldObject(rally.Target.GetObjectId()) is not null);
        Objects.GetFieldObject(rally.Target.GetObjectId())!.OnSelect2(default);
        Press("rally");
        Until(() => Seen("readyTime") is not null);
        // The first five characters are minutes and seconds, such as 04:30 for four and a half
        // minutes.
        var proposed = TimeSpan.ParseExact(Seen("readyTime")!.FindBelow<Label>()!.Text[..5], @"mm\:ss", null);
        FormTroop("organize");
        Until(() => rally.StationData.IsJoined());
        // The time shown before setting out must agree with the one worked out for the marching
        // member. Two seconds are allowed for the time that passes in between.
        var way = FieldObjectTimeUtil.GetEstimatedArrivalTime(rally.Members.Single(one => one.objectId == Troops.Single().ObjectId));
        Assert.Equal(way.TotalSeconds, proposed.TotalSeconds, tolerance: 2);
        Assert.Equal("FailedRallyDuplicationJoin", RallyManager.GetJoinRefusal(rally, 0));
        var troop = Troops.Single();
        var soldiers = troop.CurrentSoldierCount;
        // The troop must have arrived and the rally be marching before withdrawal is tried, since
        // leaving on the way is the case tested.
        Await(() => troop.IsStay);
        Await(() => rally.State == ERallyStateType.Move);
        Look(rally.GetWorldPosition());
        Until(() => Objects.GetTroop(rally.ObjectId) is not null);
        Assert.DoesNotContain(Join, UITroopBalloonFloating.GetButtons(Objects.GetTroop(rally.ObjectId)!));

        Press("rallies");
        Press("details");
        Press("withdraw");
        Press("button1");
        Until(() => !rally.StationData.IsJoined() && !troop.IsStay);
        // Leaving costs no soldiers.
        Assert.Equal(soldiers, troop.CurrentSoldierCount);
        Assert.Contains(Join, UITroopBalloonFloating.GetButtons(Objects.GetTroop(rally.ObjectId)!));
        // The rally may end while the game asks the player about a long way. Its id is then unknown.
        FieldObjectRallyTroop.JoinRally(rallyId: 1, troop.ObjectId).Forget();
        Read(StringTable.GetUIToastTextString("FailedNotJoinRallyEnd")!);
        Await(() => rally.IsDisposed);
        Assert.Equal("FailedNotJoinRallyEnd", RallyManager.GetJoinRefusal(rally, 0));
        Assert.Equal("", Errors());
    }

    [Fact]
    public void An_allys_rally_against_a_far_enemy_asks_before_the_peace_shield_goes()
    {
        Cheat("BuffAdd", "PeaceShield_8H");
        InRealm(player =>
        {
            var map = Realm!.Feature<global::Realm.MapFeature>();
            var home = map.CityOf(player);
            // Sorted by distance from the player's city, so that First below gives the nearest
            // ally and Last the farthest enemy. The player's own city is excluded by comparing the
            // objects.
            var cities = map.Objects.OfType<CityData>().OrderBy(one => (one.position - home.position).Length()).ToList();
            var ally = cities.First(one => one.allianceId == home.allianceId && one != home)!;
            var enemy = cities.Last(one => one.allianceId != home.allianceId)!;
            var march = map.Marches.MakeForNeighbour(ally, ally.position)!;
            march.IsOneOff = true;
            Realm!.Feature<global::Realm.RallyFeature>().Found(march, enemy, TimeSpan.FromMinutes(5), default, 100_000);
        });
        Until(() => Rallies.RallyInfos.Count > 0);
        // The target is far away, so the client knows only a summary of the city and not the field
        // object.
        Assert.IsType<CitySummary>(Rallies.RallyInfos.Single().Target);
        Press("rallies");
        Press("join");
        FormTroop("organize");
        Until(() => Seen("NoticePopup") is not null);
        // The question is still unanswered: the shield holds and no troop has left.
        Assert.Equal((true, 0), (BuffManager.Instance.HasPeaceShield, Troops.Count));
    }

    [Fact]
    public void An_enemys_rally_stands_below_the_allies_and_warns_when_it_marches_on_the_player()
    {
        // Comes first so that the enemy's rally is the second in the list.
        Provoke("AllyRally");
        var enemy = Provoke("RallyOnMe");
        Assert.Equal((false, ERelationship.Enemy), (enemy.IsAllyRally, enemy.GetRelationship()));
        Press("rallies");
        Press("details");
        Until(() => Seen("nobody") is not null);

        Cheat("RallyMoveStart");
        Await(() => EarlyWarningManager.Instance.Categories.Contains(EEarlyWarningCategory.RallyAttack));
        Await(Rallies.IsMyCityUnderRallyAttack);
        // While a rally attack is on its way to the city, the player may not move it elsewhere.
        Assert.False(TroopManager.Instance.CanTeleport());
        Await(() => enemy.IsDisposed && Told == "UIRallyPopup");
        Assert.Equal("", Errors());
    }

    [Fact]
    public void An_ally_under_a_rally_is_reinforced_from_the_list()
    {
        var enemy = Provoke("RallyOnAlly");
        // This troop waits outside the city. It is too large to stay with the ally, so another has to be formed.
        Send(target: null, AllianceUtil.GetStationMaxTroopSize((IFieldObjectStayable)enemy.Target) + 1);
        Until(() => TroopManager.Instance.FindWaiting(moreThan: 0) is not null);
        Press("rallies");
        Press("join");
        FormTroop("organize");
        Until(() => enemy.StationData.IsJoined());
        // The troop heads for the attacked ally's city, not for the place where the enemy's rally
        // gathers.
        Assert.Contains(Troops, troop => troop.MoveTargetObjectId == enemy.Target.GetObjectId());
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_record_without_a_leaders_city_is_left_out()
    {
        // The leader's summary is that of a nest instead of a city, so the record must be dropped
        // without an entry in the list.
        Rallies.UpdateRallyInfo(
            new RallyInfo
            {
                rallyObjectId = 7,
                leaderSummaryData = new MonsterNestSummaryData(),
                targetSummaryData = new MonsterNestSummaryData(),
            }
        );
        Assert.False(Rallies.IsExistRally);
    }
}
