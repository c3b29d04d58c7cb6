/*
 * Plays marches, fights, gathering, plundering and healing through the game's own windows,
 * managers and data objects. A typical test picks a target with Nearest or Monster, sends an army
 * with Send, and waits with Await or Until for a state before it asserts, because marches and
 * fights take time. FiguresOf leads from a troop's data object to its view and counts what is
 * drawn there. Objects and views can be used again for something else, so tests remember ids and
 * starting amounts before a fight and compare with those afterwards. The last test needs no fight:
 * it runs the formation rules over many mixes of soldiers.
 */
using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

public sealed class FightTests : WarTest
{
    /// <summary>
    /// An idle monster leaves it to the test's own troop to start the fight. Callers size their
    /// armies as multiples of its CurSoldierAmount, so the intended odds hold whatever that amount
    /// is.
    /// </summary>
    private FieldObjectNpcTroop Monster() => Nearest<FieldObjectNpcTroop>(static one => one is { NpcLevel: 3, IsInBattle: false });

    /// <summary>
    /// Counts drawn figures, not soldiers. The result is 0 if the troop has no view, if the view is
    /// not a Troop, or if its appearance does not exist yet, so a positive count also proves that
    /// the troop is drawn.
    /// </summary>
    private static int FiguresOf(FieldObjectTroop troop) =>
        (FieldObjectManager.Instance.GetFieldObject(troop.ObjectId) as Troop)?.TroopAppearance?.AllTroopers.Count ?? 0;

    /// <summary>The boss's panel shows how many soldiers it has left, and so does the window in which a troop is formed.</summary>
    [Fact]
    public void A_kingdoms_boss_makes_no_secret_of_its_strength()
    {
        // The boss stands to the east of the city.
        Look(Home + new Vector2(200, 0));
        // Single fails unless exactly one raid boss is known, so the look to the east must come
        // first.
        var boss = Objects.FieldObjects.OfType<FieldObjectRaidBoss>().Single();
        Assert.True(boss.CurSoldierAmount > 0);
        // Foes is read through a null check: if there is no outlook at all, null is compared with
        // a positive amount and the test fails.
        Assert.Equal(boss.CurSoldierAmount, FightOutlook.Of(boss, ETargetType.Action, [])?.Foes);
    }

