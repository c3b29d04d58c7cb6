/*
 * Builds houses, towers, walls, steps, roofs and other masonry from a node's settings. Each
 * builder is an iterator that yields solids (House, Box, Turned, Stack or RoofOnly) placed in map
 * space, where x and y are the ground and z is height. Size and colours come from the node, with
 * fallbacks from its style or from constants. `node.At` is the low corner of the boxy parts but
 * the centre of columns, domes and cones. Details such as finials and windows are callbacks that
 * run later, and `Grid.Project` gives them their points on the picture.
 */
using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

public static partial class Parts
{
    private static Vector3 Size(Node node, float width, float depth, float height)
    {
        // `size` carries only width and depth and must have both numbers; height is a setting of
        // its own. The arguments are the defaults for the calling builder.
        var size = node.Numbers("size", width, depth);
        return new Vector3(size[0], size[1], node.Number("height", height));
    }

    // A house with its roof. `shape` is the style's unless it is given. `rise` is the roof's height, which is multiplied by the style's
    // `Steep`; flat roofs ignore it. A dome stands on a flat roof.
    private static IEnumerable<Solid> Hall(Node node)
    {
        var style = node.Style;
        var size = Size(node, 2, 2, 16);
        var at = node.At;
        // An unknown shape name makes `Enum.Parse` throw, so a misspelt setting stops the build
        // rather than falling back to the style.
        var shape = node.Has("shape") ? Enum.Parse<RoofShape>(node.Text("shape", ""), ignoreCase: true) : style.Shape;
        var across = MathF.Min(size.X, size.Y);
        // The slope follows the shorter side, so a long house doesn't get a taller roof than a
        // square one of the same depth.
        var rise = node.Number("rise", across * (shape == RoofShape.Gable ? 17 : 16.5f)) * style.Steep;
        // The far slope of a flatter gable roof would show as a thin sliver.
        if (shape == RoofShape.Gable && !node.Has("rise"))
            rise = MathF.Max(rise, (across + 0.22f) * 16.5f);
        if (shape == RoofShape.None)
            rise = 0;
        var colour = node.Colour("colour", "roof");
        var dome = shape == RoofShape.Dome;
        // This comes after the other cases because it replaces whatever rise was worked out or
        // given.
        if (dome || shape == RoofShape.Flat)
            rise = 3.5f;
        // The mix lightens only the flat surface; the rim below keeps the full colour, so the two
        // stay distinct.
        var roofColour = shape == RoofShape.Flat ? colour.Mix(SKColors.White, 0.35f) : colour;
        yield return new House(at, size.X, size.Y, size.Z, rise)
        {
            Style = style,
            RoofColour = dome ? style.Wall : roofColour,
            Roof = dome ? RoofShape.Flat : shape,
            Rise = rise,
            Over = node.Number("over", 0.11f),
            AlongX = node.Has("ridge") ? node.Text("ridge", "") == "x" : null,
            Floors = (int)node.Number("floors", 1),
            Door = node.Text("door", "left"),
            DoorWidth = node.Number("doorWidth", 8),
            Windows = node.Text("windows", "true") == "true",
            Wall = node.Has("wall") ? node.Colour("wall", "wall") : null,
            Rim = dome ? style.Foot : colour,
            Emblem = node.Has("emblem") ? node.Text("emblem", "") : null,
        };
        if (!dome)
            yield break;
        // The dome takes its size from the shorter side, so it fits on an oblong house. With 2 by
        // 2 the radius is 0.6 and the dome is 24 high.
        var radius = across * 0.3f;
        // The centre of the flat roof, at the top of its rise: 16 + 3.5 = 19.5 above the ground
        // with the defaults.
        var middle = at + new Vector3(size.X / 2, size.Y / 2, size.Z + rise);
        // A drum 4 units high and slightly wider than the dome, which starts on top of it.
        yield return new Turned(middle, style.Wall, [(0, radius * 1.05f), (4, radius * 1.05f)]);
        yield return new Turned(
            middle + new Vector3(0, 0, 4),
            colour,
            Turned.Dome(0, radius, radius * 40, 0.12f),
            detail: brush => Finial(brush, Grid.Project(middle + new Vector3(0, 0, 3 + radius * 40)), style.Ridge)
        );
    }

