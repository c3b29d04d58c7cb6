using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

public static partial class Parts
{
    /// <summary>Something flat on the ground. It is drawn before everything that stands.</summary>
    private sealed class Floor : Solid
    {
        private readonly Action<Brush> _draw;

        public Floor(Vector3 low, float width, float depth, Action<Brush> draw)
        {
            (Low, High, _draw) = (low with { Z = low.Z - 2 }, low + new Vector3(width, depth, 0), draw);
        }

        public override void Draw(Brush brush) => _draw(brush);

        public override bool IsFlat => true;
        public override IEnumerable<Vector3[]> Shadow => [];
    }

    private static Vector3[] Flat(Vector3 at, float width, float depth) =>
        [at, at + new Vector3(width, 0, 0), at + new Vector3(width, depth, 0), at + new Vector3(0, depth, 0)];

    // A piece of ground with straight edges, such as paving, a garden bed or a mark.
    private static IEnumerable<Solid> Yard(Node node)
    {
        var size = Size(node, 3, 3, 0);
        var at = node.At;
        var colour = node.Colour("colour", "#c9b27c");
        var rim = node.Has("rim") ? node.Colour("rim", "#94835a") : colour.Times(0.8f);
        yield return new Floor(
            at,
            size.X,
            size.Y,
            brush =>
            {
                using var path = Brush.PathOf(Flat(at, size.X, size.Y));
                brush.Fill(path, colour);
                brush.Stroke(path, rim, 1.2f);
            }
        );
    }

    // Worn ground with a ragged edge. The land below shows through a little.
    private static IEnumerable<Solid> Patch(Node node)
    {
        var size = Size(node, 3, 3, 0);
        var middle = node.At + size / 2;
        var colour = node.Colour("colour", "yard");
        var alpha = (byte)(node.Number("solid", 0.8f) * 255);
        yield return new Floor(node.At, size.X, size.Y, Draw);

        void Draw(Brush brush)
        {
            using var path = Brush.PathOf([
                .. Enumerable.Range(0, 40).Select(i => Around(i * MathF.Tau / 40, 0.9f + Scatter.At(i, 3) * 0.13f)),
            ]);
            brush.Soft(path, colour.WithAlpha(alpha), 1);
            for (var i = 0; i < size.X * size.Y * 3; i++)
            {
                var place = Grid.Project(Around(Scatter.At(i, 5) * MathF.Tau, MathF.Sqrt(Scatter.At(i, 6)) * 0.86f));
                var radius = 1.2f + Scatter.At(i, 7) * 2.4f;
                brush.Disc(place, radius, radius / 2, colour.Times(i % 2 == 0 ? 0.8f : 1.16f).WithAlpha(90));
            }
        }

        // Returns a point on a square with round corners. `reach` is 1 at its edge.
        Vector3 Around(float angle, float reach)
        {
            var (sin, cos) = MathF.SinCos(angle);
            var corner = MathF.Pow(MathF.Pow(sin, 4) + MathF.Pow(cos, 4), -0.25f);
            return middle + new Vector3(cos * size.X, sin * size.Y, 0) * (corner * reach / 2);
        }
    }

    // A field with rows of plants. `crop` is the colour of the plants, and `ridge` the axis along which the rows run. Plants taller than 4
    // units are drawn with ears like wheat, lower ones as round heads like cabbage.
    private static IEnumerable<Solid> Field(Node node)
    {
        var size = Size(node, 1.4f, 1.4f, 0);
        var at = node.At;
        var earth = node.Colour("colour", "#96693c");
        var crop = node.Colour("crop", "#e8bf4c");
        var tall = node.Number("tall", 7);
        var rows = (int)node.Number("rows", 5);
        var alongX = node.Text("ridge", "x") == "x";
        var (along, across) = alongX ? (Vector3.UnitX * size.X, Vector3.UnitY * size.Y) : (Vector3.UnitY * size.Y, Vector3.UnitX * size.X);
        yield return new Floor(
            at,
            size.X,
            size.Y,
            brush =>
            {
                using var path = Brush.PathOf(Flat(at, size.X, size.Y));
                brush.Soft(path, earth.Times(0.8f), 1.4f);
                brush.Fill(path, earth);
            }
        );
        yield return new Stack(at + new Vector3(0.1f, 0.1f, 0), new Vector3(size.X - 0.2f, size.Y - 0.2f, tall), Draw);

        void Draw(Brush brush)
        {
            var plants = (int)(along.Length() * (tall > 4 ? 13 : 5));
            for (var row = rows - 1; row >= 0; row--)
            {
                var start = at + across * ((row + 0.4f) / rows) + along * 0.04f;
                var feet = Enumerable
                    .Range(0, plants + 1)
                    .Select(i => Grid.Project(start + along * (0.92f * (plants - i) / plants)))
                    .ToArray();
                if (tall > 4)
                    Ears(brush, feet, tall, crop, row);
                else
                    Heads(brush, feet, crop);
            }
        }
    }

