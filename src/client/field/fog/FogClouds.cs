using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// Heads of cloud along the edge of the fog, large ones behind and smaller ones before them. They hide how the sheet ends, hang a little out
/// over explored land and throw shadows on it. Deep in the fog a few large banks drift above the sheet, faster than it.
/// </summary>
public sealed class FogClouds : Component
{
    private const int Most = 1400;

    // In the size of their scale: from one place for a cloud to the next, and a cloud's width at least and at most.
    private const float Spacing = 0.15f,
        RowHeight = 0.56f,
        LeastWidth = 0.2f,
        MostWidth = 0.34f;

    // Points from the fog's edge to a cloud's middle, at least and at most; the innermost ones dissolve over so many.
    private const float Outermost = 16,
        Innermost = 150,
        Dissolving = 50;

    // Clouds that would stand less deep in the fog than this or up to twice as deep, or so far before it, are drawn to its edge, which has no
    // gaps then. The outermost ones of them are still growing.
    private const float Edging = 34,
        Drawn = 100,
        Growing = 40,
        Smallest = 0.3f;

    // Points from a cloud's middle to its side at the most: outer ones hang over the edge, and larger ones stand behind them.
    private const float HalfAtEdge = 76,
        HalfGrowth = 0.5f;

    // Only clouds so near to the edge throw shadows that are seen.
    private const float Shading = 80;

    // The same for banks, and in points where they begin and over how many they come out.
    private const float BankSpacing = 0.62f,
        BankRowHeight = 0.66f,
        BankWidth = 0.42f,
        BanksFrom = 200,
        BanksEmerging = 40;

    // How much faster than the sheet they drift.
    private const float BankWind = 1.7f;

    // A shadow's width and where it falls, in parts of the cloud's width.
    private const float ShadowWidth = 1.5f;
    private static readonly Vector2 ShadowFall = new(0, -0.14f);
    private static readonly Color Shadow = Color.White.WithAlpha(0.5f);

    [Required]
    private WorldMesh _mesh = null!;

    [Required]
    private List<Sprite> _drawings = [];

    /// <summary>Below the sheet, which hides what falls on it.</summary>
    [Required]
    private WorldMesh _shadeMesh = null!;

    [Required]
    private Sprite _shade = null!;

    private readonly List<(Vector2 Centre, float Width, int Drawing, bool IsMirrored, float Seen, bool IsShading)> _clouds = new(Most);
    private FogPuffs _puffs = null!,
        _shades = null!;

    protected override void OnCreated()
    {
        _puffs = new FogPuffs(_mesh, [.. _drawings, _shade], Most);
        _shades = new FogPuffs(_shadeMesh, [_shade], Most);
    }

    public void Show(in FogEdge edge, Area view)
    {
        _clouds.Clear();
        var scale = FogScale.For(edge.Point * 1280);
        if (scale.Next < 1)
            Gather(edge, view, scale.Size, scale.Step, 1 - scale.Next);
        if (scale.Next > 0)
            Gather(edge, view, scale.NextSize, scale.Step + 1, scale.Next);

        _puffs.Begin();
        _shades.Begin();
        if (scale.Next < 1)
            AddBanks(edge, view, scale.Size, scale.Step, 1 - scale.Next);
        if (scale.Next > 0)
            AddBanks(edge, view, scale.NextSize, scale.Step + 1, scale.Next);
        foreach (var (centre, width, drawing, isMirrored, seen, isShading) in _clouds)
        {
            _puffs.Add(drawing, centre, width, isMirrored, Color.White.WithAlpha(seen));
            if (isShading)
                _shades.Add(0, centre + ShadowFall * width, width * ShadowWidth, false, Shadow);
        }
        _puffs.End(view.Centre);
        _shades.End(view.Centre);
        FogLight.FallOn(_mesh);
    }

    private void AddBanks(in FogEdge edge, Area view, float size, int seed, float part)
    {
        var step = new Vector2(1, BankRowHeight) * BankSpacing * size;
        var drift = new Vector2(FogScale.Drift * BankWind / BankSpacing, 0);
        var low = (view.Min - new Vector2(BankWidth * size)) / step - drift;
        var high = (view.Max + new Vector2(BankWidth * size)) / step - drift;
        seed = seed * 8 + 4;
        for (var y = (int)MathF.Floor(high.Y); y >= low.Y; y--)
        for (var x = (int)MathF.Floor(low.X); x <= high.X; x++)
        {
            var centre = (new Vector2(x + 0.8f * Noise.At(x, y, seed + 1), y + 0.8f * Noise.At(x, y, seed + 2)) + drift) * step;
            var seen = Math.Clamp((edge.GetDepth(centre) - BanksFrom) / BanksEmerging, 0, 1) * part;
            if (seen == 0)
                continue;
            var width = BankWidth * size * (0.75f + 0.5f * Noise.At(x, y, seed + 3));
            _puffs.Add(_drawings.Count, centre + ShadowFall * width, width * 1.2f, false, Shadow.WithAlpha(Shadow.A * seen));
            var drawing = (int)(Noise.At(x, y, seed + 4) * _drawings.Count);
            _puffs.Add(drawing, centre, width, Noise.At(x, y, seed + 5) < 0.5f, Color.White.WithAlpha(seen));
        }
    }

    // The lower ones come later, and cover the upper ones.
    private void Gather(in FogEdge edge, Area view, float size, int seed, float part)
    {
        var step = new Vector2(1, RowHeight) * Spacing * size;
        var drift = new Vector2(FogScale.Drift / Spacing, 0);
        var low = (view.Min - new Vector2(MostWidth / 2 * size)) / step - drift;
        var high = (view.Max + new Vector2(MostWidth / 2 * size)) / step - drift;
        seed *= 8;
        for (var y = (int)MathF.Floor(high.Y); y >= low.Y; y--)
        for (var x = (int)MathF.Floor(low.X); x <= high.X; x++)
        {
            var centre = (new Vector2(x + 0.7f * Noise.At(x, y, seed + 1), y + 0.7f * Noise.At(x, y, seed + 2)) + drift) * step;
            var depth = edge.GetDepth(centre);
            if (depth is < -Drawn or > Innermost || _clouds.Count * 2 >= Most)
                continue;
            var seen = (Innermost - depth) / Dissolving;
            var growth = MathF.Min(part * 1.6f, 1) * MathF.Min((depth + Drawn) / Growing, 1);
            var goal = Edging + Noise.At(x, y, seed + 6) * Edging;
            if (depth < goal)
            {
                centre += edge.GetWayIn(centre) * (goal - depth);
                depth = edge.GetDepth(centre);
                if (depth < Outermost)
                    continue;
            }
            if (growth < Smallest)
                continue;
            var width = float.Lerp(LeastWidth, MostWidth, Noise.At(x, y, seed + 3)) * size;
            width = MathF.Min(width, 2 * (HalfAtEdge * edge.Boldness + depth * HalfGrowth) * edge.Point) * growth;
            var drawing = (int)(Noise.At(x, y, seed + 4) * _drawings.Count);
            var cloud = (centre, width, drawing, Noise.At(x, y, seed + 5) < 0.4f, seen, depth < Shading);
            // Those that still grow come out from behind the others.
            if (growth < 1)
                _clouds.Insert(0, cloud);
            else
                _clouds.Add(cloud);
        }
    }
}
