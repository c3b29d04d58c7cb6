using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// The wheel zooms to what lies under the mouse. Each turn settles first where it will lead, so that no limit stops the camera on its way.
/// </summary>
public sealed partial class CameraManager
{
    // How hard the camera is drawn to its goal: it has done nine tenths of the way after four times the inverse, in seconds.
    private const float WheelPull = 20;

    // Nearer to its goal than this part of the distance, the camera is there.
    private const float WheelEnd = 0.0002f;

    // The place on the ground that stays where it is seen, and the distance at the end.
    private (Vector2 Anchor, float Distance)? _wheel;

    // How fast the distance's logarithm changes.
    private float _wheelPace;

    private (Vector2 Point, float Notches) _turn;

    /// <summary>
    /// The wheel was turned over a point of the screen; away from the player goes in. It counts when the camera moves next: by then a panel
    /// that goes at this turn has let the camera free.
    /// </summary>
    public void OnWheel(Vector2 screenPoint, float notches) => _turn = (screenPoint, _turn.Notches + notches);

    private void Aim(Vector2 screenPoint, float notches)
    {
        if (notches == 0 || !CanZoomByHand || CameraSettingResource.Instance is not { } settings)
            return;
        var (from, start) = (DistanceFromViewPoint, ViewPointOnField);
        var distance = _wheel?.Distance ?? from;
        distance *= MathF.Pow(settings.FindLodSettingOrLast(distance).Value?.ZoomFactor ?? 1, notches);
        distance = Math.Clamp(distance, _minDistance, _maxDistance);

        var pointed = TargetFieldSpawnable is null ? MathUtil.SwizzleXY(ScreenToFieldPoint(screenPoint)) : start;
        var city = distance < NearestInField ? FindCity(pointed) ?? FindCity(start) : null;
        if (city is null)
            distance = Math.Max(distance, Math.Min(from, NearestInField));
        var end = pointed + (start - pointed) * (distance / from);
        if (city is { } zone)
            end = zone.Within(end, (distance - _minDistance) / (NearestInField - _minDistance));
        end = HoldWithin(end, distance);
        _wheel = MathF.Abs(distance - from) < from * WheelEnd ? null : ((end * from - start * distance) / (from - distance), distance);
    }

    private bool CanZoomByHand => !ZoomLocks.IsHeld.CurrentValue && !CameraLocked;

    private void TurnWheelOn()
    {
        Aim(_turn.Point, _turn.Notches);
        _turn = default;
        if (_wheel is not var (anchor, distance) || !CanZoomByHand)
        {
            (_wheel, _wheelPace) = (null, 0);
            return;
        }
        // A damped spring sets off and arrives softly, and takes further turns on the way.
        var (left, time) = (MathF.Log(DistanceFromViewPoint / distance), TimeUtil.UnscaledDeltaTime);
        var (rest, swing) = (MathF.Exp(-WheelPull * time), _wheelPace + WheelPull * left);
        left = (left + swing * time) * rest;
        _wheelPace = (_wheelPace - WheelPull * swing * time) * rest;
        var isThere = MathF.Abs(left) < WheelEnd && MathF.Abs(_wheelPace) < WheelEnd * WheelPull;
        SmoothZoom(new Vector3(anchor, 0), (isThere ? distance : distance * MathF.Exp(left)) - DistanceFromViewPoint);
        if (isThere)
            _wheel = null;
    }
}
