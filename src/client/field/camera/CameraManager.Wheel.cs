using System.Numerics;

namespace Verdanth;

/// <summary>
/// Zooms by the mouse's wheel towards the position under the mouse. Each turn of the wheel first finds the view at which the zoom will end,
/// and then the camera moves there softly. When zooming out, the view must stay over the world, so the position can move away from the
/// mouse. Zooming in again leads back to that position, unless the mouse has been moved. The camera waits on its way if pictures of the
/// next view are missing.
/// </summary>
public sealed partial class CameraManager
{
    // How fast the camera is drawn to its goal: nine tenths of the way are done after about 4 / `WheelPull` seconds.
    private const float WheelPull = 20;

    // The zoom ends when the camera's distance differs from the wanted one by less than this fraction.
    private const float WheelEnd = 0.0002f;

    // Where the wheel leads: `Anchor` is the position on the ground that stays where it is on the screen, `Distance` the camera's distance
    // at the end. Null while the wheel doesn't move the camera.
    private (Vector2 Anchor, float Distance)? _wheel;

    // How fast the logarithm of the camera's distance changes, per second.
    private float _wheelPace;

    // Seconds for which the camera has waited for pictures on its way.
    private float _wheelWait;

    // Notches by which the wheel has been turned since the last frame, and the point of the screen under the mouse.
    private (Vector2 Point, float Notches) _pendingTurn;

    // When the wheel zooms out of a city, the camera goes on to this many times `NearestInField`, the nearest distance over open ground.
    // There the city on the map looks as large as it did in the city view.
    private const float MapStart = 2.4f;

    // Pixels by which the mouse may move and still point to the same position.
    private const float SamePlacePixels = 16;

    // What the mouse pointed to when the wheel began to zoom. `Mouse` is the mouse's position on the screen. `Place` is the position on the
    // map under the mouse, or that of the object whose icon is there. `Point` is where on the screen `Place` was, and `IsInCity` whether
    // the camera was in the city view.
    private (Vector2 Mouse, Vector2 Place, Vector2 Point, bool IsInCity)? _pointedAt;

    // The camera's view point and distance when the wheel last moved the camera. If the present ones differ, something else has moved the
    // camera since.
    private (Vector2 ViewPoint, float Distance) _viewAfterWheel;

    /// <summary>
    /// Zooms by notches of the wheel; positive ones zoom in. The zoom begins only in the camera's next `OnFrame`. By then a panel that
    /// closes because of the wheel has released its lock on the zoom.
    /// </summary>
    public void OnWheel(Vector2 screenPoint, float notches) => _pendingTurn = (screenPoint, _pendingTurn.Notches + notches);

    private void Aim(Vector2 screenPoint, float notches)
    {
        if (notches == 0 || !CanZoomByHand || !CameraSettingResource.TryGetInstance(out var settings))
            return;
        var (from, start) = (DistanceFromViewPoint, ViewPointOnField);
        var distance = _wheel?.Distance ?? from;
        distance *= MathF.Pow(settings.FindLodSettingOrLast(distance).Value?.ZoomFactor ?? 1, notches);
        distance = Math.Clamp(distance, _minDistance, _maxDistance);

        var (under, pointed) = TargetFieldSpawnable is null ? FindPointedPlace(screenPoint) : (start, start);
        var isInCity = from < NearestInField;
        var aimed = FindCity(pointed);
        var isAtCity = aimed?.Limit(pointed) == 0;
        var skipsHomeLand = notches > 0 ? isAtCity : isInCity;
        if (skipsHomeLand && distance >= NearestInField && distance < HeightOverHome)
            distance = notches > 0 ? HighestOverCity : HeightOverHome;
        // When the camera zooms in from the map, it enters a city only if the mouse points to that city.
        var city = distance < NearestInField && (isInCity || isAtCity) ? aimed ?? FindCity(start) : null;
        if (city is null)
            distance = Math.Max(distance, Math.Min(from, NearestInField));
        var end = pointed + (start - under) * (distance / from);
        // From the map, the zoom ends over the city's middle, since the city's picture on the map doesn't show where its buildings stand.
        if (city is { } zone)
            end = _pointedAt is { IsInCity: false }
                ? zone.Centre
                : zone.Within(end, (distance - _minDistance) / (NearestInField - _minDistance));
        end = HoldZoomWithin(end, distance, isWayIn: distance < from);
        _wheel = MathF.Abs(distance - from) < from * WheelEnd ? null : ((end * from - start * distance) / (from - distance), distance);
    }

    // The camera's distance at the upper end of the city view. A zoom by the wheel stops there on its way into a city or out of it.
    private float HighestOverCity => 0.99f * NearestInField;

    // The smallest distance of the camera at which a zoom by the wheel out of a city ends.
    private float HeightOverHome => MapStart * NearestInField;

    /// <summary>The camera's distance to which the wheel leads; null while the wheel doesn't move the camera.</summary>
    public float? WheelGoal => _wheel?.Distance;

