/*
 * Drives training, soldier upgrades, research and healing through the client's own windows and
 * compares what the managers hold before and after. The usual path is to open a building's window,
 * press controls by name, wait with `Until` for the job that the realm's answer brings, let it run
 * out with `WaitFor`, and then collect. Starting amounts are noted in locals, because the
 * shortcuts at the top read live singletons at each use. Finished work pays out only when it is
 * collected, so "done" and "collected" are checked as two steps.
 */
using ClientNetwork;
using Engine;
using NetworkMessage;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests training, research and healing in the grown city, by taps, beside a realm.</summary>
public sealed class WorkTests : CityTest
{
    private const EBuildingType Barracks = EBuildingType.InfantryTraining;

    protected override bool Grown => true;

    /// <summary>
    /// Looked up anew at each read and null without a job, so tests can wait on it both for the
    /// start of an order and for its collection.
    /// </summary>
    private static TrainingJob? Training => TrainingManager.Instance.JobAt(Find(Barracks));
    private static ResearchManager Research => ResearchManager.Instance;

    /// <summary>
    /// Tiers count from 1 and the list from 0: tier 1 reads `Soldiers[0]`, and tier 0 would ask for
    /// index -1. Only living soldiers count unless another state is asked for, so an order to
    /// upgrade lowers `Infantry(1)`.
    /// </summary>
    private static long Infantry(int tier, ESoldierState state = ESoldierState.Alive) =>
        MySoldierContextManager.Instance.GetCertainCitySoldierAmount(
            new TrainingBuilding(Find(Barracks)).Soldiers[tier - 1].TemplateId,
            state
        );

    private static long Wounded => MySoldierContextManager.Instance.GetCitySoldierAmountByState(ESoldierState.HeavyDamaged);

    [Fact]
    public void Trained_soldiers_wait_to_be_collected_even_over_a_reconnect()
    {
        var (soldiers, food, power) = (Infantry(1), Owned(ECurrencyType.Food), Power);
        Open(Barracks, "InfantryTraining");
        Press("Tier1");
        Press("Train");
        Until(() => Training is not null && Told == "");
        var ordered = Training!.TrainingCount;
        Assert.Equal(TrainingManager.GetMaxTrainingCount(Find(Barracks)), ordered);
        Assert.True(Owned(ECurrencyType.Food) < food);
        Assert.Equal(EBuildingWork.Busy, Find(Barracks).Work);

        NetworkManager.Instance.CloseSession(EConnector.Social);
        // Both conditions of the next wait already hold before the cut. Time has to pass first, or
        // the wait could end on the old state.
        Runtime.Run(8, 0.1);
        Until(() => VillageManager.Instance.MyVillageInitialized && Training is not null);
        WaitFor(Training!);
        Until(() => Find(Barracks).Work == EBuildingWork.Done);
        Assert.Equal(soldiers, Infantry(1));

        Visit(Barracks);
        // A soldier of the first tier is worth one power: 20 collected soldiers raise it by 20.
        Until(() => Training is null && Power == power + ordered);
        Assert.Equal(soldiers + ordered, Infantry(1));
        Assert.Equal("", Errors());
    }

    [Fact]
    public void A_double_tap_on_gems_buys_once()
    {
        // With the question about gems switched off, the first tap on `FinishNow` buys at once,
        // and the second tap falls on the same button instead of a question.
        Options.DoNotNoticeGemUse = true;
        Cheat("CurrencyCreate", "Gem 100000");
        var order = TrainingManager.GetMaxTrainingCount(Find(Barracks));
        var price = Buy(taps: 1);
        Assert.True(price > 0);
        // If the second tap bought as well, the price would double, say 80 gems instead of 40.
        Assert.Equal(price, Buy(taps: 2));
        Assert.Equal("", Errors());

        long Buy(int taps)
        {
            var (soldiers, power, gems) = (Infantry(1), Power, Owned(ECurrencyType.Gem));
            Open(Barracks, "InfantryTraining");
            Press("Tier1");
            Press("FinishNow");
            if (taps > 1)
                Fingers.Tap(Seen("FinishNow")!);
            // A fixed time, instead of a wait for the expected counts, gives a second purchase the
            // chance to show.
            Runtime.Run(2, 1 / 30.0);
            Assert.Equal((soldiers + order, power + order), (Infantry(1), Power));
            Press("close");
            return gems - Owned(ECurrencyType.Gem);
        }
    }

