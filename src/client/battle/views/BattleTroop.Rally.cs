using System.Numerics;

namespace Verdanth;

// How a rally ends: one of its armies, the heir, takes over the rally's figures. The others leave one after another, each with its part of
// the figures.
public partial class BattleTroop
{
    // How long a rally's armies take to leave the map after the rally has ended, in seconds.
    private const double RallyEndSeconds = 1.5;

    // Seconds after which the first army leaves an ending rally.
    private const double SecondsToFirstLeave = 0.8;

    // How far ahead of the middle of the rally's figures an army begins its march, as a fraction of half the army's length.
    private const float StartAhead = 0.5f;

    // The heir is the army that takes over the rally's figures. It sets out when the server has moved it about this far ahead, in map
    // units. If it waited longer, its position on the server could get out of view, and the army would disappear.
    private const float HeirsLag = 30;

    // The heir, which is the army that takes over the rally's figures, leaves last. It needs time to form up before: about as long as this
    // many other armies take to leave.
    private const int FormUpTurns = 2;

    // Armies that come out of a rally or a gate do so at least this fast, in map units a second.
    private const float LeastSpeed = 8;

    // The army that takes over the figures of this rally when the rally ends. Null until there is one.
    private ViewRef? _heir;

    // The game time at which the next army leaves this rally.
    private double _nextLeaves;

    // The id of the rally from which this army has come out; 0 for none.
    private long _formerRallyId;

    // The rally's figures that this army takes over, if it is the heir. They stay where they fought until the army is visible.
    private readonly List<Trooper> _fighters = [];

    // Returns the rally that the troop is leaving, if the rally is still on the map; otherwise null.
    private BattleTroop? FindRally(FieldObjectTroop troop) =>
        !IsTroopMove()
        && FieldObjectManager.Instance.GetFieldObject(troop.MoveTargetObjectId)
            is BattleTroop { FieldObjectData: FieldObjectRallyTroop, TroopAppearance: not null } rally
            ? rally
            : null;

    private void ForgetRally()
    {
        (_heir, _nextLeaves, _formerRallyId) = (null, 0, 0);
        _fighters.Clear();
    }

    // Takes the army out of a rally. The first army that comes out becomes the heir, which takes over the rally's figures. If the heir has
    // no soldiers left, the next army that has some becomes the heir instead.
    private void Leave(BattleTroop rally)
    {
        _formerRallyId = rally.GetObjectId();
        var heir = FindComing(rally._heir);
        if (heir is not null && (heir.HasSoldiers || !HasSoldiers))
        {
            ComeAfterOthers(rally);
            return;
        }
        heir?.ComeAfterOthers(rally);
        rally._heir = new ViewRef(this);
        WaitUntil(GameClock.Time + RallyEndSeconds);
    }

    // Whether some of the army's figures still come from all over the battlefield. The army has no ring until they have gathered, as the
    // ring would lie around the figures of other armies.
    private bool Gathers => _formerRallyId != 0 && TroopAppearance?.AllTroopers.Any(static one => one.FallsBehind) == true;

    private bool HasSoldiers => TroopObjectData is { CurrentSoldierCount: > 0 };

    private static BattleTroop? FindComing(ViewRef? heir) => heir?.View is BattleTroop { IsComing: true } army ? army : null;

    // Lets the army appear once the army before it has made room, or earlier if there is not enough time for that.
    private void ComeAfterOthers(BattleTroop rally)
    {
        var turn = Math.Max(rally._nextLeaves, GameClock.Time + SecondsToFirstLeave);
        rally._nextLeaves = turn + MathF.Min(2 * HalfSize.Y, rally.FindRoomForEach()) * SecondsOfUnit;
        WaitUntil(turn);
    }

    // Returns how far each army that leaves this rally may march before the next one leaves, in map units. The armies start at the rally's
    // position on the server, which is behind the figures that have fought.
    private float FindRoomForEach()
    {
        var behind = Vector2.Distance(GetWorldPosition(), MathUtil.SwizzleXY(Model.Position));
        var members = (TroopObjectData as FieldObjectRallyTroop)?.StationData?.stayTroops.Count ?? 0;
        return (HeirsLag + behind) / (members + FormUpTurns);
    }

