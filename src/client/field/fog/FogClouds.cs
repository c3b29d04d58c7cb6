using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// The puffs that make a bank of cloud of the fog: one on each cell along its edge, some within, and one that rises from each cell that
/// fades. They are one mesh of a fixed size, whose unused quads have no extent.
/// </summary>
public sealed class FogClouds : Component
{
    private const int MostPuffs = 1000;

    // Units of a puff's width, at least and at most, and how far it stands from its cell's middle.
    private const float LeastWidth = 33,
        MostWidth = 43,
        Scatter = 3.5f;

    // The share of the inner cells that have a puff.
    private const float InnerShare = 0.11f;

    // Units that a puff sways, and that it has risen when its cell is clear.
    private const float Sway = 0.7f,
        Rise = 7;

    [Required]
    private WorldMesh _mesh = null!;

    [Required]
    private Sprite _puff = null!;

    private readonly Vector3[] _corners = new Vector3[MostPuffs * 4];

    protected override void OnCreated()
    {
        var page = new Vector2(_puff.Texture.Width, _puff.Texture.Height);
        var upper = _puff.Pixels.Min / page;
        var lower = _puff.Pixels.Max / page;
        var indices = new List<int>();
        var uvs = new List<Vector2>();
        for (var first = 0; first < _corners.Length; first += 4)
        {
            indices.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
            uvs.AddRange([new Vector2(upper.X, lower.Y), upper, new Vector2(lower.X, upper.Y), lower]);
        }
        _mesh.Texture = _puff.Texture;
        _mesh.Set(_corners, [.. indices], [.. uvs]);
    }

    /// <summary>Puts the puffs on the fog within a view; `strength` is how much is seen of them.</summary>
    public void Show(FogCover cover, Area view, float strength)
    {
        _mesh.Enabled = strength > 0;
        if (!_mesh.Enabled)
            return;
        _mesh.Color = Color.White.WithAlpha(strength);
        var low = FogData.IndexAt(view.Min - new Vector2(MostWidth / 2));
        var high = FogData.IndexAt(view.Max + new Vector2(MostWidth / 2));
        var used = 0;
        // The lower ones cover the upper ones.
        for (var y = high.Y; y >= low.Y; y--)
        for (var x = low.X; x <= high.X && used < MostPuffs; x++)
        {
            var size = GetSize(cover, x, y);
            if (size > 0)
                Put(used++, new(x, y), size, cover[x, y]);
        }
        _corners.AsSpan(used * 4).Fill(new Vector3(view.Centre, 0));
        _mesh.Move(_corners);
    }

    /// <summary>From 0 for no puff to 1. An inner one grows as the fog beside it goes.</summary>
    private static float GetSize(FogCover cover, int x, int y)
    {
        var own = cover[x, y];
        if (own == 0)
            return 0;
        var thinnest = MathF.Min(MathF.Min(cover[x - 1, y], cover[x + 1, y]), MathF.Min(cover[x, y - 1], cover[x, y + 1]));
        var grown = Noise(x, y, 0) < InnerShare ? 1 : MathF.Min(1, (1 - MathF.Min(own, thinnest)) * 4);
        return grown * MathF.Sqrt(own);
    }

    private void Put(int slot, Vector2Int cell, float size, float cover)
    {
        var (x, y) = (cell.X, cell.Y);
        var phase = (float)(GameClock.Time * 0.35 % Math.Tau) + Noise(x, y, 1) * MathF.Tau;
        var centre = FogData.CentreOf(cell) + new Vector2(Noise(x, y, 2) - 0.5f, Noise(x, y, 3) - 0.5f) * 2 * Scatter;
        centre += new Vector2(MathF.Sin(phase) * Sway, (1 - cover) * Rise);
        var width = float.Lerp(LeastWidth, MostWidth, Noise(x, y, 4)) * size;
        var half = _puff.Drawn.Size / _puff.Drawn.Width * width / 2;
        if (Noise(x, y, 5) < 0.5f)
            half.X = -half.X;
        _corners[slot * 4] = new Vector3(centre - half, 0);
        _corners[slot * 4 + 1] = new Vector3(centre.X - half.X, centre.Y + half.Y, 0);
        _corners[slot * 4 + 2] = new Vector3(centre + half, 0);
        _corners[slot * 4 + 3] = new Vector3(centre.X + half.X, centre.Y - half.Y, 0);
    }

    /// <summary>From 0 to 1, and always the same for a cell and a purpose.</summary>
    private static float Noise(int x, int y, int purpose)
    {
        var mixed = (uint)(x * 73856093 ^ y * 19349663 ^ purpose * 83492791);
        mixed = (mixed ^ mixed >> 15) * 2246822519;
        mixed = (mixed ^ mixed >> 13) * 3266489917;
        return (mixed >> 16) / 65536f;
    }
}