    private static void Finial(Brush brush, SKPoint at, SKColor colour)
    {
        // `at` is a point on the picture, so subtracting from y goes up. The pole is 4 long and
        // the ball's centre lies 5 up with radius 1.6, so the ball covers the pole's end.
        brush.Pole(at, new SKPoint(at.X, at.Y - 4), colour, 1.2f);
        brush.Outline(new SKPoint(at.X, at.Y - 5), 1.6f, 1.6f, 1);
        brush.Disc(new SKPoint(at.X, at.Y - 5), 1.6f, 1.6f, colour);
    }

    // A square or round tower. `top` is `roof` for a pointed roof, or `battlements`.
    private static IEnumerable<Solid> Tower(Node node)
    {
        var style = node.Style;
        var size = Size(node, 0.8f, 0.8f, 40);
        var at = node.At;
        var colour = node.Colour("colour", "roof");
        var top = node.Text("top", "roof");
        var wall = node.Colour("wall", "wall");
        var round = node.Text("round", "false") == "true";
        // The default depends on width alone: 0.8 gives 17.6 for a square tower and 28.8 for a
        // round one, before `Steep`.
        var rise = node.Number("rise", size.X * (round ? 36 : 22)) * style.Steep;
        if (round)
        {
            // A round tower uses only the width. Its centre is moved in by the radius, so it fills
            // the same square from `node.At` as a boxy tower would.
            var radius = size.X / 2;
            var foot = at + new Vector3(radius, radius, 0);
            yield return new Turned(
                foot,
                wall,
                [(0, radius), (size.Z, radius)],
                wall,
                brush => RoundWindows(brush, foot, radius, size.Z, style)
            )
            {
                Course = 7,
            };
            var high = foot + new Vector3(0, 0, size.Z);
            // On a round tower any value other than `roof` gives battlements, while a square tower
            // needs `battlements` by name and otherwise stays bare.
            if (top == "roof")
                yield return new Turned(
                    high,
                    colour,
                    [(-1, radius * 1.18f), (rise, 0.01f)],
                    detail: brush => Finial(brush, Grid.Project(high + new Vector3(0, 0, rise)), style.Ridge)
                )
                {
                    Course = 4.5f,
                };
            else
            {
                yield return new Turned(high, wall, [(0, radius * 1.15f), (4, radius * 1.15f)], style.Foot);
                // Ten teeth, 36 degrees apart, on the ring just laid. Subtracting 0.06, half a
                // tooth, centres each one on its point, and z = 4 is the ring's top.
                for (var i = 0; i < 10; i++)
                {
                    var (sin, cos) = MathF.SinCos(i * MathF.Tau / 10 + 0.2f);
                    yield return new Box(
                        high + new Vector3(cos * radius * 1.02f - 0.06f, sin * radius * 1.02f - 0.06f, 4),
                        new Vector3(0.12f, 0.12f, 4),
                        wall
                    );
                }
            }
            yield break;
        }
        // Without a pointed roof the house gets a rise of 0 here and `RoofShape.None` below, which
        // leaves a level top for the battlements.
        var hall = new House(at, size.X, size.Y, size.Z, top == "roof" ? rise : 0)
        {
            Style = style,
            RoofColour = colour,
            Rise = rise,
            Roof = top == "roof" ? RoofShape.Hip : RoofShape.None,
            Wall = wall,
            Over = 0.08f,
            Door = node.Text("door", "none"),
            DoorWidth = 6,
            Floors = Math.Max(1, (int)(size.Z / 17)),
        };
        yield return hall;
        // The teeth start at the wall's top, so the tower's height is added to its z first.
        if (top == "battlements")
            foreach (var solid in Battlements(at with { Z = at.Z + size.Z }, size.X, size.Y, wall, style.Foot))
                yield return solid;
    }

    private static void RoundWindows(Brush brush, Vector3 foot, float radius, float height, Style style)
    {
        var centre = Grid.Project(foot);
        // Windows begin 10 up and repeat every 17, as long as 8 units of wall remain above. A
        // height of 40 gives them at 10 and 27; a height of 18 or less gives none.
        for (var v = 10f; v < height - 8; v += 17)
        {
            using var slit = Brush.Arch(centre.X - radius * Grid.Round * 0.35f - 1.5f, 0, 3, 7, true);
            // Save and Restore enclose each window, since the shifts and flips would otherwise add
            // up from one to the next.
            brush.Canvas.Save();
            brush.Canvas.Translate(0, centre.Y + radius * 20 - v - 7);
            // Turns the arch upside down about 3.5, the middle of its 7 units, so it stays in the
            // same span before the translation moves it into place.
            brush.Canvas.Scale(1, -1, 0, 3.5f);
            brush.Stroke(slit, Tones.Outline, 1.4f);
            brush.Fill(slit, style.Pane);
            brush.Canvas.Restore();
        }
    }

