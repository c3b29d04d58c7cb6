using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// The arrow at the screen's edge that points to the player's city. Where a panel, an army or a city lies in its way it slides along the edge.
/// A click flies there.
/// </summary>
public sealed class UIVillageIndicatorDataWidget : UIIndicatorBase
{
    // Canvas units: from the arrow's middle to its tip, what stays free at the screen's edge, and one step away from a panel.
    private const float Reach = 44;
    private const float Rim = 6;
    private const float Step = 16;

    // The row of resources has gaps that it would slip into.
    private const float TopRim = 54;

    // How far it looks to either side, and how far in beside a panel.
    private const float TurnStep = 0.1f;
    private const int MostTurns = 14;
    private const int MostSteps = 12;

    // In canvas units along the edge: a step inwards counts so many times as much, and a city or an army is worth going so far for.
    private const float InwardCost = 4;
    private const float ViewCost = 160;

    // In the same units: it stays where it is until another place is so much better. What lies straight ahead it follows, unless that has come
    // free farther away than this.
    private const float LeavingCost = 100;
    private const float Followed = 50;

    // Canvas units around a fight's figures, for its numbers, portraits and names.
    private const float FightRim = 46;

    // Buttons of the main screen come and go while the camera rests, too; while it moves the place is looked for more often.
    private const int FramesBetweenChecks = 15;
    private const int FramesOnTheWay = 5;

    // Of the way that is left, in a second: it moves aside, and does not jump.
    private const float Haste = 6;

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
        // At its old place it might reach beyond a smaller window's edge.
        _isNew |= screen != _screen;
        _direction = direction;
        _screen = screen;
        // The drawing points down.
        _rotationObj.LocalAngles = new Vector3(0, 0, float.RadiansToDegrees(MathF.Atan2(direction.X, -direction.Y)));
        _upperDistanceObj.Active = direction.Y < 0;
        _lowerDistanceObj.Active = direction.Y >= 0;

        if (_isNew || GameClock.Frame % FramesOnTheWay == 0)
            _goal = FindPlace(direction);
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

    private Vector2 FindPlace(Vector2 direction)
    {
        var (fights, views) = FindTaken();
        var straight = PlaceAtRim(direction);
        var (best, least) = (straight, float.MaxValue);
        for (var turn = 0; turn <= MostTurns; turn++)
        for (var side = turn == 0 ? 1 : -1; side <= 1; side += 2)
        {
            var way = Turn(direction, turn * side * TurnStep);
            var place = PlaceAtRim(way);
            var cost = Vector2.Distance(place, straight);
            for (var step = 0; step < MostSteps && cost < least; step++)
            {
                if (IsFree(place))
                {
                    var whole = cost + CostOfView(place);
                    if (whole < least)
                        (best, least) = (place, whole);
                    break;
                }
                place -= way * Step;
                cost += Step * InwardCost;
            }
        }
        if (_isNew || !IsFree(_goal) || CostOfView(_goal) > CostOfView(best))
            return best;
        var rim = PlaceAtRim(Vector2.Normalize(_goal - UIManager.Instance.ScreenSize / 2));
        var staying = Vector2.Distance(rim, straight) + Vector2.Distance(_goal, rim) * InwardCost;
        var isAhead = best == straight && staying < Followed;
        return isAhead || staying + CostOfView(_goal) > least + LeavingCost ? best : _goal;

        bool IsFree(Vector2 place) => !fights.Exists(fight => fight.Overlaps(AreaAt(place))) && !IsCovered(place);
        float CostOfView(Vector2 place) => views.Exists(view => view.Overlaps(AreaAt(place))) ? ViewCost : 0;
    }

    private static Area AreaAt(Vector2 place) => Area.Around(place, new Vector2(2 * Reach));

    private static Vector2 PlaceAtRim(Vector2 direction)
    {
        var half = UIManager.Instance.ScreenSize / 2;
        var room = half - new Vector2(Reach + Rim, Reach + (direction.Y > 0 ? TopRim : Rim));
        return half + direction * MathF.Min(room.X / MathF.Abs(direction.X), room.Y / MathF.Abs(direction.Y));
    }

    private static Vector2 Turn(Vector2 direction, float angle)
    {
        var (sin, cos) = MathF.SinCos(angle);
        return new Vector2(direction.X * cos - direction.Y * sin, direction.X * sin + direction.Y * cos);
    }

    // What it must not cover, and what it should not, in canvas units.
    private static (List<Area> Fights, List<Area> Views) FindTaken()
    {
        List<Area> fights = [],
            views = [];
        if (!LODViewResource.IsFieldView(CameraManager.Instance.CurrentLod) || Lens.Main is not { } lens)
            return (fights, views);
        foreach (var view in FieldObjectManager.Instance.Views)
            if (view is City city)
                views.Add(OnCanvas(city.FindCover(lens).Walls));
            else if (view is Troop troop && troop.FindCover(lens) is { } cover)
            {
                if (troop.IsInBattle())
                    fights.Add(OnCanvas(cover).Grown(FightRim));
                else
                    views.Add(OnCanvas(cover));
            }
        foreach (var portrait in FightCover.Current.Portraits)
            if (portrait.Cover is { } cover)
                fights.Add(OnCanvas(cover));
        foreach (var buttons in UIFloatingManager.Instance.GetFloatings(EFloatingId.TroopBalloon))
            if (buttons is UITroopBalloonFloating { IsActive: true } shown)
                fights.Add(OnCanvas(shown.Cover));
        return (fights, views);
    }

    private static Area OnCanvas(Area seen)
    {
        var scale = UIManager.Instance.RootCanvas.Scale;
        return Area.Between(seen.Min / scale, seen.Max / scale);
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
