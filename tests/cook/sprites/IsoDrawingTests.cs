/*
 * Cooks small isometric drawings in a temporary sprite folder and looks at the resulting atlases
 * pixel by pixel. A test writes a drawing and a sheet that names it, calls Cook, which returns the
 * faults, and then reads sprites and pixels. Pixels are addressed from a sprite's pivot, because
 * the margin around a sprite may vary.
 */
using Xunit;

namespace Tests.Cook.Sprites;

public sealed class IsoDrawingTests : IDisposable
{
    private readonly SpriteFolder _folder = new();

    public void Dispose() => _folder.Dispose();

    [Fact]
    public void A_footprint_lies_exactly_on_its_cells_around_the_pivot()
    {
        _folder.Write(
            "town/slab.iso.xml",
            """<Iso size="2" shadow="false"><Yard at="0 0" size="2 2" colour="#ff0000" rim="#00000000"/></Iso>"""
        );
        _folder.Write("town/town.sprites.xml", """<Sprites><Sprite name="slab" from="slab.iso.xml"/></Sprites>""");
        Assert.Empty(_folder.Cook());
        var slab = Assert.Single(_folder.Atlas("town").Sprites);
        // Two cells are a diamond of 128 x 64 units; some units of margin may surround it.
        Assert.InRange(slab.Pivot.X, 64, 67);
        Assert.InRange(slab.Pivot.Y, 32, 35);
        string At(int x, int y) => _folder.Pixel("town", "slab", (int)slab.Pivot.X + x, (int)slab.Pivot.Y + y);
        // These points lie within the diamond, whose half axes are 64 and 32: 58 / 64 is about
        // 0.91 and 28 / 32 is about 0.88, both below 1.
        Assert.Equal(("ff0000ff", "ff0000ff", "ff0000ff"), (At(0, 0), At(-58, 0), At(0, 28)));
        // Still within the sprite's rectangle but outside the diamond, as 40 / 64 + 20 / 32 = 1.25
        // is above 1. They must be fully transparent.
        Assert.Equal(("00000000", "00000000"), (At(-40, 20), At(40, -20)));
    }

    [Fact]
    public void A_drawn_atlas_shows_what_a_painted_one_shows()
    {
        // Both folders get the same sheet, so they can differ only through the atlas settings. The
        // age set here is also known in the drawing, where age 2 gives a height of 10 + 2 * 4 =
        // 18.
        const string recipe =
            """<Sprites wall="#e9dcc0"><Each age="1 2"><Sprite name="old-{age}/hut" from="/_kit/hut.iso.xml"/></Each></Sprites>""";
        _folder.Write(
            "_kit/hut.iso.xml",
            """<Iso size="2"><Hall at="0.5 0.5" size="1 1" height="{10 + age * 4}" colour="#c86a4a" door="none" windows="false"/></Iso>"""
        );
        _folder.Write("painted/a.sprites.xml", recipe);
        _folder.Write("drawn/a.sprites.xml", recipe);
        _folder.Write("drawn/atlas.xml", """<Atlas drawn="true" split="true"/>""");
        Assert.Empty(_folder.Cook());

        var painted = _folder.Atlas("painted").Sprites.Single(sprite => sprite.Name == "old-2/hut");
        // With split on, the part of the name before the slash moves into the atlas's name, and
        // the sprite is called only "hut".
        var drawn = _folder.Atlas("drawn-old-2").Sprites.Single(sprite => sprite.Name == "hut");
        // Each point is taken from the sprite's own pivot, as the two atlases may place or trim
        // the hut differently.
        foreach (var (x, y) in new[] { (-12, 4), (12, 4), (0, -30), (-8, -24), (8, -24), (-60, 0) })
            Assert.Equal(
                _folder.Pixel("painted", "old-2/hut", (int)painted.Pivot.X + x, (int)painted.Pivot.Y + y),
                _folder.Pixel("drawn-old-2", "hut", (int)drawn.Pivot.X + x, (int)drawn.Pivot.Y + y)
            );
        // Two empty pictures would also be equal, so one point on the hut must show something.
        Assert.NotEqual("00000000", _folder.Pixel("drawn-old-2", "hut", (int)drawn.Pivot.X - 12, (int)drawn.Pivot.Y + 4));
    }

    [Theory]
    [InlineData("""<Haus at="0 0"/>""", "the kit has no <Haus>")]
    [InlineData("""<Box at="0 zero"/>""", "'zero' is not a number")]
    [InlineData("""<Box colour="gras"/>""", "nothing sets the colour 'gras'")]
    [InlineData("""<Use from="hut.iso.xml"/>""", "the drawing uses itself")]
    [InlineData("""<Use from="nothing.iso.xml"/>""", "there is no drawing nothing.iso.xml")]
    public void A_fault_is_told_with_its_line(string part, string cause)
    {
        _folder.Write("town/hut.iso.xml", $"<Iso>\n{part}\n</Iso>");
        _folder.Write("town/town.sprites.xml", """<Sprites><Sprite name="hut" from="hut.iso.xml"/></Sprites>""");
        // One slip must give one finding, told for the drawing and not again for the sheet that
        // uses it.
        var fault = Assert.Single(_folder.Cook());
        Assert.StartsWith("hut.iso.xml", fault);
        Assert.Contains("2", fault.Split(' ')[0]);
        Assert.Contains(cause, fault);
    }
}
