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

    [Required]
    private UIORVEKButton _moveToMyVillageBtn = null!;

    [Required]
    private SceneObject _rotationObj = null!;

    [Required]
    private SceneObject _upperDistanceObj = null!;

    [Required]
    private SceneObject _lowerDistanceObj = null!;

    private Vector2 _direction,
        _screen;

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
        Place = place;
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

    protected override void OnActivated() => _direction = default;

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
