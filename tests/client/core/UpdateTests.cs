/*
 * Checks how listeners get their turns within a frame's time, and how AsyncUpdater gathers results
 * before it acts. The lower layer, UpdateObserver, is driven by hand through Pass; UpdateManager
 * is driven by Runtime, with presets put in place by SetPresets beforehand. Listeners write their
 * names into Events, and Happened returns and empties these notes, so the order and number of
 * calls can be compared as text. Time is simulated, which makes costs and limits exact.
 */
using System.Reflection;
using Engine;
using R3;
using Xunit;
using static Verdanth.UpdaterPreset;

namespace Verdanth.Tests;

public class UpdateTests : ClientTest
{
    // Uses up this much time of the frame. On the test's clock, each reading of the time takes 0.01 ms.
    private static void Work(double milliseconds)
    {
        // 10 ms, for example, take 1000 readings.
        for (var i = 0; i < milliseconds * 100; i++)
            _ = GameClock.WorkTime;
    }

    /// <summary>
    /// Adds one listener for each character of the text; each call notes that character and then
    /// uses up the given cost.
    /// </summary>
    private UpdateObserver Observer(EUpdateType type, double timeOutMS, string listeners, double cost)
    {
        var observer = new UpdateObserver(type, timeOutMS);
        foreach (var name in listeners)
            observer.AddListener(() =>
            {
                Events.Add($"{name}");
                Work(cost);
            });
        return observer;
    }

    private string Pass(UpdateObserver observer)
    {
        // The step comes first, so that the pass begins in a new frame and not in the time that
        // the last pass has used up.
        Runtime.Step();
        observer.Invoke();
        return Happened().Replace(" ", "");
    }

    /// <summary>
    /// Each listener costs 10 ms. With a limit of 15, a ends at 10 and b at 20, so the pass stops
    /// after b and the next one begins with c. Even a limit of 0 lets one listener through. A
    /// generous limit does not call anybody twice in a pass. The Remove kind calls each listener
    /// once in all; the spaces at the end of its texts stand for passes in which nobody is left.
    /// </summary>
    [Theory]
    [InlineData(EUpdateType.None, 0, "abcd abcd"), InlineData(EUpdateType.DelayByMS, 100, "abcd abcd")]
    [InlineData(EUpdateType.DelayByMS, 15, "ab cd ab"), InlineData(EUpdateType.DelayByMS, 25, "abc dab cda")]
    [InlineData(EUpdateType.DelayByMS, 0, "a b c"), InlineData(EUpdateType.DelayByMS_Remove, 15, "ab cd  ")]
    [InlineData(EUpdateType.DelayByMS_Remove, 100, "abcd  ")]
    public void Those_who_take_turns_go_on_where_the_time_ended(EUpdateType type, double limit, string passes)
    {
        var observer = Observer(type, limit, "abcd", 10);
        foreach (var pass in passes.Split(' '))
            Assert.Equal(pass, Pass(observer));
    }

    [Fact]
    public void A_random_start_gives_everybody_a_turn()
    {
        // A fixed seed makes the random starts, and so the test, repeatable.
        Chance.Seed(1);
        var observer = Observer(EUpdateType.TimeOut, 15, "abcd", 10);
        // A pass reaches only two of the four, so all four names appear only if the start changes
        // between passes.
        Assert.Equal("abcd", new([.. Enumerable.Range(0, 40).SelectMany(_ => Pass(observer)).Distinct().Order()]));
        var once = Observer(EUpdateType.TImeOut_Remove, 15, "abcd", 10);
        Assert.Equal(2, Pass(once).Length);
        // The two that the first pass did not reach are dropped as well, not kept for later.
        Assert.Equal("", Pass(once));
    }