    [Fact]
    public void Soldiers_are_trained_beat_a_monster_gather_come_home_and_are_healed()
    {
        Open(EBuildingType.InfantryTraining, "InfantryTraining");
        Press("Train");
        // The job must exist before the next line hands it to WaitFor.
        Until(() => TrainingManager.Instance.JobAt(Find(EBuildingType.InfantryTraining)) is not null && Told == "");
        WaitFor(TrainingManager.Instance.JobAt(Find(EBuildingType.InfantryTraining))!);
        Visit(EBuildingType.InfantryTraining);
        Until(() => TrainingManager.Instance.JobAt(Find(EBuildingType.InfantryTraining)) is null);
        // Measured after the training job has gone and before a troop leaves. The fight moves
        // soldiers from one state to the other, so only the sum can be compared later: 1000 well
        // and 0 wounded may become 940 and 60, which still makes 1000.
        var (well, wounded) = (AtHome(ESoldierState.Alive), AtHome(ESoldierState.HeavyDamaged));

        var monster = Monster();
        // Both values are taken before the fight. The id is needed to tell whether the object
        // still stands for this monster, and the number of figures is what the losses are measured
        // against.
        var (monsterId, figures) = (monster.ObjectId, FiguresOf(monster));
        var troop = Send(monster, 2 * monster.CurSoldierAmount);
        var casts = 0;
        // Listening begins before the troop is in battle, so that its first cast is counted too.
        // Casts of other troops add 0.
        BattleManager.Instance.OnSkillStarted.Listen(cast => casts += cast.Troop.IsMine() ? 1 : 0);
        Await(() => troop.IsInBattle);
        // The waits follow the course of a fight: numbers appear, figures fall, and then the
        // monster is gone. Checking only the end would not show that the fight was drawn.
        Until(() => DamageTextUpdater.Instance.Numbers.Any());
        Until(() => FiguresOf(monster) < figures);
        Until(() => !monster.IsStill(monsterId));
        Assert.NotEqual(0, casts);

        var point = Nearest<FieldObjectGatherable>(static one =>
            one is { CanGather: true, GatherObjectType: EGatherObjectType.Plantation }
        );
        // The troop goes straight on from the battlefield, so it gathers with the wounded it
        // already has, and both load and wounded come home together.
        troop.ProcessRequestMoveWithConditionCheck(point);
        Await(() => troop.GatherUpdater.CurrentLoadAmount > 0);
        // Read while the load is still with the troop, so that what it delivers at home shows as
        // an increase.
        var food = Owned(ECurrencyType.Food);
        troop.RequestMoveToHome();
        Await(() => Troops.Count == 0);
        // Food and soldiers are compared five steps after the troop has left the list, which gives
        // the counts at home time to change.
        Runtime.Step(5);
        Assert.True(Owned(ECurrencyType.Food) > food);
        Assert.True(AtHome(ESoldierState.HeavyDamaged) > wounded);
        Assert.Equal(well + wounded, AtHome(ESoldierState.Alive) + AtHome(ESoldierState.HeavyDamaged));

        Open(EBuildingType.Hospital, "SoldierCure");
        Press("Heal");
        Until(() => SoldierCureManager.Instance.IsRunning && Told == "");
        WaitFor(SoldierCureManager.Instance.RunningTimeJob!);
        Visit(EBuildingType.Hospital);
        // Healing must bring back those who were wounded before the fight as well, so the number
        // of the living has to reach the whole sum.
        Until(() => AtHome(ESoldierState.Alive) == well + wounded);
        Assert.Equal("", Errors());
    }

    /// <summary>An awakening that only gives stats has no effect of its own, so the skill keeps the usual one.</summary>
    [Fact]
    public void The_skill_of_an_awakened_commander_is_seen()
    {
        var monster = Monster();
        var troop = Send(monster, monster.CurSoldierAmount);
        // The level is changed in the realm's own data, after the troop has been sent and before
        // it fights.
        InRealm(player => player.Part<global::Realm.Army>().Commanders[troop.PrimaryCommanderId].awakenLevel = 1);
        // The effect awaited below depends on who leads. If another commander were chosen, the
        // test would fail here with a clear reason and not in the wait for the effect.
        Assert.Equal("Sylva", troop.GetPrimaryCommanderData()?.Name);
        Await(() => troop.IsInBattle);
        Until(() => SkillManager.Instance.Effects.Any(static effect => effect.Name == "SkillArrows"));
    }

    [Fact]
    public void The_winner_plants_a_flag_before_he_goes_home()
    {
        var monster = Monster();
        var troop = Send(monster, 3 * monster.CurSoldierAmount);
        Await(() => troop.IsInBattle);
        var view = FieldObjectManager.Instance.GetFieldObject(troop.ObjectId)!;
        // The flag is part of the view from the start but inactive, so the search has to find
        // inactive objects too.
        var flag = view.Owner.FindAllBelow<WorldSprite>().Single(static one => one.Owner.Name == "Standard").Owner;
        Assert.False(flag.Active);
        // The order is what counts here: the flag appears only when the troop is out of battle,
        // goes again within 4 seconds, and only then is the troop on its way home.
        Until(() => flag.Active);
        Assert.False(troop.IsInBattle);
        Until(() => !flag.Active, seconds: 4);
        Until(() => troop.CurrentTroopState == TroopState.ReturningHome);
    }

