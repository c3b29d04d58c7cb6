using System.Numerics;

namespace Verdanth;

// The camp of an army that waits in the open: tents, and a fire around which the figures sit. On a stage and in the tutorial's battle
// armies don't camp, as they are about to fight.
public partial class BattleTroop
{
    private const float PitchSeconds = 0.6f;

    // An army that has at most this far to go to its camp does not turn for it, in formation units.
    private const float LeastWayToTurn = 4;

    // An army that already camps does not move to be clear of others if it would go at most this far, in formation units.
    private const float LeastWayOfCamp = 2;

    private readonly TweenSlot _pitching = new();

    // The tents and the fire of a player's army; null for monsters, whose camps `NpcTroop` draws.
    private WorldSprite? _bivouac;
    private bool _camps;

    // Whether the army walks to the free ground where it will camp.
    private bool _walksToCamp;

    public override bool IsAtCamp() => _camps && Rests;

    private bool Rests =>
        _bivouac is not null
        && !IsTroopMove()
        && EnemyId == 0
        && TroopObjectData is { CurrentBattleState: EBattleState.Idle, IsDefeated: false }
        && AdventureFieldStateMachine.Current is null
        && !ForcedTutorialBattleManager.IsBattleAhead;

    // Shows the camp of a resting army at once when the army comes into view. An army that has just been sent out does not camp yet: the
    // server may send the path of its march a little later.
    private void StartCamp()
    {
        _pitching.Kill();
        _camps = Rests && !IsNew;
        _walksToCamp = false;
        ShowCamp(_camps ? 1 : 0);
        if (_camps)
            TroopAppearance?.SetFormation(battle: false, immediate: true);
    }

    // Whether the army is drawn where it should be.
    private bool IsInPlace => Geometry.Same(MathUtil.SwizzleXY(Model.LocalPosition), _wantedOffset);

    // Lets an army that has halted beside a city or another place walk clear of it before it camps.
    private void WalkToCamp()
    {
        var walks = Rests && !_camps && !IsInPlace;
        var way = _wantedOffset - MathUtil.SwizzleXY(Model.LocalPosition);
        if (walks && way.Length() > LeastWayToTurn * Size)
            Head(Geometry.Direction(way));
        if (_walksToCamp == walks)
            return;
        _walksToCamp = walks;
        if (walks)
            TroopAppearance?.SetAnimInterpolated(AnimationType.Move);
        else
        {
            MoveDataChanged();
            // Looks around in the next frame, so that the army camps at once.
            _untilLook = 0;
        }
    }

    private void ChangeCamp(bool camps)
    {
        if (_camps == camps)
            return;
        _camps = camps;
        if (!IsFighting)
            TroopAppearance?.SetFormation(battle: false, immediate: false);
        _pitching.Start(() => Tween.Float(Use, () => _bivouac!.Alpha, ShowCamp, _camps ? 1 : 0, PitchSeconds));
    }

    private void ShowCamp(float alpha)
    {
        if (_bivouac is null)
            return;
        _bivouac.Alpha = alpha;
        _bivouac.Owner.Active = alpha > 0;
    }
}
