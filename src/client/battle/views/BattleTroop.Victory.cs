using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

// How a fight ends: the beaten drop their flag, stumble and run, and the winner leaps for joy around a flag of his before he does anything
// else.
public partial class BattleTroop
{
    private const float CheerSeconds = 2.6f,
        BeatenSeconds = 2.4f,
        LastBlowSeconds = 0.2f,
        RaiseSeconds = 0.4f,
        StandardSize = 5.6f;

    // Units of the formation: what the flag covers from its foot, with a little room, and how far from where both sides met it may stand.
    private static readonly Area StandardCover = Area.Between(new Vector2(-1.2f, -0.8f), new Vector2(5.6f, 9));
    private const float StandardReach = 26;

    // The last men of a beaten army fall in so many waves, with so many seconds between them. Then its leader's horse rears, and after a moment he
    // turns and flees: in units of the formation a second.
    private const int Waves = 3;
    private const float WaveSeconds = 0.3f,
        RearSeconds = 0.5f,
        FleeSpeed = 9;

    // Seconds in which a victory is news.
    private const double FreshVictory = 1;

    private readonly TweenSlot _raising = new();
    private IDisposable? _lastBlow;

    /// <summary>The flag on the field that was won.</summary>
    [Required]
    private WorldSprite _standard = null!;

    private double _wonAt,
        _lingersUntil;

    // Where it celebrates or stands aghast, whatever its record does meanwhile.
    private Vector2 _lingersAt;

    // None while he stands.
    private Vector2 _flight;

    private bool Lingers => _lingersUntil > 0;

    /// <summary>Its last man is lost. It fights no more, whatever its record says, and is about to go home.</summary>
    public bool IsBroken { get; private set; }

    /// <summary>One of the player's own that wins or has just won, and is on the screen.</summary>
    public bool IsAtItsVictory =>
        this.IsMine()
        && !IsBroken
        && (IsFighting || Lingers || HasJustWon)
        && Lens.Main is { } lens
        && Area.Between(default, Screen.Size).Contains(lens.ToScreen(Model.Position));

    private bool HasJustWon =>
        GameClock.Time - _wonAt < FreshVictory && !IsInStage && TroopObjectData?.CurrentBattleState == EBattleState.Idle;

    /// <summary>One whom it fought is beaten. It celebrates unless others fight on.</summary>
    public void Won() => _wonAt = GameClock.Time;

    protected override void MoveDataChanged()
    {
        if (HasJustWon)
            Cheer();
        if (Lingers)
            return;
        base.MoveDataChanged();
        if (FormsUp)
            TroopAppearance?.SetAnimInterpolated(AnimationType.Idle);
    }

    protected override void Cheer()
    {
        if (TroopAppearance is not { AllTroopers.Count: > 0 } appearance || Lingers)
            return;
        // Armies that win a stage together plant one flag.
        var isPlanted = IsInStage && FieldObjectManager.Instance.Views.Any(static view => view is BattleTroop { Lingers: true });
        _wonAt = 0;
        Linger(CheerSeconds);
        appearance.Cheer();
        if (isPlanted)
            return;
        _standard.Owner.LocalPosition = new Vector3(FindClearGround(), 0);
        _raising.Start(() => Tween.Float(Use, static () => 0, ShowStandard, 1, RaiseSeconds).Ease(Ease.OutBack));
    }

    // The nearest to where both sides met on which a flag hides nobody, and nobody hides it.
    private Vector2 FindClearGround()
    {
        var middle = TroopAppearance.Turned(new Vector2(0, BattleLine), GetDirectionDegree());
        var bodies = FindBodies(middle);
        for (var distance = 0; distance < StandardReach; distance++)
        for (var degrees = 0; degrees < 360; degrees += 30)
        {
            var place = middle + TroopAppearance.Turned(new Vector2(0, distance), degrees);
            var cover = Area.Between(place + StandardCover.Min, place + StandardCover.Max);
            if (!bodies.Exists(body => body.Overlaps(cover)))
                return place;
        }
        return middle;
    }

    // Of all who stand or are about to stand around there, from this troop's middle and in units of its formation.
    private List<Area> FindBodies(Vector2 middle)
    {
        List<Area> bodies = [];
        foreach (var view in FieldObjectManager.Instance.Views)
        {
            if (view is not BattleTroop { TroopAppearance: { } shown } troop)
                continue;
            var (from, size) = (MathUtil.SwizzleXY(troop.Model.Position - Model.Position) / Size, troop.Size / Size);
            if (Vector2.Distance(from, middle) > 3 * StandardReach)
                continue;
            foreach (var trooper in shown.AllTroopers)
            {
                var (body, way) = (trooper.Body, trooper.Goal - MathUtil.SwizzleXY(trooper.Owner.LocalPosition));
                bodies.Add(Area.Between(from + (body.Min + way) * size, from + (body.Max + way) * size));
            }
        }
        return bodies;
    }