    private static void Ears(Brush brush, SKPoint[] feet, float tall, SKColor crop, int seed)
    {
        using SKPathBuilder stalks = new(),
            ears = new();
        for (var i = 0; i < feet.Length; i++)
        {
            var tip = feet[i] + new SKPoint(Scatter.At(i, seed) * 2 - 0.5f, -tall * (0.8f + Scatter.At(seed, i) * 0.4f));
            stalks.AddPoly([feet[i], tip], false);
            ears.AddPoly([tip + new SKPoint(-0.3f, tall * 0.3f), tip], false);
        }
        using SKPath lower = stalks.Detach(),
            upper = ears.Detach();
        brush.Stroke(lower, crop.Times(0.74f), 3);
        brush.Stroke(lower, crop.Times(0.9f), 1.6f);
        brush.Stroke(upper, crop.Lit(1.08f + Scatter.At(seed) * 0.1f), 2.2f);
    }

    private static void Heads(Brush brush, SKPoint[] feet, SKColor crop)
    {
        foreach (var foot in feet)
        {
            brush.Disc(foot - new SKPoint(0, 1.4f), 3.7f, 3.1f, crop.Lit(0.55f));
            brush.Disc(foot - new SKPoint(0.4f, 2), 2.9f, 2.4f, crop);
            brush.Disc(foot - new SKPoint(1, 2.8f), 1.4f, 1.1f, crop.Lit(1.25f));
        }
    }

    // A cell of road with ragged edges. `mask` is the sum of the sides on which the road goes on: 1 for +x, 2 for -x, 4 for +y, 8 for -y.
    // `cobbles` is the number of paving stones along a side; with 0, only a few stones lie about.
    private static IEnumerable<Solid> Road(Node node)
    {
        var at = node.At;
        var mask = (int)node.Number("mask", 0);
        var (colour, rim, stone) = (node.Colour("colour", "#b9a77c"), node.Colour("rim", "#94835a"), node.Colour("stones", "#c8b88f"));
        var margin = (1 - node.Number("width", 0.62f)) / 2;
        var cobbles = (int)node.Number("cobbles", 0);
        yield return new Floor(at, 1, 1, Draw);

        void Draw(Brush brush)
        {
            const int Steps = 10;
            // The road is made of discs that overlap. At the cell's edges, those of the next cell continue it.
            brush.Canvas.Save();
            using var cell = Brush.PathOf(Flat(at - new Vector3(0.02f, 0.02f, 0), 1.04f, 1.04f));
            brush.Canvas.ClipPath(cell, antialias: true);
            foreach (var (more, fill) in new[] { (1.7f, rim), (0, colour) })
            foreach (var (place, luck) in Places(Steps))
                brush.Disc(place, 3.4f + luck * luck * 5.4f + more, 1.7f + luck * luck * 2.7f + more / 2, fill);
            if (cobbles == 0)
                DrawRuts(brush, at, mask, rim.Times(0.92f));
            brush.Canvas.Restore();
            foreach (var (place, luck) in Places(cobbles > 0 ? cobbles : 5))
            {
                if (cobbles > 0 && luck > 0.1f)
                    Cobble(
                        brush,
                        place + new SKPoint(luck * 77 % 1 - 0.5f, luck * 31 % 1 - 0.5f),
                        (27 + luck * 5) / cobbles,
                        stone.Lit(0.88f + luck * 0.18f)
                    );
                else if (luck < 0.22f)
                    brush.Disc(place + new SKPoint(luck * 30 - 3, 0), 1.2f + luck * 9, 0.6f + luck * 4, luck < 0.12f ? rim : stone);
            }
            DrawVerge(brush, at, mask, margin, cobbles == 0 ? 4 : 2);
        }

        IEnumerable<(SKPoint Place, float Luck)> Places(int steps)
        {
            for (var i = 0; i < steps * steps; i++)
            {
                var (x, y) = ((i % steps + 0.5f) / steps, (i / steps + 0.5f) / steps);
                // The road's edge moves in and out: grass grows into the road, or a stone lies outside it.
                var luck = Scatter.At(i, mask);
                var edge = margin + (luck * 13 % 1 - 0.5f) * 0.22f;
                var sides = (x > 1 - edge ? 1 : 0) | (x < edge ? 2 : 0) | (y > 1 - edge ? 4 : 0) | (y < edge ? 8 : 0);
                if ((mask & sides) == sides)
                    yield return (Grid.Project(at + new Vector3(x, y, 0)), luck);
            }
        }
    }