    [Fact]
    public void Who_waited_too_long_is_not_called()
    {
        // Listener a has waited 400 ms when the pass comes, beyond its 300, while b has only just
        // been added. Both are gone afterwards.
        var observer = Observer(EUpdateType.DeadTimeOut, 300, "a", 0);
        Runtime.Run(0.4);
        observer.AddListener(() => Events.Add("b"));
        Assert.Equal("b", Pass(observer));
        Assert.Equal("", Pass(observer));
    }

    /// <summary>
    /// Listener a removes b, adds c and then throws. The exception must not end the pass or spoil
    /// the next one, where c gets its first call. The limit of 1000 ms is never reached, so time
    /// plays no part.
    /// </summary>
    [Theory]
    [InlineData(EUpdateType.None, "a ac"), InlineData(EUpdateType.DelayByMS_Remove, "a c"), InlineData(EUpdateType.TImeOut_Remove, "a c")]
    public void Who_comes_during_a_pass_waits_for_the_next_and_who_goes_is_left_out(EUpdateType type, string passes)
    {
        Chance.Seed(0);
        var observer = new UpdateObserver(type, 1000);
        ComponentListenerHandleBase? leaving = null;
        var first = true;
        observer.AddListener(() =>
        {
            Events.Add("a");
            leaving!.Clear();
            // Without this check, the kind that keeps its listeners would get another c in each
            // pass.
            if (first)
                observer.AddListener(() => Events.Add("c"));
            first = false;
            throw new InvalidOperationException("meant");
        });
        // This kind may begin with the second listener, which is therefore removed before the first pass.
        leaving = observer.AddListener(() => Events.Add("b"));
        if (type == EUpdateType.TImeOut_Remove)
            leaving.Clear();
        foreach (var pass in passes.Split(' '))
            Assert.Equal(pass, Pass(observer));
    }

    /// <summary>
    /// Replaces the presets of the game by the given ones. The map is private, hence the
    /// reflection. The old instance is destroyed before the new one is initialized. A group that is
    /// not named here has no preset.
    /// </summary>
    private static void SetPresets(params (UpdaterPresetType Type, UpdaterPreset Preset)[] presets)
    {
        var resource = new UpdateManagerResource();
        var field = typeof(UpdateManagerResource).GetField("_updaterPresetDictionary", BindingFlags.NonPublic | BindingFlags.Instance)!;
        var map = (Map<UpdaterPresetType, UpdaterPreset>)field.GetValue(resource)!;
        foreach (var (type, preset) in presets)
            map[type] = preset;
        UpdateManagerResource.Instance?.Destroy();
        resource.Initialize();
    }

    [Fact]
    public void Groups_wait_as_long_as_their_preset_says()
    {
        // Without a preset for its group, a listener is refused and there is no handle.
        Assert.Null(UpdateManager.Instance.Add(() => Events.Add("never"), true));
        var slow = new UpdaterPreset
        {
            DefaultWaitSecond = 0.05f,
            CheckLOD = true,
            UpdateSpeedPerLODDictionary = new() { [ELevelOfDetail.LOD5] = 20 },
        };
        SetPresets((UpdaterPresetType.Update, new()), (UpdaterPresetType.UnitAnimation, slow));
        var each = 0;
        var handle = UpdateManager.Instance.Add(() => each++, true)!;
        var rare = 0;
        UpdateManager.Instance.Add(UpdaterPresetType.UnitAnimation, () => rare++);
        Runtime.Run(1, 0.02);
        // One second has 50 frames of 0.02 s. The group without a wait is called about once in
        // each, the one that waits 0.05 s far less often.
        Assert.Equal((51, 12), (each, rare));
        handle.Clear();
        CameraManager.Instance.CurrentLodReactive.OnNext(ELevelOfDetail.LOD5);
        // LOD6 has no entry of its own, yet no call comes within the next 0.9 s: the slow pace set
        // for LOD5 goes on.
        CameraManager.Instance.CurrentLodReactive.OnNext(ELevelOfDetail.LOD6);
        Runtime.Run(0.9, 0.02);
        Assert.Equal((51, 12), (each, rare));
        UpdateManager.Instance.OnWillExit();
        Runtime.Run(2, 0.02);
        Assert.Equal((51, 12), (each, rare));
    }

