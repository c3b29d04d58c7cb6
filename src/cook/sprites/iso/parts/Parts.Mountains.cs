using System.Numerics;
using Engine;
using SkiaSharp;

namespace Cook.Sprites.Iso;

public static partial class Parts
{
    // Samples for each unit in a mountain's heights: twice as many as the pixels for each unit in the atlas of mountains, so that edges are
    // smooth.
    private const float ReliefFineness = 5;

    // Details of a mountain that are narrower than this many units are rounded off.
    private const float RoundedWidth = 2;

    // Details of a rugged mountain that are narrower than this many units are rounded off.
    private const float RoundedWidthIfRugged = 0.6f;

    // Details of a mesa that are narrower than this many units are rounded off.
    private const float RoundedWidthOfMesa = 13;

    // The width of the buttresses on a mesa's sides, in units.
    private const float ButtressWidth = 11;

    // How much buttresses change the height of a mesa's sides, in units.
    private const float ButtressHeight = 4;

    // At a mountain's foot, details that are narrower than this many units are rounded off.
    private const float RoundedWidthOfFoot = 30;

    // The height up to which a mountain's foot is rounded off, in units.
    private const float FootHeight = 26;

    // Units from one heap of boulders at a mountain's foot to the next.
    private const float HeapSpacing = 30;

    // Units from one tuft of grass at a mountain's foot to the next.
    private const float TuftSpacing = 3.2f;

    // Units from one plant or stone on a mesa to the next.
    private const float ScrubSpacing = 15;
    private static readonly SKColor _scrub = Tones.Parse("#7d9450");
    private static readonly SKColor _darkFir = Tones.Parse("#25694c");
    private static readonly SKColor _brightFir = Tones.Parse("#327a48");

    // Units from one fir on a mountain's slopes to the next.
    private const float FirSpacing = 5;

    // The height up to which firs grow, in units.
    private const float FirLine = 34;

