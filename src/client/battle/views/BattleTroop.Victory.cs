using System.Numerics;

namespace Verdanth;

// How a fight ends: the beaten army drops its flag, stumbles and runs. The winner first celebrates around a flag of its own.
public partial class BattleTroop
{
    private const float CheerSeconds = 3.2f;
    private const float LeastCheerSeconds = 1.5f;
    private const float BeatenSeconds = 2.6f;
    private const float LastBlowSeconds = 0.3f;
    private const float SecondsToFlag = 0.7f;
    private const float FlagRaiseSeconds = 0.4f;
    private const float FlagSize = 3;

    // Seconds for which an army celebrates on a stage. It is longer than elsewhere, as the stage is over.
    private const float StageCheerSeconds = 8;

    // The area that the flag covers, with a little room around it, in formation units from the flag's foot. No figure may stand there.
    private static readonly Area FlagCover = Area.Between(new Vector2(-0.7f, -0.5f), new Vector2(3.2f, 5));

    // The ground around the flag's foot on which no fallen figure may lie, in formation units.
    private static readonly Area PoleCover = Area.Between(new Vector2(-1.4f, -1), new Vector2(2.6f, 3));

    // The least distance of the flag from a city's middle; 1 is the distance to the city's walls.
    private const float FlagToCity = 1.3f;

    // How far before the leader the flag stands if there is room, in formation units.
    private const float BeforeLeader = 5;

    // How far from its usual position the flag may be planted to find free ground, in formation units.
    private const float FlagSearchReach = 26;

    // An army that has stormed both front walls of a city forms up this far down the map from the corner between them, in formation units.
    private const float BeforeCorner = 11;

    // How far to the side of a city's front corner an army forms up, towards the wall at which it has fought, in formation units.
    private const float BesideCorner = 3;

    // An army nearer than this to a city's middle counts as beside the city; 1 is the distance to the city's walls.
    private const float BesideCity = 3;

    // The last figures of a beaten army fall in this many groups, one after another.
    private const int Waves = 3;

    // Seconds from the fall of one group of figures to that of the next.
    private const float WaveSeconds = 0.3f;

    // Seconds from the fall of a beaten army's last figures until its leader, who has stumbled, turns away.
    private const float StumbleSeconds = 0.7f;

    // An army begins to celebrate at most this many seconds after its victory.
    private const double FreshVictory = 1;

    private readonly TweenSlot _raising = new();
    private IDisposable? _lastBlow;

    // The flag that the army plants after a victory.
    [Required]
    private WorldSprite _standard;

    private double _wonAt,
        _lingersUntil;

    // Where the army is drawn while it celebrates or stands beaten, even if the server already moves it on.
    private Vector2 _lingersAt;

    private bool Lingers => _lingersUntil > 0;

    /// <summary>
    /// Whether the army has lost its last soldier. It fights no more, even if the server has not ended the fight yet, and is about to go
    /// home. Always false for monsters and on a stage, where beaten figures fall or run at once.
    /// </summary>
    public bool IsBroken { get; private set; }

    // The last riders of a beaten army are still on the battlefield when it turns for home. Its name stays below them until they have
    // reached their places in the march.
    protected override float FindFoot(TroopAppearance shown)
    {
        var foot = base.FindFoot(shown);
        if (IsBroken)
            foreach (var rider in shown.AllTroopers)
                foot = MathF.Min(foot, rider.Owner.LocalPosition.Y - TroopRing.Room);
        return foot;
    }

    private bool HasJustWon =>
        GameClock.Time - _wonAt < FreshVictory && TroopObjectData?.CurrentBattleState == EBattleState.Idle && (!IsInStage || IsStageWon);

    // Whether no enemy is left on the stage.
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