    [Fact]
    public void The_game_has_a_preset_for_every_group_that_it_uses()
    {
        // Uses the presets that the game ships with, not ones made by the test. A group missing
        // from them would make Add return null.
        Assets.Get<UpdateManagerResource>(nameof(UpdateManagerResource)).Value!.Initialize();
        foreach (var type in (UpdaterPresetType[])[UpdaterPresetType.CheckFPS, UpdaterPresetType.FilterView, UpdaterPresetType.Update])
            Assert.NotNull(UpdateManager.Instance.Add(type, () => Events.Add($"{type}")));
        // Long enough for the slowest of the three groups to be called at least once.
        Runtime.Run(1.1, 0.02);
        Assert.Equal(["CheckFPS", "FilterView", "Update"], Happened().Split(' ').Distinct().Order());
    }

    [Fact]
    public void Late_listeners_are_called_once_however_long_they_wait()
    {
        var handle = UpdateManager.Instance.AddLateUpdateListener(() => Events.Add("late"));
        Runtime.Step();
        Assert.Equal("", Happened());
        // Takes 20 ms of each frame and returns true to be called again, until frame 5. The late
        // listeners wait behind this work. Afterwards a single "late" is noted, not one for each
        // frame that was missed.
        TimeSliceThrottler.NetInstance.ReserveFunc(() =>
        {
            Work(20);
            return GameClock.Frame < 5;
        });
        Runtime.Step(4);
        Assert.Equal("", Happened());
        Runtime.Step();
        Assert.Equal("late", Happened());
        // Code that drops all waiting work, as on the way to another world, must not end the calls of these listeners for good.
        TimeSliceThrottler.NetInstance.ReserveAction(TimeSliceController.Instance.Clear);
        Runtime.Step();
        Assert.Equal("", Happened());
        Runtime.Step();
        Assert.Equal("late", Happened());
        handle.Clear();
        Runtime.Step(3);
        Assert.Equal("", Happened());
    }

