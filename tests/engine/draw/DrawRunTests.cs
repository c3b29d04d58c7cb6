/*
 * Checks how DrawRuns cuts a call of a DrawList into runs, and which smaller copy of a mipmapped
 * texture a run reads. Each test fills a fresh list with shapes given in pixels, which FromPixels
 * turns into positions, and cuts its first call. With bySize false no copy is chosen, and small
 * pictures with different textures may share one run.
 */
using System.Numerics;
using Engine;
using Xunit;

namespace Tests.Engine;

public class DrawRunTests
{
    /// <summary>
    /// The texture is 256 wide, so a side of 128 is one halving and 64 is two. A side of 180 lies
    /// between: copy 0 at fineness 1, copy 1 at 1.25. A side of 4 would be six halvings, yet 3 is
    /// expected.
    /// </summary>
    [Theory]
    [InlineData(512, 1, 0)]
    [InlineData(180, 1, 0)]
    [InlineData(180, 1.25f, 1)]
    [InlineData(128, 1, 1)]
    [InlineData(64, 1, 2)]
    [InlineData(4, 1, 3)]
    public void A_run_reads_the_copy_of_its_texture_that_suits_its_size_on_the_screen(float side, float fineness, int copy)
    {
        var list = new DrawList();
        list.Begin(new Vector2(1280, 720), fineness);
        var texture = new Texture(256, 256, filter: TextureFilter.Mipmapped);
        // At scales the whole position, W included, by 900. The place on the screen stays the same
        // after the division by W, so a size measured without that division would pick the wrong
        // copy.
        list.Quad(texture, At(0, 0), At(0, side), At(side, side), At(side, 0), new Area(0, 0, 1, 1), uint.MaxValue);

        Assert.Equal(copy, Assert.Single(new DrawRuns().Cut(list, list.Calls[0]).ToArray()).Copy);
        Assert.Null(Assert.Single(new DrawRuns(bySize: false).Cut(list, list.Calls[0]).ToArray()).Copy);

        // Far from the lens, as ground is.
        Vector4 At(float x, float y) => list.FromPixels(new Vector2(x, y)) * 900;
    }

    /// <summary>
    /// Area decides. The large triangle covers 180 * 180 / 2 = 16,200 pixels and a small one
    /// 1012.5. One small triangle is a sixteenth of that and is overruled; sixteen equal the large
    /// one, so no single copy is fixed.
    /// </summary>
    [Theory]
    [InlineData(1, 0)]
    [InlineData(16, null)]
    public void Land_reads_one_copy_unless_much_of_it_suits_another(int smaller, int? copy)
    {
        var list = new DrawList();
        list.Begin(new Vector2(1280, 720));
        var river = new Texture(256, 256, filter: TextureFilter.Mipmapped) { Repeats = true };
        Add(180);
        for (var i = 0; i < smaller; i++)
            Add(45);

        Assert.Equal(copy, Assert.Single(new DrawRuns().Cut(list, list.Calls[0]).ToArray()).Copy);

        // Its banks fade out.
        void Add(float side)
        {
            var corners = list.Add(river, 3, [0, 1, 2]);
            (corners[0].Position, corners[1].Position, corners[2].Position) = (At(0, 0), At(0, side), At(side, side));
            (corners[0].Uv, corners[1].Uv, corners[2].Uv) = (new(0, 1), new(0, 0), new(1, 0));
            (corners[0].Color, corners[1].Color, corners[2].Color) = (uint.MaxValue, uint.MaxValue, 0);
        }

        Vector4 At(float x, float y) => list.FromPixels(new Vector2(x, y));
    }

    [Fact]
    public void What_is_large_gets_a_plain_run_of_its_own_and_small_things_stay_together()
    {
        var list = new DrawList();
        list.Begin(new Vector2(1280, 720));
        var (ground, figures, text) = (new Texture(1, 1), new Texture(1, 1), new Texture(1, 1));
        Add(figures, 10, DrawEffect.Grey);
        Add(ground, 700, DrawEffect.None);
        for (var i = 0; i < 50; i++)
            Add(i < 25 ? figures : text, 10, DrawEffect.None);

        var runs = new DrawRuns().Cut(list, list.Calls[0]).ToArray();

        // A quad has 6 indices, so 25 figures make 150, and so do 25 texts. Slots count textures
        // by first use: figures 0, ground 1, text 2. The grey figure stays apart from the later
        // ones because its effect needs other shading and the ground is drawn between them.
        Assert.Equal(
            [(0, 6, 0, Shading.Effects), (6, 6, 1, Shading.Picture), (12, 150, 0, Shading.Picture), (162, 150, 2, Shading.Picture)],
            runs.Select(run => (run.FirstIndex, run.IndexCount, run.Slot, run.Shading))
        );
        // There textures mix.
        Assert.Equal(
            [(0, 6, 0, Shading.Effects), (6, 6, 1, Shading.Plain), (12, 300, DrawRun.Mixed, Shading.Plain)],
            new DrawRuns(bySize: false)
                .Cut(list, list.Calls[0])
                .ToArray()
                .Select(run => (run.FirstIndex, run.IndexCount, run.Slot, run.Shading))
        );

        void Add(Texture texture, float side, DrawEffect effect) =>
            list.Quad(texture, At(0, 0), At(0, side), At(side, side), At(side, 0), new Area(0, 0, 1, 1), uint.MaxValue, effect);

        Vector4 At(float x, float y) => list.FromPixels(new Vector2(x, y));
    }
}
