/*
 * Tests helpers for scene objects, components, widgets and rectangles, largely with targets that
 * are null or destroyed, which the helpers have to tolerate. DestroyNow kills an object at once,
 * while DestroyChildren leaves the children alive until the next Runtime step. Runtime also drives
 * the fade, and Events records what a toggle reports.
 */
using System.Numerics;
using Engine;
using Xunit;

namespace Verdanth.Tests;

public class SceneTests : ClientTest
{
    private sealed class Mark : Component;

    [Fact]
    public void The_missing_and_the_dead_are_left_alone()
    {
        var (dead, alive) = (new SceneObject("dead"), new SceneObject("alive"));
        // Added before the object dies, so that the calls below hold a reference to a component
        // whose owner is gone.
        var deadMark = dead.Add<Mark>();
        dead.DestroyNow();
        new[] { null, dead, alive }.SetActiveSafe(false);
        Assert.False(alive.Active);
        deadMark.SetActiveSafe(true);
        deadMark.SetEnabledSafe(false);
        // Both sides have to be null for this to pass: the left because its owner is dead, the
        // right because its object has no rectangle.
        Assert.Null(deadMark.GetRectTransformSafe() ?? alive.Add<Mark>().GetRectTransformSafe());
        ((Picture?)null).SetImageColorSafe(Color.Black);

        Assert.False(dead.IsValid() || ((string?)null).IsValid() || 0.IsValid());
        Assert.True(alive.IsValid() && "".IsValid() && 1.IsValid());
    }

    [Fact]
    public void Widgets_are_set_and_heard_while_they_live()
    {
        var owner = new SceneObject("owner");
        var (label, toggle, slider) = (owner.Add<Label>(), owner.Add<Toggle>(), owner.Add<Slider>());
        // This is disposed at the end of the test, when the owner is already destroyed, so
        // disposal has to work then too.
        using var hearing = toggle.OnValueChangedAddListenerSafe(on => Happens($"{on}"));
        label.SetTextSafe(null);
        slider.SetValueSafe(0.5);
        toggle.IsOn = true;
        Assert.Equal(("", 0.5, "True"), (label.Text, slider.Value, Happened()));
        owner.DestroyNow();
        label.SetTextSafe("late");
        Assert.Equal("", label.Text);
        // A handle comes back even without a live widget, so callers can dispose it without a null
        // check.
        toggle.OnValueChangedAddListenerSafe(_ => { }).Dispose();
        ((TextField?)null).OnEndEditAddListenerSafe(_ => { }).Dispose();

        void Happens(string what) => Events.Add(what);
    }

    [Fact]
    public void Lines_fade_while_the_game_stands_still()
    {
        // At scale 0 no game time passes, so the fade has to run on unscaled time.
        GameClock.Scale = 0;
        var line = new SceneObject("line").Add<WorldLine>();
        line.Color = new Color(1, 0, 0);
        var fade = line.Fade(1, 0, 1);
        Runtime.Run(0.5, 0.1);
        // Half of the one second has passed; the tolerance allows for one step of 0.1 s.
        Assert.Equal(0.5f, line.EndColor.A, 0.1f);
        Runtime.Run(0.7, 0.1);
        Assert.True(fade.Ended.IsCompleted);
        Assert.Equal(new Color(1, 0, 0, 0), line.Color);
    }

    [Fact]
    public void Children_are_walked_while_they_change()
    {
        var parent = new SceneObject("parent");
        // This Select gives an indexable result and not a lazy query, so the same three children
        // are used throughout.
        var children = "abc".Select(name => new SceneObject(name.ToString(), parent));
        children[1].Active = false;
        SceneObjectUtil.ToggleActiveOnAllChildren(parent);
        Assert.Equal([false, true, false], children.Select(child => child.Active));
        SceneObjectUtil.DestroyChildren(parent);
        // Destroying switches the child off immediately, but it stays alive until the step below.
        Assert.Equal([true, false], [children[1].IsAlive(), children[1].Active]);
        Runtime.Step();
        Assert.Empty(parent.Children);
        new SceneObject("d", parent);
        // With true, the children are gone without a step.
        SceneObjectUtil.DestroyAllChildren(parent, true);
        Assert.Empty(parent.Children);
    }

    [Fact]
    public void Components_are_found_below_first()
    {
        var top = new SceneObject("top");
        var middle = new SceneObject("middle", top);
        var bottom = new SceneObject("bottom", middle) { Tag = "wanted" };
        var above = top.Add<Mark>();
        Assert.Same(above, SceneObjectUtil.FindComponentInHierarchy<Mark>(middle));
        var below = bottom.GetOrAddComponent<Mark>();
        Assert.Same(below, bottom.GetOrAddComponent<Mark>());
        // Now a Mark exists both above and below middle, and the one below wins. Before, the
        // search fell back to the ancestor.
        Assert.Same(below, SceneObjectUtil.FindComponentInHierarchy<Mark>(middle));
        Assert.Same(below, SceneObjectUtil.GetComponentInChildrentWithTag<Mark>(above, "wanted"));
    }

    [Fact]
    public void Offsets_add_up_to_an_ancestor()
    {
        var parent = new SceneObject("parent").MakeRect();
        var middle = new SceneObject("middle", parent.Owner).MakeRect();
        var child = new SceneObject("child", middle.Owner).MakeRect();
        (parent.Offset, middle.Offset, child.Offset) = (new(100, 100), new(10, 20), new(1, 2));
        // The ancestor's own (100, 100) is left out: 10 + 1 and 20 + 2.
        Assert.Equal(new Vector2(11, 22), RectTransformUtil.GetAccumulativeAnchoredPosition(child, parent));
        // Walking up from parent does not meet child, and the result is then zero rather than a
        // partial sum.
        Assert.Equal(Vector2.Zero, RectTransformUtil.GetAccumulativeAnchoredPosition(parent, child));
        Assert.Equal(Vector2.Zero, RectTransformUtil.GetAccumulativeAnchoredPosition(null, child));
    }
}
