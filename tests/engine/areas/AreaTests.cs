/*
 * Checks how circles, rectangles and polygons are found at a point and how they report meeting and
 * parting. Circle() makes a shape whose listeners write "a+b" when a meets b and "a-b" when they
 * part, and At() returns the names of the shapes at a point as one string. Questions see a change
 * at once, while contacts after a move or a new radius are told by the next Step.
 */
using System.Numerics;
using Engine;
using Xunit;

namespace Tests.Engine;

public class AreaTests : EngineTest
{
    private AreaCircle Circle(string name, float x, float y, float radius, string tag = "")
    {
        var circle = new SceneObject(name) { Tag = tag, LocalPosition = new Vector3(x, y, 0) }.Add<AreaCircle>();
        circle.Radius = radius;
        circle.Entered.Listen(other => Events.Add($"{name}+{other.Name}"));
        // A trailing "!" marks a parting told after one side had died; the expected texts have
        // none, so both must still be alive when it is told.
        circle.Left.Listen(other => Events.Add($"{name}-{other.Name}{(other.IsAlive() && circle.IsAlive() ? "" : "!")}"));
        return circle;
    }

    /// <summary>
    /// The default of -1 has all bits set and so takes every layer. Room is the length of the
    /// buffer and thereby the most shapes that can be returned.
    /// </summary>
    private static string At(float x, float y, int layers = -1, string? tag = null, int room = 16)
    {
        var shapes = new AreaShape?[room];
        return string.Join("", shapes.Take(Areas.ShapesAt(new Vector2(x, y), shapes, layers, tag)).Select(shape => shape!.Name));
    }

    [Theory]
    [InlineData(1e30f)]
    [InlineData(float.PositiveInfinity)]
    [InlineData(float.NaN)]
    public void A_question_beyond_all_cells_finds_nothing(float x)
    {
        Circle("a", 10, 10, 2);
        Assert.Equal("", At(x, 10));
    }

    [Fact]
    public void A_tap_finds_what_lies_there()
    {
        var big = Circle("a", 0, 0, 1000);
        var small = Circle("b", 10, 10, 2, "City");
        // Turned by 45 degrees, the square reaches 14.1 along the axes, so (13, 0) is inside. At
        // (9.9, -9.9) it would be hit unturned, but is missed now.
        var field = new SceneObject("c") { Layer = Layers.Named("Field"), LocalAngles = new Vector3(0, 0, 45) }.Add<AreaRectangle>();
        field.Size = new Vector2(20, 20);
        Assert.Equal("ab", At(10, 9.9f));
        Assert.Equal("ac", At(13, 0));
        Assert.Equal("a", At(9.9f, -9.9f));
        Assert.Equal("b", At(10, 10, tag: "City"));
        Assert.Equal("c", At(0, 0, Layers.Mask("Field")));
        Assert.Equal("a", At(0, 0, room: 1));

        // What moves is found at once.
        small.Owner.Position = new Vector3(500, 0, 0);
        big.Radius = 5;
        Assert.Equal("", At(10, 10));
        Assert.Equal("b", At(501, 0));
        small.Enabled = false;
        Assert.Equal("", At(501, 0));

        Span<AreaShape?> shapes = new AreaShape?[16];
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++)
            Areas.ShapesAt(Vector2.Zero, shapes);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    [Fact]
    public void Contacts_are_told_once_to_both_sides()
    {
        var a = Circle("a", 0, 0, 1);
        var b = Circle("b", 1.5f, 0, 1);
        Circle("c", 100, 0, 1);
        Runtime.Step(3);
        Assert.Equal("a+b b+a", Happened());
        // Now 99 from a and 1 from c: the old contact ends before the new one is told.
        b.Owner.Position = new Vector3(99, 0, 0);
        Runtime.Step(2);
        Assert.Equal("b-a a-b b+c c+b", Happened());
        // Reaches b, since 99 is less than 98.5 + 1, but not c at a distance of 100.
        a.Radius = 98.5f;
        Runtime.Step();
        Assert.Equal("a+b b+a", Happened());

        // Inside the call, while both live.
        b.Owner.DestroyNow();
        Assert.Equal("b-a a-b b-c c-b", Happened());
        Runtime.Step();
        Assert.Equal("", Happened());
        a.Radius = 200;
        Runtime.Step();
        a.Owner.Use.Clear();
        Assert.Equal("a+c c+a a-c c-a", Happened());
    }

    [Fact]
    public void A_listener_may_end_what_it_hears_of()
    {
        var a = Circle("a", 0, 0, 1);
        // Runs after the logging listener from Circle(), so "a+b" is written first. The partings
        // follow inside DestroyNow, and "b+a" is not told. The circles b and c overlap too, but b
        // is gone before they could meet.
        a.Entered.Listen(other => other.Owner.DestroyNow());
        Circle("b", 1, 0, 1);
        Circle("c", 0, 1, 1);
        Runtime.Step(2);
        Assert.Equal("a+b b-a a-b a+c c-a a-c", Happened());
    }

    [Theory]
    [InlineData(0, 0, 1, 1, true)]
    [InlineData(2, 0, 1, 1, false)] // in the notch
    [InlineData(4, 2, 1, 1, false)] // a shared edge
    [InlineData(-9, -9, 30, 30, true)] // all around it
    [InlineData(3.5f, 3, 2, 0.5f, true)]
    public void Boxes_touch_a_bent_outline(float x, float y, float width, float height, bool touches)
    {
        // A U with its opening below.
        var shape = new SceneObject("u").Add<AreaPolygon>();
        shape.Points = [new(0, 0), new(0, 4), new(4, 4), new(4, 0), new(3, 0), new(3, 3), new(1, 3), new(1, 0)];
        var box = new SceneObject("box").Add<AreaRectangle>();
        box.Size = new Vector2(width, height);
        // Moves the centre by half the size, so that x and y name the lower left corner.
        box.Offset = new Vector2(x, y) + box.Size / 2;
        var met = false;
        shape.Entered.Listen(_ => met = true);
        Runtime.Step();
        Assert.Equal(touches, met);
        // The point lies in the notch, 1 away from both legs.
        Assert.False(shape.Touches(new Vector2(2, 1), 0.9f));
        Assert.True(shape.Touches(new Vector2(2, 1), 1.1f));
    }
}
