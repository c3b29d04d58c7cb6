using SkiaSharp;

namespace Cook.Sprites;

/// <summary>
/// Bends a drawn figure so that it stands with its weight on one leg. The hips slant by `Angle` degrees (down towards the right), the body
/// less and less up to `ChestAt` and down to `FeetAt`, and the feet move to the right by `Feet`. All lengths are in units of the drawing.
/// </summary>
internal sealed record FigureHips(float Angle, float Feet, float ChestAt, float WaistAt, float FeetAt)
{
    // The drawing is cut into squares with this side, whose corners are moved.
    private const float CellSize = 8;

    // How far the knee of the leg that bears no weight bends outwards, in units of the drawing.
    private const float KneeBend = 8;

    // The drawing is painted this many times larger than needed, so that it stays sharp when it is bent.
    private const float Enlargement = 2;

    public void Draw(SKCanvas canvas, SKPicture picture, SKSize size, float scale)
    {
        var detail = scale * Enlargement;
        using var surface = SKSurface.Create(new SKImageInfo((int)(size.Width * detail), (int)(size.Height * detail)));
        surface.Canvas.Scale(detail);
        surface.Canvas.DrawPicture(picture);
        using var image = surface.Snapshot();
        using var shader = image.ToShader(
            SKShaderTileMode.Decal,
            SKShaderTileMode.Decal,
            new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear),
            SKMatrix.CreateScale(1 / detail, 1 / detail)
        );
        using var paint = new SKPaint { Shader = shader };
        var (columns, rows) = ((int)(size.Width / CellSize) + 1, (int)(size.Height / CellSize) + 1);
        var from = new SKPoint[(columns + 1) * (rows + 1)];
        var corners = new List<ushort>();
        for (var i = 0; i < from.Length; i++)
        {
            from[i] = new(i % (columns + 1) * CellSize, i / (columns + 1) * CellSize);
            if (from[i].X < columns * CellSize && from[i].Y < rows * CellSize)
                corners.AddRange(
                    new[] { i, i + 1, i + columns + 1, i + 1, i + columns + 1, i + columns + 2 }.Select(corner => (ushort)corner)
                );
        }
        var to = from.Select(place => Bent(place.X, place.Y, size.Width / 2)).ToArray();
        using var cells = SKVertices.CreateCopy(SKVertexMode.Triangles, to, from, null, [.. corners]);
        canvas.DrawVertices(cells, SKBlendMode.Dst, paint);
    }

    private SKPoint Bent(float x, float y, float middle)
    {
        var from = x;
        var share = Math.Clamp(y < WaistAt ? (y - ChestAt) / (WaistAt - ChestAt) : (FeetAt - y) / (FeetAt - WaistAt), 0, 1);
        share = share * share * (3 - 2 * share);
        if (y > WaistAt)
        {
            var down = Math.Clamp((y - WaistAt) / (FeetAt - WaistAt), 0, 1);
            var side = MathF.Sign(Angle);
            var free = Math.Clamp((x - middle) * side / 60, 0, 1);
            x += Feet * (1 - share) + side * free * KneeBend * MathF.Sin(down * MathF.PI);
        }
        return new(x, y + MathF.Tan(Angle * MathF.PI / 180) * (from - middle) * share);
    }
}
