/*
 * Pins down when components' hooks run, how objects leave the scene and how positions follow
 * parents. Witnesses write down each hook as it happens, and the tests compare that record after
 * single steps of the runtime.
 */
using System.Numerics;
using Engine;
using Xunit;

namespace Tests.Engine;

public class ObjectTests : EngineTest
{
    [Fact]
    public void Hooks_run_in_a_fixed_order()
    {
        var parent = SceneObject.Detached("parent");
        parent.Add(new Witness(Events, "a"));
        var child = SceneObject.Detached("child");
        child.Add(new Witness(Events, "b"));
        child.Place(parent);
        // Detached objects run no hooks, even when one is placed under another.
        Assert.Equal("", Happened());

        // Placing at the root brings the whole tree into the scene: all are created before any is
        // switched on, parents first.
        parent.Place(null);
        Assert.Equal("a:created b:created a:on b:on", Happened());
        Runtime.Step();
        Assert.Equal("a:first b:first a:frame b:frame a:late b:late", Happened());
        Runtime.Step();
        Assert.Equal("a:frame b:frame a:late b:late", Happened());
        parent.Active = false;
        // Switching off goes the other way, children before parents. Being created and the first
        // frame don't come again afterwards.
        Assert.Equal("b:off a:off", Happened());
        parent.Active = true;
        Assert.Equal("a:on b:on", Happened());
        parent.Destroy();
        // Destroy only marks the object. It still lives through one whole frame and is taken down
        // at the end of that step.
        Assert.True(child.IsAlive());
        Runtime.Step();
        Assert.Equal("a:frame b:frame a:late b:late b:off a:off b:dead a:dead", Happened());
        Assert.False(child.IsAlive());
    }

    [Fact]
    public void A_failing_hook_stops_nobody_else()
    {
        new SceneObject("a").Add(new Witness(Events, "a") { During = _ => throw new InvalidOperationException("meant") });
        new SceneObject("b").Add(new Witness(Events, "b"));
        // Throws away the notes from creation, so that just the step is compared.
        Happened();
        Runtime.Step();
        Assert.Equal("a:first b:first a:frame b:frame a:late b:late", Happened());
    }

    [Fact]
    public void What_wakes_during_a_walk_joins_the_next_and_what_sleeps_is_left_out()
    {
        var second = new SceneObject("second");
        var maker = new SceneObject("maker");
        // Moves second behind maker, so its turn in the frame walk is still to come when maker
        // switches it off.
        second.SiblingIndex = 5;
        maker.Add(
            new Witness(Events, "maker")
            {
                During = what =>
                {
                    if (what != "frame")
                        return;
                    second.Active = false;
                    // Without this check each frame would add another child.
                    if (maker.Children.Count == 0)
                        new SceneObject("new", maker).Add(new Witness(Events, "new"));
                },
            }
        );
        second.Add(new Witness(Events, "second"));
        Happened();
        Runtime.Step();
        // The new object gets its first and late hooks in this step but no frame hook, as that
        // walk had already begun. The sleeping one has no frame or late hook. Both sides are
        // sorted, so the order isn't tested here.
        Assert.Equal(
            "maker:first second:first maker:frame new:created new:on second:off new:first maker:late new:late".Split(' ').Order(),
            Happened().Split(' ').Order()
        );
    }

    [Fact]
    public void Children_can_be_saved_while_their_parent_leaves()
    {
        var window = new SceneObject("window");
        var pointer = new SceneObject("pointer", window);
        // Leaving is raised before the children are destroyed, which gives a listener the chance
        // to move them elsewhere.
        window.Leaving.Listen(() => pointer.SetParent(null));
        window.DestroyNow();
        Assert.True(pointer.IsAlive());
        Assert.False(window.IsAlive());
        // A second call on a dead object must do nothing.
        window.DestroyNow();
    }

    [Fact]
    public void Places_follow_the_parents()
    {
        var parent = new SceneObject("parent")
        {
            LocalPosition = new Vector3(10, 0, 0),
            LocalAngles = new Vector3(0, 0, 90),
            LocalScale = new Vector3(2, 2, 1),
        };
        var child = new SceneObject("child", parent) { LocalPosition = new Vector3(1, 0, 0) };
        // Scale comes first, then rotation, then position: (1, 0, 0) grows to (2, 0, 0), turns by
        // 90 degrees to (0, 2, 0) and moves to (10, 2, 0).
        Near(new Vector3(10, 2, 0), child.Position);
        parent.LocalPosition = Vector3.Zero;
        Near(new Vector3(0, 2, 0), child.Position);
        // By default the place in the world is kept, so the child takes over the parent's rotation
        // as its own.
        child.SetParent(null);
        Near(new Vector3(0, 2, 0), child.Position);
        Near(new Vector3(0, 0, 90), child.Angles);
        child.SetParent(parent, keepWorld: false);
        // Here the local values are kept instead: (0, 2, 0) doubles to (0, 4, 0) and turns to (-4,
        // 0, 0).
        Near(new Vector3(-4, 0, 0), child.Position);
    }

    /// <summary>
    /// Angles are in degrees and come back without a sign, 330 and not -30. At x = 90 the turn must
    /// come back in y, with z at 0.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 90), InlineData(30, 0, 0), InlineData(330, 45, 10), InlineData(90, 20, 0)]
    public void Angles_survive_the_way_through_a_rotation(float x, float y, float z) =>
        Near(new Vector3(x, y, z), Geometry.Angles(Geometry.Rotation(new Vector3(x, y, z))));

    private static void Near(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 0.01f, $"expected {expected}, got {actual}");
}