    private static IEnumerable<Solid> Battlements(Vector3 at, float width, float depth, SKColor wall, SKColor floor)
    {
        const float over = 0.07f;
        const float tooth = 0.16f;
        // A slab that juts out by `over` on all four sides; the teeth stand on its top and line up
        // with its edges, not with the wall's.
        Vector3 low = new(at.X - over, at.Y - over, at.Z),
            size = new(width + 2 * over, depth + 2 * over, 3);
        yield return new Box(low, size, wall, floor);
        var z = low.Z + size.Z;
        // Gaps, not teeth: a width of 0.8 makes the slab 0.94 wide, which rounds to 3 gaps and so
        // 4 teeth. The minimum of 2 keeps a tooth between the corners of a tiny tower.
        var across = Math.Max(2, (int)MathF.Round(size.X / 0.34f));
        var deep = Math.Max(2, (int)MathF.Round(size.Y / 0.34f));
        var tall = new Vector3(tooth, tooth, 4);
        for (var i = 0; i <= across; i++)
        {
            // Taking off one tooth's width before dividing puts the last tooth flush with the far
            // edge.
            var x = low.X + (size.X - tooth) * i / across;
            yield return new Box(new Vector3(x, low.Y, z), tall, wall);
            yield return new Box(new Vector3(x, low.Y + size.Y - tooth, z), tall, wall);
        }
        // Starts at 1 and stops before `deep`, because the rows above have already placed the
        // corner teeth.
        for (var i = 1; i < deep; i++)
        {
            var y = low.Y + (size.Y - tooth) * i / deep;
            yield return new Box(new Vector3(low.X, y, z), tall, wall);
            yield return new Box(new Vector3(low.X + size.X - tooth, y, z), tall, wall);
        }
    }

    // A piece of the city's wall, with a row of teeth on top.
    private static IEnumerable<Solid> Rampart(Node node)
    {
        var size = Size(node, 1, 0.3f, 18);
        var at = node.At;
        var wall = node.Colour("colour", "wall");
        var style = node.Style;
        var box = new House(at, size.X, size.Y, size.Z, 0)
        {
            Style = style,
            RoofColour = wall,
            Roof = RoofShape.None,
            Wall = wall,
            Door = node.Text("door", "none"),
            DoorWidth = node.Number("doorWidth", 14),
            Windows = false,
        };
        yield return box;
        // The teeth are as thick as the wall.
        var (alongX, thick) = (size.X >= size.Y, MathF.Min(size.X, size.Y));
        // One tooth per 0.42 of the longer side, so a length of 1 gets 2. The minimum of 1 leaves
        // a very short piece with a tooth and keeps the division below from being by zero.
        var count = Math.Max(1, (int)MathF.Round(MathF.Max(size.X, size.Y) / 0.42f));
        for (var i = 0; i < count; i++)
        {
            // The 0.2 holds the first tooth back from the end: with length 1 and two teeth they
            // start at 0.1 and 0.6. Pieces set in a row therefore keep gaps where they meet.
            var way = (i + 0.2f) * MathF.Max(size.X, size.Y) / count;
            yield return new Box(
                at + new Vector3(alongX ? way : 0, alongX ? 0 : way, size.Z),
                alongX ? new Vector3(0.25f, thick, 4.5f) : new Vector3(thick, 0.25f, 4.5f),
                wall
            );
        }
    }

    private static IEnumerable<Solid> Plinth(Node node)
    {
        var size = Size(node, 3, 3, 4);
        var colour = node.Colour("colour", "foot");
        // The top follows the sides' colour unless the node sets its own.
        yield return new Box(node.At, size, colour, node.Has("top") ? node.Colour("top", "foot") : colour);
    }

