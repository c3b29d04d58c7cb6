using System.Numerics;

namespace Verdanth;

/// <summary>
/// Moves birds and the shadows of clouds over the land with the wind. They stay in an area around the middle of the screen: what leaves the
/// area on one side comes back on the other.
/// </summary>
public sealed class SkyTraffic : Component
{
    private Vector2[] _places = [];

    // The wind's direction and speed, in map units a second.
    [Required]
    private Vector2 _wind;

    // The width and height of the area in which the birds and the shadows of clouds move, in map units. In the scene's file they should be
    // spread over an area of this size.
    [Required]
    private Vector2 _area;

    // The nearest zoom level at which the birds and the shadows of clouds are shown.
    private ELevelOfDetail _firstLevel;

    // The farthest zoom level at which the birds and the shadows of clouds are shown.
    [Required]
    private ELevelOfDetail _lastLevel;

    protected override void OnCreated()
    {
        _places = [.. Owner.Children.Select(static child => MathUtil.SwizzleXY(child.LocalPosition))];
        CameraManager.Instance.CurrentLodReactive.Subscribe(
            Life,
            level =>
            {
                foreach (var child in Owner.Children)
                    child.Active = level >= _firstLevel && level <= _lastLevel;
            }
        );
    }

    protected override void OnFrame()
    {
        var camera = CameraManager.Instance;
        if (camera.CurrentLod > _lastLevel)
            return;
        var view = camera.ViewPointOnField;
        // Subtracts whole multiples of the area's size, so that the positions stay exact however long the game runs.
        var drift = new Vector2((float)(GameClock.Time * _wind.X % _area.X), (float)(GameClock.Time * _wind.Y % _area.Y));
        for (var i = 0; i < _places.Length; i++)
        {
            var place = _places[i] + drift - view;
            place -= new Vector2(MathF.Round(place.X / _area.X), MathF.Round(place.Y / _area.Y)) * _area;
            Owner.Children[i].Position = new Vector3(place + view, 0);
        }
    }
}
