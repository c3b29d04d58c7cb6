/*
 * Runs the sprite step on small drawings and reads the atlases back to see what it stored. Each
 * test fills a SpriteFolder of its own, calls Cook, which returns the findings, and only then asks
 * for Atlas or Pixel, since both open the file that the run wrote. Pixel takes places in units of
 * the drawing, so the tests need not know the scale or where a sprite lies on its page. Colours
 * come back as premultiplied RGBA digits, and a place outside the stored rectangle reads as
 * transparent.
 */
using System.Numerics;
using Xunit;

namespace Tests.Cook.Sprites;

public class SpriteStepTests
{
    [Fact]
    public void An_atlas_tells_where_and_how_each_sprite_was_drawn()
    {
        using var folder = new SpriteFolder();
        // Twelve by eight units at scale 2 make 24 × 16 pixels. No pivot is given, so the test
        // expects the middle, (6, 4).
        folder.Write(
            "ui/panel.svg",
            SpriteFolder.Svg("width='12' height='8' data-border='4 3 4 2'", "<rect x='2' y='2' width='8' height='4' fill='#ff0000'/>")
        );
        // The rectangle spans 10 to 14 and 5 to 11 units, which is 8 × 12 pixels at scale 2. One
        // empty pixel on each side makes 10 × 14 and moves the offset half a unit out, to (9.5,
        // 4.5). Size and pivot still speak of the whole 40 × 30 drawing.
        folder.Write(
            "ui/map/flag.svg",
            SpriteFolder.Svg(
                "width='40' height='30' data-pivot='20 28'",
                "<rect x='10' y='5' width='4' height='6' fill='#0000ff' fill-opacity='.5'/>"
            )
        );
        Assert.Empty(folder.Cook());

        var sprites = folder.Atlas("ui").Sprites.ToDictionary(sprite => sprite.Name);
        var (panel, flag) = (sprites["panel"], sprites["map/flag"]);
        // A nine-patch keeps its empty edge, since its border counts from there.
        Assert.Equal((24, 16, new Vector4(4, 3, 4, 2), new Vector2(6, 4)), (panel.Width, panel.Height, panel.Border, panel.Pivot));
        // Others lose it but for one pixel.
        Assert.Equal((10, 14, new Vector2(9.5f, 4.5f)), (flag.Width, flag.Height, flag.Offset));
        Assert.Equal((new Vector2(40, 30), new Vector2(20, 28), 2f), (flag.Size, flag.Pivot, flag.Scale));
        Assert.Equal(("ff0000ff", "00000000"), (folder.Pixel("ui", "panel", 5, 4), folder.Pixel("ui", "panel", 1, 1)));
        // Half-covered blue is stored premultiplied: the blue part falls to 80 along with the
        // alpha.
        Assert.Equal("00008080", folder.Pixel("ui", "map/flag", 12, 8));
    }

    [Fact]
    public void Figures_turn_away_from_the_sun_and_their_shadows_do_not()
    {
        using var folder = new SpriteFolder();
        const string Man = "<rect x='10' y='10' width='60' height='60' fill='#808080'/>";
        // The sum of the three colour parts of the grey #808080, 384, to compare with Brightness,
        // which leaves out the alpha.
        const int Drawn = 3 * 0x80;
        const string Ground = "<rect x='10' y='80' width='60' height='10' fill='#000000' fill-opacity='.25'/>";
        // Both files hold the same shapes and differ only in data-sunlit, so the plain one shows
        // what the ground shadow looks like untouched.
        folder.Write("people/plain.svg", SpriteFolder.Svg("width='100' height='100'", Man + Ground));
        folder.Write("people/lit.svg", SpriteFolder.Svg("width='100' height='100' data-sunlit='24'", Man + Ground));
        Assert.Empty(folder.Cook());

        int Brightness(int x, int y) => Convert.FromHexString(folder.Pixel("people", "lit", x, y))[..3].Sum(static part => part);
        Assert.Equal(folder.Pixel("people", "plain", 60, 85), folder.Pixel("people", "lit", 60, 85));
        // Three places from left to right across the figure: the first must keep the drawn grey to
        // within 3 of 384, and the next two must each be darker than the one before.
        var (day, shade, core) = (Brightness(20, 30), Brightness(52, 30), Brightness(64, 30));
        Assert.True(Math.Abs(day - Drawn) <= 3 && day > shade && shade > core, $"{day} {shade} {core}");
        // Each step is one flat tone.
        Assert.Equal((shade, core), (Brightness(55, 34), Brightness(67, 34)));
    }

