using System.Numerics;

namespace Verdanth;

// How a troop behaves while the camera shows the player's city: it comes out of a gate and goes home through one, and is never drawn on
// roofs or over a building that is being placed. On the map, a carriage drives through the gates of the ally's city in the same way.
public abstract partial class Troop
{
    // Distances from the city's middle, where 1 is at the city's walls. A troop begins to turn to the gate at `TurnToGateDistance`, and has
    // reached the gate at `AtGateDistance`. Nearer than `InsideDistance` it is always hidden.
    private const float TurnToGateDistance = 1.9f;
    private const float AtGateDistance = 1.08f;
    private const float InsideDistance = 0.9f;

    // How fast a troop goes to the gate, in map units a second for each map unit that is left.
    private const float GateSpeed = 5;

    // A troop that is drawn nearer than this to the gate has gone through it and is hidden, in map units.
    private const float ThroughGateDistance = 1.5f;

    // A march that ends nearer than this to a city's middle has come to its gate; 1 is the distance to the city's walls.
    private const float ArrivalDistance = 5;

    // Seconds that a new army waits at most for the pictures of its figures to load.
    private const double LongestWait = 2;

    private bool _isOutOfSight;
    private double _waitsUntil;

    // The game time until which a new troop stays hidden, so that others can leave before it; 0 if it need not wait.
    private double _comesAt;

    // The player's city if the camera shows it or is on the way down to it; otherwise null.
    protected static City? LookedAtCity =>
        LODViewResource.IsVillageView(CameraManager.Instance.CurrentLod) || CameraManager.Instance.IsLandingInCity
            ? FieldObjectManager.Instance.GetFieldObject(MyCharacterContextManager.Instance.CityObjectId) as City
            : null;

    /// <summary>Returns the city that the troop enters and leaves again while it stays on the map; null for none.</summary>
    protected virtual City? FindVisitedCity() => null;

    // Returns the gate through which the troop goes in: that of the city where its march ends, or of the place where it stays. Null if it
    // goes through none.
    protected virtual Gateway? FindEntrance()
    {
        if (_isOutOfSight || GoesIn || TroopObjectData is not { } troop)
            return null;
        var goal = troop.StayingInfo.IsStay ? troop.StayingInfo.StayAt : troop.MoveTargetObjectId;
        // A rally gathers in its leader's city.
        goal = RallyManager.Instance.GetRallyInfoFromRallyObjectId(goal)?.LeaderCity.GetObjectId() ?? goal;
        if (FieldObjectManager.Instance.GetFieldObject(goal) is not FieldObjectStayable place)
            return null;
        // A troop may have to wait before a city's walls while the city's own army comes out. So for a city the troop's position decides
        // whether it has arrived, and not its state.
        var isThere = place is City city ? city.MeasureFromMiddle(GetWorldPosition()) < ArrivalDistance : troop.IsStay;
        return isThere ? place.FindGate(MathUtil.SwizzleXY(Model.Position) - place.GetWorldPosition()) : null;
    }

    /// <summary>
    /// Returns the seconds until the first figures reach the gate of the city in which the march ends. 0 without such a gate, and when no
    /// figures are visible.
    /// </summary>
    public float FindSecondsToGate() =>
        TroopAppearance is not null && FindEntrance() is var (gate, lane)
            ? (Vector2.Distance(MathUtil.SwizzleXY(Model.Position), lane) + Vector2.Distance(lane, gate)) / (TrooperExit.EnterSpeed * Size)
            : 0;

