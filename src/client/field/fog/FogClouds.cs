using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// Single clouds along the edge of the fog, which drift out over explored land and dissolve there. They throw shadows.
/// </summary>
public sealed class FogClouds : Component
{
    private const int Most = 1400;

    // In parts of one picture of the sheet: from one place for a cloud to the next, and a cloud's width at least and at most.
    private const float Spacing = 0.085f,
        RowHeight = 0.55f,
        LeastWidth = 0.11f,
        MostWidth = 0.25f;

    // The fog's thickness where a cloud begins, where it has its full size, and from where on the sheet needs none.
    private const float Begins = 0.12f,
        Grown = 0.5f,
        Needless = 0.985f;

    // Of the places for a cloud, so many have one.
    private const float Share = 0.7f;

    // Where a cloud's shadow falls, in parts of its width.
    private static readonly Vector2 ShadowFall = new(0.07f, -0.24f);
    private static readonly Color Shadow = Color.Parse("#0c2440").WithAlpha(0.3f);

    [Required]
    private WorldMesh _mesh = null!;

    [Required]
    private List<Sprite> _drawings = [];

    private readonly List<(Vector2 Centre, float Width, int Drawing, bool IsMirrored, float Seen)> _clouds = new(Most);
    private FogPuffs _puffs = null!;

    protected override void OnCreated() => _puffs = new FogPuffs(_mesh, _drawings, Most);

    public void Show(FogCover cover, Area view, FogScale scale, Color tint)
    {
        _clouds.Clear();
        if (scale.Next < 1)
            Gather(cover, view, scale.Size, 1 - scale.Next);
        if (scale.Next > 0)
            Gather(cover, view, scale.Size * 2, scale.Next);

        _puffs.Begin();
        foreach (var (centre, width, drawing, isMirrored, seen) in _clouds)
            _puffs.Add(drawing, centre + ShadowFall * width, width, isMirrored, Shadow.WithAlpha(Shadow.A * seen));
        foreach (var (centre, width, drawing, isMirrored, seen) in _clouds)
            _puffs.Add(drawing, centre, width, isMirrored, tint.WithAlpha(seen));
        _puffs.End(view.Centre);
    }

    // The lower ones come later, and cover the upper ones.
    private void Gather(FogCover cover, Area view, float size, float part)
    {
        var step = new Vector2(1, RowHeight) * Spacing * size;
        var drift = new Vector2(FogScale.Drift / Spacing, 0);
        var low = (view.Min - new Vector2(MostWidth * size)) / step - drift;
        var high = (view.Max + new Vector2(MostWidth * size)) / step - drift;
        var seed = (int)MathF.Log2(size) * 8;
        for (var y = (int)MathF.Floor(high.Y); y >= low.Y; y--)
        for (var x = (int)MathF.Floor(low.X); x <= high.X; x++)
        {
            if (Noise.At(x, y, seed) > Share || _clouds.Count * 2 >= Most)
                continue;
            var centre = (new Vector2(x + Noise.At(x, y, seed + 1), y + Noise.At(x, y, seed + 2)) + drift) * step;
            var thickness = cover.GetThickness(centre);
            if (thickness <= Begins || thickness > Needless)
                continue;
            var growth = MathF.Sqrt(Math.Clamp((thickness - Begins) / (Grown - Begins), 0, 1)) * (0.5f + 0.5f * part);
            var width = float.Lerp(LeastWidth, MostWidth, Noise.At(x, y, seed + 3)) * size * growth;
            var drawing = (int)(Noise.At(x, y, seed + 4) * _drawings.Count);
            _clouds.Add((centre, width, drawing, Noise.At(x, y, seed + 5) < 0.4f, MathF.Min(MathF.Min(part, growth) * 2.5f, 1)));
        }
    }
}
