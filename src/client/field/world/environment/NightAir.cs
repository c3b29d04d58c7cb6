using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>The blue of the night, over the whole land. The hour's light only darkens: alone it would leave meadows a dull green.</summary>
public sealed class NightAir : Component
{
    private static readonly int[] Quad = [0, 2, 3, 0, 3, 1];

    private readonly Vector3[] _corners = new Vector3[4];

    [Required]
    private WorldMesh _veil = null!;

    /// <summary>At the depth of the night.</summary>
    [Required]
    private Color _colour;

    protected override void OnCreated() => _veil.Set(_corners, Quad);

    protected override void OnLateFrame()
    {
        var depth = WorldView.Current.Glow;
        _veil.Color = _colour.WithAlpha(_colour.A * depth);
        if (depth == 0 || Lens.Main is not { } lens)
            return;
        for (var i = 0; i < _corners.Length; i++)
            _corners[i] = lens.GroundPoint(new Vector2(i % 2, i / 2) * Screen.Size);
        _veil.Move(_corners);
    }
}