    /// <summary>
    /// Moves the troop towards or through a gate of the player's city while the camera shows that city, or of the city that the troop
    /// visits. Must be called in each frame. Returns false when the troop is not near a gate, so that the caller moves it.
    /// </summary>
    protected bool UsesGate(float seconds)
    {
        var home = LookedAtCity;
        if ((home ?? FindVisitedCity()) is not { } city || TroopObjectData is { CurrentBattleState: not EBattleState.Idle })
        {
            StayOutOfSight(false);
            return false;
        }
        var place = GetWorldPosition();
        var away = city.MeasureFromMiddle(place);
        var isPlacing = ConstructionManager.Instance.Tiler is { IsTemporaryConstructionMode: true };
        // Others' troops go through no gate, nor do those that have halted outside the walls.
        var staysOutside = !this.IsMine() || away >= 1 && !IsTroopMove();
        if (city == home && staysOutside || away >= TurnToGateDistance)
        {
            StayOutOfSight(isPlacing || away < 1);
            return false;
        }
        var near = Math.Clamp((TurnToGateDistance - away) / (TurnToGateDistance - AtGateDistance), 0, 1);
        var gate = city.FindGate(place - city.GetWorldPosition()).Gate - place;
        var here = MathUtil.SwizzleXY(Model.LocalPosition);
        var shift = Vector2.Lerp(here, gate * near * near * (3 - 2 * near), MathF.Min(1, GateSpeed * seconds));
        MoveModel(shift);
        if (city == home)
            StayOutOfSight(
                isPlacing || away < InsideDistance || away < AtGateDistance && Vector2.Distance(shift, gate) < ThroughGateDistance,
                goesIn: HasComeHome(city)
            );
        else
            StayOutOfSight(isHidden: false, goesIn: away < AtGateDistance);
        return true;
    }

    // Whether the troop's march ends in `city`, and its leader has reached the walls there.
    private bool HasComeHome(City city) =>
        TroopObjectData!.MoveTargetObjectId == city.GetObjectId()
        && (
            GoesIn
            || TroopAppearance?.Leader is { } leader && city.MeasureFromMiddle(MathUtil.SwizzleXY(leader.Owner.Position)) < AtGateDistance
        );

    /// <summary>Whether the troop goes into a city, and its figures have faded or still fade.</summary>
    public bool GoesIn { get; private set; }

    /// <summary>
    /// Hides the troop when `place` is within the walls of the city that the camera shows: no army celebrates or lies beaten on the roofs.
    /// </summary>
    protected void StayOffRoofs(Vector2 place) => StayOutOfSight(LookedAtCity?.MeasureFromMiddle(place) < 1);

    /// <summary>Whether the troop is new, and hidden until the pictures of its figures have loaded.</summary>
    protected bool IsComing => GameClock.Time < _waitsUntil;

    /// <summary>Hides a new troop until the game time `time`.</summary>
    protected void WaitUntil(double time)
    {
        _comesAt = time;
        _isOutOfSight = true;
        OnActiveChanged.Value = false;
    }

    /// <summary>Whether the troop must stay hidden since the army from which it will come out is not visible yet.</summary>
    protected virtual bool WaitsForOthers => false;

    /// <summary>Shows the figures of a new troop, which was hidden until now.</summary>
    protected virtual void ComeInSight() => TroopAppearance?.FadeIn();

    // Whether a new troop must stay hidden. It appears with all figures at once, not with its flag alone, and does not set out before.
    private bool WaitsToAppear()
    {
        var lacksPictures = IsComing && TroopAppearance?.ArePicturesComing() == true;
        if (lacksPictures || GameClock.Time < _comesAt || WaitsForOthers)
        {
            MarchWays.Instance.Hold(TroopObjectData!);
            return true;
        }
        if (_waitsUntil > 0 && _isOutOfSight)
            ComeInSight();
        (_waitsUntil, _comesAt) = (0, 0);
        return false;
    }

    // Hides or shows the figures, with the troop's name and the ring on the ground. With `goesIn` the figures fade first.
    private void StayOutOfSight(bool isHidden, bool goesIn = false)
    {
        isHidden |= WaitsToAppear();
        if (GoesIn != goesIn)
        {
            GoesIn = goesIn;
            TroopAppearance?.FadeAtGate(goesIn);
        }
        if (_isOutOfSight == isHidden)
            return;
        _isOutOfSight = isHidden;
        if (!IsDeinitializing)
            OnActiveChanged.Value = !isHidden;
    }
}