    // Peaks joined by a crest, with a few spurs and broad flanks between them. `peaks` has three numbers for each peak: units to the
    // right, into the depth and up. `skirt` is the colour of what covers the foot up to the height `grass`, and above the height `snow`
    // there is snow. With `ledges` it is a mesa, whose steps are that many units high. `seed` picks the spurs. With `rugged` it has sharp
    // edges and, if it is no mesa, also ribs, gullies and firs. `outline` and `firs` are the thickness of its lines and the size of its
    // firs, as factors of the usual ones.
    private static IEnumerable<Solid> Mountain(Node node)
    {
        List<Vector3> peaks = [.. node.Numbers("peaks", 0, 0, 70).Chunk(3).Select(static one => new Vector3(one))];
        var (slope, ledges) = (node.Number("slope", 1.75f), node.Number("ledges", 0));
        var tallest = peaks.Max(static peak => peak.Z);
        var radius = peaks.Max(peak => peak.AsVector2().Length() + peak.Z / slope * 3) + 6;
        var isRugged = node.Text("rugged", "false") == "true";
        var (rock, skirt) = (node.Colour("colour", "#a8a49c"), node.Colour("skirt", "#7fac52"));
        var relief = Shape();
        relief.Reshape(height => ledges > 0 ? WithLedges(height, tallest, ledges) : WithHollowFlanks(height, tallest));
        if (ledges == 0)
            relief.SoftenFoot(RoundedWidthOfFoot, FootHeight);
        var painter = new ReliefPainter(relief, ReliefFineness, tallest)
        {
            Rock = rock,
            Skirt = skirt,
            SkirtLine = node.Number("grass", 12),
            SnowLine = node.Number("snow", 999),
            Lines = node.Number("outline", 1),
            IsRugged = isRugged && ledges == 0,
            Faces = ledges > 0 ? Shape() : null,
            Table = ledges > 0 ? new TableRock(relief, ReliefFineness, rock, skirt, ledges) : null,
        };
        yield return new Mark(node.At, 0.1f, tallest, Draw);

        Relief Shape()
        {
            var shape = new Relief(peaks, radius, slope, ReliefFineness, (int)node.Number("seed", 1), hasRibs: isRugged && ledges == 0);
            var rockEdge = isRugged ? RoundedWidthIfRugged : RoundedWidth;
            shape.Soften(ledges > 0 ? RoundedWidthOfMesa : rockEdge);
            if (ledges > 0)
                shape.Roughen(ButtressWidth, ButtressHeight);
            return shape;
        }
        void Draw(Brush brush, SKPoint foot)
        {
            using var bitmap = painter.Paint();
            var corner = foot - new SKPoint(bitmap.Width / 2f / ReliefFineness, painter.PivotRow / ReliefFineness);
            if (isRugged)
            {
                brush.At(corner, 1 / ReliefFineness, () => new ReliefTracer(bitmap).Draw(brush.Canvas));
                if (ledges == 0)
                    DrawFirs(brush, bitmap, corner, node.Number("firs", 1), hasSnow: skirt.Blue > skirt.Green);
            }
            else
            {
                using var image = SKImage.FromBitmap(bitmap);
                var place = SKRect.Create(corner, new SKSize(image.Width / ReliefFineness, image.Height / ReliefFineness));
                brush.Canvas.DrawImage(image, place, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
            }
            // Grass only grows where the land around is green.
            if (skirt.Green > Math.Max(skirt.Red, skirt.Blue))
            {
                if (isRugged)
                    DrawSideTufts(brush, bitmap, corner, skirt);
                DrawTufts(brush, bitmap, corner, skirt);
            }
            if (ledges > 0)
                DrawScrub(brush, painter, corner, rock);
            DrawBoulders(brush, bitmap, corner, rock);
        }
    }

    // Draws grass where the line of the mountain's foot runs up or down the picture. Bare rock would look cut off there.
    private static void DrawSideTufts(Brush brush, SKBitmap mountain, SKPoint corner, SKColor grass)
    {
        var pixels = mountain.Pixels;
        var step = (int)(TuftSpacing * ReliefFineness);
        var last = -1;
        for (var x = 0; x < mountain.Width; x++)
        {
            var row = ReliefPainter.FootOf(pixels, mountain.Width, x);
            if (row < 0 || last < 0)
                last = row;
            // `rock` is the column with rock between the rows `last` and `row`, except for a gap where a mountain farther back begins.
            var rock = row > last ? x : x - 1;
            for (; Math.Abs(row - last) > step; last += Math.Sign(row - last) * step)
            {
                if (pixels[rock + last * mountain.Width].Alpha < byte.MaxValue)
                    continue;
                var luck = Noise.At(x, last, 36);
                var foot = corner + new SKPoint(x / ReliefFineness + (luck - 0.5f) * 6, last / ReliefFineness + 1.5f);
                Tuft(brush, foot, 2 + Noise.At(x, last, 37) * 2.4f, grass.Lit(luck < 0.5f ? 1.16f : 0.8f));
            }
        }
    }

    // Draws groups of grass along the mountain's foot, some of it between the stones.
    private static void DrawTufts(Brush brush, SKBitmap mountain, SKPoint corner, SKColor grass)
    {
        var pixels = mountain.Pixels;
        var step = (int)(TuftSpacing * ReliefFineness);
        for (var tuft = 0; tuft < mountain.Width / step; tuft++)
        {
            var luck = Noise.At(tuft, 0, 33);
            var x = (int)((tuft + luck) * step);
            var row = ReliefPainter.FootOf(pixels, mountain.Width, x);
            if (row < 0 || Noise.At(new Vector2(tuft / 5f, 0), 34) < 0.4f)
                continue;
            var foot = corner + new SKPoint(x / ReliefFineness, row / ReliefFineness + 1.5f - luck * 4);
            Tuft(brush, foot, 2.4f + luck * 1.8f, grass.Lit(tuft % 3 == 0 ? 1.16f : 0.8f));
        }
    }

    // Draws firs in groups on the lower slopes, the farther ones first.
    private static void DrawFirs(Brush brush, SKBitmap mountain, SKPoint corner, float size, bool hasSnow)
    {
        var pixels = mountain.Pixels;
        var step = (int)(FirSpacing * size * ReliefFineness);
        for (var line = 0; line < mountain.Height / step; line++)
        for (var column = 0; column < mountain.Width / step; column++)
        {
            var x = (int)((column + Noise.At(column, line, 61)) * step);
            var row = (int)((line + 0.5f * Noise.At(column, line, 62)) * step);
            var above = (ReliefPainter.FootOf(pixels, mountain.Width, x) - row) / ReliefFineness;
            var place = new Vector2(x, row * 2) / ReliefFineness;
            var most = FirLine * (0.3f + Noise.At(place / 30, 63));
            if (above < 1 || above > most || pixels[x + row * mountain.Width].Alpha < byte.MaxValue || Noise.At(place / 12, 64) < 0.46f)
                continue;
            var luck = Noise.At(column, line, 65);
            var foot = corner + new SKPoint(x / ReliefFineness, row / ReliefFineness);
            brush.At(foot, (0.15f + luck * 0.1f) * size, () => DrawConifer(brush, luck > 0.5f ? _darkFir : _brightFir, hasSnow));
        }
    }

    // Draws dry bushes and stones on the tops of a mesa.
    private static void DrawScrub(Brush brush, ReliefPainter painter, SKPoint corner, SKColor rock)
    {
        foreach (var (index, place) in painter.FindLedges(ScrubSpacing).Index())
        {
            var luck = Noise.At(index, 0, 35);
            var foot = corner + new SKPoint(place.X / ReliefFineness, place.Y / ReliefFineness);
            if (luck < 0.25f)
                brush.At(foot, 0.2f, () => DrawRock(brush, 0.2f, index, rock));
            else if (luck < 0.7f)
                Tuft(brush, foot, 2 + luck * 2.4f, _scrub.Lit(0.85f + luck * 0.5f));
        }
    }

    // Draws heaps of boulders at the mountain's foot, half sunk into the ground. Each heap has a large one between smaller ones.
    private static void DrawBoulders(Brush brush, SKBitmap mountain, SKPoint corner, SKColor rock)
    {
        var pixels = mountain.Pixels;
        var step = (int)(HeapSpacing * ReliefFineness);
        for (var heap = 0; heap < mountain.Width / step; heap++)
        for (var stone = 0; stone < 3; stone++)
        {
            var seed = heap * 3 + stone;
            var x = (int)(
                (heap + 0.3f + 0.4f * Noise.At(heap, 0, 31)) * step + (stone - 1) * (5 + 2 * Noise.At(seed, 1, 31)) * ReliefFineness
            );
            var row = ReliefPainter.FootOf(pixels, mountain.Width, x);
            if (row < 0 || Noise.At(seed, 2, 31) < 0.3f)
                continue;
            var scale = (stone == 1 ? 0.46f : 0.2f) * (0.8f + 0.4f * Noise.At(seed, 3, 31));
            var foot = corner + new SKPoint(x / ReliefFineness, row / ReliefFineness + 1 + stone % 2);
            brush.At(foot, scale, () => DrawRock(brush, scale, seed, rock.Lit(0.92f + 0.16f * Noise.At(seed, 4, 31))));
        }
    }

    // Changes a height so that flanks are steeper above and run out flat below.
    private static float WithHollowFlanks(float height, float tallest) => tallest * MathF.Pow(height / tallest, 1.15f);

    // Changes a height so that an even slope becomes steps, each with a slope of rubble, a cliff and a flat top.
    private static float WithLedges(float height, float tallest, float ledge)
    {
        var steps = MathF.Min((height - 1) / ledge, MathF.Max(MathF.Floor(tallest * 0.76f / ledge), 1));
        var within = steps - MathF.Floor(steps);
        var cliff = Math.Clamp((within - 0.62f) / 0.2f, 0, 1);
        return (MathF.Floor(steps) + MathF.Min(within, 0.62f) * 0.45f + cliff * 0.72f) * ledge;
    }
}