    [Fact]
    public void What_was_found_is_told_when_it_hides_nobody_who_fights()
    {
        var monster = Monster();
        var troop = Send(monster, monster.CurSoldierAmount);
        Await(() => troop.IsInBattle);
        Area? cover = null;
        // The condition also stores what it finds: the wait ends with the first portrait that
        // covers a part of the screen, and that area is kept in cover.
        Until(() => (cover = FightCover.Current.Portraits.Find(static one => one.Cover is not null)?.Cover) is not null);
        var camera = CameraManager.Instance;
        // This is the way on the field from the point at 70 percent of the screen's height to the
        // screen's middle. Adding it to the portrait's place gives the view point that puts the
        // portrait at 70 percent: on a screen 1000 high it moves to 700, where it is in the way of
        // the toast.
        var below = camera.ScreenToFieldPoint(Screen.Size / 2) - camera.ScreenToFieldPoint(Screen.Size * new Vector2(0.5f, 0.7f));
        Look(MathUtil.SwizzleXY(camera.ScreenToFieldPoint(cover!.Value.Centre) + below));
        UIRewardSystem.Instance.ShowToast([new StuffData { type = EStuffType.Currency, amount = 1 }]);
        Runtime.Run(1, 1 / 30.0);
        Assert.Null(Seen("RewardToast"));
        Look(Home);
        // The toast is not asked for a second time, so it must have been held back while the
        // portrait was there and not dropped.
        Until(() => Seen("RewardToast") is not null);
    }

    [Fact]
    public void Men_take_up_their_part_in_each_new_fight_and_forget_it_at_their_fire()
    {
        var troop = Send(null, 1000, archers: 1000);
        Await(() => !troop.IsMovingState);
        Look(troop.Position);
        var view = (Troop)FieldObjectManager.Instance.GetFieldObject(troop.ObjectId)!;
        // The formation is changed by hand below, so the troop must first have settled at its
        // camp.
        Until(view.IsAtCamp);
        var men = view.TroopAppearance!;
        men.SetFormation(battle: true, immediate: false);
        Assert.Contains(men.AllTroopers, static one => one.Role.HasDrill);
        men.Cheer();
        men.EndCheer();
        // The second fight follows a cheer without a rest between them. Drills have to be given
        // out again here, and not just the first time.
        men.SetFormation(battle: true, immediate: false);
        Assert.Contains(men.AllTroopers, static one => one.Role.HasDrill);
        men.SetAnimImmediate(AnimationType.Idle);
        men.SetFormation(battle: false, immediate: false);
        // In battle it is enough that some men have a drill, but at the fire each man must sit,
        // without a drill and unlocked. Comparing the three flags as one tuple shows in a failure
        // which of them is wrong.
        Assert.All(
            men.AllTroopers,
            static one => Assert.Equal((true, false, false), (one.Role.IsSeated, one.Role.HasDrill, one.Role.IsLocked))
        );
    }

    [Fact]
    public void A_fight_moves_the_map_only_when_it_would_hardly_be_seen()
    {
        Look(Home);
        var free = HudRim.FreePart(UIManager.Instance.RootCanvas.Scale);
        // With a free part 1000 wide, a shift of 300 leaves 70 percent of the fight in it and the
        // camera stays. A shift of 500 leaves half, and the camera moves. A fight somewhat larger
        // than the free part does not move it either, since no movement could show it whole.
        Assert.False(Moves(free.Grown(-1)));
        Assert.False(Moves(free.Grown(50)));
        Assert.False(Moves(free with { X = free.X + free.Width * 0.3f }));
        Assert.True(Moves(free with { X = free.X + free.Width * 0.5f }));

        // The lock is read directly after the request, as it tells whether a movement has begun.
        // The two seconds that follow let such a movement end before the next case.
        bool Moves(Area fight)
        {
            CameraManager.Instance.ShowFight(fight);
            var moves = CameraManager.Instance.CameraLocked;
            Runtime.Run(2, 1 / 30.0);
            return moves;
        }
    }

