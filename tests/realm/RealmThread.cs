using Realm;
using Xunit;

namespace Tests.Realm;

public static class RealmThread
{
    /// <summary>Runs an action on the realm's thread, and waits for its end. Whatever sends messages to players must run there.</summary>
    public static void Do(this RealmHost realm, Action action)
    {
        using var done = new SemaphoreSlim(0);
        Exception? fault = null;
        realm.Post(() =>
        {
            fault = Record.Exception(action);
            done.Release();
        });
        done.Wait();
        Assert.Null(fault);
    }

    /// <summary>Moves the realm's `SteppedClock` forward, second by second, until the condition holds.</summary>
    public static void Until(this RealmHost realm, Func<bool> isSo)
    {
        const int MostSeconds = 45 * 60;
        var clock = (SteppedClock)realm.Options.Clock;
        var isDone = false;
        for (var second = 0; !isDone; second++)
        {
            Assert.True(second < MostSeconds);
            clock.Advance(TimeSpan.FromSeconds(1));
            realm.Do(() => isDone = isSo());
        }
    }
}