    // Steps that climb away from the viewer, along x or y as `to` says. `carpet` is the colour of a carpet on them; without it there is
    // none.
    private static IEnumerable<Solid> Steps(Node node)
    {
        var size = Size(node, 0.4f, 0.8f, 6);
        var at = node.At;
        var colour = node.Colour("colour", "foot");
        SKColor? carpet = node.Text("carpet", "") == "" ? null : node.Colour("carpet", "");
        // Must be at least 1, since `At` divides by it.
        var count = (int)node.Number("count", 3);
        var alongX = node.Text("to", "x") == "x";
        yield return new Stack(at, size, Draw);

        void Draw(Brush brush)
        {
            // The zigzag outline of the flight seen from the side: up to a step's height, then
            // along to the next step. The two ground points added below close it into one face.
            var side = Enumerable.Range(0, count).SelectMany(step => new[] { At(step, step + 1, 0), At(step + 1, step + 1, 0) });
            var flank = new Face([At(0, 0, 0), .. side, At(count, 0, 0)], colour)
            {
                BothSides = true,
                Tone = alongX ? Tones.Right : Tones.Left,
            };
            brush.Solid([flank, .. Flight(0, 1, colour)]);
            // The carpet is laid over the finished steps as plain fills, so it gets no outlines.
            // It covers the middle 46 percent of the width and takes each face's own tone, which
            // keeps the steps readable through it.
            if (carpet is { } cloth)
                foreach (var face in Flight(0.27f, 0.73f, cloth))
                {
                    using var path = Brush.PathOf(face.Corners);
                    brush.Fill(path, cloth.Lit(face.Tone ?? 1));
                }
        }

        // Returns the upright and level faces of a flight of steps. `from` and `to` are fractions of its width, from 0 to 1.
        IEnumerable<Face> Flight(float from, float to, SKColor fill)
        {
            // Goes from the lowest step to the highest, with the upright face before the level
            // one.
            for (var step = 0; step < count; step++)
            {
                var above = step + 1;
                Vector3[] riser = [At(step, step, from), At(step, step, to), At(step, above, to), At(step, above, from)];
                Vector3[] tread = [At(step, above, from), At(step, above, to), At(above, above, to), At(above, above, from)];
                yield return new Face(riser, fill)
                {
                    BothSides = true,
                    Tone = alongX ? 0.88f : Tones.Right,
                    Seam = 60,
                };
                yield return new Face(tread, fill)
                {
                    BothSides = true,
                    Tone = Tones.Top,
                    Seam = 60,
                };
            }
        }

        // Takes steps for `run` and `rise` and a fraction for `across`, then multiplies by the
        // size axis by axis. With 3 steps and the default size along x, At(1, 2, 0) lies 0.133
        // along and 4 up. Swapping the axes here lets the rest of the code ignore the direction.
        Vector3 At(float run, float rise, float across) =>
            at + size * (alongX ? new Vector3(run / count, across, rise / count) : new Vector3(across, run / count, rise / count));
    }

    private static IEnumerable<Solid> Block(Node node)
    {
        var colour = node.Colour("colour", "wall");
        var top = node.Has("top") ? node.Colour("top", "wall") : colour;
        var (at, size, taper) = (node.At, Size(node, 1, 1, 10), node.Number("taper", 0));
        Action<Brush>? masonry = null;
        // The faces are worked out with the same corner, size and taper as the box below; if these
        // differed, the masonry would no longer lie on its sides.
        if (node.Text("masonry", "false") == "true")
            masonry = brush => DrawMasonry(brush, Box.Faces(at, at + size, colour, top, taper), size.Z);
        yield return new Box(at, size, colour, top, taper, masonry);
    }

    private static IEnumerable<Solid> Column(Node node)
    {
        var radius = node.Number("radius", 0.1f);
        var height = node.Number("height", 20);
        var colour = node.Colour("colour", "beam");
        // Without `upper` both ends have the same radius, so the column is straight; a smaller
        // value narrows it towards the top.
        yield return new Turned(
            node.At,
            colour,
            [(0, radius), (height, node.Number("upper", radius))],
            node.Has("top") ? node.Colour("top", "beam") : colour
        )
        {
            Course = node.Number("course", 0),
        };
    }

