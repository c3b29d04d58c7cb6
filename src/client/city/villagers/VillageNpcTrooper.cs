using System.Numerics;

namespace Verdanth;

/// <summary>
/// The figure of one of the city's people. It walks straight to the position that it is given. Positions count from the city's middle.
/// </summary>
public sealed class VillageNpcTrooper : Component
{
    private const int Facings = 8;

    [Required]
    private CityFigure _figure;

    [Required]
    private WorldSprite _sprite;

    [Required]
    private FlipBook _book;

    // Map units a second.
    private float _velocity = 0.3f;
    private float _fadeDuration = 1.5f;

    private Stride _stride;
    private bool _stopsThere;
    private Vector3 _targetPosition;
    private float _targetAlpha;

    public bool IsArrived => Owner.LocalPosition == _targetPosition;
    public bool IsFadeDone => _sprite.Alpha == _targetAlpha;

    /// <summary>Seconds that one play of the current animation takes.</summary>
    public double PlaySeconds => _book.Pictures.Count * _book.Interval;

    // Scale of the figure. Up to a set level of the camera the figure keeps its size on the screen, but it is never smaller than the other
    // people in the streets.
    private static float ZoomFactor =>
        CameraSettingResource.Instance is { VillageNpcFixedSizeBaseDistance: > 0 } settings
        && CameraManager.Instance.CurrentLod <= settings.VillageNpcFixedSizeMaxLOD
            ? MathF.Max(1, CameraManager.Instance.DistanceFromViewPoint / settings.VillageNpcFixedSizeBaseDistance)
            : 1;

    public void OnSpawn(string animationKey, Vector3 position, bool fadesIn)
    {
        Owner.LocalPosition = _targetPosition = position;
        (_sprite.Alpha, _targetAlpha) = (fadesIn ? 0 : 1, 1);
        _figure.Who = animationKey;
        _figure.Play("idle", Chance.Below(Facings));
    }

    public void FadeOut() => _targetAlpha = 0;

    /// <summary>Stops where the figure is, and plays an action.</summary>
    public void Stand(string action)
    {
        _targetPosition = Owner.LocalPosition;
        _figure.Play(action, _figure.Facing);
    }

    public void WalkTo(Vector3 position, bool stopsThere)
    {
        (_targetPosition, _stopsThere) = (position, stopsThere);
        Face(position, "walk");
    }

    public void Face(Vector3 position, string action)
    {
        // The ground is drawn half as deep as it is wide.
        var way = (position - Owner.LocalPosition) * new Vector3(1, 2, 0);
        var facing =
            way == Vector3.Zero ? _figure.Facing : (int)MathF.Round(MathF.Atan2(way.X, way.Y) / MathF.Tau * Facings + Facings) % Facings;
        if ((action, facing) != (_figure.Action, _figure.Facing))
            _figure.Play(action, facing);
    }

    public void Advance(float seconds)
    {
        var way = _targetPosition - Owner.LocalPosition;
        if (way == Vector3.Zero)
            _stride.Stop();
        var step = _velocity * seconds * _stride.After(seconds, _stopsThere ? way.Length() : null);
        Owner.LocalPosition = way.Length() <= step ? _targetPosition : Owner.LocalPosition + Vector3.Normalize(way) * step;
        var fade = seconds / _fadeDuration;
        _sprite.Alpha = Math.Clamp(_targetAlpha, _sprite.Alpha - fade, _sprite.Alpha + fade);
        Owner.LocalScale = new Vector3(ZoomFactor, ZoomFactor, 1);
    }
}
