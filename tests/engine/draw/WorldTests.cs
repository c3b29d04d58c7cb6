/*
 * Checks what the world draws, in which order, and how the lens turns places into pixels and back.
 * The order is tested through colours: Put writes the first letter of a sprite's name into its red
 * channel, Drawn collects the frame and reads those letters back from the vertices, so a whole
 * drawing order becomes a short string. The constructor aims a tilted lens at (4000, 4000) from a
 * distance of 1000, and Put places sprites relative to that point.
 */
using System.Numerics;
using Engine;
using Xunit;

namespace Tests.Engine;

public class WorldTests : EngineTest
{
    private static readonly Sprite Dot = new()
    {
        Name = "dot",
        Texture = new Texture(100, 100),
        Pixels = new Area(0, 0, 100, 100),
        Size = new Vector2(100, 100),
        Drawn = new Area(0, 0, 100, 100),
    };

    private readonly Lens _lens;

    public WorldTests()
    {
        _lens = new SceneObject("Lens").Add<Lens>();
        SortingLayers.Define("Default", "Fog", "Tags");
        _lens.Owner.Angles = new Vector3(-30, 0, 0);
        LookAt(new Vector3(4000, 4000, 0), 1000);
    }

    private void LookAt(Vector3 point, float distance) => _lens.Owner.Position = point - _lens.Forward * distance;

    /// <summary>
    /// The red byte carries the letter: 'a' is 97, stored as 97 / 255 and read back as 97. Names
    /// must therefore differ in their first letter to be told apart.
    /// </summary>
    private WorldSprite Put(string name, float x, float y, int layer = 0, int order = 0, SceneObject? parent = null)
    {
        var sprite = new SceneObject(name, parent).Add<WorldSprite>();
        sprite.Owner.Position = new Vector3(4000 + x, 4000 + y, 0);
        (sprite.Sprite, sprite.SortingLayer, sprite.SortingOrder) = (Dot, layer, order);
        sprite.Color = new Color(name[0] / 255f, 0, 0);
        return sprite;
    }

    // The first letters of what is drawn, in order. A wide sprite comes in pieces.
    private static string Drawn()
    {
        var drawing = Drawing.Current;
        drawing.Collect();
        var text = "";
        // Four vertices make one piece. A letter that equals the last one is left out, so
        // neighbours with the same letter would also show as one.
        for (var i = 0; i < drawing.List.VertexCount; i += 4)
            if (!text.EndsWith((char)(drawing.List.Vertices[i].Color & 255)))
                text += (char)(drawing.List.Vertices[i].Color & 255);
        return text;
    }

    /// <summary>
    /// Something drawn that is no sprite, shown as '-' in the string, to test that it is sorted
    /// among the sprites by the same layers and orders.
    /// </summary>
    private sealed class Panel(int layer, int order) : IDrawn
    {
        public int SortingLayer => layer;
        public int SortingOrder => order;

        public void Draw(DrawList list) => list.Quad(Texture.White, default, default, default, default, default, '-' | 0xFF000000u);
    }

    [Fact]
    public void Layer_order_place_and_age_decide_what_covers_what()
    {
        // Expected is e with order -1, then c, which lies further up the map, then a before b by
        // age, the panel of order 0, d with order 1, the panel in layer 1, and f in layer 2.
        Put("a", 0, 0);
        Put("b", 0, 0);
        var back = Put("c", 0, 10);
        Put("d", 0, 20, order: 1);
        Put("e", 0, 30, order: -1);
        Put("f", 0, 40, layer: 2);
        Drawing.Current.Add(new Panel(1, 0));
        Drawing.Current.Add(new Panel(0, 0));
        Assert.Equal("ecab-d-f", Drawn());

        // Now c lies at y = -5, in front of a and b.
        back.Owner.LocalPosition -= new Vector3(0, 15, 0);
        Assert.Equal("eabc-d-f", Drawn());
        back.SortingLayer = 1;
        Assert.Equal("eab-dc-f", Drawn());
        // Switched off, on and destroyed in a row, the sprite must leave nothing behind in the
        // order.
        back.Owner.Active = false;
        back.Owner.Active = true;
        back.Owner.Destroy();
        Runtime.Step();
        Assert.Equal("eab-d-f", Drawn());
    }

    [Fact]
    public void A_group_keeps_its_parts_together()
    {
        var house = new SceneObject("House");
        house.Position = new Vector3(4000, 4000, 0);
        house.Add<WorldGroup>();
        // Sorted one by one, b with its order 1 would come after c. In the group it only comes
        // after a, and the whole house is placed by its own y of 0, between z at 2 and c at -1.
        Put("b", 0, 5, order: 1, parent: house);
        Put("a", 0, 0, parent: house);
        Put("z", 0, 2);
        var front = Put("c", 0, -1);
        Assert.Equal("zabc", Drawn());
        house.LocalPosition -= new Vector3(0, 3, 0);
        Assert.Equal("zcab", Drawn());
        // The group's layer wins over the order 5 of c. Without the group the parts count by
        // themselves again, in layer 0, and c comes last.
        house.Find<WorldGroup>()!.SortingLayer = 1;
        front.SortingOrder = 5;
        Assert.Equal("zcab", Drawn());
        house.Find<WorldGroup>()!.Remove();
        Assert.Equal("zabc", Drawn());
    }

