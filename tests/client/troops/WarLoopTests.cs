/*
 * Plays the main loop through the real screens: a building or target is opened, buttons are
 * pressed, and Until or WaitFor lets time pass until the state has changed. The long test carries
 * its soldier, wounded, wood and action point counts from step to step, so its sections depend on
 * their order. The other two tests check orders given to troops that are already out: staying
 * after a fight, and a recall whose row changes under the finger.
 */
using DataCenter;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests what players do most: train soldiers, beat a monster, gather, and heal the wounded.</summary>
public sealed class WarLoopTests : ArmyTest
{
    [Fact]
    public void Train_march_beat_a_monster_gather_come_home_and_heal()
    {
        var barracks = EBuildingType.InfantryTraining;
        // The baseline for all later sums. From here on, soldiers is the number expected at home
        // when nobody is away or newly wounded.
        var (soldiers, woundedBefore) = (AtHome, Wounded);
        Open(barracks, "InfantryTraining");
        Press("Tier1");
        Press("Train");
        Until(() => TrainingManager.Instance.JobAt(Find(barracks)) is not null && Told == "");
        var job = TrainingManager.Instance.JobAt(Find(barracks))!;
        // Added before the job ends; the trained soldiers count as at home only after the visit to
        // the barracks below.
        soldiers += job.TrainingCount;
        WaitFor(job);
        Visit(barracks);
        Until(() => AtHome == soldiers);

        // The troop wins, but is so small that some soldiers are wounded.
        TroopManager.Instance.ReturnOnNPCBattleEnd = true;
        var monster = LookAtMonster();
        var monsterId = monster.ObjectId;
        var formation = Form(monster);
        // Drops the proposed line-up, so that exactly 400 soldiers of the first row march.
        formation.Empty();
        formation.SetAmount(formation.Rows[0], 400);
        // The points that should remain once the march is paid for.
        var (leader, points) = (formation.Primary!, ActionPoints - formation.ActionPoints);
        var experience = leader.AccumulatedExp;
        Assert.Equal(DifficultyPowerHelper.EExpectedDifficulty.Victory, formation.Outlook?.Outcome);
        var won = new List<long>();
        using var listening = new Lifetime();
        // Gathers the amounts of each win that is announced until the test ends.
        SpoilsManager.Instance.OnWon.Listen(
            listening,
            commander => won.AddRange(SpoilsManager.Instance.JustWon(commander).Select(static one => one.amount))
        );
        // Seven gems serve as a marker: if their icon shows up in the reward toast, the earlier
        // report was mistaken for this fight's.
        var gems = StuffData.Of(ECurrencyType.Gem, 7);
        var earlier = new LocalSummaryLogSchema
        {
            me = new LocalSummaryMemberSchema
            {
                npcReward = new NPCRewardSchema { exp = 1, stuffs = [gems] },
            },
        };
        March();
        // This report belongs to an earlier fight of the commander, whose rewards are in the city already.
        SpoilsManager.Instance.TakeReport(
            leader.TemplateId,
            new GlobalLogSchema
            {
                result = EBattleResult.Win,
                endTime = TimeUtil.Now,
                localSummaryLogs = [earlier],
            }
        );
        // Forgets whatever the earlier report announced, so that the check for spoils below can be
        // met only by the real fight.
        won.Clear();
        Assert.Equal((soldiers - 400, ECommanderStateType.InField), (AtHome, leader.State));
        WaitForAllToBeHome();
        Assert.NotEmpty(won);
        Until(UIManager.Instance.HasOpened<UIRewardToast>);
        Assert.DoesNotContain(
            UIManager.Instance.GetOpenedUI<UIRewardToast>()!.Owner.FindAllBelow<UIStuffIcon>(),
            static icon => icon is { StuffType: EStuffType.Currency, TemplateId: (int)ECurrencyType.Gem }
        );
        // Allows up to two points that come back by themselves during the march.
        Assert.InRange(ActionPoints, points, points + 2);
        Assert.Null(FieldObjectContextManager.Instance.GetFieldObject<FieldObjectCommon>(monsterId));
        Assert.True(leader.AccumulatedExp > experience);
        Assert.True(Wounded > woundedBefore);
        // Soldiers only move between healthy and wounded, so the sum is unchanged and nobody has
        // died.
        Assert.Equal(soldiers + woundedBefore, AtHome + Wounded);

        var forest = LookAtWood();
        var (wood, lying) = (Owned(ECurrencyType.Wood), forest.TotalAmount);
        // The proposed troop can carry the whole forest, with at most 100 to spare.
        Assert.InRange(Form(forest).Load, lying, lying + 100);
        March();
        Until(() => Owned(ECurrencyType.Wood) >= wood + lying, seconds: 3600);
        // The main screen counts the wood only when its flying icons have arrived.
        Assert.True(TrailEffectManager.Instance.IsCurrencyHeld("Wood"));
        WaitForAllToBeHome();

        CameraManager.Instance.DistanceFromViewPoint = 260;
        Open(EBuildingType.Hospital, "SoldierCure");
        Press("Heal");
        Until(() => SoldierCureManager.Instance.IsRunning && Told == "");
        WaitFor(SoldierCureManager.Instance.RunningTimeJob!);
        Visit(EBuildingType.Hospital);
        Until(() => !SoldierCureManager.Instance.IsRunning);
        // With everyone healed, the wounded from before the test count as healthy too.
        Assert.Equal((soldiers + woundedBefore, 0), (AtHome, Wounded));
        Assert.Equal("", Errors());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_is_told_to_wait_with_the_loot_does_so_though_he_marches_or_fights_by_then(bool isFighting)
    {
        // Troops would go home after the fight by default, so only the toggle set below can keep
        // this one in the field.
        TroopManager.Instance.ReturnOnNPCBattleEnd = true;
        var monster = LookAtMonster();
        Form(monster);
        March();
        var troop = TroopManager.Instance.GetPlayerUserTroops().Single();
        // The order is given either on the way or in the middle of the fight, depending on the
        // case.
        Until(() => isFighting ? troop.IsInBattle : troop.IsMovingState, seconds: 600);
        monster.OnSelect2(CameraManager.Instance.FieldToScreenPoint(new(monster.Position, 0)));
        Until(() => Seen("stay") is not null);
        Seen("stay")!.Find<Toggle>()!.IsOn = true;
        Until(() => !monster.IsAlive, seconds: 600);
        // Leaves time for a march home to begin, which would end the Holding state.
        Runtime.Run(5, 1 / 30.0);
        Assert.Equal((TroopState.Holding, ""), (troop.CurrentTroopState, Errors()));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_march_is_not_called_home_by_a_tap_that_began_on_another(bool isAnother)
    {
        // Two troops are needed, so that the row can change from one to the other.
        foreach (var target in new[] { LookAtWood(), LookAtMonster() })
        {
            Form(target);
            March();
        }
        UITroopDetailPopup.Open();
        Until(() => Told == "UITroopDetailPopup");
        Runtime.Run(0.5, 1 / 60.0);
        var rows = Seen("UITroopDetailPopup")!.FindAllBelow<UITroopDetailItem>();
        var (row, first, second) = (rows[0], rows[0].BoundTroop!, rows[1].BoundTroop!);
        var recall = row.FindAllBelow<UIORVEKButton>().First(static one => one.Text == StringTable.GetUIString("TroopList_Recall"))!;
        // Only presses down on the recall button; the finger is lifted after the row has been
        // given its data again.
        Fingers.Down(recall.Owner.MakeRect().OnScreen.Centre);
        Runtime.Step(2);
        // The row now shows the other troop, as it does when the first one comes home.
        row.SetData(isAnother ? second : first, isSelected: false);
        Fingers.Up();
        Runtime.Run(2, 1 / 30.0);
        // When the row still shows the same troop, the tap counts and recalls it. When it shows
        // another, neither troop may turn back.
        Assert.Equal(!isAnother, first.CurrentTroopState == TroopState.ReturningHome);
        Assert.NotEqual(TroopState.ReturningHome, second.CurrentTroopState);
    }
}
