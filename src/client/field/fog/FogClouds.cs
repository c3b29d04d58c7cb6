using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// The clouds of the fog. Large and small ones drift over it, in sizes that suit the camera's distance, so that it looks alike at every zoom.
/// Puffs sit on the cells along its edge, and one rises from each cell that fades.
/// </summary>
public sealed class FogClouds : Component
{
    private const int MostPuffs = 1000,
        MostClouds = 500;

    // Units of a puff's width, at least and at most, and how far it stands from its cell's middle.
    private const float LeastWidth = 16,
        MostWidth = 54,
        Scatter = 12;

    // Of the cells along the edge, so many have one.
    private const float EdgeShare = 0.6f;

    // Units that a puff sways, and that it has risen when its cell is clear.
    private const float Sway = 0.7f,
        Rise = 7;

    // Each size of clouds is twice the next one. A size is seen while so many of its clouds, in powers of two, fit beside each other.
    private const float Fewest = 1.5f,
        Most = 3.7f,
        Blend = 0.7f;

    // In parts of the way from one cloud to the next: how far the rows are apart, and how far the wind takes them in a second.
    private const float RowHeight = 0.7f,
        Wind = 0.014f;

    // Of the places for a cloud, so many have one.
    private const float Share = 0.65f;

    private static readonly Color Shade = Color.Parse("#b4c6de");

    [Required]
    private WorldMesh _mesh = null!;

    [Required]
    private WorldMesh _drifting = null!;

    [Required]
    private Sprite _puff = null!;

    private FogPuffs _puffs = null!,
        _clouds = null!;

    protected override void OnCreated()
    {
        _puffs = new FogPuffs(_mesh, _puff, MostPuffs);
        _clouds = new FogPuffs(_drifting, _puff, MostClouds);
    }

    /// <summary>Puts them on the fog within a view; from 0 to 1, how much is seen of the puffs and of the clouds.</summary>
    public void Show(FogCover cover, Area view, float puffs, float clouds)
    {
        _mesh.Enabled = puffs > 0;
        _drifting.Enabled = clouds > 0;
        if (_mesh.Enabled)
            ShowPuffs(cover, view, puffs);
        if (_drifting.Enabled)
            ShowClouds(cover, view, clouds);
    }

    private void ShowClouds(FogCover cover, Area view, float strength)
    {
        _clouds.Begin();
        var across = MathF.Log2(view.Width);
        for (var size = (int)MathF.Floor(across - Fewest); size > across - Most; size--)
        {
            var fitting = across - size;
            var part = Math.Clamp((fitting - Fewest) / Blend, 0, 1) * Math.Clamp((Most - fitting) / Blend, 0, 1);
            AddClouds(cover, view, size, part * strength);
        }
        _clouds.End(view.Centre);
    }

    private void AddClouds(FogCover cover, Area view, int size, float strength)
    {
        var step = new Vector2(1, RowHeight) * MathF.Pow(2, size);
        var drift = new Vector2((float)(GameClock.Time * Wind % 100_000), 0);
        var low = view.Min / step - drift - Vector2.One;
        var high = view.Max / step - drift + Vector2.One;
        for (var y = (int)MathF.Floor(high.Y); y >= low.Y; y--)
        for (var x = (int)MathF.Floor(low.X); x <= high.X; x++)
        {
            var kind = size * 8;
            if (Noise.At(x, y, kind + 6) > Share)
                continue;
            var centre = (new Vector2(x + Noise.At(x, y, kind), y + Noise.At(x, y, kind + 1)) + drift) * step;
            var width = step.X * (0.8f + 1.1f * Noise.At(x, y, kind + 2));
            var seen = strength * cover.GetThickness(centre, width * 0.22f) * (0.35f + 0.5f * Noise.At(x, y, kind + 3));
            if (seen > 0.02f)
                _clouds.Add(
                    centre,
                    width,
                    Noise.At(x, y, kind + 4) < 0.5f,
                    Color.Mix(Shade, Color.White, Noise.At(x, y, kind + 5)).WithAlpha(seen)
                );
        }
    }

    private void ShowPuffs(FogCover cover, Area view, float strength)
    {
        _puffs.Begin();
        var low = FogData.IndexAt(view.Min - new Vector2(MostWidth / 2));
        var high = FogData.IndexAt(view.Max + new Vector2(MostWidth / 2));
        // The lower ones cover the upper ones.
        for (var y = high.Y; y >= low.Y; y--)
        for (var x = low.X; x <= high.X; x++)
        {
            var size = GetSize(cover, x, y);
            if (size > 0)
                AddPuff(new(x, y), size, cover[x, y], strength);
        }
        _puffs.End(view.Centre);
    }

    /// <summary>From 0 for no puff to 1. An inner one grows as the fog beside it goes.</summary>
    private static float GetSize(FogCover cover, int x, int y)
    {
        var own = cover[x, y];
        if (own == 0 || own == 1 && Noise.At(x, y, 8) > EdgeShare)
            return 0;
        var thinnest = MathF.Min(MathF.Min(cover[x - 1, y], cover[x + 1, y]), MathF.Min(cover[x, y - 1], cover[x, y + 1]));
        return MathF.Min(1, (1 - MathF.Min(own, thinnest)) * 4) * MathF.Sqrt(own);
    }

    private void AddPuff(Vector2Int cell, float size, float cover, float strength)
    {
        var (x, y) = (cell.X, cell.Y);
        var phase = (float)(GameClock.Time * 0.35 % Math.Tau) + Noise.At(x, y, 1) * MathF.Tau;
        var centre = FogData.CentreOf(cell) + new Vector2(Noise.At(x, y, 2) - 0.5f, Noise.At(x, y, 3) - 0.5f) * 2 * Scatter;
        centre += new Vector2(MathF.Sin(phase) * Sway, (1 - cover) * Rise);
        var width = float.Lerp(LeastWidth, MostWidth, Noise.At(x, y, 4)) * size;
        var colour = Color.Mix(Shade, Color.White, 0.3f + 0.7f * Noise.At(x, y, 6));
        _puffs.Add(centre, width, Noise.At(x, y, 5) < 0.5f, colour.WithAlpha(strength * (0.4f + 0.45f * Noise.At(x, y, 7))));
    }
}
