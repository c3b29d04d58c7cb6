/*
 * Draws an upright wheel as a saw blade, a spoked wheel or a windmill's sails. `Wheel` yields one
 * Mark whose callback ignores the foot point and has `OnWall` supply a brush for the upright
 * surface around `node.At`. The three painters then work around the origin, placing their points
 * with `Towards`, and a hub goes on top.
 */
using SkiaSharp;

namespace Cook.Sprites.Iso;

public static partial class Parts
{
    // An upright wheel around `at`, which faces left or right as `face` says. `kind` is saw, spokes or sails. Sails are turned by `turn`,
    // a fraction of a whole turn.
    private static IEnumerable<Solid> Wheel(Node node)
    {
        var radius = node.Number("radius", 14);
        var kind = node.Text("kind", "spokes");
        var isLeft = node.Text("face", "left") == "left";
        yield return new Mark(node.At, 0.02f, radius, (brush, _) => brush.OnWall(isLeft, node.At, Draw));

        // Any kind other than `saw` or `sails` falls through to spokes. The hub comes last to
        // cover the point where the parts meet.
        void Draw(Brush wall)
        {
            if (kind == "saw")
                DrawSaw(wall, radius);
            else if (kind == "sails")
                DrawSails(wall, radius, node.Colour("colour", "#fbf3dc"), node.Number("turn", 0));
            else
                DrawSpokes(wall, radius, node.Colour("colour", "#b8864e"));
            wall.Outline(default, 2.6f, 2.6f);
            wall.Disc(default, 2.6f, 2.6f, Tones.Parse("#e3b55c"));
        }
    }

    // A dull grey, since anything bluer or brighter would glare at night.
    private static readonly SKColor Blade = Tones.Parse("#a6a8a4");

    /// <summary>
    /// Angles are counted in whole turns: 0 gives (reach, 0) and 0.25 gives (0, reach). A negative
    /// reach points the opposite way.
    /// </summary>
    private static SKPoint Towards(float turns, float reach) =>
        new(MathF.Cos(turns * MathF.Tau) * reach, MathF.Sin(turns * MathF.Tau) * reach);

    private static void DrawSaw(Brush wall, float radius)
    {
        // A float on purpose, since `i / Teeth` would be cut to 0 as whole numbers.
        const float Teeth = 16;
        var corners = new List<SKPoint>();
        // A tooth rises from 0.8 of the radius to its tip within a tenth of its span and slopes
        // back over the rest, which gives the slanted look.
        for (var i = 0; i < Teeth; i++)
            corners.AddRange([Towards(i / Teeth, radius * 0.8f), Towards((i + 0.1f) / Teeth, radius)]);
        using var blade = Brush.Polygon([.. corners]);
        wall.Outline(blade);
        wall.Shade(blade, new(radius, radius), new(-radius, -radius), Blade.Lit(1.2f), Blade, Blade.Lit(1.16f), Blade.Times(0.66f));
        wall.Ring(default, radius * 0.55f, radius * 0.55f, Blade.Times(0.7f), 0.8f);
    }

    private static void DrawSpokes(Brush wall, float radius, SKColor colour)
    {
        // Each pole spans the full diameter, so four of them make eight spokes.
        for (var i = 0; i < 4; i++)
            wall.Pole(Towards(i / 8f, radius), Towards(i / 8f, -radius), colour, 1.6f);
        // The narrower ring on top leaves 0.9 of the darker one on either side as an edge.
        wall.Ring(default, radius, radius, colour.Edge(), 5);
        wall.Ring(default, radius, radius, colour.Lit(1.1f), 3.2f);
    }

    private static void DrawSails(Brush wall, float radius, SKColor cloth, float turned)
    {
        for (var i = 0; i < 4; i++)
        {
            // The sails stand a quarter turn apart, so a `turn` of 0.25 looks the same as 0.
            var turn = i / 4f + 0.09f + turned;
            var aside = Towards(turn + 0.25f, radius * 0.3f);
            SKPoint root = Towards(turn, radius * 0.25f),
                tip = Towards(turn, radius);
            using var sail = Brush.Polygon([root, tip, tip + aside, root + aside]);
            wall.Outline(sail, Wood, 0.8f);
            wall.Fill(sail, cloth);
            // Battens at 0.44, 0.63 and 0.82 of the radius; the next, 1.01, is past the limit.
            for (var way = 0.44f; way < 0.9f; way += 0.19f)
                wall.Line(Towards(turn, radius * way), Towards(turn, radius * way) + aside, Wood, 0.7f);
            wall.Pole(default, tip, Wood, 1.6f);
        }
    }
}
