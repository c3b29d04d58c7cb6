using System.Numerics;
using Engine;

namespace Verdanth;

// How a rally ends: one of its armies goes on with its men, and the others come out of their midst one after another.
public partial class BattleTroop
{
    // Seconds in which a rally that ends is gone, and after which the next of its armies comes out of it at the latest.
    private const double RallysEnd = 1.5,
        LongestTurn = 1.2;

    // Of half its length, how far from the middle of the rally's men it does so, on its way.
    private const float OnItsSide = 0.5f;

    // Units of the map a second: nobody who leaves a rally is slower.
    private const float LeastSpeed = 8;

    // Of a rally that ends: the army that goes on with its men. The others come out of their midst, the next one then, and that army sets out last.
    private BattleTroop? _heir;
    private double _nextLeaves;

    // Of an army that has come out of a rally, and where on the map the men stood with whom it goes on.
    private bool _leavesRally;
    private readonly List<(string Who, Vector2 Place)> _places = [];

    // The rally that it leaves, which is still there then; null for who leaves none.
    private BattleTroop? FindRally(FieldObjectTroop troop) =>
        !IsTroopMove()
        && FieldObjectManager.Instance.GetFieldObject(troop.MoveTargetObjectId)
            is BattleTroop { FieldObjectData: FieldObjectRallyTroop, TroopAppearance: not null } rally
            ? rally
            : null;

    private void ForgetRally()
    {
        (_heir, _nextLeaves, _leavesRally) = (null, 0, false);
        _places.Clear();
    }

    // One army goes on with the rally's men, and waits until that is gone: the first, or the first that has soldiers left.
    private void Leave(BattleTroop rally)
    {
        _leavesRally = true;
        var heir = rally._heir is { IsComing: true } ? rally._heir : null;
        if (heir is not null && (heir.HasSoldiers || !HasSoldiers))
        {
            ComeAfterOthers(rally);
            return;
        }
        heir?.ComeAfterOthers(rally);
        rally._heir = this;
        WaitUntil(GameClock.Time + RallysEnd);
    }

    private bool HasSoldiers => TroopObjectData is { CurrentSoldierCount: > 0 };

    // Once the one before it has gone its own length.
    private void ComeAfterOthers(BattleTroop rally)
    {
        var turn = Math.Max(rally._nextLeaves, GameClock.Time);
        rally._nextLeaves = turn + Math.Min(2 * HalfSize.Y * SecondsOfUnit, LongestTurn);
        WaitUntil(turn);
    }

    // In which it marches one unit of the map.
    private float SecondsOfUnit => 1 / MathF.Max(GetSpeed(), LeastSpeed);

    protected override Task? HandOver()
    {
        if (_heir is not { IsComing: true } heir)
            return null;
        foreach (var man in TroopAppearance!.AllTroopers)
            heir._places.Add((man.Who, MathUtil.SwizzleXY(man.Owner.Position)));
        heir._nextLeaves = _nextLeaves;
        heir.WaitUntil(0);
        return Wait.Until(() => !heir.IsComing);
    }

    protected override void ComeInSight()
    {
        if (!_comesOut || TroopAppearance is not TroopAppearanceBattle appearance)
        {
            base.ComeInSight();
            return;
        }
        _comesOut = false;
        if (_places.Count > 0)
        {
            var middle = MathUtil.SwizzleXY(Model.Position);
            appearance.TakePlaces(_places.ConvertAll(one => (one.Who, (one.Place - middle) / Size)), _nextLeaves);
            // It sets out once its men have formed up, and the others are gone.
            _isOnItsWay = false;
            SetOut();
        }
        else
        {
            if (_leavesRally)
                SetOutFrom(MathUtil.SwizzleXY(Model.Position) + Geometry.Direction(Facing) * (HalfSize.Y * OnItsSide));
            appearance.ComeOut(Size * SecondsOfUnit);
        }
        SpreadRing();
    }
}
