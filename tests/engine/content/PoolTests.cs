/*
 * Takes objects of a one-component "Troop" template from ObjectPool, keeps them and takes them
 * again, to pin down reuse, expiry and asynchronous taking. March logs its lifecycle hooks, and
 * Said empties the log as it answers, so an assertion sees just the hooks that ran since the
 * previous one.
 */
using System.Numerics;
using Engine;
using Xunit;

namespace Tests.Engine.Content;

public class PoolTests : ContentTest
{
    public PoolTests()
    {
        Template("Troop", """<March at="1 2 3" />""");
        _ = Runtime;
    }

    [Fact]
    public void A_kept_object_comes_back_as_a_new_one_would()
    {
        var parent = new SceneObject("parent");
        var troop = ObjectPool.Take("Troop", parent)!;
        var march = troop.Find<March>()!;
        Assert.Equal("created reused on", march.Said());
        troop.LocalPosition = new Vector3(9);
        // An OnEnd callback belongs to one use: Keep runs it between "off" and "returned", and the
        // next Take must not run it again.
        troop.Use.OnEnd(() => march.Say("ended"));
        Assert.False(ObjectPool.Has("Troop"));
        ObjectPool.Keep(troop);
        // The second Keep must change nothing: no hook runs twice, and the pool holds the object
        // once, so the last Take below has to make another.
        ObjectPool.Keep(troop);
        Assert.Equal("off ended returned", march.Said());
        Assert.True(ObjectPool.Has("Troop"));

        Assert.Same(troop, ObjectPool.Take("Troop", parent));
        Assert.Equal("reused on", march.Said());
        Assert.Equal(new Vector3(1, 2, 3), troop.LocalPosition);
        Assert.Same(parent, troop.Parent);
        Assert.NotSame(troop, ObjectPool.Take("Troop", parent));
    }

    [Fact]
    public void Idle_objects_go_and_dead_ones_are_passed_over()
    {
        var (first, second) = (ObjectPool.Take("Troop")!, ObjectPool.Take("Troop")!);
        ObjectPool.Keep(first, 30);
        ObjectPool.Keep(second, 30);
        // It dies while the pool holds it, so Take has to skip it and hand out the second, whose
        // 30 have not run out after 20.
        first.DestroyNow();
        Runtime.Run(20);
        Assert.Same(second, ObjectPool.Take("Troop"));
        ObjectPool.Keep(second, 30);
        Runtime.Run(32);
        Assert.False(second.IsAlive());
        Assert.False(ObjectPool.Has("Troop"));
    }

    [Fact]
    public void What_arrives_for_a_dead_parent_is_not_made()
    {
        var parent = new SceneObject("parent");
        var taking = ObjectPool.TakeAsync("Troop", parent);
        // The parent dies before a step lets the taking finish, so the result is null instead of
        // an orphan.
        parent.DestroyNow();
        Runtime.Step(3);
        Assert.Null(taking.Result);
    }
}

public class March : Component, IPooled
{
    private readonly List<string> _said = [];

    public void Say(string what) => _said.Add(what);

    public string Said()
    {
        var all = string.Join(" ", _said);
        _said.Clear();
        return all;
    }

    protected override void OnCreated() => Say("created");

    protected override void OnActivated() => Say("on");

    protected override void OnDeactivated() => Say("off");

    void IPooled.OnReused() => Say("reused");

    void IPooled.OnReturn() => Say("returned");
}