    /// <summary>
    /// The position on the map that the mouse pointed to when the wheel began to zoom out, and to which the camera returns when the wheel
    /// zooms in again. Null if that position is still at the same point of the screen, or if something other than the wheel has moved the
    /// camera since.
    /// </summary>
    public Vector2? PlaceOfReturn =>
        IsWhereWheelLeft
        && _pointedAt is var (_, place, point, _)
        && Vector2.Distance(FieldToScreenPoint(new Vector3(place, 0)), point) > SamePlacePixels
            ? place
            : null;

    // Whether the wheel was the last to move the camera.
    private bool IsWhereWheelLeft =>
        _viewAfterWheel.Distance == DistanceFromViewPoint && Geometry.Same(_viewAfterWheel.ViewPoint, ViewPointOnField);

    // Returns as `Place` the position on the map that the mouse points to. Zooming out may have moved `Place` on the screen since the wheel
    // began to turn. `Under` is the position that is seen now at the point of the screen where `Place` was then.
    private (Vector2 Under, Vector2 Place) FindPointedPlace(Vector2 mouse)
    {
        var seesCity = DistanceFromViewPoint < NearestInField && VillageManager.Instance.Tiler.OrNull()?.IsClouded.CurrentValue != true;
        var isSame =
            IsWhereWheelLeft
            && _pointedAt is var (before, _, _, isInCity)
            && Vector2.Distance(before, mouse) < SamePlacePixels
            && (isInCity || !seesCity);
        if (!isSame)
        {
            var seen = FindIcon(mouse) ?? MathUtil.SwizzleXY(ScreenToFieldPoint(mouse));
            _pointedAt = (mouse, seen, FieldToScreenPoint(new Vector3(seen, 0)), seesCity);
        }
        var (_, place, point, _) = _pointedAt!.Value;
        return (MathUtil.SwizzleXY(ScreenToFieldPoint(point)), place);
    }

    // Returns the position of the object whose icon is under the mouse. Null if none is, and at levels that show no icons.
    private Vector2? FindIcon(Vector2 mouse)
    {
        var under = MathUtil.SwizzleXY(ScreenToFieldPoint(mouse));
        if (LODViewResource.IsFieldMinimalizeView(CurrentLod))
            return InputStatics.FindAllInputReceiver2D(mouse, under).OfType<FieldObjectBase>().FirstOrDefault()?.GetWorldPosition();
        if (!IsFilterView || !FilterViewManager.IsCreated)
            return null;
        // At the farthest zoom, the icon of the player's city cannot be touched. The city is therefore found by its distance from the
        // mouse.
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
        Aim(_pendingTurn.Point, _pendingTurn.Notches);
        _pendingTurn = default;
        if (_wheel is not var (anchor, goal) || !CanZoomByHand)
        {
            (_wheel, _wheelPace, _wheelWait) = (null, 0, 0);
            return;
        }
        var (isInCity, tiler) = (IsCityAt(DistanceFromViewPoint), VillageManager.Instance.Tiler.OrNull());
        var (changes, isClouded) = (isInCity != IsCityAt(goal), tiler?.IsClouded.CurrentValue == true);
        // The camera may not go all the way yet. Between city and map it waits until clouds hide the change. On its way out of a city it
        // goes no farther than `HeightOverHome` until they have opened. From the farthest zoom it waits for the woods of the nearer map.
        float distance;
        if (changes && tiler?.IsClosing == true)
            distance = isInCity ? HighestOverCity : DistanceFromViewPoint;
        else if (isInCity || isClouded)
            distance = MathF.Min(goal, MathF.Max(HeightOverHome, DistanceFromViewPoint));
        else
            distance = MathF.Max(goal, MathF.Min(MapPlan.Current?.NearestByWheel ?? 0, DistanceFromViewPoint));
        // The camera starts and stops softly, even when the wheel is turned again meanwhile.
        var (left, time) = (MathF.Log(DistanceFromViewPoint / distance), TimeUtil.UnscaledDeltaTime);
        var (rest, swing) = (MathF.Exp(-WheelPull * time), _wheelPace + WheelPull * left);
        left = (left + swing * time) * rest;
        _wheelPace = (_wheelPace - WheelPull * swing * time) * rest;
        // While clouds cover the whole screen, the camera skips the rest of its way.
        var isThere =
            changes && isClouded && tiler?.IsClosing == false || MathF.Abs(left) < WheelEnd && MathF.Abs(_wheelPace) < WheelEnd * WheelPull;
        var next = isThere ? distance : distance * MathF.Exp(left);
        // Even if a frame takes very long, the camera must not enter the city before clouds have closed over it.
        if (changes && !isInCity && !isThere && (tiler?.IsClosing == true || DistanceFromViewPoint > HeightOverHome))
            next = MathF.Max(next, MathF.Min(HeightOverHome, DistanceFromViewPoint));
        var end = anchor + (ViewPointOnField - anchor) * (distance / DistanceFromViewPoint);
        // While the camera waits for pictures, this checks where the zoom ends, not its next small step. Otherwise the camera would creep
        // on while it waits.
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
        _viewAfterWheel = (ViewPointOnField, DistanceFromViewPoint);
        if (isThere && distance == goal)
            _wheel = null;
    }

    private bool IsOtherView(float distance) =>
        KindAt(distance) != KindAt(DistanceFromViewPoint) || !IsFilterView && LODViewResource.IsFilterView(GetLODByDistance(distance));
}
