using System.Numerics;

namespace Verdanth;

/// <summary>
/// Shows a pulsing tint and a frame on some blocks of fog: the one that the player has chosen, and those that scouts explore.
/// </summary>
public sealed class FogBlinker : Component
{
    private const float TintOpacity = 0.36f;
    private const float PulseOpacity = 0.12f;
    private const float PulsesPerSecond = 0.7f;

    // Seconds in which the mark of a block fades after it has been taken away. A panel's mark is taken away before the server's answer
    // brings the mark of the scout who goes there, and the block must not flash white in between.
    private const float FadeSeconds = 0.3f;

    private readonly List<Mark> _marks = [];

    // A mark on the block `Ground`. It has faded at the time `End`, in seconds of `GameClock.Time`.
    private readonly record struct Mark(Area Ground, WorldMesh Fill, WorldLine Frame, double End = double.MaxValue);

    public Color SelectorColor { get; private set; } = Color.White;
    public Color ScoutColor { get; private set; } = Color.White;

    /// <summary>
    /// Shows a tint and a frame on the blocks `selected` and `scouted`, and lets them fade on all other blocks. `fog` is a texture of the
    /// whole map's fog: only cells that are still under fog are tinted.
    /// </summary>
    public void Show(Texture fog, SelectFogIndexData? selected, IEnumerable<SelectFogIndexData> scouted)
    {
        Mark[] old = [.. _marks];
        _marks.Clear();
        foreach (var block in scouted)
            Add(fog, block.Bounds, ScoutColor);
        if (selected is not null)
            Add(fog, selected.Bounds, SelectorColor);
        foreach (var mark in old)
            if (_marks.Exists(one => one.Ground == mark.Ground))
                mark.Fill.Owner.Destroy();
            else
                _marks.Add(mark with { End = Math.Min(mark.End, GameClock.Time + FadeSeconds) });
        OnFrame();
    }

    protected override void OnFrame()
    {
        var strength = TintOpacity + PulseOpacity * (float)Math.Sin(GameClock.Time * PulsesPerSecond * Math.Tau);
        for (var i = _marks.Count - 1; i >= 0; i--)
        {
            var (_, fill, frame, end) = _marks[i];
            var opacity = Math.Clamp((float)(end - GameClock.Time) / FadeSeconds, 0, 1);
            fill.Color = fill.Color.WithAlpha(strength * opacity);
            frame.Color = frame.Color.WithAlpha(opacity);
            frame.Width = TerritoryResource.Instance.BorderWidth.At(CameraManager.Instance.DistanceFromViewPoint);
            if (opacity > 0)
                continue;
            fill.Owner.Destroy();
            _marks.RemoveAt(i);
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
        _marks.Add(new Mark(ground, fill, frame));
    }
}
