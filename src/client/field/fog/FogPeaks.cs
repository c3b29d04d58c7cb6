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
    private const float LeastFree = 0.38f,
        MostFree = 0.72f,
        Thinning = 0.34f;

    // The air before them lets the clouds behind shine through a little.
    private const float Haze = 0.86f;

    // Units from one group of high mountains to the next.
    private const float Groups = 420;

    // From afar they are larger than those of explored land: for each time that those grow by their own size, by so much of their width.
    private const float Boldness = 0.12f;

    // Units from the fog's edge, from which on they are seen, and over which they come out.
    private const float Begins = 120,
        Emerging = 100;

    [Required]
    private WorldMesh _mesh = null!;

    [Required]
    private Ridges _ridges = null!;

    private readonly List<Peak> _chosen = [];
    private float _grown;
    private (Area View, int Version, float Grown) _shown;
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
        var sight = (view, cover?.Version ?? 0, _ridges.Grown);
        if (sight == _shown)
            return;
        _shown = sight;
        _mesh.Enabled = cover is not null && _ridges.Peaks.Count > 0 && cover.Reaches(view, Begins);
        if (cover is null || !_mesh.Enabled)
            return;
        if (_grown != _ridges.Grown)
            Choose(_ridges.Grown);
        var used = 0;
        foreach (var peak in _chosen)
            if (peak.Ground.Overlaps(view) && used < Most && Add(cover, peak, used))
                used++;
        _corners.AsSpan(used * Corners).Fill(new Vector3(view.Centre, 0));
        _mesh.Move(_corners);
        _mesh.Spread(_uvs);
        _mesh.Paint(_colours);
        _mesh.SetTriangles(_triangles.AsSpan(0, used * 12));
    }

    // Of several that stand right before one another only the last one rises: without their feet they would look like a fir.
    private void Choose(float grown)
    {
        _grown = grown;
        _mesh.Texture = _ridges.Peaks[0].Sprite.Texture;
        _chosen.Clear();
        foreach (var mark in _ridges.Peaks)
        {
            var free = float.Lerp(LeastFree - 0.3f, MostFree, Noise.At(mark.Place / Groups, 3));
            if (free < LeastFree || mark.Rank >= Ridges.ShareAt(grown))
                continue;
            var ground = mark.Grown(grown, Ridges.ShareAt(grown));
            ground = ground.Grown(ground.Width * (grown - 1) * Boldness / 2);
            if (ground.Width > 0 && !StandsBeforeAny(ground))
                _chosen.Add(new(mark.Sprite, ground, free));
        }
    }

    // They come from north to south, but for a little.
    private bool StandsBeforeAny(in Area ground)
    {
        for (var i = _chosen.Count - 1; i >= 0 && _chosen[i].Ground.Y - ground.Y < ground.Height * 4; i--)
            if (StandsBefore(ground, _chosen[i].Ground))
                return true;
        return false;
    }

    private static bool StandsBefore(in Area front, in Area back)
    {
        var away = Vector2.Abs(front.Centre - back.Centre);
        return away.X < back.Width * 0.45f && away.Y < back.Height * 0.9f;
    }

    private bool Add(FogCover cover, in Peak peak, int number)
    {
        var (ground, free) = (peak.Ground, peak.Free);
        var foot = new Vector2(ground.Centre.X, float.Lerp(ground.Y, ground.Top, 0.3f));
        var seen = Math.Clamp((cover.GetDepth(foot) - Begins) / Emerging, 0, 1);
        if (seen == 0)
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
            _colours[place] = Color.White.WithAlpha(alpha * seen * Haze);
        }
        return true;
    }

    /// <summary>`Free` is the part of its height that rises out of the clouds.</summary>
    private readonly record struct Peak(Sprite Sprite, Area Ground, float Free);
}