    [Fact]
    public void Hips_slant_and_what_lies_over_a_figure_throws_its_shadow()
    {
        using var folder = new SpriteFolder();
        // The bar is level between y 40 and 60. Afterwards y 32 is covered at x 15 but not at x
        // 85, where y 68 is covered instead: the left end went up and the right end down by at
        // least 8 units.
        folder.Write(
            "people/slanted.svg",
            SpriteFolder.Svg(
                "width='100' height='100' data-hips='20 0 0 50 100'",
                "<rect x='10' y='40' width='80' height='20' fill='#808080'/>"
            )
        );
        // With over at 9 the condition '2 > over' fails, so the second rectangle is not part of
        // the picture itself. It matters only in worn.svg, where data-beneath lets it darken the
        // figure below it.
        const string Parts =
            "<rect data-if=\"layer == 'man'\" x='10' y='10' width='80' height='80' fill='#808080'/>"
            + "<rect data-if='2 > over' x='30' y='30' width='40' height='20' fill='#808080'/>";
        folder.Write(
            "people/bare.svg",
            SpriteFolder.Svg("width='100' height='100' data-layer='man' data-over='9' data-sunlit='24'", Parts)
        );
        folder.Write(
            "people/worn.svg",
            SpriteFolder.Svg("width='100' height='100' data-layer='man' data-over='9' data-sunlit='24' data-beneath='1'", Parts)
        );
        Assert.Empty(folder.Cook());

        int Part(string name, int x, int y, int part) => Convert.FromHexString(folder.Pixel("people", name, x, y))[part];
        Assert.Equal((255, 0, 255), (Part("slanted", 15, 32, 3), Part("slanted", 85, 32, 3), Part("slanted", 85, 68, 3)));
        // The place (50, 54) is 4 units below the lower edge of the hidden rectangle, which ends
        // at y 50. The corner at (16, 16) is away from it and must be equal in both drawings.
        Assert.True(Part("worn", 50, 54, 0) < Part("bare", 50, 54, 0));
        Assert.Equal(Part("bare", 16, 16, 0), Part("worn", 16, 16, 0));
    }

    [Fact]
    public void The_sun_lines_the_edge_of_a_figure_and_not_its_joints()
    {
        using var folder = new SpriteFolder();
        // The arm covers x 50 to 90 and the undrawn body x 10 to 50, so they meet at x 50. That
        // common edge is the joint, where no light may appear.
        const string Parts =
            "<rect data-if=\"layer == 'arm'\" x='50' y='10' width='40' height='80' fill='#808080'/>"
            + "<rect data-if='2 > over' x='10' y='10' width='40' height='80' fill='#808080'/>";
        folder.Write("people/arm.svg", SpriteFolder.Svg("width='100' height='100' data-layer='arm' data-over='9' data-rim='6'", Parts));
        Assert.Empty(folder.Cook());

        int Red(int x, int y) => Convert.FromHexString(folder.Pixel("people", "arm", x, y))[0];
        // Only 4 units below the top edge, so the rim has to brighten the drawn 80 beyond c0.
        Assert.True(Red(70, 14) > 0xc0, $"{Red(70, 14):x}");
        // In turn: 4 units from the joint, well inside the arm, and 4 units above the bottom edge.
        // All three keep the drawn grey.
        Assert.Equal((0x80, 0x80, 0x80), (Red(54, 50), Red(80, 50), Red(70, 86)));
    }

