using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>Mountains of unexplored land whose tops rise out of the clouds. They are put anew in each frame.</summary>
public sealed class FogPeaks : Component
{
    private const int Most = 700;

    // Corners of one: below, where the clouds end, and above.
    private const int Corners = 6;

    // The part of a mountain that the clouds leave free, at least and at most, and the part over which they thin out.
    private const float LeastFree = 0.45f,
        MostFree = 0.95f,
        Thinning = 0.26f;

    // Units from one group of high mountains to the next.
    private const float Groups = 420;

    // The fog's thickness from which on they are seen.
    private const float Begins = 0.7f;

    [Required]
    private WorldMesh _mesh = null!;

    [Required]
    private Ridges _ridges = null!;

    private readonly Vector3[] _corners = new Vector3[Most * Corners];
    private readonly Vector2[] _uvs = new Vector2[Most * Corners];
    private readonly Color[] _colours = new Color[Most * Corners];
    private readonly int[] _triangles = new int[Most * 12];

    protected override void OnCreated()
    {
        for (var i = 0; i < Most; i++)
        {
            var first = i * Corners;
            ReadOnlySpan<int> indices =
            [
                first,
                first + 2,
                first + 3,
                first,
                first + 3,
                first + 1,
                first + 2,
                first + 4,
                first + 5,
                first + 2,
                first + 5,
                first + 3,
            ];
            indices.CopyTo(_triangles.AsSpan(i * 12));
        }
        _mesh.Set(_corners, []);
        _mesh.Owner.Position = default;
    }

    protected override void OnFrame()
    {
        var view = CameraManager.Instance.ViewBox2D;
        var cover = FogManager.Instance.View.OrNull()?.Cover;
        _mesh.Enabled = cover is not null && _ridges.Peaks.Count > 0 && cover.Covers(view);
        if (cover is null || !_mesh.Enabled)
            return;
        _mesh.Texture = _ridges.Peaks[0].Sprite.Texture;
        var used = 0;
        foreach (var peak in _ridges.Peaks)
        {
            if (peak.Rank * _ridges.Grown >= 1 || used == Most)
                continue;
            var ground = peak.Grown(_ridges.Grown, 1 / _ridges.Grown);
            if (ground.Overlaps(view) && Add(cover, peak, ground, used))
                used++;
        }
        _corners.AsSpan(used * Corners).Fill(new Vector3(view.Centre, 0));
        _mesh.Move(_corners);
        _mesh.Spread(_uvs);
        _mesh.Paint(_colours);
        _mesh.SetTriangles(_triangles.AsSpan(0, used * 12));
    }

    private bool Add(FogCover cover, in StrewnDrawings.Mark peak, Area ground, int number)
    {
        var foot = new Vector2(ground.Centre.X, float.Lerp(ground.Y, ground.Top, 0.3f));
        var seen = Math.Clamp((cover.GetThickness(foot) - Begins) / (1 - Begins), 0, 1);
        var free = float.Lerp(LeastFree - 0.3f, MostFree, Noise.At(peak.Place / Groups, 3));
        if (seen == 0 || free < LeastFree)
            return false;
        var (picture, texture) = (peak.Sprite.Pixels, peak.Sprite.Texture);
        ReadOnlySpan<(float Height, float Alpha)> rows = [(1 - free, 0), (MathF.Min(1 - free + Thinning, 0.96f), 1), (1, 1)];
        for (var i = 0; i < Corners; i++)
        {
            var ((height, alpha), side) = (rows[i / 2], i % 2);
            var place = number * Corners + i;
            _corners[place] = new Vector3(ground.X + ground.Width * side, ground.Y + ground.Height * height, 0);
            // Pictures count from above.
            _uvs[place] =
                new Vector2(picture.X + picture.Width * side, picture.Top - picture.Height * height)
                / new Vector2(texture.Width, texture.Height);
            _colours[place] = Color.White.WithAlpha(alpha * seen);
        }
        return true;
    }
}