    // Seconds in which the army marches one map unit.
    private float SecondsOfUnit => 1 / MathF.Max(GetSpeed(), LeastSpeed);

    // Null if another army takes over the rally's figures. These stay outside the city that they have stormed.
    protected override Gateway? FindEntrance() => FindComing(_heir) is null ? base.FindEntrance() : null;

    protected override Task? HandOver()
    {
        var next = _heir;
        if (FindComing(next) is not { } heir)
            return null;
        heir._fighters.AddRange(TroopAppearance!.AllTroopers);
        heir._nextLeaves = _nextLeaves;
        // A rally that has stormed a city has smaller figures, so the army that takes them over must be drawn as small.
        heir.Grow(MathF.Min(_grown, 1));
        heir.WaitUntil(0);
        return Wait.Until(() => next?.View is not BattleTroop { TroopAppearance: not null, _fighters.Count: > 0 });
    }

    // Returns the army whose figures stand where the rally has fought: the rally itself, or the army that has taken over its figures.
    private BattleTroop? FindWinners()
    {
        foreach (var view in FieldObjectManager.Instance.Views)
            if (
                view is BattleTroop { TroopAppearance.AllTroopers.Count: > 0 } army
                && (army.GetObjectId() == _formerRallyId || army._formerRallyId == _formerRallyId && army.FormsUp)
            )
                return army;
        return null;
    }

    // Returns how many of the rally's figures, which `winners` shows, stand for this army's soldiers. The others stand for soldiers of
    // armies that leave the rally later.
    private int CountOwn(TroopAppearanceBattle winners, TroopAppearanceBattle own)
    {
        var all = own.SoldiersStanding;
        foreach (var view in FieldObjectManager.Instance.Views)
            if (
                view is BattleTroop { TroopAppearance: TroopAppearanceBattle other } army
                && army != this
                && army._formerRallyId == _formerRallyId
                && (army._comesFrom is not null || army.FormsUp)
            )
                all += other.SoldiersStanding;
        return winners.SoldiersShown * own.SoldiersStanding / Math.Max(all, 1);
    }

    // True until the army that takes over the rally's figures is visible: only then can this army take its part of the figures.
    protected override bool WaitsForOthers
    {
        get
        {
            if (_comesFrom is null || _formerRallyId == 0 || _fighters.Count > 0)
                return false;
            foreach (var view in FieldObjectManager.Instance.Views)
                if (view is BattleTroop { _fighters.Count: > 0 } heir && heir._formerRallyId == _formerRallyId)
                    return true;
            return false;
        }
    }

    protected override void ComeInSight()
    {
        if (_comesFrom is not { } gate || TroopAppearance is not TroopAppearanceBattle appearance)
        {
            base.ComeInSight();
            return;
        }
        _comesFrom = null;
        if (_fighters.Count > 0)
        {
            appearance.TakePlaces(_fighters, IsLate ? 0 : _nextLeaves);
            _fighters.Clear();
            // Makes `SetOut` begin the march anew. This army has taken over the rally's figures, and leaves once they have formed up and
            // the other armies are gone.
            _isOnItsWay = false;
            SetOut();
        }
        else
        {
            var winners = _formerRallyId != 0 ? FindWinners() : null;
            if (winners is { TroopAppearance: TroopAppearanceBattle all })
            {
                Grow(MathF.Min(winners._grown, 1));
                appearance.ShowFew(CountOwn(all, appearance));
                SetOutFrom(MathUtil.SwizzleXY(Model.Position) + Geometry.Direction(Facing) * (HalfSize.Y * StartAhead));
                appearance.ComeOutOf(all, Size * SecondsOfUnit);
            }
            else
                appearance.ComeOut(
                    (gate - MathUtil.SwizzleXY(Model.Position)) / Size,
                    Size * SecondsOfUnit,
                    keepsClose: MarchWays.Instance.Find(TroopObjectData!) is { IsShort: true }
                );
        }
        BattleManager.Instance.ShowRallysResult(this);
        SpreadRing();
    }

    // If the camera is too far away to show figures, shows the result of the rally's fight at once: no army is seen to leave then.
    protected override void OnVisualStateChanged(EVisualState state)
    {
        base.OnVisualStateChanged(state);
        if (state == EVisualState.Minimalize)
            BattleManager.Instance.ShowRallysResult(this);
    }
}
