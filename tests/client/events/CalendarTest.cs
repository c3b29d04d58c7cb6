using Engine;
using NetworkMessage;
using Realm;
using Xunit;

namespace Verdanth.Tests;

/// <summary>A test on the first day of a world, which can let days pass.</summary>
public abstract class CalendarTest : QuestTest
{
    private sealed class Ahead(TimeProvider device, Func<TimeSpan> by) : TimeProvider
    {
        public override DateTimeOffset GetUtcNow() => device.GetUtcNow() + by();

        public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period) =>
            device.CreateTimer(callback, state, dueTime, period);
    }

    private TimeSpan _ahead;

    protected override TimeProvider RealmClock => new Ahead(GameClock.Provider, () => _ahead);

    protected static EventManager Events => EventManager.Instance;
    protected static UIEventPopup Window => UIManager.Instance.GetOpenedUI<UIEventPopup>()!;

    protected static EventData Running(string id) => Events.GetActiveEvents().Single(one => one.DataNode.Id == id);

    protected static long Items(string id) => StuffUtil.GetAmount(EStuffType.Item, id);

    protected void Settle() => Runtime.Run(0.6, 1 / 30.0);

    protected void Open(string eventId)
    {
        Events.OpenEventPopup(eventId);
        Settle();
    }

    protected void Give(string item, long amount) =>
        InRealm(player => Realm!.Wallet.Give(player, [Realm.ToStuff(EStuffType.Item, item, amount)!]));

    protected int MailsOf(EMailContentsType type)
    {
        var count = 0;
        InRealm(player => count = player.Part<Mailbox>().Mails.Count(mail => mail.contentsType == type));
        return count;
    }

    /// <summary>Moves the realm's clock forward, and sends the game its new time. The device's clock stays as it is.</summary>
    protected void Pass(TimeSpan time)
    {
        _ahead += time;
        TimeUtil.UpdateServerTime(Realm!.Now.UtcDateTime);
        Runtime.Run(3, 0.25);
    }

    /// <summary>Lets the machine sleep: the clocks of realm and game go on meanwhile, and nothing else does.</summary>
    protected void Sleep(TimeSpan time)
    {
        _ahead += time;
        TimeUtil.UpdateServerTime(Realm!.Now.UtcDateTime);
        Runtime.Resumed.Raise(time.TotalSeconds);
    }

    /// <summary>
    /// Lets midnight pass for the realm and for the game. The game checks its clock once a second, so its midnight comes up to a second
    /// later.
    /// </summary>
    protected void PassMidnight()
    {
        Pass(TimeUtil.Now.Date.AddDays(1).AddSeconds(-4.5) - TimeUtil.Now);
        Runtime.Run(4.5, 0.25);
    }

    protected void AssertWritten(string text) => Assert.True(IsWritten(text), $"'{text}' is not on the screen");
}
