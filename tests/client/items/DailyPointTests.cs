/*
 * Checks that daily points and the mark of what was seen today are renewed exactly once per day,
 * whether the player is away, cut off or online at midnight, and that a bonus shortens the wait
 * for action points. Midnight is mostly staged in the realm by dating each point's last charge a
 * day back and calling `NewDay`. The tests then log in again and compare what the game shows.
 */
using DataCenter;
using Engine;
using NetworkMessage;
using Realm;
using Xunit;

namespace Verdanth.Tests;

/// <summary>Tests points that are reset each day, over the logins of two days, and points that grow with time.</summary>
public sealed class DailyPointTests : CalendarTest
{
    private static string SeenToday => OrvekPlayerPrefsKey.SeenFreeActionPoints;

    private static (long Healing, long Tasks) Points =>
        (
            MyCharacterContextManager.Instance.GetResourceAmount(EPointType.CureSupportPoint),
            MyCharacterContextManager.Instance.GetResourceAmount(EPointType.DailyQuestPoint)
        );

    [Fact]
    public void They_last_for_the_day_and_are_there_anew_on_the_next()
    {
        Begin();
        InRealm(player => Realm!.Wallet.Pay(player, [Realm.ToStuff(EStuffType.Point, "CureSupportPoint", 3)!]));
        Cheat("PointCreate", "DailyQuestPoint 60");
        // Healing points start the day at 10, of which 3 were paid; task points start at 0.
        Assert.Equal((7, 60), Points);
        OrvekPlayerPrefs.SetBoolUnique(SeenToday, true);
        Reconnect();
        Assert.Equal((7, 60), Points);
        Assert.True(OrvekPlayerPrefs.HasUnique(SeenToday));

        // The player quits. The realm still keeps the session when its midnight passes.
        NetworkManager.Instance.DisconnectAll();
        // Lets the disconnection take effect before the realm's day is changed.
        Runtime.Step(5);
        InRealm(player =>
        {
            Assert.True(player.IsOnline);
            foreach (var point in player.Part<Wallet>().Points.Values)
                point.lastChargeTime = point.lastChargeTime.AddDays(-1);
            Realm!.Feature<WalletFeature>().NewDay(player);
        });
        Reconnect();
        Assert.Equal((10, 0), Points);
        Assert.False(OrvekPlayerPrefs.HasUnique(SeenToday));

        OrvekPlayerPrefs.SetBoolUnique(SeenToday, true);
        // A second login on the same day must not clear the mark again.
        Reconnect();
        Assert.Equal((10, 0), Points);
        Assert.True(OrvekPlayerPrefs.HasUnique(SeenToday));

        PassMidnight();
        Assert.Equal((10, 0), Points);
        Assert.False(OrvekPlayerPrefs.HasUnique(SeenToday));
    }

    [Fact]
    public void A_line_that_is_broken_at_midnight_brings_the_new_day_once()
    {
        Begin();
        Cheat("PointCreate", "DailyQuestPoint 60");
        Realm!.CutConnections();
        // The realm has to notice the loss first, or the new day would be sent over a line that
        // still counts as open.
        Until(() => Realm.Players.First()!.Session!.LostAt is not null);
        InRealm(player =>
        {
            Assert.NotNull(player.Session!.LostAt);
            foreach (var point in player.Part<Wallet>().Points.Values)
                point.lastChargeTime = point.lastChargeTime.AddDays(-1);
            Realm!.Feature<WalletFeature>().NewDay(player);
        });
        // No login is asked for here: the game has to restore the line and learn of the new day by
        // itself.
        Until(() => Points == (10, 0));

        OrvekPlayerPrefs.SetBoolUnique(SeenToday, true);
        Reconnect();
        Assert.True(OrvekPlayerPrefs.HasUnique(SeenToday));
    }

    [Fact]
    public void What_makes_action_points_grow_faster_counts_from_when_the_next_one_began_to()
    {
        Begin();
        InRealm(player => player.Part<Wallet>().Points[EPointType.ActionPoint].amount = 50);
        // The amount was changed in the realm without a message, so a new login is needed to fetch
        // it.
        Reconnect();
        var point = (PointStuff)MyCharacterContextManager.Instance.GetResourceData(EPointType.ActionPoint)!;
        // Must be read before the bonus arrives, because the same object is asked again
        // afterwards.
        var due = point.NextChargeTime;
        var bonus = DataContext.Tables.Stat.GetDataNode("ActionPoint_PointAutoChargeCountBonus")!;
        var told = new StatData { templateId = bonus.TemplateId, value = "15" };
        StatManager.Instance.OnSC_CHANGE_STAT_DATA(new SC_CHANGE_STAT_DATA { added = [told], deleted = [] });
        // A bonus of 15 percent cuts 180 seconds to 180 / 1.15, about 156.52. Counted from the
        // same start, the next point is due about 23.48 seconds earlier.
        Assert.Equal(180 - 180 / 1.15, (due - point.NextChargeTime).TotalSeconds, 0.01);
    }
}
