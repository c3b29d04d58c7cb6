using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

// In the view of the player's city, which has streets and roofs there: who comes home goes in at a gate, who sets out comes out of one, and
// nobody is seen on top of the houses, or over a building that is being placed.
public abstract partial class Troop
{
    // From the city's middle to its walls is 1: at the first distance a troop turns to the gate, at the last it is inside.
    private const float TurnsToGate = 1.9f;
    private const float AtGate = 1.08f;
    private const float Inside = 0.9f;

    // Of the way that is left, in a second.
    private const float GateHaste = 5;

    // Units of the map from the gate, within which it has gone through.
    private const float Through = 1.5f;

    // From a city's middle to its walls is 1: who is nearer than this when his march ends has come to its gate.
    private const float BeforeGate = 5;

    // So long at most an army that sets out waits for the pictures of its men.
    private const double LongestWait = 2;

    private bool _isOutOfSight;
    private double _waitsUntil;

    // Others come first.
    private double _comesAt;

    // Also on the way down to it, as its streets are there before the camera is.
    private static City? LookedAtCity =>
        LODViewResource.IsVillageView(CameraManager.Instance.CurrentLod) || CameraManager.Instance.IsLandingInCity
            ? FieldObjectManager.Instance.GetFieldObject(MyCharacterContextManager.Instance.CityObjectId) as City
            : null;

    // Of the city in which its march ends, or of the place in which it stays; null for any other end.
    protected virtual Gateway? FindEntrance()
    {
        if (_isOutOfSight || TroopObjectData is not { } troop)
            return null;
        var goal = troop.StayingInfo.IsStay ? troop.StayingInfo.StayAt : troop.MoveTargetObjectId;
        // A rally gathers in the city of who leads it.
        goal = RallyManager.Instance.GetRallyInfoFromRallyObjectId(goal)?.LeaderCity.GetObjectId() ?? goal;
        if (FieldObjectManager.Instance.GetFieldObject(goal) is not FieldObjectStayable place)
            return null;
        // Where a city's own army comes out, others wait before its walls: what counts is where the way has ended.
        var isThere = place is City city ? city.MeasureFromMiddle(GetWorldPosition()) < BeforeGate : troop.IsStay;
        return isThere ? place.FindGate(MathUtil.SwizzleXY(Model.Position) - place.GetWorldPosition()) : null;
    }

    /// <summary>Until its first men are at the gate of the city in which its march ends; 0 where nobody sees them.</summary>
    public float FindSecondsToGate() =>
        TroopAppearance is not null && FindEntrance() is var (gate, lane)
            ? (Vector2.Distance(MathUtil.SwizzleXY(Model.Position), lane) + Vector2.Distance(lane, gate)) / (TrooperExit.EnterSpeed * Size)
            : 0;

    /// <summary>To be called in each frame. True when it has brought the figures to their place.</summary>
    protected bool UsesGate(float seconds)
    {
        if (LookedAtCity is not { } city || TroopObjectData is { CurrentBattleState: not EBattleState.Idle })
        {
            StayOutOfSight(false);
            return false;
        }
        var place = GetWorldPosition();
        var away = city.MeasureFromMiddle(place);
        var isPlacing = ConstructionManager.Instance.Tiler is { IsTemporaryConstructionMode: true };
        if (!this.IsMine() || away >= TurnsToGate)
        {
            StayOutOfSight(isPlacing || away < 1);
            return false;
        }
        var near = Math.Clamp((TurnsToGate - away) / (TurnsToGate - AtGate), 0, 1);
        var gate = city.FindGate(place - city.GetWorldPosition()).Gate - place;
        var here = MathUtil.SwizzleXY(Model.LocalPosition);
        var shift = Vector2.Lerp(here, gate * near * near * (3 - 2 * near), MathF.Min(1, GateHaste * seconds));
        MoveModel(shift);
        StayOutOfSight(isPlacing || away < Inside || away < AtGate && Vector2.Distance(shift, gate) < Through);
        return true;
    }

    /// <summary>Who celebrates there, or lies there beaten, is not seen on top of the houses either.</summary>
    protected void StayOffRoofs(Vector2 place) => StayOutOfSight(LookedAtCity?.MeasureFromMiddle(place) < 1);

    /// <summary>It is new, and not seen until its pictures are there.</summary>
    protected bool IsComing => GameClock.Time < _waitsUntil;

    /// <summary>Nor is it seen before that time.</summary>
    protected void WaitUntil(double time)
    {
        _comesAt = time;
        _isOutOfSight = true;
        OnActiveChanged.Value = false;
    }

    /// <summary>It comes out from among those who are not there yet.</summary>
    protected virtual bool WaitsForOthers => false;

    /// <summary>Its men fade in: until now nobody has seen them.</summary>
    protected virtual void ComeInSight() => TroopAppearance?.FadeIn();

    // One sees all of a new army at once, and not its flag alone. Until then it does not set out.
    private bool WaitsForPictures()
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

    // Its name and its ground go with it.
    private void StayOutOfSight(bool isHidden)
    {
        isHidden |= WaitsForPictures();
        if (_isOutOfSight == isHidden)
            return;
        _isOutOfSight = isHidden;
        if (!IsDeinitializing)
            OnActiveChanged.Value = !isHidden;
    }
}
