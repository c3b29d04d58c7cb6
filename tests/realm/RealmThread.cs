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
}