    // One that is beaten and goes home as an army.
    private void StandAghast()
    {
        if (IsBroken || TroopAppearance is not TroopAppearanceBattle appearance)
            return;
        IsBroken = true;
        (FieldObjectManager.Instance.GetFieldObject(EnemyId) as City)?.Repel(this);
        Linger(BeatenSeconds);
        FallInWaves(appearance, Waves);
    }

    private void FallInWaves(TroopAppearanceBattle appearance, int left)
    {
        if (!IsBroken || TroopAppearance != appearance)
            return;
        if (left > 1)
        {
            appearance.Fall(1f / left);
            Util.DelayedCall(() => FallInWaves(appearance, left - 1), WaveSeconds).EndWith(Use);
            return;
        }
        appearance.Break();
        Util.DelayedCall(Flee, RearSeconds).EndWith(Use);
    }

    private void Flee()
    {
        if (!IsBroken || !Lingers || _facing == Vector2.Zero)
            return;
        FadeGround();
        _facing = _flight = -_facing;
        DirectionChanged();
        TroopAppearance?.SetAnimImmediate(AnimationType.Move);
    }

    private void Linger(float seconds) =>
        (_lingersUntil, _lingersAt, _flight) = (GameClock.Time + seconds, MathUtil.SwizzleXY(Model.Position), Vector2.Zero);

    // False once it is over, and the troop goes on with what its record says.
    private bool KeepsLingering(float seconds)
    {
        if (!Lingers)
            return false;
        if (GameClock.Time < _lingersUntil || IsBroken && IsFighting)
        {
            _lingersAt += _flight * (FleeSpeed * Size * seconds);
            MoveModel(_lingersAt - GetWorldPosition());
            return true;
        }
        EndLinger();
        return false;
    }

    private void EndLinger()
    {
        if (!Lingers)
            return;
        _lingersUntil = 0;
        // If it is on its way, it sets out now.
        _isOnItsWay = false;
        TroopAppearance?.EndCheer();
        if (_standard.Owner.Active)
            _raising.Start(() => Tween.Float(Use, static () => 1, ShowStandard, 0, RaiseSeconds));
        FadeGround();
        MoveDataChanged();
        SetOut();
    }

    private void ShowStandard(float height)
    {
        _standard.Owner.Active = height > 0;
        _standard.Owner.LocalScale = new Vector3(1, MathF.Max(0.01f, height), 1) * StandardSize;
    }

    private void EndBattle(FieldObjectCommon.BattleEndResult result)
    {
        if (result != FieldObjectCommon.BattleEndResult.Lose)
            return;
        if (RunsWhenBeaten)
            RunAway();
        else
            StandAghast();
    }

    // For a moment both sides stand as the last blow finds them, and then it is over.
    private void TakeLastBlow()
    {
        if (TroopAppearance is not { AllTroopers.Count: > 0 })
            return;
        (FieldObjectManager.Instance.GetFieldObject(EnemyId) as BattleTroop)?.HoldStill();
        HoldStill(RunAway);
    }

    private void HoldStill(Action? then = null)
    {
        if (_lastBlow is not null)
            return;
        TroopAppearance?.Freeze(true);
        _lastBlow = Util.DelayedCall(then ?? LetGo, LastBlowSeconds).EndWith(Use);
    }

    private void LetGo()
    {
        _lastBlow?.Dispose();
        _lastBlow = null;
        TroopAppearance?.Freeze(false);
    }

    private void RunAway()
    {
        LetGo();
        TroopAppearance?.Rout();
        FadeGround();
    }

    // The last blow decides it; the server tells the end a little later.
    private void SoldiersChanged(IReadOnlyList<SoldierData> soldiers)
    {
        var isLost =
            IsFighting && soldiers.Count > 0 && soldiers.All(static group => group.state != ESoldierState.Alive || group.amount <= 0);
        if (!isLost)
            TroopAppearance?.UpdateFormation(soldiers);
        else if (!RunsWhenBeaten)
            StandAghast();
        else if (IsInStage)
            RunAway();
        else
            TakeLastBlow();
    }

    private bool RunsWhenBeaten => FieldObjectData is { } data && (data.IsMonster || IsInStage);

    private static bool IsInStage => AdventureFieldStateMachine.Current is not null;
}
