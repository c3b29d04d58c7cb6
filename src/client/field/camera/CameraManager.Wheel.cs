using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// The wheel zooms to what lies under the mouse; on an icon, which covers much more ground than what it stands for, to that. Each turn settles
/// first where it will lead, so that no limit stops the camera on its way.
/// From afar the world has to fill the view, which takes that place away from the mouse: the way back in leads to it again, unless the
/// mouse points to something else by then. From the map it leads to the middle of a city, whose picture there does not tell what stands where.
/// Before another kind of view the camera waits for its pictures, as a flight does, and out of the city it goes no farther than to the land
/// around that until the clouds have parted. From the plan of the world it comes no nearer than its woods may be seen until those of the map are
/// there.
/// </summary>
public sealed partial class CameraManager
{
    // How hard the camera is drawn to its goal: it has done nine tenths of the way after four times the inverse, in seconds.
    private const float WheelPull = 20;

    // Nearer to its goal than this part of the distance, the camera is there.
    private const float WheelEnd = 0.0002f;

    // The place on the ground that stays where it is seen, and the distance at the end.
    private (Vector2 Anchor, float Distance)? _wheel;

    // How fast the distance's logarithm changes, and for how long the camera has waited.
    private float _wheelPace,
        _wheelWait;

    private (Vector2 Point, float Notches) _turn;

    // In times of the distance where city and map meet: from here the city's picture shows its temple as large as the city does at its highest. What lies
    // between is skipped.
    private const float OverHomeLand = 2.4f;

    // Pixels within which the mouse still points to the same.
    private const float SamePointing = 16;

    // Where the mouse is, the place that it points to, the point of the screen where that belongs, and whether it was seen in a city; and where the
    // camera stood after the wheel's last step.
    private (Vector2 Mouse, Vector2 Place, Vector2 Point, bool IsInCity)? _pointed;
    private (Vector2 ViewPoint, float Distance) _wheelStand;

    /// <summary>
    /// The wheel was turned over a point of the screen; away from the player goes in. It counts when the camera moves next: by then a panel
    /// that goes at this turn has let the camera free.
    /// </summary>
    public void OnWheel(Vector2 screenPoint, float notches) => _turn = (screenPoint, _turn.Notches + notches);

    private void Aim(Vector2 screenPoint, float notches)
    {
        if (notches == 0 || !CanZoomByHand || !CameraSettingResource.TryGetInstance(out var settings))
            return;
        var (from, start) = (DistanceFromViewPoint, ViewPointOnField);
        var distance = _wheel?.Distance ?? from;
        distance *= MathF.Pow(settings.FindLodSettingOrLast(distance).Value?.ZoomFactor ?? 1, notches);
        distance = Math.Clamp(distance, _minDistance, _maxDistance);

        var (under, pointed) = TargetFieldSpawnable is null ? PointTo(screenPoint) : (start, start);
        var isInCity = from < NearestInField;
        var aimed = FindCity(pointed);
        var isAtCity = aimed?.Limit(pointed) == 0;
        var skipsHomeLand = notches > 0 ? isAtCity : isInCity;
        if (skipsHomeLand && distance >= NearestInField && distance < HeightOverHome)
            distance = notches > 0 ? HighestOverCity : HeightOverHome;
        // From the map only what the mouse points to is entered.
        var city = distance < NearestInField && (isInCity || isAtCity) ? aimed ?? FindCity(start) : null;
        if (city is null)
            distance = Math.Max(distance, Math.Min(from, NearestInField));
        var end = pointed + (start - under) * (distance / from);
        if (city is { } zone)
            end = _pointed is { IsInCity: false }
                ? zone.Centre
                : zone.Within(end, (distance - _minDistance) / (NearestInField - _minDistance));
        end = HoldZoomWithin(end, distance, isWayIn: distance < from);
        _wheel = MathF.Abs(distance - from) < from * WheelEnd ? null : ((end * from - start * distance) / (from - distance), distance);
    }

    private float HighestOverCity => 0.99f * NearestInField;

    private float HeightOverHome => OverHomeLand * NearestInField;

    /// <summary>The distance to which the wheel has the camera on its way.</summary>
    public float? WheelGoal => _wheel?.Distance;

    /// <summary>
    /// Where the wheel leads back to from here; null while that lies under the mouse anyway, and once the map was moved in another way.
    /// </summary>
    public Vector2? PlaceOfReturn =>
        StandsByWheel
        && _pointed is var (_, place, point, _)
        && Vector2.Distance(FieldToScreenPoint(new Vector3(place, 0)), point) > SamePointing
            ? place
            : null;

    private bool StandsByWheel => _wheelStand.Distance == DistanceFromViewPoint && Geometry.Same(_wheelStand.ViewPoint, ViewPointOnField);

