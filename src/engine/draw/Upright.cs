using System.Numerics;

namespace Engine;

/// <summary>
/// Draws textures in pieces with upright and level edges, one above the other. Each is so low that perspective would slant its edges by
/// less than a pixel. A renderer in software draws such rectangles several times as fast as anything else.
/// </summary>
internal static class Upright
{
    // Largest sideways step between two pieces that lie one above the other, in pixels.
    private const float MaxStepPixels = 0.6f;

    // Largest slant of an edge, as a fraction of its height, that perspective can cause. A drawing whose edges slant more has itself been
    // turned.
    private const float MaxSlant = 0.15f;

    // Triangles of a drawing with all four corners cut off.
    private static readonly int[] Octagon = [0, 1, 2, 0, 2, 3, 0, 3, 4, 0, 4, 5, 0, 5, 6, 0, 6, 7];

    // A drawing with empty corners is cut into at least this many pieces, which leave out most of the corners.
    private const int MinPiecesWithAir = 4;

    /// <summary>
    /// Draws a rectangle from its lower left corner along the vectors `right` and `up`, all in clip space. A turned one is drawn as a
    /// single slanted rectangle.
    /// </summary>
    /// <param name="uv">The drawing's part of the texture, from the upper left corner.</param>
    /// <param name="air">The drawing's empty corners; see `Sprite.Air`.</param>
    /// <param name="joins">
    /// Whether other drawings continue this one without a gap. All of them are then cut at the same heights, wherever they are on the
    /// screen.
    /// </param>
    /// <param name="part">The part of the drawing that is drawn, from 0 to 1 to the right and up; null for all of it.</param>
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
        var isLevel = (MathF.Abs(right.Y) * list.Size.Y + MathF.Abs(right.W) * list.Size.X) / 2 < MaxStepPixels * corner.W;
        // A drawing that reaches behind the lens cannot be cut: that part has no place on the screen.
        if (corner.W <= 0 || top.W <= 0 || !isLevel || slant > height * MaxSlant)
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
        var pieces = Math.Max((int)MathF.Ceiling(slant / MaxStepPixels), air == default ? 1 : MinPiecesWithAir);
        for (var i = 0; i < pieces; i++)
        {
            var (from, to) = ((float)i / pieces, (float)(i + 1) / pieces);
            var middle = corner + up * ((from + to) / 2);
            (from, to) = (MathF.Max(from, low.Y), MathF.Min(to, high.Y));
            // The empty corners are triangles. Of this piece, only what lies between them is drawn.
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

    // Draws a rectangle without its empty corners. A graphics card draws any shape equally fast, but empty pixels take as long as others.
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

    /// <summary>Maps one axis of a rectangle: `From` to `To` in the drawing is shown at `Start` to `End` in clip space.</summary>
    private record struct Stretch(float From, float To, float Start, float End)
    {
        /// <summary>
        /// Cuts off what lies beyond the screen; false when nothing is left. A renderer in software would otherwise draw the whole draw
        /// call as triangles, which takes longer than rectangles.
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
