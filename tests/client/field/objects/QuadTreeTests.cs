/*
 * Checks the quad tree's search, replacement and removal, and the spawner that shows a tree's
 * content in small portions. Tree and Spawner are the thinnest possible subclasses: things carry
 * their own id and rectangle, and the spawner writes "+id" or "-id" to the event list that
 * Happened reads.
 */
using System.Numerics;
using Engine;
using Xunit;

namespace Verdanth.Tests;

public class QuadTreeTests : ClientTest
{
    private sealed record Thing(long Id, Area Rect);

    private sealed class Tree(int itemsPerLeaf) : QuadTree<Thing>(itemsPerLeaf, new Area(0, 0, 100, 100))
    {
        protected override long GetId(Thing data) => data.Id;

        protected override Area GetRect(Thing data) => data.Rect;
    }

    /// <summary>
    /// The callback's 5 limits how many things one OnUpdate spawns.
    /// </summary>
    private sealed class Spawner(Tree tree, List<string> events) : QueuedQuadTreeSpawner<Thing>(tree, UpdaterPresetType.FilterView, _ => 5)
    {
        protected override long GetKey(Thing data) => data.Id;

        /// <summary>
        /// Thing 13 is refused, so it must be missing although it lies in view beside 14.
        /// </summary>
        protected override bool CanSpawnData(Thing data) => data.Id != 13;

        protected override void InternalDespawnObject(Thing data) => events.Add($"-{data.Id}");

        protected override bool InternalSpawnObject(Thing data)
        {
            events.Add($"+{data.Id}");
            return true;
        }
    }

    /// <summary>
    /// The size is the full side length: a thing at x = 10 with size 2 reaches from 9 to 11.
    /// </summary>
    private static Thing At(long id, float x, float y, float size = 2) => new(id, Area.Around(new Vector2(x, y), new Vector2(size)));

    /// <summary>
    /// Sorts by id, so that the order in which the tree finds things does not matter.
    /// </summary>
    private static string In(Tree tree, Area area)
    {
        var found = new List<Thing>();
        tree.SearchArea(area, found);
        return string.Join(" ", found.Select(one => one.Id).Order());
    }

    [Fact]
    public void Everything_that_reaches_into_a_rectangle_is_found()
    {
        var tree = new Tree(itemsPerLeaf: 2);
        // The fourth thing reaches over the border of its quarter. The fifth lies outside the whole tree's area.
        foreach (var thing in (Thing[])[At(1, 10, 10), At(2, 12, 10), At(3, 14, 10), At(4, 51, 10, size: 10), At(5, -20, 10)])
            tree.AddData(thing);
        Assert.Equal("1 2 3 4", In(tree, new Area(0, 0, 50, 50)));
        Assert.Equal("5", In(tree, new Area(-30, 0, 20, 20)));
        // A thing that only touches the rectangle's edge is not in it.
        Assert.Equal("", In(tree, new Area(5, 0, 4, 50)));

        // Adding a known id moves the thing: 3 leaves its old place near the others.
        tree.AddData(At(3, 90, 90));
        Assert.Equal("1 2", In(tree, new Area(0, 0, 40, 50)));
        // Removal goes by id, since this rectangle is not the stored one. An unknown id such as 77
        // is ignored.
        tree.RemoveData(At(1, 0, 0));
        tree.RemoveData(At(77, 0, 0));
        Assert.Equal("2", In(tree, new Area(0, 0, 40, 50)));
        tree.ClearAll();
        Assert.False(tree.TryGetValue(2, out _));
        tree.AddData(At(2, 90, 90));
        Assert.Equal("2", In(tree, new Area(0, 0, 100, 100)));
    }

    [Fact]
    public void A_spawner_shows_a_few_at_a_time_and_never_what_has_left_meanwhile()
    {
        var tree = new Tree(itemsPerLeaf: 4);
        for (var i = 1; i <= 14; i++)
            tree.AddData(At(i, i < 13 ? 10 : 80, 10));
        var spawner = new Spawner(tree, Events);
        spawner.Update(new Area(0, 0, 50, 50));
        spawner.OnUpdate();
        Assert.Equal("+1 +2 +3 +4 +5", Happened());
        // Things 6 to 12 are still waiting when the view moves. They must be dropped from the
        // queue, while the five already shown are despawned.
        spawner.Update(new Area(60, 0, 40, 50));
        spawner.OnUpdate();
        Assert.Equal("-1 -2 -3 -4 -5 +14", Happened());
        spawner.OnUpdate();
        Assert.Equal("", Happened());
        spawner.Clear();
        Assert.Equal("-14", Happened());
    }
}
