using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

// How a fight ends: the beaten drop their flag, stumble and run, and the winner leaps for joy around a flag of his before he does anything
// else.
public partial class BattleTroop
{
    private const float CheerSeconds = 3.2f;
    private const float LeastCheerSeconds = 1.5f;
    private const float BeatenSeconds = 2.6f;
    private const float LastBlowSeconds = 0.3f;
    private const float PlantAfter = 0.7f;
    private const float RaiseSeconds = 0.4f;
    private const float StandardSize = 3;

    // A stage is over then.
    private const float StageCheerSeconds = 8;

    // Units of the formation: what the flag covers from its foot, with a little room, where none has fallen, how far before who leads it stands, and how far
    // from there where nobody else finds room.
    private static readonly Area StandardCover = Area.Between(new Vector2(-0.7f, -0.5f), new Vector2(3.2f, 5));
    private static readonly Area PoleCover = Area.Between(new Vector2(-1.4f, -1), new Vector2(2.6f, 3));
    private const float BesideWalls = 1.3f;
    private const float BeforeLeader = 5;
    private const float StandardReach = 26;

    // Units of the formation from a city's front corner to the middle of an army that forms up there, down the map and towards its own wall.
    private const float BeforeCorner = 11;
    private const float BesideCorner = 3;

    // How near a city who is beside it is: 1 is at its walls.
    private const float BesideCity = 3;

    // The last men of a beaten army fall in so many waves, with so many seconds between them. Who leads it stumbles, and turns away after a moment.
    private const int Waves = 3;
    private const float WaveSeconds = 0.3f;
    private const float StumbleSeconds = 0.7f;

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

    private bool Lingers => _lingersUntil > 0;

    /// <summary>Its last man is lost. It fights no more, whatever its record says, and is about to go home.</summary>
    public bool IsBroken { get; private set; }

    private bool HasJustWon =>
        GameClock.Time - _wonAt < FreshVictory && TroopObjectData?.CurrentBattleState == EBattleState.Idle && (!IsInStage || IsStageWon);