    /// <summary>Called when an enemy of this army is beaten. The army celebrates unless it still has to fight others.</summary>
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
            Util.DelayedCall(PlantFlag, SecondsToFlag).EndWith(Use);
    }

    // Plants the winner's flag, after the last beaten figures have fallen.
    private void PlantFlag()
    {
        if (!Lingers || IsBroken || TroopAppearance?.Leader is not { } leader)
            return;
        var ahead = TroopAppearance.Turned(new Vector2(0, BeforeLeader), GetDirectionDegree());
        _standard.Owner.LocalPosition = new Vector3(FindClearGround(MathUtil.SwizzleXY(leader.Owner.LocalPosition) + ahead), 0);
        _raising.Start(() => Tween.Float(Use, static () => 0, ShowStandard, 1, FlagRaiseSeconds).Ease(Ease.OutBack));
        SkillManager.Instance.PlayEffect("FallDust", _standard.Owner.Position);
    }

    // Returns the position nearest to `middle` where the flag and the figures don't hide each other, and where no fallen figure or city is
    // in the way. Positions farther up the map than `middle` are left out: the word "Victory" on the screen would cover the flag there.
    private Vector2 FindClearGround(Vector2 middle)
    {
        var (bodies, fallen) = (FindBodies(middle), FindFallen());
        for (var distance = 0; distance < FlagSearchReach; distance++)
        for (var degrees = 90; degrees <= 270; degrees += 30)
        {
            var place = middle + TroopAppearance.Turned(new Vector2(0, distance), degrees);
            var cover = Area.Between(place + FlagCover.Min, place + FlagCover.Max);
            var pole = Area.Between(place + PoleCover.Min, place + PoleCover.Max);
            if (!bodies.Exists(body => body.Overlaps(cover)) && !fallen.Exists(body => body.Overlaps(pole)) && !IsOnCity(place))
                return place;
        }
        return middle;
    }

    private bool IsOnCity(Vector2 place)
    {
        var (foot, end) = (MathUtil.SwizzleXY(Model.Position) + place * Size, new Vector2(FlagCover.Max.X * Size, 0));
        foreach (var view in FieldObjectManager.Instance.Views)
            if (view is City city && MathF.Min(city.MeasureFromMiddle(foot), city.MeasureFromMiddle(foot + end)) < FlagToCity)
                return true;
        return false;
    }

    // Returns the areas of the map that fallen figures cover, in formation units from this army's middle.
    private List<Area> FindFallen()
    {
        List<Area> bodies = [];
        var middle = MathUtil.SwizzleXY(Model.Position);
        foreach (var figure in Trooper.Field?.Children ?? [])
            if (figure.Active && figure.Find<Trooper>() is { } fallen)
                bodies.Add(Area.Between((fallen.Body.Min - middle) / Size, (fallen.Body.Max - middle) / Size));
        return bodies;
    }

    // Returns the areas of the map that all figures near `middle` cover, in formation units from this army's middle.
    private List<Area> FindBodies(Vector2 middle)
    {
        List<Area> bodies = [];
        foreach (var view in FieldObjectManager.Instance.Views)
        {
            if (view is not BattleTroop { TroopAppearance: { } shown } troop)
                continue;
            var (from, size) = (MathUtil.SwizzleXY(troop.Model.Position - Model.Position) / Size, troop.Size / Size);
            if (Vector2.Distance(from, middle) > 3 * FlagSearchReach)
                continue;
            foreach (var trooper in shown.AllTroopers)
                bodies.Add(Area.Between(from + trooper.Body.Min * size, from + trooper.Body.Max * size));
        }
        return bodies;
    }

    // Lets a beaten army that will go home stand still for a moment, while its last figures fall.
    private void StandBeaten()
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

    // Keeps the army where it celebrates or stands beaten. Returns false once that is over and the army follows the server's position
    // again.
    private bool KeepsLingering()
    {
        if (!Lingers)
            return false;
        // An army with a short way home celebrates only briefly.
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
        // Makes `SetOut` begin the march now if the server already moves the army home.
        _isOnItsWay = false;
        TroopAppearance?.EndCheer();
        if (_standard.Owner.Active)
            _raising.Start(() => Tween.Float(Use, static () => 1, ShowStandard, 0, FlagRaiseSeconds));
        FadeGround();
        MeetBeforeCity();
        MoveDataChanged();
        SetOut();
    }

    // Lets an army that has stormed both front walls of a city form up before the corner between them, which all of its figures can reach
    // over open ground.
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
        // Keeps the camera's view where it is while the army's middle moves.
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
        _standard.Owner.LocalScale = new Vector3(1, MathF.Max(0.01f, height), 1) * FlagSize;
    }

    private void EndBattle(FieldObjectCommon.BattleEndResult result)
    {
        if (result != FieldObjectCommon.BattleEndResult.Lose)
            return;
        if (RunsWhenBeaten)
            RunAway();
        else
            StandBeaten();
    }

    // Lets both sides stand still for a moment after the last blow, and then calls `then`.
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

    /// <summary>Lets all figures fall or run, after the last soldier is lost.</summary>
    protected void RunAway()
    {
        LetGo();
        TroopAppearance?.Rout();
        FadeGround();
        // Beaten troops stop speaking, except on a stage, where a beaten boss has last words.
        if (!IsInStage)
            UIFloatingManager.Instance.CloseFloating(this, EFloatingId.BattleText);
    }

    // Updates the figures for the soldiers that are left. With none left, the army is shown as beaten at once, although the server ends the
    // fight a little later.
    private void SoldiersChanged(IReadOnlyList<SoldierData> soldiers)
    {
        var isLost =
            IsFighting && soldiers.Count > 0 && soldiers.All(static group => group.state != ESoldierState.Alive || group.amount <= 0);
        if (!isLost)
            TroopAppearance?.UpdateFormation(soldiers);
        else if (!RunsWhenBeaten)
            StandBeaten();
        else if (IsInStage)
            RunAway();
        else
            TakeLastBlow(RunAway);
    }

    private bool RunsWhenBeaten => FieldObjectData is { } data && (data.IsMonster || IsInStage);

    private static bool IsInStage => AdventureFieldStateMachine.Current is not null;
}
