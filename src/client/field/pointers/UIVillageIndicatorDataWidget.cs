using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>The arrow at the screen's edge that points to the player's city. A click flies there.</summary>
public sealed class UIVillageIndicatorDataWidget : UIIndicatorBase
{
    // Canvas units: from the arrow's middle to its tip, what stays free at the screen's edge, and one step away from a panel.
    private const float Reach = 44,
        Rim = 6,
        Step = 8;

    // The row of resources has gaps that it would slip into.
    private const float TopRim = 54;
    private const int MostSteps = 40;

    // Buttons of the main screen come and go while the camera rests, too.
    private const int FramesBetweenChecks = 15;

    // Of the way that is left, in a second: it moves aside, and does not jump.
    private const float Haste = 14;

    [Required]
    private UIORVEKButton _moveToMyVillageBtn = null!;

    [Required]
    private SceneObject _rotationObj = null!;

    [Required]
    private SceneObject _upperDistanceObj = null!;

    [Required]
    private SceneObject _lowerDistanceObj = null!;

    private Vector2 _direction,
        _screen,
        _goal;
    private bool _isNew;

    /// <summary>`direction` leads from the middle of the screen to the city, and has the length 1.</summary>
    public void PointTo(Vector2 direction)
    {
        var screen = UIManager.Instance.ScreenSize;
        if (direction == _direction && screen == _screen && GameClock.Frame % FramesBetweenChecks != 0)
            return;
        _direction = direction;
        _screen = screen;
        // The drawing points down.
        _rotationObj.LocalAngles = new Vector3(0, 0, float.RadiansToDegrees(MathF.Atan2(direction.X, -direction.Y)));
        _upperDistanceObj.Active = direction.Y < 0;
        _lowerDistanceObj.Active = direction.Y >= 0;

        var room = screen / 2 - new Vector2(Reach + Rim, Reach + (direction.Y > 0 ? TopRim : Rim));
        var place = screen / 2 + direction * MathF.Min(room.X / MathF.Abs(direction.X), room.Y / MathF.Abs(direction.Y));
        for (var steps = 0; steps < MostSteps && IsCovered(place); steps++)
            place -= direction * Step;
        _goal = FindPlaceBesideCities(place, direction);
        if (_isNew)
            Place = _goal;
        _isNew = false;
    }

    protected override void OnFrame()
    {
        if (Place != _goal)
            Place =
                Vector2.Distance(Place, _goal) < 0.5f ? _goal : Vector2.Lerp(Place, _goal, MathF.Min(1, Haste * (float)GameClock.Delta));
    }

    // Farther in, unless there is no room either.
    private static Vector2 FindPlaceBesideCities(Vector2 place, Vector2 direction)
    {
        if (!LODViewResource.IsFieldView(CameraManager.Instance.CurrentLod) || Lens.Main is not { } lens)
            return place;
        var scale = UIManager.Instance.RootCanvas.Scale;
        var cities = new List<Area>();
        foreach (var view in FieldObjectManager.Instance.Views)
            if (view is City city)
                cities.Add(city.FindCover(lens).Walls);
        for (var steps = 0; steps < MostSteps; steps++)
        {
            var aside = place - direction * Step * steps;
            var own = Area.Between((aside - new Vector2(Reach)) * scale, (aside + new Vector2(Reach)) * scale);
            if (!cities.Exists(city => city.Overlaps(own)) && !IsCovered(aside))
                return aside;
        }
        return place;
    }

    public Task MoveToMyVillage() =>
        CameraSettingResource.Instance.TryCameraAction(
            CameraActionTargetType.CoordinateSearch,
            CameraSettingResource.CameraActionAdditionalParam.Create(MyCharacterContextManager.Instance.CityPosition)
        );

    protected override void OnCreated() => _moveToMyVillageBtn.OnClick.Listen(Life, OnClicked);

    // While the player looks for a new place, the old one is of no interest.
    private void OnClicked()
    {
        if (FieldObjectConstructionManager.Instance.CityPreview is null)
            MoveToMyVillage().Forget();
    }

    protected override void OnActivated() => (_direction, _isNew) = (default, true);

    private static bool IsCovered(Vector2 place)
    {
        for (var x = -1; x <= 1; x++)
        // Closely enough not to miss the low bar of the resources.
        for (var y = -1f; y <= 1; y += 0.5f)
        {
            var point = place + new Vector2(x, y) * Reach;
            if (Hits.First(point * UIManager.Instance.RootCanvas.Scale)?.Object.FindAbove<UIScene>() is not null)
                return true;
        }
        return false;
    }
}