    [Fact]
    public void A_quiet_pass_allocates_nothing()
    {
        // With a limit, the pass also goes through the code that measures time and picks a start.
        SetPresets((UpdaterPresetType.Update, new() { UpdateType = EUpdateType.TimeOut, TimeOutMS = 5 }));
        for (var i = 0; i < 1000; i++)
            UpdateManager.Instance.Add(static () => { });
        UpdateManager.Instance.AddLateUpdateListener(static () => { });
        // Lets lists grow and code be compiled first, since both may allocate; only the 20 steps
        // after that are measured.
        Runtime.Step(20);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Runtime.Step(20);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    [Fact]
    public void All_work_arrives_before_anything_is_done_and_children_come_first()
    {
        var (parentWork, childWork) = (new Completion<int>(), new Completion<int>());
        var (parent, child) = (new AsyncUpdater(), new AsyncUpdater());
        parent.Add(child);
        // The parent's work is complete first, but its result is held back until the child's work
        // is complete too. Then come the results, child before parent, and only after them the
        // plain actions in the same order.
        parent.AddAsync(() => parentWork.Task, value => Events.Add($"parent{value}"));
        parent.Add(() => Events.Add("parent"));
        child.AddAsync(() => childWork.Task, value => Events.Add($"child{value}"));
        child.Add(() => Events.Add("child"));
        var run = parent.AsCombineTask();
        // What is added during a run is not taken into it, so "ignored" is not among the notes
        // below.
        parent.Add(() => Events.Add("ignored"));
        parentWork.Complete(1);
        Runtime.Step();
        Assert.Equal("", Happened());
        Assert.True(parent.IsRunning());
        childWork.Complete(3);
        Runtime.Step();
        Assert.Equal("child3 parent1 child parent", Happened());
        Assert.True(run.IsCompletedSuccessfully && !parent.IsRunning());
    }

    [Fact]
    public void Nothing_to_wait_for_is_done_at_once()
    {
        var updater = new AsyncUpdater();
        // Starting the updater again from within its own action does nothing, or "first" would be
        // noted twice. The exception does not keep the second action from its call. As no work is
        // awaited, all this is over when AsCombineTask returns.
        updater.Add(() =>
        {
            Events.Add("first");
            updater.RunAction();
            throw new InvalidOperationException("meant");
        });
        updater.Add(() => Events.Add("second"));
        Assert.True(updater.AsCombineTask().IsCompletedSuccessfully);
        Assert.Equal("first second", Happened());
    }

    [Fact]
    public void A_failed_or_abandoned_run_leaves_the_updater_usable()
    {
        var updater = new AsyncUpdater();
        var work = new Completion<int>();
        updater.AddAsync(() => work.Task);
        updater.RunAction();
        work.Fail(new InvalidOperationException("meant"));
        Runtime.Step();
        Assert.False(updater.IsRunning());

        var late = new Completion<int>();
        updater.AddAsync(() => late.Task, _ => Events.Add("never"));
        updater.RunAction();
        // Disposing ends the run that waits for late. The action added next belongs to no run, so
        // the late result must neither start it nor reach its own callback.
        updater.Dispose();
        updater.Add(() => Events.Add("usable"));
        late.Complete(1);
        Runtime.Step();
        Assert.Equal("", Happened());
        updater.RunAction();
        Assert.Equal("usable", Happened());
    }

    [Fact]
    public void Assets_arrive_also_when_they_are_missing()
    {
        var updater = new AsyncUpdater();
        updater.AddAsync(
            () => Assets.Load<UpdateManagerResource>(nameof(UpdateManagerResource)).Task,
            asset => Events.Add(asset!.GetType().Name)
        );
        // A missing asset still completes its task, with null, so the updater does not wait for
        // ever.
        updater.AddAsync(() => Assets.Load<UpdateManagerResource>("Missing").Task, asset => Events.Add(asset?.ToString() ?? "none"));
        var abandoned = Assets.Load<UpdateManagerResource>(nameof(UpdateManagerResource));
        updater.AddAsync(() => abandoned.Task, _ => Events.Add("never"));
        updater.Add(() => Events.Add("done"));
        updater.RunAction();
        // Giving up a load during the run ends its wait without a call of its callback, and "done"
        // still follows.
        abandoned.Dispose();
        Runtime.Step(5);
        Assert.Equal("none UpdateManagerResource done", Happened());
    }

    [Fact]
    public void The_frame_rate_is_published_once_it_has_held()
    {
        SetPresets((UpdaterPresetType.CheckFPS, new() { DefaultWaitSecond = 0.5f }));
        using var watcher = new FPSUpdater(() => 60, 0.5f, 2, () => Events.Add("slow"));
        watcher.Start();
        Runtime.Run(10, 1 / 20f);
        Assert.Equal((FPSUpdater.FPSState.Slow, 20), (FPSUpdater.FPSStateReactive.CurrentValue, FPSUpdater.FPS));
        Assert.NotEqual("", Happened());
        // 1.5 s at 50 frames a second are too short to change the state; it takes the 3 s below as
        // well.
        Runtime.Run(1.5, 1 / 50f);
        Assert.Equal(FPSUpdater.FPSState.Slow, FPSUpdater.FPSStateReactive.CurrentValue);
        Runtime.Run(3, 1 / 50f);
        Assert.Equal(FPSUpdater.FPSState.Fast, FPSUpdater.FPSStateReactive.CurrentValue);
        Runtime.Run(5, 1 / 40f);
        // Happened was last emptied after the slow phase, so the empty text shows that the slow
        // callback has not been called since.
        Assert.Equal((FPSUpdater.FPSState.Normal, ""), (FPSUpdater.FPSStateReactive.CurrentValue, Happened()));
    }
}
