using Engine;
using Xunit;

namespace Verdanth.Tests;

public class SingletonTests : ClientTest
{
    private sealed class Plain : ComponentSingleton<Plain>
    {
        public Plain? SelfDuringCreation;
        public string? Bound;

        protected override void OnCreated()
        {
            SelfDuringCreation = Instance;
            base.OnCreated();
        }

        protected override void BindManagerObject() => Bound = _managerObject?.Name;
    }

    [KeepReconnect]
    private sealed class Staying : ComponentSingleton<Staying>;

    private sealed class PlainObject : BaseManagerObject
    {
        public override Type GetSingletonType() => typeof(Plain);
    }

    private class Vanilla : VanillaSingleton<Vanilla>;

    [KeepReconnect]
    private sealed class StayingVanilla : VanillaSingleton<StayingVanilla>;

    // Each brings the other back to life when it is dropped.
    private sealed class Ping : VanillaSingleton<Ping>
    {
        public override void Restart()
        {
            base.Restart();
            _ = Pong.Instance;
        }
    }

    private sealed class Pong : VanillaSingleton<Pong>
    {
        public override void Restart()
        {
            base.Restart();
            _ = Ping.Instance;
        }
    }

    private sealed class Settings : AssetSingleton<Settings>
    {
        public int Started;

        protected override void OnInitialize() => Started++;
    }

    [Fact]
    public void A_manager_is_made_once_and_finds_its_scene_references()
    {
        new SceneObject("references").Add<PlainObject>();
        new SceneObject("too late").Add<PlainObject>();
        Assert.False(Plain.IsCreated);
        var manager = Plain.Instance;
        Assert.Same(manager, manager.SelfDuringCreation);
        Assert.Same(manager, Plain.Instance);
        Assert.Equal("references", manager.Bound);
        Assert.Equal([manager, Staying.Instance], SingletonProperties.GetAllSingletons());
        Assert.Same(manager, PersistentSceneAccessor.FindRootObjectsOfType<Plain>().First());
    }

    [Fact]
    public void A_reconnect_keeps_the_marked_ones()
    {
        var (plain, staying, vanilla, stayingVanilla) = (Plain.Instance, Staying.Instance, Vanilla.Instance, StayingVanilla.Instance);
        var ended = false;
        vanilla.Disposables.OnEnd(() => ended = true);
        VanillaSingletonBase.RestartVanillaSingletons(GameStarter.EFlushMode.Reconnect);
        SingletonProperties.DestroyAll(GameStarter.EFlushMode.Reconnect);
        Assert.True(ended);
        Assert.NotSame(plain, Plain.Instance);
        Assert.NotSame(vanilla, Vanilla.Instance);
        Assert.Same(staying, Staying.Instance);
        Assert.Same(stayingVanilla, StayingVanilla.Instance);

        VanillaSingletonBase.RestartVanillaSingletons(GameStarter.EFlushMode.Restart);
        SingletonProperties.DestroyAll(GameStarter.EFlushMode.Restart);
        Assert.NotSame(staying, Staying.Instance);
        Assert.NotSame(stayingVanilla, StayingVanilla.Instance);
    }

    [Fact]
    public void Managers_that_wake_each_other_do_not_hang_the_teardown()
    {
        _ = Ping.Instance;
        VanillaSingletonBase.RestartVanillaSingletons(GameStarter.EFlushMode.Quit);
    }

    /// <summary>What still comes in the frame in which the player quits finds every manager.</summary>
    [Fact]
    public void The_last_frame_still_makes_managers()
    {
        Runtime.Quit();
        Assert.NotNull(Plain.Instance);
    }

    [Fact]
    public void While_the_game_ends_nothing_is_made()
    {
        var (plain, vanilla) = (Plain.Instance, Vanilla.Instance);
        GameStarter.GameState = GameStarter.EGameState.WillRestart;
        Assert.False(Plain.TryGetInstance(out _));
        Assert.True(Plain.IsCreated && plain.IsAlive());
        Assert.Same(vanilla, Vanilla.Instance);
        Assert.False(StayingVanilla.TryGetInstance(out _));
    }

    [Fact]
    public void The_first_settings_of_a_class_win()
    {
        var (first, second) = (new Settings(), new Settings());
        Assert.False(Settings.TryGetInstance(out _));
        first.Initialize();
        second.Initialize();
        Assert.Same(first, Settings.Instance);
        Assert.Equal((1, 0), (first.Started, second.Started));
        second.Destroy();
        Assert.Same(first, Settings.Instance);
        first.Destroy();
        Assert.Null(Settings.Instance);
        second.Initialize();
    }
}
