using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// What passes over the land with the wind: the clouds' shadows, birds. What leaves the surroundings of the view on one side comes back on
/// the other.
/// </summary>
public sealed class SkyTraffic : Component
{
    private Vector2[] _places = [];

    /// <summary>Units a second.</summary>
    [Required]
    private Vector2 _wind;

    /// <summary>The surroundings' sides; its children should be spread over as much.</summary>
    [Required]
    private Vector2 _area;

    /// <summary>Nearer than this there is nothing to be seen of it.</summary>
    private ELevelOfDetail _firstLevel;

    /// <summary>Farther out there is nothing to be seen of it.</summary>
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
        // Back at its start after a whole number of rounds: small numbers stay exact.
        var way = new Vector2((float)(GameClock.Time * _wind.X % _area.X), (float)(GameClock.Time * _wind.Y % _area.Y));
        for (var i = 0; i < _places.Length; i++)
        {
            var place = _places[i] + way - view;
            place -= new Vector2(MathF.Round(place.X / _area.X), MathF.Round(place.Y / _area.Y)) * _area;
            Owner.Children[i].Position = new Vector3(place + view, 0);
        }
    }
}