    [Fact]
    public void Pieces_of_a_large_drawing_lie_side_by_side()
    {
        using var folder = new SpriteFolder();
        // The whole drawing is stored at one pixel per unit, while its pieces get four. That is
        // why widths of pieces are divided by 4 below before they are compared with units or with
        // the whole.
        folder.Write("peaks/atlas.xml", "<Atlas scale='1' pieces='4' />");
        folder.Write("peaks/all.sprites.xml", "<Sprites><Sprite name='slab' from='_slab.iso.xml'/></Sprites>");
        folder.Write("peaks/_slab.iso.xml", "<Iso size='3'><Yard at='0 0' size='3 3' colour='#00ff00' rim='#00000000'/></Iso>");
        Assert.Empty(folder.Cook());

        var sprites = folder.Atlas("peaks").Sprites.ToDictionary(sprite => sprite.Name);
        var (whole, left, right) = (sprites["slab"], sprites["slab-0"], sprites["slab-1"]);
        Assert.Equal(3, sprites.Count);
        // A piece carries the size and pivot of the whole, so it can be placed like the whole and
        // its offset alone tells which part it covers.
        Assert.Equal((whole.Size, whole.Pivot), (right.Size, right.Pivot));
        Assert.Equal(left.Offset + new Vector2(left.Width / 4f, 0), right.Offset);
        // The last argument is a tolerance of 2 units, which leaves room for rounding and empty
        // edge pixels.
        Assert.Equal(whole.Width, (left.Width + right.Width) / 4f, 2f);
        // The seam, in units. The yard has one flat colour, so a pixel just left of the seam in
        // the first piece and one just right of it in the second must both match the whole.
        var (middle, end) = ((int)whole.Size.Y / 2, (int)right.Offset.X);
        Assert.Equal(folder.Pixel("peaks", "slab", end, middle), folder.Pixel("peaks", "slab-0", end - 1, middle));
        Assert.Equal(folder.Pixel("peaks", "slab", end, middle), folder.Pixel("peaks", "slab-1", end + 1, middle));
    }

    [Fact]
    public void Isometric_drawings_lie_below_a_drawing_and_stand_in_it()
    {
        using var folder = new SpriteFolder();
        // {ground} is filled from data-ground on the root of view.svg, and {cloth} in the rug
        // below from data-cloth on the use element. An isometric drawing thus takes its colours
        // from whoever places it.
        folder.Write("ui/_place.iso.xml", "<Iso size='0'><Yard at='-9 -9' size='18 18' colour='{ground}' rim='#00000000'/></Iso>");
        folder.Write(
            "ui/view.svg",
            SpriteFolder.Svg(
                "width='60' height='40' data-ground='#00ff00' data-place='_place.iso.xml'",
                "<rect x='20' y='10' width='20' height='20' fill='#ff0000'/><use href='_rug.iso.xml' x='50' y='20' data-cloth='#0000ff'/>"
            )
        );
        folder.Write("ui/_rug.iso.xml", "<Iso size='0'><Yard at='-.1 -.1' size='.2 .2' colour='{cloth}' rim='#00000000'/></Iso>");
        Assert.Empty(folder.Cook());
        // In turn: the red rectangle covers the ground, the ground shows beside it, the corner
        // stays empty, and the rug stands where x and y of its use element put it.
        Assert.Equal(
            ("ff0000ff", "00ff00ff", "00000000", "0000ffff"),
            (
                folder.Pixel("ui", "view", 30, 20),
                folder.Pixel("ui", "view", 8, 20),
                folder.Pixel("ui", "view", 0, 0),
                folder.Pixel("ui", "view", 50, 20)
            )
        );
    }

    [Fact]
    public void Ground_that_repeats_fills_whole_textures()
    {
        using var folder = new SpriteFolder();
        folder.Write("ground/atlas.xml", "<Atlas scale='1' repeats='true'/>");
        folder.Write("ground/sand.svg", SpriteFolder.Svg("width='64' height='32'", "<rect width='64' height='32' fill='#ff0000'/>"));
        folder.Write("ground/grass.svg", SpriteFolder.Svg("width='16' height='16'", "<rect width='16' height='16' fill='#00ff00'/>"));
        Assert.Empty(folder.Cook());
        var atlas = folder.Atlas("ground");
        Assert.True(atlas.Repeats);
        // Each page has exactly the size of its one drawing, with no margin and no neighbour, so
        // that a texture can repeat without a seam.
        Assert.Equal(
            [(64, 32), (16, 16)],
            from name in new[] { "sand", "grass" }
            let page = atlas.Pages[atlas.Sprites.Single(sprite => sprite.Name == name).Page]
            select (page.Width, page.Height)
        );
    }

