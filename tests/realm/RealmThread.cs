using Realm;
using Xunit;

namespace Tests.Realm;

public static class RealmThread
{
    /// <summary>Does it where all rules run, and waits until it is done. Whatever tells players something belongs there.</summary>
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