    [Fact]
    public void Who_follows_an_army_into_a_fight_that_he_sees_stays_with_it()
    {
        var monster = Monster();
        var troop = Send(monster, 3 * monster.CurSoldierAmount);
        Look(troop.Position);
        CameraManager.Instance.SetCameraTrackingTarget(troop);
        Await(() => troop.IsInBattle);
        var army = FieldObjectManager.Instance.GetFieldObject(troop.ObjectId)!;
        // Looks at most 20 times, 0.1 seconds apart, and stops early if the fight ends. The view
        // must lie exactly on the centre of the drawn army, which can differ from the position in
        // its data.
        for (var left = 20; left > 0 && troop.IsInBattle; left--)
        {
            Runtime.Run(0.1, 1 / 30.0);
            Assert.Equal(MathUtil.SwizzleXY(army.Centre.Position), CameraManager.Instance.ViewPointOnField);
        }
    }

    [Fact]
    public void Who_follows_an_army_to_a_boss_sees_that_too_and_the_view_rests()
    {
        Look(Home + new Vector2(200, 0));
        var boss = Objects.FieldObjects.OfType<FieldObjectRaidBoss>().Single();
        var troop = Send(boss, 8000);
        CameraManager.Instance.SetCameraTrackingTarget(troop);
        Await(() => troop.IsInBattle);
        // The camera gets 1.6 seconds to take both sides into view. Its view point is then noted
        // and must be exactly the same 0.6 seconds later.
        Runtime.Run(1.6, 1 / 30.0);
        var view = CameraManager.Instance.ViewPointOnField;
        var dragon = (RaidBoss)FieldObjectManager.Instance.GetFieldObject(boss.ObjectId)!;
        var free = HudRim.FreePart(UIManager.Instance.RootCanvas.Scale);
        Assert.True(free.Contains(FightCover.OnScreen(Lens.Main!, dragon.Body).Centre));
        Assert.True(free.Contains(Lens.Main!.ToScreen(new Vector3(troop.GetVisualPosition(), 0))));
        Runtime.Run(0.6, 1 / 30.0);
        // Without this check the view could be at rest for another reason, namely that the fight
        // is over.
        Assert.True(troop.IsInBattle);
        Assert.Equal(view, CameraManager.Instance.ViewPointOnField);
    }

    [Fact]
    public void A_dragon_that_falls_out_of_sight_leaves_nothing_behind()
    {
        // The body comes straight from the pool, without a boss around it, so nothing else can
        // return it: the fall itself must park it, even though it is not seen.
        var body = ObjectPool.Take("DragonBody", Trooper.Field)!.Find<DragonBody>()!;
        body.IsSeen = false;
        body.Fall(Trooper.Field);
        Runtime.Run(6, 1 / 30.0);
        Assert.True(body.Owner.IsParked);
    }

    [Fact]
    public void Two_strangers_keep_their_colours_when_their_fight_is_over()
    {
        Look(Home);
        Cheat("BattleStage", "3");
        FieldObjectCommon? one = null;
        // Waits until a stranger and his target both pass IsFighter. The target may be unknown, in
        // which case the lookup gives null and the pattern does not match.
        Await(() =>
            (
                one = Objects.FieldObjects.FirstOrDefault(static one =>
                    IsFighter(one) && IsFighter(Objects.GetFieldObject(one.BattleTargetObjectId))
                )
            )
                is not null
        );
        var (first, second) = (ViewOf(one!.ObjectId), ViewOf(one.BattleTargetObjectId));
        var colours = (first.CampColor, second.CampColor);
        // If both had the same colour, keeping it would prove nothing.
        Assert.NotEqual(colours.Item1, colours.Item2);
        Await(() => !first.IsInBattle() || !second.IsInBattle());
        Runtime.Run(0.5, 0.1);
        Assert.Equal(colours, (first.CampColor, second.CampColor));

        static Troop ViewOf(long id) => (Troop)FieldObjectManager.Instance.GetFieldObject(id)!;
        // Asking for figures makes sure that there is a Troop view, which ViewOf relies on in its
        // cast.
        static bool IsFighter(FieldObjectCommon? one) =>
            one is FieldObjectUserTroop { IsInBattle: true } troop
            && troop.GetRelationship() == ERelationship.Opponent
            && FiguresOf(troop) > 0;
    }

