/*
 * Stages attacks and scouting on the map and against the player's city, and compares the mails
 * that follow with the state of the client and the realm. For outgoing attacks a test picks a
 * target with Nearest, sends a troop and, where the attack has to fail, changes the target inside
 * the realm while the troop is on its way. Incoming ones are started with the NeighbourWar cheat.
 * Tests then wait for a mail group or for the troops to be gone before they read anything.
 * Standing supplies power and wounded for comparison, so its first call must come before the
 * attack.
 */
using DataCenter;
using NetworkMessage;
using Realm;
using Xunit;
using static NetworkMessage.EMailCategory;
using Kind = NetworkMessage.EMailContentsType;

namespace Verdanth.Tests;

/// <summary>Tests the mails about attacks and scouts that failed.</summary>
public sealed class WarMailTests : MailTest
{
    /// <summary>
    /// Read anew at each use, so a value from before an action has to be stored first.
    /// </summary>
    private static long ActionPoints => MyCharacterContextManager.Instance.GetResourceAmount(EPointType.ActionPoint);

    [Fact]
    public void An_attack_that_is_called_off_returns_its_action_points_and_one_that_was_fought_does_not()
    {
        var monster = Nearest<FieldObjectNpcTroop>(static one => one.GetLevel() == 1);
        var before = ActionPoints;
        var troop = Send(monster, 2 * monster.CurSoldierAmount);
        // The price is measured, not assumed: with 100 points before and 90 after sending it is
        // 10, the mail must then name 10, and the points must be back at 100. A price of zero
        // would make the return prove nothing.
        var price = before - ActionPoints;
        Assert.True(price > 0);
        NetworkManager.Instance.SendToServer(new CS_TROOP_STOP { objectId = troop.ObjectId });
        var notice = (ActionPointReturnMailData)Read(Report, Kind.ActionPointReturn);
        Assert.Equal((price, before), (notice.SummaryData!.amount, ActionPoints));

        Cheat("TroopReset");
        Send(monster, 2 * monster.CurSoldierAmount);
        Await(() => Troops.Count == 0);
        // The newer battle report stands before the return mail left from the first attack. Any
        // further group would break the equality.
        Assert.Equal([Kind.BattleReport, Kind.ActionPointReturn], Groups(Report).ConvertAll(static group => group.MailContentsType));
    }

    [Fact]
    public void A_troop_whose_monsters_are_gone_tells_which_and_why()
    {
        var monster = Nearest<FieldObjectNpcTroop>(static one => one.GetLevel() == 1);
        // Kept before the monster is removed, because the mail is checked against its name
        // afterwards.
        var (id, name) = (monster.ObjectId, monster.GetName());
        Send(monster, 2 * monster.CurSoldierAmount);
        // Happens after the troop has set out, so that the troop finds its target gone only on
        // arrival.
        InRealm(_ => Realm!.Feature<MapFeature>().Remove(id));
        Await(() => GroupOf(Report, Kind.FailReportAttack) is not null);
        var mail = Read(Report, Kind.FailReportAttack);
        Assert.StartsWith(name, TextOf(mail, EMailCommonPropertyID.SecondTitle));
        Assert.Contains($"{name} had already been beaten", TextOf(mail, EMailCommonPropertyID.Body));
    }

    [Fact]
    public void A_troop_that_finds_a_shield_reports_its_failure()
    {
        Cheat("FogAllClear");
        var city = Nearest<FieldObjectCity>(static one => !one.IsMine() && !one.IsAlly());
        var (id, name) = (city.ObjectId, city.Nickname);
        Send(city, 10);
        // Set directly on the realm's city once the troop is sent. The attack therefore starts
        // against an open city and meets the shield at its end.
        InRealm(_ => ((CityData)Realm!.Feature<MapFeature>().Find(id)!).usingPeaceShield = true);
        Await(() => GroupOf(Report, Kind.FailReportAttack) is not null);
        Assert.Equal(name, ((FailReportAttackMailData)Read(Report, Kind.FailReportAttack)).SummaryData!.targetName);
    }

    [Fact]
    public void What_an_attack_on_the_city_has_cost_is_what_its_report_says()
    {
        var (power, hurt) = Standing();
        Cheat("NeighbourWar", "Attack");
        // The new soldiers may be created only once the battle is running, or they would take part
        // in it.
        Until(() => MyCharacterContextManager.Instance.MyCityData!.IsInBattle, 300);
        // These soldiers come too late to be hurt in the fight, and raise the player's power before the losses lower it.
        var latecomers = Realm!.Tables.Soldier.DataList.Last(static row => row.IsTrainable)!;
        Cheat("SoldierCreate", $"{latecomers.TemplateId} 50000");
        Await(() => GroupOf(Report, Kind.BattleReport) is not null);
        var me = ((BattleReportMailData)Read(Report, Kind.BattleReport)).DetailData!.localSummaryLogs.Single().me;
        // The peak lies between two changes: the newcomers are already counted, the losses not
        // yet. With a power of 1,000 and newcomers worth 2 each, it is 1,000 + 50,000 * 2 =
        // 101,000.
        var highest = power + 50_000 * latecomers.GodPower;
        Assert.True(me.heavyDamaged > 0);
        // The report's power change is added, not subtracted, so a loss is a negative number
        // there.
        Assert.Equal((highest + me.godPowerDelta, hurt + me.heavyDamaged), Standing());
        InRealm(player => Assert.Equal(highest, player.Part<Statistics>().HighestPower));
    }