    // Answers the ground where the place belongs, and the place.
    private (Vector2 Under, Vector2 Place) PointTo(Vector2 mouse)
    {
        var seesCity = DistanceFromViewPoint < NearestInField && VillageManager.Instance.Tiler.OrNull()?.IsClouded.CurrentValue != true;
        var isSame =
            StandsByWheel
            && _pointed is var (before, _, _, isInCity)
            && Vector2.Distance(before, mouse) < SamePointing
            && (isInCity || !seesCity);
        if (!isSame)
        {
            var seen = FindIcon(mouse) ?? MathUtil.SwizzleXY(ScreenToFieldPoint(mouse));
            _pointed = (mouse, seen, FieldToScreenPoint(new Vector3(seen, 0)), seesCity);
        }
        var (_, place, point, _) = _pointed!.Value;
        return (MathUtil.SwizzleXY(ScreenToFieldPoint(point)), place);
    }

    // The place of what an icon stands for; null beside all of them, and where things are seen in their own size.
    private Vector2? FindIcon(Vector2 mouse)
    {
        var under = MathUtil.SwizzleXY(ScreenToFieldPoint(mouse));
        if (LODViewResource.IsFieldMinimalizeView(CurrentLod))
            return InputStatics.FindAllInputReceiver2D(mouse, under).OfType<FieldObjectBase>().FirstOrDefault()?.GetWorldPosition();
        if (!IsFilterView || !FilterViewManager.IsCreated)
            return null;
        // The player's city keeps the map's icon on the plan, where fingers miss it.
        if (
            MyCharacterContextManager.Instance.MyCityData is { } home
            && FieldObjectManager.Instance.GetFieldObject(home.ObjectId) is { } city
            && Vector2.Distance(city.GetWorldPosition(), under) < city.ShownRadius
        )
            return city.GetWorldPosition();
        return FilterViewManager.Instance.FindPlaceAt(mouse);
    }

    private bool CanZoomByHand => !ZoomLocks.IsHeld.CurrentValue && !CameraLocked;

    private void TurnWheelOn()
    {
        Aim(_turn.Point, _turn.Notches);
        _turn = default;
        if (_wheel is not var (anchor, goal) || !CanZoomByHand)
        {
            (_wheel, _wheelPace, _wheelWait) = (null, 0, 0);
            return;
        }
        var (isInCity, tiler) = (IsCityAt(DistanceFromViewPoint), VillageManager.Instance.Tiler.OrNull());
        var (changes, isClouded) = (isInCity != IsCityAt(goal), tiler?.IsClouded.CurrentValue == true);
        float distance;
        if (changes && tiler?.IsClosing == true)
            distance = isInCity ? HighestOverCity : DistanceFromViewPoint;
        else if (isInCity || isClouded)
            distance = MathF.Min(goal, MathF.Max(HeightOverHome, DistanceFromViewPoint));
        else
            distance = MathF.Max(goal, MathF.Min(MapPlan.Current?.NearestByWheel ?? 0, DistanceFromViewPoint));
        // A damped spring sets off and arrives softly, and takes further turns on the way.
        var (left, time) = (MathF.Log(DistanceFromViewPoint / distance), TimeUtil.UnscaledDeltaTime);
        var (rest, swing) = (MathF.Exp(-WheelPull * time), _wheelPace + WheelPull * left);
        left = (left + swing * time) * rest;
        _wheelPace = (_wheelPace - WheelPull * swing * time) * rest;
        // Behind clouds nobody sees the way.
        var isThere =
            changes && isClouded && tiler?.IsClosing == false || MathF.Abs(left) < WheelEnd && MathF.Abs(_wheelPace) < WheelEnd * WheelPull;
        var next = isThere ? distance : distance * MathF.Exp(left);
        // However long a frame takes, it does not skip the land around the city, over which the clouds close.
        if (changes && !isInCity && !isThere && (tiler?.IsClosing == true || DistanceFromViewPoint > HeightOverHome))
            next = MathF.Max(next, MathF.Min(HeightOverHome, DistanceFromViewPoint));
        var end = anchor + (ViewPointOnField - anchor) * (distance / DistanceFromViewPoint);
        // Once it waits, it does not creep on towards the border.
        var isAtBorder = IsOtherView(_wheelWait > 0 ? distance : next);
        if (isAtBorder && _wheelWait < LongestWaitHere && ArePicturesComing(new CameraView(end, distance)))
        {
            _wheelWait += (float)GameClock.GetEvenDelta(LongestStep);
            _wheelPace = 0;
            return;
        }
        SmoothZoom(new Vector3(anchor, 0), next - DistanceFromViewPoint);
        if (!IsOtherView(distance))
            _wheelWait = 0;
        _wheelStand = (ViewPointOnField, DistanceFromViewPoint);
        if (isThere && distance == goal)
            _wheel = null;
    }

    private bool IsOtherView(float distance) =>
        KindAt(distance) != KindAt(DistanceFromViewPoint) || !IsFilterView && LODViewResource.IsFilterView(GetLODByDistance(distance));
}