    [Fact]
    public void Drawn_simply_armies_and_monsters_show_only_who_leads_them_and_the_banner()
    {
        var monster = Monster();
        var troop = Send(monster, 3 * monster.CurSoldierAmount);
        // Both sides need more than 3 figures, or the limit of 3 below would hold even without the
        // option.
        Await(() => troop.IsInBattle && FiguresOf(troop) > 3 && FiguresOf(monster) > 3);
        FieldObjectTroop[] fighters = [troop, monster];
        var all = Array.ConvertAll(fighters, FiguresOf);
        // No time runs between these switches, so losses in the fight cannot change the counts,
        // and the full number must come back exactly.
        Options.Simplification = true;
        Assert.All(fighters, static one => Assert.InRange(FiguresOf(one), 1, 3));
        Options.Simplification = false;
        Assert.Equal(all, Array.ConvertAll(fighters, FiguresOf));
        // The option stays on while the fight ends: the troop's change of formation must not bring
        // its soldiers back into the picture.
        Options.Simplification = true;
        Await(() => !troop.IsInBattle);
        Assert.InRange(FiguresOf(troop), 1, 3);
    }

    [Fact]
    public void One_who_leaves_ends_no_other_fight_and_only_the_winner_is_rewarded()
    {
        var monster = Monster();
        var (id, soldiers) = (monster.ObjectId, monster.CurSoldierAmount);
        // The one who stays has twice the monster's soldiers, so that he can win after the other
        // has left.
        var (leaving, staying) = (Send(monster, soldiers), Send(monster, 2 * soldiers));
        Await(() => leaving.IsInBattle && staying.IsInBattle);
        leaving.RequestHold();
        Until(() => !leaving.IsInBattle);
        // The monster must go on fighting the second troop at the moment the first is out.
        Assert.True(monster.IsInBattle);
        Until(() => !monster.IsStill(id) && !staying.IsInBattle);
        Runtime.Step(5);
        // The two counts are compared together: the one who left has no kill, and the one who
        // stayed has exactly one.
        Assert.Equal((0, 1), (leaving.NpcKillCount, staying.NpcKillCount));
        Assert.Equal("", Errors());
    }

    [Fact]
    public void An_army_sweeps_away_a_handful()
    {
        var monster = Nearest<FieldObjectNpcTroop>(static one => one is { NpcLevel: 1, IsInBattle: false });
        var id = monster.ObjectId;
        Send(monster, 8000);
        Await(() => monster.IsInBattle);
        Until(() => !monster.IsStill(id) || !monster.IsInBattle, seconds: 5);
    }

    [Fact]
    public void A_beaten_troop_limps_home_deaf_to_orders_and_nobody_is_lost()
    {
        // The wounded are counted as well, because the beaten soldiers may come back in that
        // state: the sum must stay the same although 20 men lose their fight.
        var all = AtHome(ESoldierState.Alive) + AtHome(ESoldierState.HeavyDamaged);
        var troop = Send(Monster(), 20);
        Await(() => troop.CurrentTroopState == TroopState.Defeating);
        // Without soldiers, only the troop's commander is drawn.
        Until(() => FiguresOf(troop) == 1, seconds: 2);
        // The order goes straight to the server and not through the troop's own methods. The
        // beaten troop must still reach home, which the next wait checks.
        NetworkManager.Instance.SendToServer(new CS_TROOP_STOP { objectId = troop.ObjectId }, ignoreTimeoutMsg: true);
        Await(() => Troops.Count == 0);
        Runtime.Step(5);
        Assert.Equal(all, AtHome(ESoldierState.Alive) + AtHome(ESoldierState.HeavyDamaged));
    }