    // Draws the ruts of two wheels on a straight piece of road. There are none where roads meet, as carts go in all directions there.
    private static void DrawRuts(Brush brush, Vector3 at, int mask, SKColor colour)
    {
        if (mask is not (3 or 12))
            return;
        foreach (var aside in (ReadOnlySpan<float>)[0.36f, 0.62f])
        {
            var rut = new SKPoint[13];
            for (var i = 0; i < rut.Length; i++)
            {
                // At both ends, the ruts meet those of the next cells.
                var (along, across) = (i / 12f, aside + MathF.Sin(i * MathF.PI / 6) * 0.02f);
                rut[i] = Grid.Project(at + (mask == 3 ? new Vector3(along, across, 0) : new Vector3(across, along, 0)));
            }
            using var path = Brush.Polygon(rut, close: false);
            brush.Stroke(path, colour.WithAlpha(150), 1.8f);
        }
    }

    // Draws grass that leans over the edges on which the road does not go on.
    private static void DrawVerge(Brush brush, Vector3 at, int mask, float margin, int tufts)
    {
        for (var side = 0; side < 4; side++)
        for (var i = 0; i < tufts && (mask & 1 << side) == 0; i++)
        {
            var luck = Scatter.At(i + side * 7, mask);
            var (along, edge) = ((i + luck) / tufts, margin + (luck * 17 % 1 - 0.6f) * 0.16f);
            var (x, y) = side switch
            {
                0 => (1 - edge, along),
                1 => (edge, along),
                2 => (along, 1 - edge),
                _ => (along, edge),
            };
            Tuft(brush, Grid.Project(at + new Vector3(x, y, 0)), 2.6f + luck * 2.4f, luck < 0.5f ? VergeLight : VergeDark);
        }
    }

    private static readonly SKColor VergeLight = Tones.Parse("#86b84a");
    private static readonly SKColor VergeDark = Tones.Parse("#699c3c");

    private static void Tuft(Brush brush, SKPoint foot, float height, SKColor colour)
    {
        brush.Disc(foot, height * 0.8f, height * 0.32f, colour);
        for (var blade = -2; blade <= 2; blade++)
            brush.Line(
                foot + new SKPoint(blade * 0.7f, 0),
                foot + new SKPoint(blade * 1.5f, (MathF.Abs(blade) * 0.2f - 1) * height),
                colour,
                0.8f
            );
    }

    private static void Cobble(Brush brush, SKPoint middle, float half, SKColor colour)
    {
        var inner = half - 1.6f;
        using var path = Brush.Polygon([
            middle + new SKPoint(-inner, 0),
            middle + new SKPoint(0, -inner / 2),
            middle + new SKPoint(inner, 0),
            middle + new SKPoint(0, inner / 2),
        ]);
        brush.Stroke(path, colour, 1.3f);
        brush.Fill(path, colour);
    }

    // A strip of trodden ground from `at` to `at` plus `to`.
    private static IEnumerable<Solid> Track(Node node)
    {
        var to = node.Numbers("to", 1, 0);
        var (from, end) = (node.At, node.At + new Vector3(to[0], to[1], 0));
        var wide = node.Number("width", 0.4f) / 2;
        var colour = node.Colour("colour", "#b9a77c");
        var across = Vector3.Normalize(new Vector3(-to[1], to[0], 0)) * wide;
        yield return new Floor(
            Vector3.Min(from, end),
            MathF.Abs(to[0]),
            MathF.Abs(to[1]),
            brush =>
            {
                using var path = Brush.PathOf([from - across, end - across, end + across, from + across]);
                brush.Soft(path, colour, 0.6f);
            }
        );
    }
}