    [Fact]
    public void Only_what_changed_is_drawn_again()
    {
        using var folder = new SpriteFolder();
        // Only house.svg uses this part, from another folder, so a change here must reach the
        // atlas town and leave icons alone.
        folder.Write("_kit/roof.svg", "<g id='roof'><rect width='10' height='10' fill='{clay}'/></g>");
        folder.Write("town/house.svg", "<use href='../_kit/roof.svg#roof'/>");
        folder.Write("icons/food.svg", "<circle cx='5' cy='5' r='4'/>");
        folder.Cook();
        // The write time of the atlas file shows whether a run wrote it again, as equal pixels
        // could not.
        DateTime At(string atlas) => File.GetLastWriteTimeUtc(folder.PathOf(atlas));
        var (town, icons) = (At("town"), At("icons"));

        folder.Cook();
        Assert.Equal((town, icons), (At("town"), At("icons")));

        folder.Write("_kit/roof.svg", "<g id='roof'><rect width='10' height='10' fill='#00ff00'/></g>");
        folder.Cook();
        Assert.Equal("00ff00ff", folder.Pixel("town", "house", 5, 5));
        Assert.Equal(icons, At("icons"));

        // Here no known file changes; a new one appears in the folder, and that too must make the
        // atlas stale.
        folder.Write("icons/wood.svg", "<circle cx='5' cy='5' r='4'/>");
        folder.Cook();
        Assert.Equal(2, folder.Atlas("icons").Sprites.Count);
    }

    [Theory]
    [InlineData("<rect width='10' height='10' fill='#12'/>", "a.svg:2: fill: '#12' is not a colour")]
    [InlineData("<path d='M1,2 Q'/>", "a.svg:2: d: 'M1,2 Q' is not a path")]
    [InlineData("<rect width='1O' height='10'/>", "a.svg:2: width: '1O' is not a number")]
    [InlineData("<rekt width='10' height='10'/>", "a.svg:2: <rekt> cannot be drawn")]
    [InlineData("<g>\n<circle r='{size}'/></g>", "a.svg:3: nothing sets 'size'")]
    [InlineData("<use href='b.svg#x'/>", "a.svg:2: there is no file b.svg#x")]
    [InlineData("<g id='x'><use href='#x'/></g>", "a.svg:2: the drawing uses itself")]
    [InlineData("<rect fill='url(#none)'/>", "a.svg:2: there is no part #none")]
    [InlineData("<rect>", "a.svg:2: The 'rect' start tag on line 2 position 2 does not match the end tag of 'svg'.")]
    [InlineData("<svg xmlns='http://www.w3.org/2000/svg'/>", "a.svg:1: the drawing has no size: give width and height, or a viewBox")]
    [InlineData(
        "<svg xmlns='http://www.w3.org/2000/svg' width='4000' height='10'/>",
        "a.svg:1: the drawing is larger than a page: 4000 × 10 at scale 2; set data-scale"
    )]
    public void A_broken_drawing_is_named_once_and_the_last_good_atlas_stays(string broken, string finding)
    {
        using var folder = new SpriteFolder();
        folder.Write("ui/a.svg", "<rect width='10' height='10' fill='#00ff00'/>");
        folder.Cook();

        folder.Write("ui/a.svg", broken);
        // Three more sprites draw from the broken file, so its fault is met several times in one
        // run and must still be told once.
        folder.Write("ui/b.sprites.xml", "<Sprites from='a.svg'><Each i='1 2 3'><Sprite name='b{i}'/></Each></Sprites>");
        Assert.Equal([finding], folder.Cook());
        // A second run with nothing changed has to report the fault again: a failed atlas must not
        // pass for an up-to-date one.
        Assert.Equal([finding], folder.Cook());
        Assert.Equal("00ff00ff", folder.Pixel("ui", "a", 5, 5));
    }

