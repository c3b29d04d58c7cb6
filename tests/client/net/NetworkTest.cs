using Engine;
using NetworkMessage;
using Realm;

namespace Verdanth.Tests;

/// <summary>A test of the client's connections, beside a realm in the same process. The test moves the clock of both.</summary>
public abstract class NetworkTest : ClientTest
{
    protected readonly TrafficMeter Meter = new();
    protected readonly TestGame Game;
    protected RealmHost Realm;

    /// <summary>The realm's features; null for all.</summary>
    protected virtual IEnumerable<Feature>? Features => null;

    protected NetworkTest(string? content = null)
        : base(content)
    {
        GameStarter.GameState = GameStarter.EGameState.Ingame;
        Runtime.At(FrameStep.Poll, Meter.WaitForQuiet);
        Game = new TestGame(Events);
        var run = NetworkRun.Current;
        run.Game = Game;
        run.Meter = Meter;
        try
        {
            Realm = NewRealm();
        }
        catch
        {
            Runtime.Dispose();
            throw;
        }
    }

    protected static NetworkManager Network => NetworkManager.Instance;

    protected RealmHost NewRealm(Func<RealmOptions, RealmOptions>? change = null)
    {
        var options = new RealmOptions
        {
            Clock = GameClock.Provider,
            Meter = Meter,
            Log = _ => { },
        };
        var realm = new RealmHost(change?.Invoke(options) ?? options, Features);
        NetworkRun.Current.ConnectionInfo.GatewayPort = (ushort)realm.GatewayPort;
        return realm;
    }

    /// <summary>Logs in and waits until the game has begun.</summary>
    protected void Enter()
    {
        Game.LogIn();
        Xunit.Assert.True(Runtime.RunUntil(() => Game.Shown == "game", 5), Game.Shown);
        Runtime.Step(5);
    }

    /// <summary>Sends a request that the realm always answers, and returns the reply.</summary>
    protected SC_PROFILE_VIEW? Ask()
    {
        var reply = Network.Send<SC_PROFILE_VIEW>(new CS_PROFILE_VIEW());
        Runtime.RunUntil(() => reply.IsCompleted, 10);
        return reply.Result;
    }

    public override void Dispose()
    {
        base.Dispose();
        Realm.Dispose();
        if (Features is null)
            Realm.Requests.ThrowIfAnyLackedRules();
    }
}