    // None of the enemies there is left.
    private static bool IsStageWon
    {
        get
        {
            foreach (var view in FieldObjectManager.Instance.Views)
                if (view is BattleTroop { FieldObjectData: { IsMonster: true, IsDefeated: false, CurSoldierAmount: > 0 } })
                    return false;
            return true;
        }
    }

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
        Linger(IsInStage ? StageCheerSeconds : CheerSeconds);
        appearance.Cheer();
        if (!isPlanted)
            Util.DelayedCall(PlantStandard, PlantAfter).EndWith(Use);
    }

    // Once the last of the beaten have fallen.
    private void PlantStandard()
    {
        if (!Lingers || IsBroken || TroopAppearance?.Leader is not { } leader)
            return;
        var ahead = TroopAppearance.Turned(new Vector2(0, BeforeLeader), GetDirectionDegree());
        _standard.Owner.LocalPosition = new Vector3(FindClearGround(MathUtil.SwizzleXY(leader.Owner.LocalPosition) + ahead), 0);
        _raising.Start(() => Tween.Float(Use, static () => 0, ShowStandard, 1, RaiseSeconds).Ease(Ease.OutBack));
        SkillManager.Instance.PlayEffect("FallDust", _standard.Owner.Position);
    }

    // The nearest to there on which a flag hides nobody, nobody hides it, and it stands beside the fallen and the cities. Farther up the map the news of the
    // victory would cover it.
    private Vector2 FindClearGround(Vector2 middle)
    {
        var (bodies, fallen) = (FindBodies(middle), FindFallen());
        for (var distance = 0; distance < StandardReach; distance++)
        for (var degrees = 90; degrees <= 270; degrees += 30)
        {
            var place = middle + TroopAppearance.Turned(new Vector2(0, distance), degrees);
            var cover = Area.Between(place + StandardCover.Min, place + StandardCover.Max);
            var pole = Area.Between(place + PoleCover.Min, place + PoleCover.Max);
            if (!bodies.Exists(body => body.Overlaps(cover)) && !fallen.Exists(body => body.Overlaps(pole)) && !IsOnCity(place))
                return place;
        }
        return middle;
    }

    private bool IsOnCity(Vector2 place)
    {
        var (foot, end) = (MathUtil.SwizzleXY(Model.Position) + place * Size, new Vector2(StandardCover.Max.X * Size, 0));
        foreach (var view in FieldObjectManager.Instance.Views)
            if (view is City city && MathF.Min(city.MeasureFromMiddle(foot), city.MeasureFromMiddle(foot + end)) < BesideWalls)
                return true;
        return false;
    }

    // From this troop's middle and in units of its formation.
    private List<Area> FindFallen()
    {
        List<Area> bodies = [];
        var middle = MathUtil.SwizzleXY(Model.Position);
        foreach (var figure in Trooper.Field?.Children ?? [])
            if (figure.Active && figure.Find<Trooper>() is { } fallen)
                bodies.Add(Area.Between((fallen.Body.Min - middle) / Size, (fallen.Body.Max - middle) / Size));
        return bodies;
    }

    // Of all who stand around there, from this troop's middle and in units of its formation.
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
                bodies.Add(Area.Between(from + trooper.Body.Min * size, from + trooper.Body.Max * size));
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
        TakeLastBlow(() => FallInWaves(appearance, Waves));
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
        FadeGround();
        Util.DelayedCall(TurnAway, StumbleSeconds).EndWith(Use);
    }

    private void TurnAway()
    {
        if (!IsBroken || !Lingers || _facing == Vector2.Zero)
            return;
        _facing = -_facing;
        DirectionChanged();
    }

    private void Linger(float seconds) => (_lingersUntil, _lingersAt) = (GameClock.Time + seconds, MathUtil.SwizzleXY(Model.Position));

    // False once it is over, and the troop goes on with what its record says.
    private bool KeepsLingering()
    {
        if (!Lingers)
            return false;
        // Who has a short way home celebrates shortly.
        var isHurried = !IsBroken && GameClock.Time > _lingersUntil - CheerSeconds + LeastCheerSeconds && IsLate;
        if (GameClock.Time < _lingersUntil && !isHurried || IsBroken && IsFighting)
        {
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
        MeetBeforeCity();
        MoveDataChanged();
        SetOut();
    }

    // Who has stormed both walls of a city forms up before its front corner: everybody gets there over open ground.
    private void MeetBeforeCity()
    {
        if (!IsTroopMove() || IsBroken || TroopAppearance is not TroopAppearanceBattle { HasStormedBothWalls: true } appearance)
            return;
        if (FindCityBeside(MathUtil.SwizzleXY(Model.Position)) is not { } city)
            return;
        var corner = city.GetWorldPosition() - new Vector2(0, city.Walls.Y);
        var side = MathF.Sign(Model.Position.X - corner.X);
        var place = corner + new Vector2(side * BesideCorner, -BeforeCorner) * Size;
        var way = place - MathUtil.SwizzleXY(Model.Position);
        // Who looks there sees nothing of that.
        (_fightView, _turned) = (ViewPoint, 1);
        MoveModel(place - GetWorldPosition());
        appearance.MoveMiddle(way / Size);
        _standard.Owner.LocalPosition -= new Vector3(way / Size, 0);
    }

    private bool IsBesideCity
    {
        get
        {
            var rear = TroopAppearance.Turned(new Vector2(0, -(TroopAppearance?.Front ?? 0) * Size), GetDirectionDegree());
            return FindCityBeside(MathUtil.SwizzleXY(Model.Position) + rear) is not null;
        }
    }

    private static City? FindCityBeside(Vector2 place)
    {
        var (nearest, least) = ((City?)null, BesideCity);
        foreach (var view in FieldObjectManager.Instance.Views)
            if (view is City city && city.MeasureFromMiddle(place) is var distance && distance < least)
                (nearest, least) = (city, distance);
        return nearest;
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
    private void TakeLastBlow(Action then)
    {
        if (TroopAppearance is not { AllTroopers.Count: > 0 })
            return;
        if (FieldObjectManager.Instance.GetFieldObject(EnemyId) is BattleTroop enemy and not RaidBoss)
            enemy.HoldStill(null);
        HoldStill(then);
    }

    private void HoldStill(Action? then)
    {
        if (_lastBlow is not null && then is null)
            return;
        _lastBlow?.Dispose();
        TroopAppearance?.Freeze(true);
        _lastBlow = Util.DelayedCall(GoOn, LastBlowSeconds).EndWith(Use);

        void GoOn()
        {
            LetGo();
            then?.Invoke();
        }
    }

    private void LetGo()
    {
        _lastBlow?.Dispose();
        _lastBlow = null;
        TroopAppearance?.Freeze(false);
    }

    /// <summary>Its last man is lost: all fall or run.</summary>
    protected void RunAway()
    {
        LetGo();
        TroopAppearance?.Rout();
        FadeGround();
        // The fallen say nothing. A stage's boss has his last words then.
        if (!IsInStage)
            UIFloatingManager.Instance.CloseFloating(this, EFloatingId.BattleText);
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
            TakeLastBlow(RunAway);
    }

    private bool RunsWhenBeaten => FieldObjectData is { } data && (data.IsMonster || IsInStage);

    private static bool IsInStage => AdventureFieldStateMachine.Current is not null;
}