    private static IEnumerable<Solid> Dome(Node node)
    {
        var radius = node.Number("radius", 0.6f);
        // The default keeps the proportions at any radius: 0.6 gives a height of 22.8.
        var height = node.Number("height", radius * 38);
        var (at, ridge) = (node.At, node.Style.Ridge);
        var finial = node.Text("finial", "true") == "true";
        yield return new Turned(
            at,
            node.Colour("colour", "roof"),
            Turned.Dome(0, radius, height, node.Number("pinch", 0)),
            detail: brush =>
            {
                // Tested inside the callback, at the moment of drawing; the finial stands on the
                // dome's highest point, in the ridge colour of the style.
                if (finial)
                    Finial(brush, Grid.Project(at + new Vector3(0, 0, height)), ridge);
            }
        )
        {
            // Domes of radius 0.4 or less go without ribs.
            HasRibs = radius > 0.4f,
        };
    }

    private static IEnumerable<Solid> Cone(Node node)
    {
        var radius = node.Number("radius", 0.5f);
        // The default top radius of 0.01 looks like a point; a larger `upper` cuts the cone off.
        yield return new Turned(
            node.At,
            node.Colour("colour", "roof"),
            [(0, radius), (node.Number("height", radius * 44), node.Number("upper", 0.01f))]
        )
        {
            Course = node.Number("course", 0),
        };
    }

    private static IEnumerable<Solid> Chimney(Node node)
    {
        var at = node.At;
        var side = node.Number("width", 0.2f);
        var size = new Vector3(side, side, node.Number("height", 12));
        yield return new Box(at, size, node.Colour("colour", "foot"));
        // The cap sticks out by 0.03 on all sides, hence the width plus 0.06, and sits directly on
        // the shaft.
        yield return new Box(
            at + new Vector3(-0.03f, -0.03f, size.Z),
            new Vector3(side + 0.06f, side + 0.06f, 2.5f),
            node.Colour("colour", "foot"),
            detail: brush =>
            {
                // The hole lies on the cap's top face, 0.04 inside the shaft's edges. A width of
                // 0.2 leaves an opening of 0.12, and `width` must be above 0.08 for there to be
                // one.
                using var hole = Brush.PathOf(Flat(at + new Vector3(0.04f, 0.04f, size.Z + 2.5f), side - 0.08f, side - 0.08f));
                brush.Fill(hole, Tones.Outline);
            }
        );
    }

    // A roof on posts: sheds, stables, market halls.
    private static IEnumerable<Solid> OpenRoof(Node node)
    {
        var size = Size(node, 1.4f, 1.4f, 14);
        var (at, style) = (node.At, node.Style);
        var colour = node.Colour("colour", "roof");
        var shape = Enum.Parse<RoofShape>(node.Text("shape", "Hip"), ignoreCase: true);
        var rise = node.Number("rise", MathF.Min(size.X, size.Y) * 12) * style.Steep;
        bool? along = node.Has("ridge") ? node.Text("ridge", "") == "x" : null;
        // With a height of 1 or less the posts are left out and only the roof remains, for
        // instance to lay on something else.
        if (size.Z > 1)
            foreach (var (x, y) in new[] { (0f, 0f), (size.X - 0.1f, 0f), (0f, size.Y - 0.1f), (size.X - 0.1f, size.Y - 0.1f) })
                yield return new Box(at + new Vector3(x, y, 0), new Vector3(0.1f, 0.1f, size.Z), style.Beam);
        yield return new RoofOnly(at with { Z = at.Z + size.Z }, size.X, size.Y, rise, shape, colour, style, along);
    }

    /// <summary>
    /// A roof without walls below it. One plan is made in the constructor and serves both the
    /// drawing and the shadow, so the two agree.
    /// </summary>
    private sealed class RoofOnly : Solid
    {
        private readonly Action<Brush> _draw;

        public override IEnumerable<Vector3[]> Shadow { get; }

        public RoofOnly(Vector3 low, float width, float depth, float rise, RoofShape shape, SKColor colour, Style style, bool? alongX)
        {
            Low = low;
            // These bounds cover the bare plan and the rise; the 0.08 given to the roof plan below
            // isn't added to them.
            High = low + new Vector3(width, depth, rise);
            var plan = new RoofPlan(shape, low, width, depth, rise, 0.08f, style.Sweep, alongX);
            _draw = brush => Roofing.Draw(brush, plan, colour, colour.Times(0.8f), style);
            Shadow = plan.Shadow;
        }

        public override void Draw(Brush brush) => _draw(brush);
    }
}
