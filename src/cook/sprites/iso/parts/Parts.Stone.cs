/*
 * Makes rock ground, masonry and round paved places. A cliff only passes its settings on to a
 * Crag, while a plaza yields a Floor whose callback paints the bed first and then the stones, ring
 * by ring. Masonry is painted over the faces of a block that the caller supplies. Both kinds of
 * paving place their stones by fractions, along a side or around a circle, and vary them through
 * `Scatter`.
 */
using System.Numerics;
using SkiaSharp;

namespace Cook.Sprites.Iso;

public static partial class Parts
{
    // A rock that covers a ground of `size`. It may have `grass` on top and a `vein` of ore.
    private static IEnumerable<Solid> Cliff(Node node)
    {
        yield return new Crag(node.At, Size(node, 2, 2, 40), (int)node.Number("seed", 1))
        {
            Colour = node.Colour("colour", "#b4aa9a"),
            Grass = node.Has("grass") ? node.Colour("grass", "#7cb648") : null,
            Vein = node.Has("vein") ? node.Colour("vein", "#ffd23a") : null,
        };
    }

    // Draws rows of stones on the two near sides of a block. Single stones are lighter or darker.
    private static void DrawMasonry(Brush brush, List<Face> faces, float height)
    {
        // At least one course, also because the heights below are divided by this count. A height
        // of 20 gives 3 courses.
        var courses = Math.Max(1, (int)MathF.Round(height / 6.5f));
        // Relies on the caller to put the two near sides first in the list.
        foreach (var face in faces.Take(2))
        {
            // The side's own tone goes into the base colour, so that the stones keep the shading
            // of their side.
            var colour = face.Colour.Lit(face.Tone ?? 1);
            var stones = Math.Max(1, (int)MathF.Round(Vector3.Distance(face.Corners[0], face.Corners[1]) * 2.6f));
            // Odd courses are shifted by half a stone, and starting at -1 fills the gap this
            // leaves at their beginning. With 5 stones, that first one runs from 0 to 0.1 and the
            // last from 0.9 to 1. In even courses the stone at -1 shrinks to nothing and is
            // skipped.
            for (var course = 0; course < courses; course++)
            for (var i = -1; i < stones; i++)
            {
                var shift = course % 2 * 0.5f;
                var (from, to) = (MathF.Max(0, (i + shift) / stones), MathF.Min(1, (i + shift + 1) / stones));
                if (to <= from)
                    continue;
                var (low, high) = (course / (float)courses, (course + 1f) / courses);
                using var stone = Brush.PathOf([At(from, low), At(to, low), At(to, high), At(from, high)]);
                brush.Fill(stone, colour.Times(0.88f + low * 0.06f + Scatter.At(i + 1, course + stones) * 0.14f));
                brush.Stroke(stone, colour.Times(0.62f).WithAlpha(110), 0.6f);
            }

            // Needs the corners in order around the face: 0 to 1 along the bottom, 3 to 2 along
            // the top.
            Vector3 At(float along, float up) =>
                Vector3.Lerp(
                    Vector3.Lerp(face.Corners[0], face.Corners[1], along),
                    Vector3.Lerp(face.Corners[3], face.Corners[2], along),
                    up
                );
        }
    }

    // A round place around `at`, paved in rings, the outermost of which is its edge. Two of the rings have the colour `trim`. `worn` is
    // the share of stones that is missing.
    private static IEnumerable<Solid> Plaza(Node node)
    {
        const float RingWidth = 0.3f;
        var (middle, radius) = (node.At, node.Number("radius", 4));
        var (bed, stone, trim) = (node.Colour("colour", "#b4a688"), node.Colour("stones", "#d8cfb8"), node.Colour("trim", "#c08a5c"));
        var worn = node.Number("worn", 0);
        yield return new Floor(middle - new Vector3(radius, radius, 0), radius * 2, radius * 2, Draw);

        void Draw(Brush brush)
        {
            // A worn plaza has a ragged edge, as each of the 72 points is pushed outwards by its
            // own amount.
            using var ground = Brush.PathOf([
                .. Enumerable.Range(0, 72).Select(i => At(i / 72f, radius + 0.04f + Scatter.At(i) * worn * 0.6f)),
            ]);
            if (worn == 0)
                brush.Outline(ground, stone, 0.6f);
            brush.Soft(ground, bed, 0.6f + worn * 3);
            // Stops while a ring still has more than its own width left to the middle, so the
            // inner radius stays positive and `count` is at least 4. A radius of 4 gives 13 rings,
            // with bare bed at the centre.
            for (var ring = 0; (ring + 1) * RingWidth < radius; ring++)
            {
                var outer = radius - ring * RingWidth;
                var count = (int)(outer * 15);
                for (var i = 0; i < count; i++)
                    if (Scatter.At(ring, i + 40) >= worn)
                        Lay(
                            brush,
                            outer,
                            (i + ring * 0.37f) / count,
                            1f / count,
                            (ring is 1 or 4 ? trim : stone).Lit(0.92f + Scatter.At(i, ring) * 0.14f)
                        );
            }
        }

        void Lay(Brush brush, float outer, float turn, float width, SKColor colour)
        {
            // A stone takes up only part of its ring's depth and of its share of the turn; the bed
            // shows through as joints.
            var (inner, end) = (outer - RingWidth * 0.74f, turn + width * 0.8f);
            using var path = Brush.PathOf([At(turn, inner), At(turn, outer - 0.02f), At(end, outer - 0.02f), At(end, inner)]);
            brush.Stroke(path, colour, 1.1f);
            brush.Fill(path, colour);
        }

        // `turn` counts whole turns, so 0.25 is a quarter of the circle, and `reach` is the
        // distance from the middle.
        Vector3 At(float turn, float reach) => middle + new Vector3(MathF.Cos(turn * MathF.Tau), MathF.Sin(turn * MathF.Tau), 0) * reach;
    }
}