    [Fact]
    public void The_watchmen_of_an_empty_city_are_none_of_the_players_losses()
    {
        InRealm(static player =>
        {
            // Goes through a copy of the keys, since the loop writes to the collection they come
            // from.
            foreach (var group in player.Part<Army>().Soldiers.Keys.ToList())
                player.Part<Army>().Soldiers[group] = 0;
        });
        Cheat("NeighbourWar", "Attack");
        Await(() => GroupOf(Report, Kind.BattleReport) is not null);
        var me = ((BattleReportMailData)Read(Report, Kind.BattleReport)).DetailData!.localSummaryLogs.Single().me;
        // The city still loses its fight, but the report must show the player with no soldiers at
        // the start, no wounded and no lost power.
        Assert.Equal((EBattleResult.Lose, 0L, 0L, 0L), (me.result, me.start, me.heavyDamaged, me.godPowerDelta));
    }

    [Fact]
    public void Soldiers_hurt_in_the_city_are_lost_where_no_bed_is_free()
    {
        // Fills the hospital before the attack, so that newly wounded soldiers find no bed.
        // Standing is read only afterwards, which keeps these wounded out of the comparison.
        Cheat("SoldierWound", "1000000");
        var (power, hurt) = Standing();
        Cheat("NeighbourWar", "Attack");
        Await(() => GroupOf(Report, Kind.BattleReport) is not null);
        var me = ((BattleReportMailData)Read(Report, Kind.BattleReport)).DetailData!.localSummaryLogs.Single().me;
        Assert.True(me.heavyDamaged > 0);
        var notice = ((HospitalCapacityExcessMailData)Read(EMailCategory.System, Kind.HospitalCapacityExcess)).SummaryData!;
        Assert.True(notice.deadAmount > 0);
        // Those who died for want of a bed are part of the report's wounded, but not of the
        // army's. With 1,000 wounded before, 30 in the report and 20 dead, 1,010 remain. The power
        // needs no such correction.
        Assert.Equal((power + me.godPowerDelta, hurt + me.heavyDamaged - notice.deadAmount), Standing());
    }

    [Theory]
    [InlineData(false), InlineData(true)]
    public void A_login_tells_of_a_full_hospital_only_while_it_is_full(bool isHealed)
    {
        var warning = StringTable.GetUIToastTextString("Notice_HospitalCapacityExcess")!;
        InRealm(player =>
            Realm!.Feature<HospitalFeature>().Admit(player, [(player.Part<Army>().Soldiers.Keys.First().TemplateId, 1_000_000)])
        );
        // The admission itself already brings the warning. It is read here, so that the check
        // after the login looks for a new one.
        Read(warning);
        if (isHealed)
            InRealm(static player =>
            {
                foreach (
                    var group in player.Part<Army>().Soldiers.Keys.Where(static one => one.State == ESoldierState.HeavyDamaged).ToList()
                )
                    player.Part<Army>().Soldiers.Remove(group);
            });
        StartGame();
        // RunUntil returns false when its time is up. The healed case therefore waits the full
        // span and passes because no warning came.
        Assert.Equal(!isHealed, Runtime.RunUntil(() => SceneId == "DefaultScene" && IsWritten(warning), 20));
    }

    /// <summary>
    /// Takes both numbers in one visit to the realm, so that they belong to the same moment. The
    /// wounded are summed over all soldier groups in that state.
    /// </summary>
    private (long Power, long Hurt) Standing()
    {
        var standing = (0L, 0L);
        InRealm(player =>
            standing = (
                Realm!.People.Describe(player).Power,
                player.Part<Army>().Soldiers.Where(static one => one.Key.State == ESoldierState.HeavyDamaged).Sum(static one => one.Value)
            )
        );
        return standing;
    }

    [Fact]
    public void A_shield_that_is_raised_while_a_scout_comes_turns_it_away()
    {
        Cheat("NeighbourWar", "Scout");
        // The scout is already under way when the shield goes up, which is the case under test.
        InRealm(player =>
            Realm!
                .Feature<BuffFeature>()
                .Give(player, Realm.Tables.BuffInfo.DataList.First(static row => row.BuffType == EBuffType.PeaceShield)!)
        );
        Await(() => GroupOf(Report, Kind.ScoutProtectionByPeaceShield) is not null);
        // Means something only after the wait above, when the scout has been turned away and a
        // warning about it would be wrong.
        Assert.Null(GroupOf(Report, Kind.ScoutWarningInfo));
    }
}