    [Fact]
    public void A_recipe_makes_every_combination_out_of_one_drawing()
    {
        using var folder = new SpriteFolder();
        // The set clay is made here, while stone comes from the colours.xml that SpriteFolder
        // writes. Two sets by two ages give four sprites for each kind, and the condition adds the
        // ruin for the hut alone: 4 + 4 + 1 = 9.
        folder.Write(
            "_kit/houses.sprites.xml",
            """
            <Sprites>
              <Set name="clay" wall="{clay}" />
              <Each use="stone clay" age="1 2">
                <Sprite name="{kind}-{wall == clay ? 'clay' : 'stone'}-{age}" from="house.svg" />
              </Each>
              <Sprite name="ruin" from="house.svg" age="1" wall="{ink}" if="kind == 'hut'" />
            </Sprites>
            """
        );
        // One strip of 3 units for each year of age, the first at x 3. Age 1 covers 3 to 6 and
        // leaves x 7 empty; age 2 reaches 9 and covers it.
        folder.Write("_kit/house.svg", "<g data-repeat='i 1 {age}'><rect x='{i * 3}' width='3' height='10' fill='{wall}'/></g>");
        // The same recipe is reached once relative to this file and once from the root of the
        // sprites. The names gain the folder north/ below the atlas, which the test cuts off
        // before comparing.
        folder.Write(
            "town/north/all.sprites.xml",
            """
            <Sprites>
              <Include from="../../_kit/houses.sprites.xml" kind="hut" />
              <Include from="/_kit/houses.sprites.xml" kind="hall" />
            </Sprites>
            """
        );
        Assert.Empty(folder.Cook());

        Assert.Equal(
            [
                "hall-clay-1",
                "hall-clay-2",
                "hall-stone-1",
                "hall-stone-2",
                "hut-clay-1",
                "hut-clay-2",
                "hut-stone-1",
                "hut-stone-2",
                "ruin",
            ],
            folder.Atlas("town").Sprites.Select(sprite => sprite.Name["north/".Length..]).Order()
        );
        Assert.Equal(
            ("d8d9deff", "00000000"),
            (folder.Pixel("town", "north/hut-stone-1", 4, 5), folder.Pixel("town", "north/hut-stone-1", 7, 5))
        );
        // The kind changes only the name, so hut and hall look alike: four pictures and the ruin
        // make the five places counted below.
        Assert.Equal("c86a4aff", folder.Pixel("town", "north/hall-clay-2", 7, 5));
        // What looks the same is stored once.
        Assert.Equal(5, folder.Atlas("town").Sprites.DistinctBy(sprite => (sprite.X, sprite.Y)).Count());
    }

    [Fact]
    public void A_used_part_brings_its_gradient_in_the_colours_of_its_user()
    {
        using var folder = new SpriteFolder();
        // The gradient stands outside the part that is used, and nothing in this file sets {tone}.
        // Each user must therefore bring its own copy of #g, or both bars would get the same
        // colour.
        folder.Write(
            "_kit/bar.svg",
            """
            <linearGradient id="g"><stop stop-color="{tone}"/><stop offset="1" stop-color="{tone}"/></linearGradient>
            <rect id="bar" width="5" height="10" fill="url(#g)"/>
            """
        );
        folder.Write(
            "ui/two.svg",
            "<use href='../_kit/bar.svg#bar' data-tone='#ff0000'/><use href='../_kit/bar.svg#bar' x='5' data-tone='#0000ff'/>"
        );
        Assert.Empty(folder.Cook());
        Assert.Equal(("ff0000ff", "0000ffff"), (folder.Pixel("ui", "two", 2, 5), folder.Pixel("ui", "two", 7, 5)));
    }

    [Fact]
    public void A_used_file_keeps_the_style_of_its_root()
    {
        using var folder = new SpriteFolder();
        // The fill stands only on the root. If using the file dropped that root, the rectangle
        // would lose its red.
        folder.Write("icons/food.svg", SpriteFolder.Svg("width='10' height='10' fill='#ff0000'", "<rect width='10' height='10'/>"));
        folder.Write("icons/pack.svg", "<use href='food.svg' transform='scale(.5)'/>");
        Assert.Empty(folder.Cook());
        // Halved, the square covers 0 to 5 units, so (2, 2) is red and (8, 8) empty.
        Assert.Equal(("ff0000ff", "00000000"), (folder.Pixel("icons", "pack", 2, 2), folder.Pixel("icons", "pack", 8, 8)));
    }
}
