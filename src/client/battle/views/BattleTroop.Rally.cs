using System.Numerics;
using Engine;

namespace Verdanth;

// How a rally ends: one of its armies goes on with its men, and the others leave one after another, each with its part of them.
public partial class BattleTroop
{
    // Seconds in which a rally that ends is gone.
    private const double RallysEnd = 1.5;

    // And after which the first army leaves it.
    private const double BeforeFirst = 0.8;

    // Of half its length, how far from the middle of the rally's men it does so, on its way.
    private const float OnItsSide = 0.5f;

    // Units of the map: the last army sets out when its record is about so far ahead. Once that is out of view, the army is gone.
    private const float MostBehind = 30;

    // The last one forms up in about the time that so many others take to leave.
    private const int FormingUp = 2;

    // Units of the map a second: nobody who leaves a rally is slower.
    private const float LeastSpeed = 8;

    // Of a rally that ends: the army that goes on with its men. The others leave with their parts, the next one then, and that army sets out last.
    private ViewRef? _heir;
    private double _nextLeaves;

    // Of an army that comes out of a rally: that rally's id, 0 for none, and the men with whom it goes on. They stand there until it is seen.
    private long _leavesRally;
    private readonly List<Trooper> _fighters = [];

    // The rally that it leaves, which is still there then; null for who leaves none.
    private BattleTroop? FindRally(FieldObjectTroop troop) =>
        !IsTroopMove()
        && FieldObjectManager.Instance.GetFieldObject(troop.MoveTargetObjectId)
            is BattleTroop { FieldObjectData: FieldObjectRallyTroop, TroopAppearance: not null } rally
            ? rally
            : null;

    private void ForgetRally()
    {
        (_heir, _nextLeaves, _leavesRally) = (null, 0, 0);
        _fighters.Clear();
    }

    // One army goes on with the rally's men, and waits until that is gone: the first, or the first that has soldiers left.
    private void Leave(BattleTroop rally)
    {
        _leavesRally = rally.GetObjectId();
        var heir = FindComing(rally._heir);
        if (heir is not null && (heir.HasSoldiers || !HasSoldiers))
        {
            ComeAfterOthers(rally);
            return;
        }
        heir?.ComeAfterOthers(rally);
        rally._heir = new ViewRef(this);
        WaitUntil(GameClock.Time + RallysEnd);
    }

    // Its men come from all over the field, and a ring would lie around the others.
    private bool Gathers => _leavesRally != 0 && TroopAppearance?.AllTroopers.Any(static one => one.FallsBehind) == true;

    private bool HasSoldiers => TroopObjectData is { CurrentSoldierCount: > 0 };

    private static BattleTroop? FindComing(ViewRef? heir) => heir?.View is BattleTroop { IsComing: true } army ? army : null;

    // Once the one before it has gone its own length, if there is so much time for each.
    private void ComeAfterOthers(BattleTroop rally)
    {
        var turn = Math.Max(rally._nextLeaves, GameClock.Time + BeforeFirst);
        rally._nextLeaves = turn + MathF.Min(2 * HalfSize.Y, rally.FindRoomForEach()) * SecondsOfUnit;
        WaitUntil(turn);
    }

    // Of a rally: how far each of its armies may go before the next one follows. Their records begin where its own is, behind its men who have fought.
    private float FindRoomForEach()
    {
        var behind = Vector2.Distance(GetWorldPosition(), MathUtil.SwizzleXY(Model.Position));
        var members = (TroopObjectData as FieldObjectRallyTroop)?.StationData?.stayTroops.Count ?? 0;
        return (MostBehind + behind) / (members + FormingUp);
    }

    // In which it marches one unit of the map.
    private float SecondsOfUnit => 1 / MathF.Max(GetSpeed(), LeastSpeed);

    // The men with whom another army goes on don't go into the city that they have stormed.
    protected override Gateway? FindEntrance() => FindComing(_heir) is null ? base.FindEntrance() : null;

    protected override Task? HandOver()
    {
        var next = _heir;
        if (FindComing(next) is not { } heir)
            return null;
        heir._fighters.AddRange(TroopAppearance!.AllTroopers);
        heir._nextLeaves = _nextLeaves;
        // Before a city they are smaller.
        heir.Grow(MathF.Min(_grown, 1));
        heir.WaitUntil(0);
        return Wait.Until(() => next?.View is not BattleTroop { TroopAppearance: not null, _fighters.Count: > 0 });
    }

    // Whose men stand where the rally has fought that it leaves: that one, or the army that goes on with them.
    private BattleTroop? FindWinners()
    {
        foreach (var view in FieldObjectManager.Instance.Views)
            if (
                view is BattleTroop { TroopAppearance.AllTroopers.Count: > 0 } army
                && (army.GetObjectId() == _leavesRally || army._leavesRally == _leavesRally && army.FormsUp)
            )
                return army;
        return null;
    }

    // Of the winners' men, those who stand for this army: others for those that come out later, and for the one that goes on with them.
    private int CountOwn(TroopAppearanceBattle winners, TroopAppearanceBattle own)
    {
        var all = own.SoldiersStanding;
        foreach (var view in FieldObjectManager.Instance.Views)
            if (
                view is BattleTroop { TroopAppearance: TroopAppearanceBattle other } army
                && army != this
                && army._leavesRally == _leavesRally
                && (army._comesFrom is not null || army.FormsUp)
            )
                all += other.SoldiersStanding;
        return winners.SoldiersShown * own.SoldiersStanding / Math.Max(all, 1);
    }

    // Until the army that goes on with the rally's men is seen there is nobody from whom it could take its own.
    protected override bool WaitsForOthers
    {
        get
        {
            if (_comesFrom is null || _leavesRally == 0 || _fighters.Count > 0)
                return false;
            foreach (var view in FieldObjectManager.Instance.Views)
                if (view is BattleTroop { _fighters.Count: > 0 } heir && heir._leavesRally == _leavesRally)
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
            // It sets out once its men have formed up, and the others are gone.
            _isOnItsWay = false;
            SetOut();
        }
        else
        {
            var winners = _leavesRally != 0 ? FindWinners() : null;
            if (winners is { TroopAppearance: TroopAppearanceBattle all })
            {
                Grow(MathF.Min(winners._grown, 1));
                appearance.ShowFew(CountOwn(all, appearance));
                SetOutFrom(MathUtil.SwizzleXY(Model.Position) + Geometry.Direction(Facing) * (HalfSize.Y * OnItsSide));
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

    // From far away nobody is seen to leave.
    protected override void OnVisualStateChanged(EVisualState state)
    {
        base.OnVisualStateChanged(state);
        if (state == EVisualState.Minimalize)
            BattleManager.Instance.ShowRallysResult(this);
    }
}
