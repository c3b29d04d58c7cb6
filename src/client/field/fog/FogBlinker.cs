using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// Shows a pulsing tint and a frame on some blocks of fog: the one that the player has chosen, and those that scouts explore.
/// </summary>
public sealed class FogBlinker : Component
{
    private const float TintOpacity = 0.36f;
    private const float PulseOpacity = 0.12f;
    private const float PulsesPerSecond = 0.7f;

    private readonly List<(WorldMesh Fill, WorldLine Frame)> _marks = [];

    public Color SelectorColor { get; private set; } = Color.White;
    public Color ScoutColor { get; private set; } = Color.White;

    /// <summary>
    /// Shows a tint and a frame on the blocks `selected` and `scouted`, and removes them from all other blocks. `fog` is a texture of the
    /// whole map's fog: only cells that are still under fog are tinted.
    /// </summary>
    public void Show(Texture fog, SelectFogIndexData? selected, IEnumerable<SelectFogIndexData> scouted)
    {
        foreach (var (fill, _) in _marks)
            fill.Owner.Destroy();
        _marks.Clear();
        foreach (var block in scouted)
            Add(fog, block.Bounds, ScoutColor);
        if (selected is not null)
            Add(fog, selected.Bounds, SelectorColor);
        OnFrame();
    }

    protected override void OnFrame()
    {
        var strength = TintOpacity + PulseOpacity * (float)Math.Sin(GameClock.Time * PulsesPerSecond * Math.Tau);
        foreach (var (fill, frame) in _marks)
        {
            fill.Color = fill.Color.WithAlpha(strength);
            frame.Width = TerritoryResource.Instance.BorderWidth.At(CameraManager.Instance.DistanceFromViewPoint);
        }
    }

    private void Add(Texture fog, Area ground, Color colour)
    {
        var mark = SceneObject.Detached("block");
        var fill = mark.Add(
            new WorldMesh
            {
                SortingLayerName = "Fog",
                SortingOrder = 6,
                IsLit = false,
                Color = colour,
            }
        );
        var frame = mark.Add(
            new WorldLine
            {
                SortingLayerName = "Fog",
                SortingOrder = 7,
                OfWorld = true,
                IsClosed = true,
                Color = colour,
            }
        );
        frame.SetPoints(Fog.Spread(fill, fog, ground));
        mark.Place(Owner);
        _marks.Add((fill, frame));
    }
}