    [Fact]
    public void Only_what_the_lens_sees_is_drawn()
    {
        Put("a", 0, 0);
        Put("b", 500, 0);
        // From its middle at 300 it reaches from -50 to 650, so it is seen from both places
        // although its middle is out of view.
        var wide = Put("c", 300, 0);
        wide.Size = new Vector2(700, 1);
        Assert.Equal("ac", Drawn());
        LookAt(new Vector3(4500, 4000, 0), 1000);
        Assert.Equal("bc", Drawn());
        wide.Owner.Layer = Layers.Named("Hidden");
        _lens.Mask = ~Layers.Mask("Hidden");
        Assert.Equal("b", Drawn());
        LookAt(new Vector3(4250, 4000, 0), 8000);
        Assert.Equal("ab", Drawn());
        _lens.Enabled = false;
        Assert.Equal("", Drawn());
    }

    /// <summary>
    /// At 1.4e11 neighbouring floats are 16384 apart and the value is far beyond an int, while NaN
    /// fails every ordered comparison. Each must end in an empty picture and not in an exception or
    /// endless work.
    /// </summary>
    [Theory]
    [InlineData(1e30f)]
    [InlineData(1.4e11f)]
    [InlineData(float.NaN)]
    public void A_lens_beyond_all_cells_sees_nothing(float x)
    {
        Put("a", 0, 0);
        LookAt(new Vector3(x, 4000, 0), 1000);
        Assert.Equal("", Drawn());
    }

    [Fact]
    public void Thousands_of_sprites_share_a_call_and_a_still_picture_costs_no_memory()
    {
        // Fifty rows of sixty sprites, all in view. Every other one is grey, which must not split
        // the call. The first Collect is left out of the measurement, as it may still have to make
        // room.
        for (var i = 0; i < 3000; i++)
            Put("a", i % 60 - 30, i / 60 - 25).Grey = i % 2 == 0;
        Drawing.Current.Collect();
        Assert.Equal(3000, Drawing.Current.List.VertexCount / 4);
        Assert.Equal(1, Drawing.Current.List.CallCount);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 10; i++)
            Drawing.Current.Collect();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    [Fact]
    public void The_lens_turns_places_into_one_another()
    {
        var size = Screen.Size;
        Near(new Vector3(size / 2, 0), new Vector3(_lens.ToScreen(new Vector3(4000, 4000, 0)), 0));
        foreach (var point in (ReadOnlySpan<Vector2>)[Vector2.Zero, new(100, 700), size])
            Near(new Vector3(point, 0), new Vector3(_lens.ToScreen(_lens.GroundPoint(point, -3)), 0));
        // x to the right, y up the map.
        Assert.True(_lens.ToScreen(new Vector3(4001, 4001, 0)) is var upper && upper.X > size.X / 2 && upper.Y > size.Y / 2);
        // The screen's height shows about 0.12 of the distance, tilted by 30 degrees.
        Assert.InRange(_lens.GroundInView().Height, 0.12f * 1000, 0.15f * 1000);
        Near(new Vector3(4010, 4000, 0), _lens.ToWorld(_lens.ToScreen(new Vector3(4010, 4000, 0)), 1000));

        // The second box is 1900 wide and starts at 4050, within view. The third is 1000 wide and
        // starts at 4500, outside it. The last lies behind the lens.
        Assert.True(_lens.Sees(new Vector3(4000, 4000, 0), Vector3.One));
        Assert.True(_lens.Sees(new Vector3(5000, 4000, 0), new Vector3(1900, 1, 1)));
        Assert.False(_lens.Sees(new Vector3(5000, 4000, 0), new Vector3(1000, 1, 1)));
        Assert.False(_lens.Sees(_lens.Owner.Position - _lens.Forward * 10, Vector3.One));

        static void Near(Vector3 expected, Vector3 actual) =>
            Assert.True(Vector3.Distance(expected, actual) < 0.2f, $"{actual} instead of {expected}");
    }

    [Fact]
    public void The_lens_has_moved_for_one_frame()
    {
        // One entry for each frame: the first is true because the constructor placed the lens, the
        // third because of the move. The angle is set at the end of the fifth frame, so the sixth
        // reports it.
        var seen = new List<bool>();
        Runtime.At(FrameStep.LateFrames, () => seen.Add(_lens.Moved));
        Runtime.Step(2);
        _lens.Owner.LocalPosition += Vector3.One;
        Runtime.Step(2);
        // After the hooks it counts for the next frame.
        FrameLoop.AtEnd(() => _lens.Angle = 8);
        Runtime.Step(3);
        Assert.Equal([true, false, true, false, false, true, false], seen);
    }
}