    [Fact]
    public void A_weak_city_is_plundered()
    {
        var city = Nearest<FieldObjectCity>(static one => one is { IsMyCity: false, ShieldState: false, OwnerCityLevel: <= 5 });
        var troop = Send(city, 8000);
        Await(() => city.IsInBattle);
        Await(() => troop.CurrentTroopState == TroopState.ReturningHome);
        Await(() => Seen("BattleVictory") is not null);
        Assert.All(troop.LoadedResources, static cargo => Assert.Equal(ETroopCurrencyObtainType.LootCity, cargo.obtainType));
        // The check of each cargo above would also pass for an empty list, so this one has to
        // prove that there was loot.
        Assert.NotEmpty(troop.LoadedResources);
        Assert.False(city.IsInBattle);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_gatherer_is_driven_from_its_point_which_the_winner_takes()
    {
        Look(Home);
        // Others must first have sent gatherers, so the test waits until at least one point fits.
        // Nearest then chooses with the same condition.
        Await(() => Objects.FieldObjects.Any(IsWeaklyHeld));
        var point = Nearest<FieldObjectGatherable>(IsWeaklyHeld);
        var troop = Send(point, 8000);
        Await(() => point.IsInBattle);
        Await(() => point.GatheringTroopObjectId == troop.ObjectId);
        Assert.False(point.IsInBattle);
        Assert.Equal("", Errors());

        // A smaller troop carries so little that it would have gone home before the attackers arrive.
        static bool IsWeaklyHeld(FieldObjectCommon one) =>
            one is FieldObjectGatherable { GatheringTroop.CurrentSoldierCount: > 300 and < 4000 } && !one.IsMineOrAlly();
    }

    /// <summary>
    /// While the game asks whether to begin a war, the target may leave the map. Its object may then be used for another target.
    /// </summary>
    [Fact]
    public void Nobody_is_attacked_in_place_of_a_target_that_has_gone()
    {
        var troop = Send(null, 1000);
        Await(() => !troop.IsMovingState);
        var target = Stranger(900_001);
        // Dropping the troop on the stranger brings up the question, and the target is removed
        // while that is still open.
        target.OnDrop([troop]);
        Until(() => Seen("NoticePopup") is not null);
        Objects.DestroyFieldObject(900_001, EDestroyReason.OutOfViewSync);
        // Proves the situation the test is about: the very same object now stands for another
        // target. Without this, the answer below would meet only a missing target.
        Assert.Same(target, Stranger(900_002));
        Runtime.Run(0.5, 1 / 30.0);
        var agrees = StringUtil.FormatUI("Button_OK");
        Fingers.Tap(
            Seen("NoticePopup")!.FindAllBelow<UIORVEKButton>().First(button => button.Owner.ActiveInTree && button.Text == agrees)!.Owner
        );
        Runtime.Run(2, 1 / 30.0);
        Assert.Null(Seen("NoticePopup"));
        // After the player has agreed, the troop must neither move nor have a target.
        Assert.Equal((false, 0), (troop.IsMovingState, troop.MoveTargetObjectId));

        FieldObjectCommon Stranger(long id) =>
            Objects.CreateFieldObject(
                Records.UserTroop(id, troop.Position + new System.Numerics.Vector2(30, 0)),
                isFieldSpawnInView: false
            )!;
    }

    [Fact]
    public void Nobody_walks_over_the_roofs_of_the_own_city()
    {
        var troop = Send(null, 1000);
        Await(() => !troop.IsMovingState);
        Look(Home, 94);
        var view = FieldObjectManager.Instance.GetFieldObject(troop.ObjectId)!;
        Assert.True(view.Owner.Active);
        troop.RequestMoveToHome();
        var city = (City)FieldObjectManager.Instance.GetFieldObject(MyCharacterContextManager.Instance.CityObjectId)!;
        // Below 0.9 the troop is inside the walls, which are at 1. The view may also have been
        // given to another object by then, and so its id is asked first.
        Until(() => view.GetObjectId() != troop.ObjectId || city.MeasureFromMiddle(troop.Position) < 0.9f);
        Runtime.Step(2);
        Assert.False(view.Owner.Active);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void The_march_list_sends_the_ticked_troops_and_closes_when_its_target_goes()
    {
        var (first, second, third) = (Send(null, 1000), Send(null, 1000), Send(null, 1000));
        Await(() => Troops.TrueForAll(static troop => !troop.IsMovingState));
        var monster = Monster();
        monster.RequestMarch();
        Press("several");
        // All troops are ticked at first. When one leaves the list, the rows below it show other troops, whose ticks must stay right.
        first.RequestMoveToHome();
        Await(() => Troops.Count == 2);
        // All troops are ticked at first, so this tap takes the tick away: the second troop must
        // stay while the third marches.
        Tick(second);
        Press("marchAll");
        Until(() => third.MoveTargetObjectId == monster.ObjectId);
        Assert.False(second.IsMovingState);
        Until(() => Seen("UITroopProcessionLayerPopup") is null);

        monster.RequestMarch();
        Until(() => Seen("organize") is not null);
        Assert.Null(Seen("marchAll"));
        // The third troop is on its way to this monster and will beat it. The window, opened again
        // for the same target, must then close by itself.
        var id = monster.ObjectId;
        Await(() => !monster.IsStill(id));
        Until(() => Seen("organize") is null, seconds: 2);
        Assert.Equal("", Errors());

        // The list gets half a second to settle before the tap. The row is found by the troop it
        // shows and not by its place, because rows change their troop when another leaves, and
        // inactive rows are passed over.
        void Tick(FieldObjectUserTroop troop)
        {
            Runtime.Run(0.5, 1 / 30.0);
            Fingers.Tap(
                Seen("several")!
                    .Parent!.FindAllBelow<UITroopProcessionListItem>()
                    .Single(row => row.Owner.Active && row.UserTroop == troop)
                    .Owner
            );
        }
    }

    [Fact]
    public void Views_that_have_fought_show_nothing_of_it_in_their_next_use()
    {
        Look(Home, 900);
        Cheat("BattleStage", "6");
        // Both effects and numbers must have been there, or the empty lists at the end would prove
        // nothing.
        Until(() => SkillManager.Instance.Effects.Any() && DamageTextUpdater.Instance.Numbers.Any());
        Runtime.Run(6, 1 / 30.0);
        // The camera goes far away from the fights, so that their views are given up and the lists
        // they had filled can be checked.
        Look(new System.Numerics.Vector2(500, 500));
        Runtime.Run(10, 1 / 30.0);
        Assert.Empty(SkillManager.Instance.Effects);
        Assert.Empty(DamageTextUpdater.Instance.Numbers);
        Assert.Equal(0, UnitUpdater.Instance.Count);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void Any_mix_of_soldiers_stands_in_no_more_lines_than_there_may_be()
    {
        var rules = new TroopFormationRules(DataContext.Tables.TroopFormation);
        int[] kinds = [11, 13, 21, 31, 41];
        // Each bit of mix stands for one kind, so the numbers 1 to 31 give every mix but the empty
        // one. With mix = 5, binary 00101, the kinds 11 and 21 take part.
        foreach (var amount in (long[])[1, 49, 5000, 2_000_000])
            for (var mix = 1; mix < 1 << kinds.Length; mix++)
            {
                var soldiers = kinds
                    .Where((_, index) => (mix >> index & 1) == 1)
                    .ToList()
                    .ConvertAll(kind => new SoldierData { templateId = kind, amount = amount });
                var lines = rules.CreateTroopersData(ETroopFormationType.Default, soldiers);
                Assert.InRange(lines.Count, 1, TroopFormationRules.GetMaxTrooperLine(ETroopFormationType.Default));
                Assert.All(
                    lines,
                    line => Assert.InRange(line.Kinds.Length, 1, rules.GetMaxTrooperPerLine(ETroopFormationType.Default, line.Appearance))
                );
                // Kinds with the same tens share an appearance. 11 and 13 both give 1, so a mix of
                // these two has one appearance, and all five kinds have four. No appearance may be
                // lost when lines are limited.
                Assert.Equal(
                    soldiers.DistinctBy(static one => one.templateId / 10).Count(),
                    lines.DistinctBy(static line => line.Appearance).Count()
                );
            }
    }
}
