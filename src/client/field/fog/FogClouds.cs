using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// Single clouds along the edge of the fog, which drift out over explored land and dissolve there. They throw shadows on it.
/// </summary>
public sealed class FogClouds : Component
{
    private const int Most = 1400;

    // In parts of one picture of the sheet: from one place for a cloud to the next, and a cloud's width at least and at most.
    private const float Spacing = 0.1f,
        RowHeight = 0.56f,
        LeastWidth = 0.17f,
        MostWidth = 0.36f;

    // A cloud shrinks until the fog is at least so thick below its sides, and is left out once it is smaller than that part of its size.
    private const float Support = 0.2f,
        Smallest = 0.24f;

    // So many units inwards from a cloud's side, or if that is more, in parts of its width from its middle, there must be fog.
    private const float Inside = 90,
        Footing = 0.24f;

    // So far from a cloud's middle, in parts of the sheet's picture, the fog must have an edge: inside, the sheet needs no clouds.
    private const float Reach = 0.07f;

    // Where a cloud's shadow falls, in parts of its width.
    private static readonly Vector2 ShadowFall = new(0.06f, -0.17f);

    // Only shadows that reach explored land from there are seen.
    private static readonly Vector2 ShadowReach = new(0.1f, -0.4f);
    private static readonly Color Shadow = Color.Parse("#2a58b0").WithAlpha(0.3f);

    [Required]
    private WorldMesh _mesh = null!;

    [Required]
    private List<Sprite> _drawings = [];

    private readonly List<(Vector2 Centre, float Width, int Drawing, bool IsMirrored, float Seen)> _clouds = new(Most);
    private FogPuffs _puffs = null!;

    protected override void OnCreated() => _puffs = new FogPuffs(_mesh, _drawings, Most);

    public void Show(FogCover cover, Area view, FogScale scale, Color light)
    {
        _clouds.Clear();
        if (scale.Next < 1)
            Gather(cover, view, scale.Size, 1 - scale.Next);
        if (scale.Next > 0)
            Gather(cover, view, scale.Size * 2, scale.Next);

        _puffs.Begin();
        foreach (var (centre, width, drawing, isMirrored, seen) in _clouds)
            if (cover.GetThickness(centre + ShadowReach * width) < FogSheet.Closes)
                _puffs.Add(drawing, centre + ShadowFall * width, width, isMirrored, Shadow.WithAlpha(Shadow.A * seen));
        foreach (var (centre, width, drawing, isMirrored, seen) in _clouds)
            _puffs.Add(drawing, centre, width, isMirrored, light.WithAlpha(seen));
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
            if (_clouds.Count * 2 >= Most)
                return;
            var centre = (new Vector2(x + Noise.At(x, y, seed + 1), y + Noise.At(x, y, seed + 2)) + drift) * step;
            if (cover.GetThickness(centre) < Support || GetThinnest(cover, centre, Reach * size) > FogSheet.Closes)
                continue;
            var width = float.Lerp(LeastWidth, MostWidth, Noise.At(x, y, seed + 3)) * size;
            var growth = 1f;
            while (growth > Smallest && GetThinnest(cover, centre, FootingOf(width * growth)) < Support)
                growth -= 0.08f;
            if (growth <= Smallest)
                continue;
            width *= growth * (0.5f + 0.5f * part);
            var drawing = (int)(Noise.At(x, y, seed + 4) * _drawings.Count);
            _clouds.Add((centre, width, drawing, Noise.At(x, y, seed + 5) < 0.4f, MathF.Min(part * 2.5f, 1)));
        }
    }

    // What is explored must not vanish below clouds from near by.
    private static float FootingOf(float width) => MathF.Max(width * Footing, MathF.Min(width * 0.42f, Inside));

    private static float GetThinnest(FogCover cover, Vector2 place, float reach)
    {
        var beside = MathF.Min(cover.GetThickness(place - new Vector2(reach, 0)), cover.GetThickness(place + new Vector2(reach, 0)));
        var above = MathF.Min(
            cover.GetThickness(place - new Vector2(0, reach * 0.6f)),
            cover.GetThickness(place + new Vector2(0, reach * 0.6f))
        );
        return MathF.Min(beside, above);
    }
}
