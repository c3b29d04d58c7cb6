using System.Numerics;

namespace Engine;

/// <summary>
/// Lays drawings on the screen in pieces whose edges are upright and level, where perspective would slant them by less than a pixel. A
/// renderer in software draws such rectangles several times as fast as anything else.
/// </summary>
internal static class Upright
{
    // In pixels: how far a piece's edge stands aside from that of the next one.
    private const float Step = 0.6f;

    // Perspective slants an edge by less than this part of its height.
    private const float MostSlant = 0.15f;

    // A drawing with all four corners cut off.
    private static readonly int[] Octagon = [0, 1, 2, 0, 2, 3, 0, 3, 4, 0, 4, 5, 0, 5, 6, 0, 6, 7];

    // So many pieces leave out most of a drawing's empty corners.
    private const int LeastWithAir = 4;

    /// <summary>A drawing that lies from its lower left corner along two ways, in clip space. One that is turned stays a slanted quad.</summary>
    /// <param name="uv">Its part of the texture, from the upper left corner.</param>
    /// <param name="air">See `Sprite.Air`.</param>
    /// <param name="joins">Others go on beside it without a gap: all of them are cut at the same heights, wherever they are on the screen.</param>
    /// <param name="part">All that is drawn of it, from 0 to 1 to the right and up; null for the whole.</param>
    public static void Draw(
        DrawList list,
        Texture texture,
        Vector4 corner,
        Vector4 right,
        Vector4 up,
        Area uv,
        uint color,
        DrawEffect effect = DrawEffect.None,
        float amount = 0,
        Vector4 air = default,
        (Vector2 Low, Vector2 High)? part = null,
        bool joins = false
    )
    {
        if (air != default && !Runtime.Current.Host.IsSoftware)
        {
            DrawOctagon(list, texture, corner, right, up, uv, color, effect, amount, air);
            return;
        }
        var (low, high) = part ?? (Vector2.Zero, Vector2.One);
        var top = corner + up;
        var leftSlant = top.X / top.W - corner.X / corner.W;
        var rightSlant = (top.X + right.X) / top.W - (corner.X + right.X) / corner.W;
        var most = joins ? MathF.Abs(corner.W / top.W - 1) : MathF.Max(MathF.Abs(leftSlant), MathF.Abs(rightSlant));
        var slant = most * list.Size.X / 2;
        var height = MathF.Abs(top.Y / top.W - corner.Y / corner.W) * list.Size.Y / 2;
        var isLevel = (MathF.Abs(right.Y) * list.Size.Y + MathF.Abs(right.W) * list.Size.X) / 2 < Step * corner.W;
        // What reaches behind the lens has no place on the screen.
        if (corner.W <= 0 || top.W <= 0 || !isLevel || slant > height * MostSlant)
        {
            list.Quad(
                texture,
                corner + right * low.X + up * low.Y,
                corner + right * low.X + up * high.Y,
                corner + right * high.X + up * high.Y,
                corner + right * high.X + up * low.Y,
                PartOf(uv, low, high),
                color,
                effect,
                amount
            );
            return;
        }
        var pieces = Math.Max((int)MathF.Ceiling(slant / Step), air == default ? 1 : LeastWithAir);
        for (var i = 0; i < pieces; i++)
        {
            var (from, to) = ((float)i / pieces, (float)(i + 1) / pieces);
            var middle = corner + up * ((from + to) / 2);
            (from, to) = (MathF.Max(from, low.Y), MathF.Min(to, high.Y));
            // The empty corners are triangles, which this piece may touch from below and from above.
            var first = MathF.Max(low.X, MathF.Max(air.X - to, air.Y - 1 + from));
            var last = MathF.Min(high.X, 1 - MathF.Max(air.W - to, air.Z - 1 + from));
            if (first >= last || from >= to)
                continue;
            var across = new Stretch(first, last, (middle.X + right.X * first) / middle.W, (middle.X + right.X * last) / middle.W);
            var upwards = new Stretch(from, to, LevelOf(from), LevelOf(to));
            if (!across.Crop() || !upwards.Crop())
                continue;
            list.Quad(
                texture,
                new Vector4(across.Start, upwards.Start, corner.Z, 1),
                new Vector4(across.Start, upwards.End, corner.Z, 1),
                new Vector4(across.End, upwards.End, corner.Z, 1),
                new Vector4(across.End, upwards.Start, corner.Z, 1),
                PartOf(uv, new Vector2(across.From, upwards.From), new Vector2(across.To, upwards.To)),
                color,
                effect,
                amount
            );
        }

        float LevelOf(float part) => (corner.Y + up.Y * part) / (corner.W + up.W * part);
    }

    // A graphics card draws any shape as fast, but pays for each empty pixel as for any other.
    private static void DrawOctagon(
        DrawList list,
        Texture texture,
        Vector4 corner,
        Vector4 right,
        Vector4 up,
        Area uv,
        uint color,
        DrawEffect effect,
        float amount,
        Vector4 air
    )
    {
        var vertices = list.Add(texture, 8, Octagon, effect, amount);
        Set(vertices, 0, air.X, 0);
        Set(vertices, 1, 0, air.X);
        Set(vertices, 2, 0, 1 - air.Y);
        Set(vertices, 3, air.Y, 1);
        Set(vertices, 4, 1 - air.Z, 1);
        Set(vertices, 5, 1, 1 - air.Z);
        Set(vertices, 6, 1, air.W);
        Set(vertices, 7, 1 - air.W, 0);

        void Set(Span<DrawVertex> all, int number, float x, float y)
        {
            ref var vertex = ref all[number];
            vertex.Position = corner + right * x + up * y;
            vertex.Uv = new Vector2(uv.X + uv.Width * x, uv.Top - uv.Height * y);
            vertex.Color = color;
        }
    }

    private static Area PartOf(in Area uv, Vector2 low, Vector2 high) =>
        new(uv.X + uv.Width * low.X, uv.Top - uv.Height * high.Y, uv.Width * (high.X - low.X), uv.Height * (high.Y - low.Y));

    /// <summary>One way along a rectangle: two parts of the drawing, and where they are in clip space.</summary>
    private record struct Stretch(float From, float To, float Start, float End)
    {
        /// <summary>
        /// Leaves out what lies beyond the screen, and answers whether anything is left. The renderer would do so itself, but then it takes all that
        /// it draws with this rectangle for triangles.
        /// </summary>
        public bool Crop()
        {
            var (start, end) = (Math.Clamp(Start, -1, 1), Math.Clamp(End, -1, 1));
            if (start == end)
                return false;
            var partOfUnit = (To - From) / (End - Start);
            if (start != Start)
                (From, Start) = (From + (start - Start) * partOfUnit, start);
            if (end != End)
                (To, End) = (To + (end - End) * partOfUnit, end);
            return true;
        }
    }
}
