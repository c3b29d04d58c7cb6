/*
 * Tests the lifetime of the game's managers: components, plain objects and settings assets that
 * are reached through a static Instance. The nested classes are small managers that record what
 * they see while they are created or ended. The tests create them by asking for Instance, end them
 * with a flush mode or by disposing the runtime, and compare references to tell whether a manager
 * was kept or made anew.
 */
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
            // Asking for Instance during creation must give the object being created, not start a
            // second creation.
            SelfDuringCreation = Instance;
            base.OnCreated();
        }

        protected override void BindManagerObject() => Bound = _managerObject?.Name;
    }

    [KeepReconnect]
    private sealed class Staying : ComponentSingleton<Staying>;

    /// <summary>
    /// Ties a scene object to its manager by the type it returns. Plain gets at it through
    /// _managerObject when it is bound.
    /// </summary>
    private sealed class PlainObject : BaseManagerObject
    {
        public override Type GetSingletonType() => typeof(Plain);
    }

    private class Vanilla : VanillaSingleton<Vanilla>;

    [KeepReconnect]
    private sealed class StayingVanilla : VanillaSingleton<StayingVanilla>;

    // A manager that uses another one from its start on, and asks for that one again at its own end.
    private sealed class Younger : VanillaSingleton<Younger>
    {
        /// <summary>
        /// Static, because the instance that asks is itself ended by the restart.
        /// </summary>
        public static Vanilla? AskedAtEnd;

        /// <summary>
        /// Makes Vanilla a manager that Younger is built upon. When they end, Younger must go
        /// first, so that its question in Restart still finds the same Vanilla.
        /// </summary>
        public override void Start() => _ = Vanilla.Instance;

        public override void Restart()
        {
            AskedAtEnd = Vanilla.Instance;
            base.Restart();
        }
    }

    private sealed class Settings : AssetSingleton<Settings>
    {
        public int Started;

        /// <summary>
        /// Counts the starts, to show that a second object of the class is not started.
        /// </summary>
        protected override void OnInitialize() => Started++;
    }

    [Fact]
    public void A_manager_is_made_once_and_finds_its_scene_references()
    {
        new SceneObject("references").Add<PlainObject>();
        // Of two objects for the same manager the first one is bound, so Bound must be references.
        new SceneObject("too late").Add<PlainObject>();
        Assert.False(Plain.IsCreated);
        var manager = Plain.Instance;
        Assert.Same(manager, manager.SelfDuringCreation);
        Assert.Same(manager, Plain.Instance);
        Assert.Equal("references", manager.Bound);
        // Staying is created while the expected list is built, before GetAllSingletons is called,
        // so both managers are found, in the order of their creation.
        Assert.Equal([manager, Staying.Instance], SingletonProperties.GetAllSingletons());
        Assert.Same(manager, PersistentSceneAccessor.FindRootObjectsOfType<Plain>().First());
    }

    [Fact]
    public void A_reconnect_keeps_the_marked_ones()
    {
        var (plain, staying, vanilla, stayingVanilla) = (Plain.Instance, Staying.Instance, Vanilla.Instance, StayingVanilla.Instance);
        var ended = false;
        vanilla.Disposables.OnEnd(() => ended = true);
        // Plain objects and components are ended by separate calls. Reconnect spares the classes
        // marked KeepReconnect in both groups, whereas Restart further down ends these as well.
        VanillaSingletonBase.RestartVanillaSingletons(EFlushMode.Reconnect);
        SingletonProperties.DestroyAll(EFlushMode.Reconnect);
        Assert.True(ended);
        Assert.NotSame(plain, Plain.Instance);
        Assert.NotSame(vanilla, Vanilla.Instance);
        Assert.Same(staying, Staying.Instance);
        Assert.Same(stayingVanilla, StayingVanilla.Instance);

        VanillaSingletonBase.RestartVanillaSingletons(EFlushMode.Restart);
        SingletonProperties.DestroyAll(EFlushMode.Restart);
        Assert.NotSame(staying, Staying.Instance);
        Assert.NotSame(stayingVanilla, StayingVanilla.Instance);
    }

    [Fact]
    public void A_manager_finds_at_its_end_what_it_was_built_upon()
    {
        _ = Younger.Instance;
        var vanilla = Vanilla.Instance;
        VanillaSingletonBase.RestartVanillaSingletons(EFlushMode.Quit);
        Assert.Same(vanilla, Younger.AskedAtEnd);
        Assert.NotSame(vanilla, Vanilla.Instance);
    }

    /// <summary>A manager can still be created in the frame in which the player quits.</summary>
    [Fact]
    public void The_last_frame_still_makes_managers()
    {
        Runtime.Quit();
        Assert.NotNull(Plain.Instance);
    }

    /// <summary>Views, hooks and tasks still find every manager while they end. The managers end after them.</summary>
    [Fact]
    public void Managers_end_after_all_that_could_ask_for_them()
    {
        var plain = Plain.Instance;
        List<object> asked = [];
        var view = new SceneObject("view");
        view.Life.OnEnd(() => asked.Add(Plain.Instance));
        // One task hangs on the life of the view, the other on the exit of the game. Together with
        // the view's own hook they give the three entries expected below.
        Run(view.Life.Token).Forget();
        Run(GameStarter.CancellationTokenOnGameExit).Forget();
        Runtime.Dispose();
        Assert.Equal([plain, plain, plain], asked);
        Assert.True(plain.IsDead);

        async Task Run(CancellationToken token)
        {
            try
            {
                await Wait.Seconds(1000, token);
            }
            finally
            {
                // Puts the question off until after the cancellation itself, so Dispose has to let
                // such continuations run before it ends the managers.
                await Task.Yield();
                asked.Add(Plain.Instance);
            }
        }
    }

    [Fact]
    public void Whoever_asks_too_late_is_told_so()
    {
        _ = Plain.Instance;
        // From here on a manager that exists is still handed out, but one that would have to be
        // created throws an exception that names it.
        ManagerRun.IsOver = true;
        Assert.NotNull(Plain.Instance);
        Assert.Contains(nameof(StayingVanilla), Assert.Throws<InvalidOperationException>(() => StayingVanilla.Instance).Message);
        Assert.Throws<InvalidOperationException>(() => Staying.Instance);
        // The flag is static and would otherwise keep later tests from creating managers.
        ManagerRun.IsOver = false;
    }

    [Fact]
    public void The_first_settings_of_a_class_win()
    {
        var (first, second) = (new Settings(), new Settings());
        Assert.False(Settings.TryGetInstance(out _));
        // The first to be initialized wins, not the first to be constructed. Destroying the loser
        // changes nothing, and destroying the winner leaves the class without an instance.
        first.Initialize();
        second.Initialize();
        Assert.Same(first, Settings.Instance);
        Assert.Equal((1, 0), (first.Started, second.Started));
        second.Destroy();
        Assert.Same(first, Settings.Instance);
        first.Destroy();
        Assert.False(Settings.IsCreated);
        second.Initialize();
    }
}
