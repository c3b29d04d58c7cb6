using System.Numerics;

namespace Verdanth;

/// <summary>
/// The arrow at the screen's edge that points to the player's city. It moves aside for panels, armies and other cities. A click moves the
/// camera to the player's city.
/// </summary>
public sealed class UIVillageIndicatorDataWidget : UIIndicatorBase
{
    // Canvas units from the arrow's middle to its tip.
    private const float ArrowLength = 44;

    // Canvas units that stay free between the arrow and the screen's edge.
    private const float EdgeGap = 6;

    // If a panel is in the arrow's way, the arrow is moved away from the screen's edge in steps of this many canvas units.
    private const float InwardStep = 16;

    // Canvas units that stay free at the upper edge. The row of resources there has gaps into which the arrow must not slip.
    private const float TopGap = 54;

    // The arrow looks for a free position in several directions from the middle of the screen. This is the angle between two of them, in
    // radians.
    private const float TurnRadians = 0.1f;

    // How many directions the arrow tries on each side of the direction to the city, to find a free position.
    private const int MaxTurns = 14;

    // How many positions the arrow tries in each direction, from the screen's edge inwards. They are `InwardStep` apart.
    private const int MaxInwardSteps = 12;

    // The arrow takes the free position with the lowest cost: the distance, in canvas units, from the point of the screen's edge that lies
    // straight towards the city. Distance inwards from the edge counts this many times.
    private const float InwardCost = 4;

    // Added to a position's cost if the arrow would cover a city or an army there.
    private const float CoverCost = 160;

    // The arrow stays where it is until another position costs this much less.
    private const float MoveCost = 100;

    // If the arrow's position costs less than this, the arrow returns to the point straight towards the city as soon as that point is free.
    private const float MaxStraightCost = 50;

    // The arrow keeps this many canvas units away from troops that fight, since numbers, portraits and names are shown around them.
    private const float FightGap = 46;

    // While the camera rests, the arrow looks for a better position on the screen only once in this many frames. It has to, since buttons
    // may have appeared or disappeared.
    private const int FramesBetweenChecks = 15;

    // While the camera moves, the arrow looks for a better position on the screen once in this many frames.
    private const int FramesOnTheWay = 5;

    // How fast the arrow glides to a new position. In each frame it moves by a part of the remaining distance: this number times the length
    // of the frame in seconds.
    private const float MovePace = 6;

    // Filled anew for each point of the screen at which the arrow looks for panels.
    private static readonly List<Hit> Below = [];

    [Required]
    private UIORVEKButton _moveToMyVillageBtn;

    [Required]
    private SceneObject _rotationObj;

    [Required]
    private SceneObject _upperDistanceObj;

    [Required]
    private SceneObject _lowerDistanceObj;

    private Vector2 _direction,
        _screen,
        _goal;
    private bool _isNew;

    /// <summary>Points the arrow to the city. `direction` leads there from the middle of the screen, and has the length 1.</summary>
    public void PointTo(Vector2 direction)
    {
        var screen = UIManager.Instance.ScreenSize;
        if (direction == _direction && screen == _screen && GameClock.Frame % FramesBetweenChecks != 0)
            return;
        // After a change of the screen's size the arrow is moved at once: its old position may lie outside.
        _isNew |= screen != _screen;
        _direction = direction;
        _screen = screen;
        // Turns the arrow towards the city. Without a turn, the arrow's picture points down.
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
                Vector2.Distance(Place, _goal) < 0.5f ? _goal : Vector2.Lerp(Place, _goal, MathF.Min(1, MovePace * (float)GameClock.Delta));
    }

    private Vector2 FindPlace(Vector2 direction)
    {
        var (fights, views) = FindTaken();
        var straight = PlaceAtRim(direction);
        var (best, least) = (straight, float.MaxValue);
        for (var turn = 0; turn <= MaxTurns; turn++)
        for (var side = turn == 0 ? 1 : -1; side <= 1; side += 2)
        {
            var way = Turn(direction, turn * side * TurnRadians);
            var place = PlaceAtRim(way);
            var cost = Vector2.Distance(place, straight);
            for (var step = 0; step < MaxInwardSteps && cost < least; step++)
            {
                if (IsFree(place))
                {
                    var whole = cost + CostOfView(place);
                    if (whole < least)
                        (best, least) = (place, whole);
                    break;
                }
                place -= way * InwardStep;
                cost += InwardStep * InwardCost;
            }
        }
        if (_isNew || !IsFree(_goal) || CostOfView(_goal) > CostOfView(best))
            return best;
        var rim = PlaceAtRim(Vector2.Normalize(_goal - UIManager.Instance.ScreenSize / 2));
        var staying = Vector2.Distance(rim, straight) + Vector2.Distance(_goal, rim) * InwardCost;
        var isAhead = best == straight && staying < MaxStraightCost;
        return isAhead || staying + CostOfView(_goal) > least + MoveCost ? best : _goal;

        bool IsFree(Vector2 place) => !fights.Exists(fight => fight.Overlaps(AreaAt(place))) && !IsCovered(place);
        float CostOfView(Vector2 place) => views.Exists(view => view.Overlaps(AreaAt(place))) ? CoverCost : 0;
    }

    private static Area AreaAt(Vector2 place) => Area.Around(place, new Vector2(2 * ArrowLength));

    private static Vector2 PlaceAtRim(Vector2 direction)
    {
        var half = UIManager.Instance.ScreenSize / 2;
        var room = half - new Vector2(ArrowLength + EdgeGap, ArrowLength + (direction.Y > 0 ? TopGap : EdgeGap));
        return half + direction * MathF.Min(room.X / MathF.Abs(direction.X), room.Y / MathF.Abs(direction.Y));
    }

    private static Vector2 Turn(Vector2 direction, float angle)
    {
        var (sin, cos) = MathF.SinCos(angle);
        return new Vector2(direction.X * cos - direction.Y * sin, direction.X * sin + direction.Y * cos);
    }

    // Returns the areas that the arrow must never cover (`Fights`), and those that it covers only if there is no better position (`Views`),
    // in canvas units.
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
                    fights.Add(OnCanvas(cover).Grown(FightGap));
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

    // Does nothing while the player chooses a new position for the city, since the old one doesn't matter then.
    private void OnClicked()
    {
        if (FieldObjectConstructionManager.Instance.CityPreview is null)
            MoveToMyVillage().Forget();
    }

    protected override void OnActivated() => (_direction, _isNew) = (default, true);

    private static bool IsCovered(Vector2 place)
    {
        for (var x = -1; x <= 1; x++)
        // Looks for a panel under each of 15 points of the arrow's area. The points are so close together that one of them hits even the
        // low bar with the player's resources.
        for (var y = -1f; y <= 1; y += 0.5f)
        {
            var point = place + new Vector2(x, y) * ArrowLength;
            // While the camera flies, the layer that blocks the player's input lies above all panels.
            Hits.All(point * UIManager.Instance.RootCanvas.Scale, Below);
            if (Below.Exists(static hit => hit.Object.FindAbove<UIScene>() is not null))
                return true;
        }
        return false;
    }
}