    [Fact]
    public void An_upgrade_takes_its_soldiers_and_gives_them_back_when_it_is_given_up()
    {
        var (soldiers, food) = (Infantry(1), Owned(ECurrencyType.Food));
        Upgrade();
        var paid = food - Owned(ECurrencyType.Food);
        var (amount, tier) = (Training!.TrainingCount, Training.SoldierTier);
        Assert.Equal((soldiers - amount, amount), (Infantry(1), Infantry(1, ESoldierState.Upgrading)));
        Open(Barracks, "InfantryTraining");
        Press("StopWork");
        Press("button1");
        Until(() => Training is null && Told == "");
        Assert.Equal(soldiers, Infantry(1));
        // Giving up returns only a part of the cost: if 100 food was paid, the loss must lie
        // between 1 and 99.
        Assert.InRange(food - Owned(ECurrencyType.Food), 1, paid - 1);

        var better = Infantry(tier);
        Upgrade();
        WaitFor(Training!);
        Visit(Barracks);
        Until(() => Training is null);
        // `amount` still comes from the order that was given up. With those soldiers back, the
        // second order is expected to take as many.
        Assert.Equal((soldiers - amount, better + amount, 0), (Infantry(1), Infantry(tier), Infantry(1, ESoldierState.Upgrading)));
        Assert.Equal("", Errors());

        void Upgrade()
        {
            Open(Barracks, "InfantryTraining");
            Press("Tier1");
            Press("UpgradeSoldiers");
            Press("Train");
            Until(() => Training is not null && Told == "");
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_research_gives_its_level_its_stat_and_its_power_when_it_is_collected(bool isOtherRead)
    {
        var research = Research.GetFirstResearchable()!;
        // The power of a level replaces that of the level before, so the old share is taken out
        // first. With 1000 power, 40 of it from this research, and 100 from the next level, 960 is
        // kept here and 1060 expected at the end.
        var (next, power) = (research.NextLevelNode!, Power - research.GodPower);
        var stat = next.StatDataList[0].StatId;
        var bonus = StatManager.Instance.GetStatFloatValue(stat);
        Open(EBuildingType.Academy, "Research");
        Until(() => Told == "UIResearchTreePopup");
        var tree = UIManager.Instance.GetLastOpenedPopup()!.Owner.Find<UIResearchTreePopup>()!;
        tree.FocusItem(research.Id);
        Press(research.Id);
        Press("StartResearch");
        Until(() => research.IsResearchRunning);
        if (isOtherRead)
        {
            // The window that is read must belong to a research other than the running one,
            // whichever that is.
            var other = research.Id == "Research_Harvest" ? "Research_Forestry" : "Research_Harvest";
            tree.FocusItem(other);
            Press(other);
            Until(() => Told == "UIReserachUpgradePopup");
        }
        WaitFor(Research.RunningTimeJob!);
        if (isOtherRead)
        {
            // The window that the player reads stays open.
            Runtime.Run(2, 0.1);
            Assert.Equal("UIReserachUpgradePopup", Told);
            UIManager.Instance.ClosePopupAll();
        }
        // Where nothing else was read, the research windows must have closed by themselves.
        Until(() => Told == "");
        Assert.Equal(next.Level - 1, research.Level);

        // The building's menu opens before the server's answers have come.
        List<OBase.Network.INetworkSerializable> late = [];
        InRealm(player =>
            player.Twist = reply =>
            {
                late.Add(reply);
                return null;
            }
        );
        ShortcutManager.Instance.StartShortcut("SelectDesignatedBuilding(Academy)");
        Until(() => Seen("Upgrade") is not null);
        // The hook is taken away before the kept replies go out, so that sending cannot add to the
        // very list that `ForEach` walks.
        InRealm(player =>
        {
            player.Twist = null;
            late.ForEach(player.Send);
        });
        Until(() => !Research.IsRunning && Power == power + next.GodPower);
        // The menu was built while the research still counted as uncollected, so its button must
        // have followed the late answers.
        Assert.DoesNotContain(
            Seen("Upgrade")!.FindAllBelow<Label>(),
            static one => one.Text == StringUtil.FormatUI("Upgrade_AfterCollecting")
        );
        Assert.Equal(next.Level, research.Level);
        Assert.True(StatManager.Instance.GetStatFloatValue(stat) > bonus);
        Assert.Equal("", Errors());
    }

    [Fact]
    public void How_many_are_healed_can_be_typed_while_others_come_home()
    {
        Look(EBuildingType.Hospital);
        Press("Promote_Hospital");
        Until(() => Seen("Heal") is not null);
        var row = UIManager.Instance.RootCanvas.FindAllBelow<UISoldierCureSlider>().First(static one => one.Owner.ActiveInTree)!;
        var field = row.FindBelow<TextField>()!;
        field.HasFocus = true;
        // The whole text is selected so that "1" replaces the proposed number. The "2" must then
        // be added to it, giving 12, although new soldiers arrive between the two keys.
        field.SelectAll();
        Keys.Type("1");
        Runtime.Step(2);
        Cheat("SoldierCreate", "1 10");
        Keys.Type("2");
        Keys.Press(Key.Enter);
        Runtime.Step(2);
        Assert.Equal((12, "12"), (row.SelectCount, field.Text));
    }

    [Fact]
    public void Who_is_carried_in_is_proposed_for_healing_too_until_the_player_has_chosen()
    {
        Look(EBuildingType.Hospital);
        Press("Promote_Hospital");
        Until(() => Seen("Heal") is not null);
        Cheat("SoldierWound", "50");
        // Waits until the open window has caught up with the newly wounded; before that, the rows
        // could agree with themselves on old totals.
        Until(() => Rows().Sum(static row => row.TotalCount) == Wounded);
        Assert.All(Rows(), static row => Assert.Equal(row.TotalCount, row.SelectCount));

        static IEnumerable<UISoldierCureSlider> Rows() =>
            UIManager.Instance.RootCanvas.FindAllBelow<UISoldierCureSlider>().Where(static one => one.Owner.ActiveInTree);
    }

    [Fact]
    public void The_wounded_are_healed_and_no_more_are_taken_than_there_are_beds()
    {
        var (wounded, well) = (Wounded, MySoldierContextManager.Instance.GetCitySoldierAmountByState(ESoldierState.Alive));
        Look(EBuildingType.Hospital);
        Press("Promote_Hospital");
        Press("Heal");
        Until(() => SoldierCureManager.Instance.IsRunning && Told == "");
        // Soldiers under treatment no longer count as wounded but still take up beds.
        Assert.Equal((0, wounded), (Wounded, SoldierCureManager.TakenBeds));
        UITroopInfoDetailPopup.Open();
        Until(() => Told == "UITroopInfoPopup");
        Read($"{wounded} / ");
        UIManager.Instance.ClosePopupAll();
        WaitFor(SoldierCureManager.Instance.RunningTimeJob!);
        Visit(EBuildingType.Hospital);
        Until(() => !SoldierCureManager.Instance.IsRunning);
        Assert.Equal(well + wounded, MySoldierContextManager.Instance.GetCitySoldierAmountByState(ESoldierState.Alive));

        Cheat("SoldierWound", "1000000");
        // Of a million wounded, no more than the capacity may be taken in. With 500 beds, 480 to
        // 500 would pass.
        Assert.InRange(Wounded, SoldierCureManager.Capacity - 20, SoldierCureManager.Capacity);
        Assert.Equal("", Errors());
    }
}
