using System.Numerics;
using DataCenter;

namespace Verdanth;

// Where an army stands while it fights. This place is called its stand. `BattleLines` finds the stands for all fights of the map at once.
public partial class BattleTroop
{
    // An army that fights is drawn at most this far from its position on the server, in formation units.
    private const float MostAdvance = 34;

    // An army that storms a city is drawn at most this far from its position on the server, in formation units.
    private const float MostAdvanceToWall = 48;

    // How fast an army goes to the place where it will fight, in formation units a second. `StageSpeed` is for the stages of an adventure.
    private const float AdvanceSpeed = 12;
    private const float StageSpeed = 24;

    // On a stage, a fight begins when the server has moved both armies this near to each other, in map units.
    private const float FightDistance = 9;

    // On a stage, an army that is so near to its stand that it would be slower than this waits for the fight, in map units a second.
    private const float LeastPace = 1;

    // An army marches to its stand at a city's wall as a column if the stand is farther away than this, in formation units.
    private const float LongWay = 8;

    // An army that marches to a city's wall leaves its column when it is nearer than this to its stand, in formation units.
    private const float ShortWay = 7.5f;

    // An army that marches around a city's corner keeps this far to the side of the city's middle, as a multiple of half the city's width.
    private const float AroundCorner = 1.25f;

    // How fast an army marches to a city's wall, in formation units a second.
    private const float MarchUpSpeed = 22;

    // Half the width that an army is assumed to have when its fight with a camp is planned, in formation units.
    private const float ExpectedHalf = 11.5f;

    // The distance from an army's middle to its front that is assumed when its fight with a camp is planned, in formation units.
    private const float ExpectedFront = 4;

    // An army fights before a camp's tents if its stand is far enough from the camp: at least this part of the usual distance between the
    // middles of two fighting armies. Otherwise it fights among the tents.
    private const float LeastPartBeforeTents = 0.8f;

    // The figures of a camp step forward this far to fight, in formation units. Otherwise they would stand on their tents.
    private const float BeforeTents = 6;

    // The distance from a figure's feet forward to the point that its blade hits, in formation units. `MightyBladeAhead` is for leaders and
    // charging riders.
    private const float BladeAhead = 1.3f;
    private const float MightyBladeAhead = 3.6f;
    private const float BladeHeight = 1.5f;

    // How far the line between two armies moves if one has no losses and the other has lost all its soldiers, in formation units.
    private const float MostPush = 4;

    // In each second, the line between two armies moves by this part of the distance that it still has to go.
    private const float PushSpeed = 0.7f;

    // A blow at a city or another place hits if it lands at most this far from the place's middle. 1 is the distance from the middle to the
    // walls.
    private const float BlowReach = 1.5f;

    // How far from the middle of a place its defenders stand, as a fraction of the place's radius.
    private const float DefendersPart = 0.6f;

    private const double SecondsBetweenArrangements = 0.4;

    // Seconds after the beginning of a fight at which the camera may move to show it.
    private const float SecondsToShow = 0.5f;

    // Seconds between two hard blows of an army. The flashes of several at once would hide the fighters.
    private const float LeastBetweenBlows = 0.45f;
    private const float MostBetweenBlows = 1.1f;

    private static readonly OpenGround Ground = new();
    private static readonly BattleLines Lines = new(Ground);
    private static double _linesAge;
    private static float _linesZoom;

    // The direction in which the army looks in a fight. If it is zero, the army looks as it does outside of fights.
    private Vector2 _facing;

    // The army's `Size` when it took its stand. When the size changes, the army needs a new stand.
    private float _fightSize;

    // How far the line between the two armies has moved to the right, in formation units; below 0 when it has moved to the left.
    private float _push;

    // The direction in which the army marches to its stand at a city's wall; zero once the army is there, and in all other fights.
    private Vector2 _marchUp;

    // The game time from which on the army may strike the next hard blow.
    private double _nextBlow;

    // The game time at which the fight began.
    private double _fightsFrom;

    // Where the army was drawn when its fight began.
    private Vector2 _cameTo;

    // Where the camera looks to show both sides of the army's fight.
    private Vector2 _fightView;

    // How far `ViewPoint` has moved from the army to `_fightView`, from 0 to 1.
    private float _turned;

    // The id of the enemy that `_fightView` shows; 0 when the camera stays with the army.
    private long _seenEnemy;

    // True if the army's fight has just begun. False if the army came into view in the middle of a fight: the camera does not move to show
    // such a fight.
    private bool _isFightNew;

    /// <summary>Whether the troop never leaves its position, not even to fight.</summary>
    protected virtual bool IsRooted => false;

    // The distance from the army's middle to the line where it meets its enemy, in formation units.
    private float BattleLine =>
        Besieges ? SiegeOrder.Middle
        : IsGiant ? Melee.GiantsLine
        : (TroopAppearance?.Front ?? 0) + Melee.ArmsLength;

    private bool IsGiant => !IsRooted && GetAppearanceType() == EAppearanceType.SingleMonster;

    /// <summary>Whether the army fights, or still stands where it has fought. Other armies keep away from its ground.</summary>
    public bool IsInFight => IsFighting || Lingers;

    protected override Vector2 Facing =>
        MarchesUp ? _marchUp
        : (IsInFight || WaitsInLine) && _facing != Vector2.Zero ? _facing
        : base.Facing;

    protected override bool MarchesUp => _marchUp != Vector2.Zero && IsFighting;

    /// <summary>Whether the army is visible, and does not still march to the wall of a city that it attacks.</summary>
    public virtual bool HasComeUp => !MarchesUp && OnActiveChanged.Value;

    /// <summary>
    /// Whether the enemy's blows can already reach the army. If the enemy is a large beast such as a dragon, this is false until its first
    /// attack hits.
    /// </summary>
    public bool IsStruck => HasComeUp && FieldObjectManager.Instance.GetFieldObject(EnemyId) is not RaidBoss { HasStruck: false };

    /// <summary>Whether both the army and its enemy stand where they will fight.</summary>
    public bool IsFightSettled =>
        HasTakenStand && FieldObjectManager.Instance.GetFieldObject(EnemyId) is not BattleTroop { HasTakenStand: false };

    private bool HasTakenStand =>
        IsFighting && !MarchesUp && Size == _fightSize && Geometry.Same(MathUtil.SwizzleXY(Model.LocalPosition), _wantedOffset);

    public override int BattleSide => _facing.X > 0 ? -1 : 1;

    // The id of the object that the army fights or is about to fight; 0 for none.
    private long EnemyId
    {
        get
        {
            if (TroopObjectData is not { IsDefeated: false } troop)
                return 0;
            if (IsFighting)
                return troop.BattleTargetObjectId;
            // On a stage, which is narrow, armies take their stands while they come near.
            var isComing = IsInStage && FieldObjectManager.Instance.GetFieldObject(troop.MoveTargetObjectId) is BattleTroop;
            return isComing ? troop.MoveTargetObjectId : 0;
        }
    }

    // True on a stage if the army has an enemy or waits for the next one. It keeps its battle line then, as fights on a stage last only a
    // few seconds.
    protected override bool IsDrawnUp => IsInStage && (EnemyId != 0 || WaitsInLine);

    // Whether the army has fought on this stage, and waits there for its next enemy.
    private bool WaitsInLine => IsInStage && _facing != Vector2.Zero && !IsTroopMove();

    /// <summary>Whether the army storms a city.</summary>
    public override bool Besieges => IsFighting && FieldObjectManager.Instance.GetFieldObject(EnemyId) is City;

    // Whether the army surrounds a large beast, such as a dragon or a giant, which does not leave its position.
    private bool HuntsBeast => BeastsSize > 0;

    // The size of the beast that the army fights, where 1 is a nest's dragon; 0 for any other enemy.
    private float BeastsSize =>
        FieldObjectManager.Instance.GetFieldObject(EnemyId) switch
        {
            RaidBoss beast => RaidBoss.SizeOf(beast.FieldObjectData),
            BattleTroop { IsGiant: true } => Melee.GiantsSize,
            _ => 0,
        };

    private bool IsFriend => GetRelationship() is ERelationship.Me or ERelationship.Ally;

    /// <summary>
    /// In a fight, trees are felled where the figures stand. Null for monsters that are at home and do not fight: their lair or camp has a
    /// clearing of its own.
    /// </summary>
    public override Glade? FindGlade()
    {
        if (DoesOccludeDeco && !IsFighting && TroopObjectData is not { IsWandering: true } || base.FindGlade() is not { } glade)
            return null;
        return glade with { IsFelled = IsFighting };
    }

    /// <summary>In a fight, the radius includes the line where the army meets its enemy, so that other troops march around both.</summary>
    public override float DecoRadius => MathF.Max(base.DecoRadius, GetRadius() + FrontGap / 2 * Size);

    public override Vector2 DecoPlace => GetWorldPosition() + (IsFighting ? _wantedOffset + _facing * (FrontGap / 2 * Size) : Vector2.Zero);

    // The open ground before the army's front in a fight, in formation units.
    private float FrontGap => IsFighting ? Melee.ArmsLength : 0;

    // Takes a new stand when the camera's distance has changed the size of armies, since these need more or less room then.
    private void KeepBattleLine()
    {
        if (IsFighting && Size != _fightSize)
            TakeStand();
    }

    private void TakeStand()
    {
        _fightSize = Size;
        if (IsDrawnUp)
            TroopAppearance?.SetFormation(battle: true, immediate: false);
        var age = GameClock.Time - _linesAge;
        if (age is < 0 or > SecondsBetweenArrangements || ZoomFactor != _linesZoom || age > 0 && Lines.Find(GetObjectId()) is null)
            ArrangeFights();
        var stand = Lines.Find(GetObjectId()) ?? new(GetWorldPosition(), Vector2.Zero);
        // An army that is still on its way is moved there by `ComeNear`.
        if (IsFighting)
        {
            var way = PassWaiting(stand.Place) - GetWorldPosition();
            _wantedOffset = Geometry.Direction(way) * MathF.Min(way.Length(), (stand.Wall > 0 ? MostAdvanceToWall : MostAdvance) * Size);
        }
        StormWalls();
        (TroopAppearance as TroopAppearanceBattle)?.Hunt(BeastsSize);
        if (Geometry.Same(stand.Ahead, _facing))
            return;
        _facing = stand.Ahead;
        DirectionChanged();
        LayGround();
    }

    /// <summary>
    /// Returns where the army will fight when it reaches the camp to which it marches, and whether that is before the tents or among them.
    /// Null if it does not march to a camp, or if the camp already fights.
    /// </summary>
    public (Vector2 Place, bool IsBeforeTents)? FindStandAhead()
    {
        var target = FieldObjectManager.Instance.GetFieldObject(TroopObjectData?.MoveTargetObjectId ?? 0);
        // An army that no longer marches to a camp gives up the ground that was kept there for its fight.
        if (target is not NpcTroop)
            Lines.ForgetGround(GetObjectId(), isAhead: true);
        if (target is not NpcTroop { IsInFight: false } camp || !camp.IsAtCamp())
            return null;
        var (id, campId, place) = (GetObjectId(), camp.GetObjectId(), camp.GetWorldPosition());
        var size = ZoomFactor * FightersSize;
        var (half, line) = (ExpectedHalf * size, (ExpectedFront + Melee.ArmsLength) * size);
        var stand = Lines.Expect(
            new(id, campId, GetWorldPosition(), half, line, Stays: false, IsFriend),
            new(campId, id, place, half, line, Stays: true, camp.IsFriend, BeforeTents: BeforeTents * ZoomFactor)
        );
        return (stand, Vector2.Distance(stand, place) >= LeastPartBeforeTents * 2 * line);
    }

    /// <summary>
    /// Whether the army has reached a city and storms both of its front walls. The first army at a wall does so while no other army is at
    /// the second wall.
    /// </summary>
    public bool TakesBothWalls => !MarchesUp && Lines.Find(GetObjectId()) is { TakesBoth: true };

    private void StormWalls() =>
        (TroopAppearance as TroopAppearanceBattle)?.Storm((Lines.Find(GetObjectId())?.Wall ?? 0) / Size, TakesBothWalls);

    private Vector2 MarchUpTo(City city, Vector2 way)
    {
        var from = MathUtil.SwizzleXY(Model.Position) - city.GetWorldPosition();
        var corner = city.Walls.X * AroundCorner;
        var isFar = way.Length() > (MarchesUp ? ShortWay : LongWay) * Size;
        if (from.Y > 0 && MathF.Abs(from.X) < corner)
            way = new Vector2(MathF.CopySign(corner, from.X + way.X), 0) - from;
        else if (from.X * (from.X + way.X) < 0 && from.Y > -city.Walls.X)
            way = new Vector2(MathF.CopySign(Size, way.X), -city.Walls.X) - from;
        var ahead = isFar ? Geometry.Direction(way) : Vector2.Zero;
        if (isFar != MarchesUp || Vector2.Dot(ahead, _marchUp) < 0.97f * _marchUp.LengthSquared())
        {
            _marchUp = ahead;
            MoveDataChanged();
        }
        StormWalls();
        return way;
    }

    // Ends the march to a city's wall: the attack is called off, or the army has got another enemy.
    private void StopMarchingUp()
    {
        _marchUp = Vector2.Zero;
        MoveDataChanged();
    }

    // Shows the flash of a blade that hits the enemy, and throws the enemy's figures back. A blow into the air is not shown.
    public override void OnBlow(Trooper striker)
    {
        if (FieldObjectManager.Instance.GetFieldObject(EnemyId) is not { } enemy)
            return;
        var degrees = striker.Degrees;
        var length = striker.Role.IsMighty ? MightyBladeAhead : BladeAhead;
        var blade = MathUtil.SwizzleXY(striker.Owner.LocalPosition) + TroopAppearance.Turned(new Vector2(0, length), degrees);
        var place = MathUtil.SwizzleXY(Model.Position) + blade * Size;
        var hits = enemy switch
        {
            BattleTroop other => other.TakeBlow(place, striker.Role.IsMighty),
            City city => city.MeasureFromMiddle(place) <= BlowReach,
            _ => Vector2.Distance(place, enemy.GetWorldPosition()) <= enemy.BattleReach * BlowReach,
        };
        if (!hits)
            return;
        var isHard = striker.Role.IsMighty || enemy is not City && GameClock.Time >= _nextBlow;
        if (isHard)
            _nextBlow = GameClock.Time + Chance.Between(LeastBetweenBlows, MostBetweenBlows);
        ShowEffect(
            isHard ? "Trooper_Common_Blow" : "Trooper_Common_Clash",
            place + new Vector2(0, BladeHeight * Size),
            TroopAppearance.ToEffectAngle(degrees)
        );
    }

    /// <summary>In a fight, a point from which the camera shows both the army and its enemy, clear of the screen's buttons.</summary>
    public override Vector2 ViewPoint => Vector2.Lerp(base.ViewPoint, _fightView, Ease.InOutSine.Apply(_turned));

    // Whether the army joins a fight that began earlier, in which another army of the player's fights the same enemy, or in which others
    // attack the player. Armies of allies do not count.
    private bool JoinsFriends =>
        FieldObjectManager.Instance.Views.Any(view =>
            view is BattleTroop other && other.EnemyId == EnemyId && other._fightsFrom < _fightsFrom && other.ConcernsPlayer()
        );

    private bool IsPlayersFight => this.IsMine() || FieldObjectManager.Instance.GetFieldObject(EnemyId)?.IsMine() == true;

    // Lets the camera show a new fight of the player's own, once both sides have found their stands. The camera does not move if the army
    // only joins such a fight, or if only allies of the player fight.
    private void ShowFight()
    {
        if (IsFighting && IsPlayersFight && !JoinsFriends && Lens.Main is { } lens && FindFight(lens) is { } cover)
            CameraManager.Instance.ShowFight(cover, FightsGiant);
    }

    private void TurnViewToFight(float seconds)
    {
        // The camera's view does not change while the winner celebrates, and until both sides have found their stands.
        if (IsInStage || Lingers || (IsFighting ? GameClock.Time < _fightsFrom + SecondsToShow : _turned == 0))
            return;
        var camera = CameraManager.Instance;
        var isFollowed = camera.TargetFieldSpawnable == FieldObjectData;
        // While the camera follows the army, the view turns to the fight only once, and then rests.
        if (IsFighting && EnemyId != 0 && (!isFollowed || _turned == 0) && Lens.Main is { } lens && FindFight(lens) is { } cover)
        {
            // A camera that has followed the army stays with the army if the fight is visible anyway. A giant must be visible from head to
            // foot, so the view always turns to him.
            var staysWithArmy = isFollowed && !FightsGiant && CameraManager.IsFightSeen(cover);
            (_fightView, _seenEnemy) = (camera.FindViewOf(cover), staysWithArmy ? 0 : EnemyId);
            if (!isFollowed)
                _turned = 1;
        }
        var turns = IsFighting && _seenEnemy != 0 && (EnemyId == 0 || EnemyId == _seenEnemy);
        _turned = Math.Clamp(_turned + (turns ? seconds : -seconds) / CameraManager.FightSeconds, 0, 1);
    }

    private bool FightsGiant =>
        FieldObjectManager.Instance.GetFieldObject(EnemyId) is Troop giant && giant.GetAppearanceType() == EAppearanceType.SingleMonster;

    // Returns the part of the screen that both sides cover once they have taken their stands, in pixels; null without figures.
    private Area? FindFight(Lens lens)
    {
        var enemy = FieldObjectManager.Instance.GetFieldObject(EnemyId) switch
        {
            BattleTroop troop => troop.FindStand(lens),
            City city => city.FindCover(lens).Walls,
            _ => null,
        };
        if (FindStand(lens) is not { } own || enemy is not { } theirs)
            return FindStand(lens);
        return Area.Between(Vector2.Min(own.Min, theirs.Min), Vector2.Max(own.Max, theirs.Max));
    }

    /// <summary>Returns the part of the screen that the army covers once it has taken its stand, in pixels; null without figures.</summary>
    protected virtual Area? FindStand(Lens lens)
    {
        if (FindCover(lens) is not { } cover)
            return null;
        var way = lens.ToScreen(new Vector3(GetWorldPosition() + _wantedOffset, 0)) - lens.ToScreen(Model.Position);
        return Area.Between(cover.Min + way, cover.Max + way);
    }

    public override void OnShot() => (FieldObjectManager.Instance.GetFieldObject(EnemyId) as BattleTroop)?.TroopAppearance?.TakeShot();

    public override float LinesShift => _push;

    public override double FightsFrom => _fightsFrom;

    // Moves the line between the two armies towards the one with more losses. Each army calculates this for itself, with the same result.
    private void PushLine(float seconds)
    {
        var wanted =
            FieldObjectManager.Instance.GetFieldObject(EnemyId) is BattleTroop { TroopObjectData: { } enemy } && TroopObjectData is { } own
                ? (own.GetHpRatio() - enemy.GetHpRatio()) * MostPush * MathF.Sign(_facing.X)
                : 0;
        _push += (wanted - _push) * MathF.Min(1, PushSpeed * seconds);
    }

    // Shows the defence of a place: its defenders shoot back from behind the walls, and something burns there.
    private void SufferFrom(FieldObjectBase place)
    {
        var (here, there) = (MathUtil.SwizzleXY(Model.Position), place.GetWorldPosition());
        var way = Geometry.Direction(here - there);
        var aside = new Vector2(-way.Y, way.X) * Chance.Between(-0.5f, 0.5f);
        var angle = float.RadiansToDegrees(MathF.Atan2(way.Y, way.X));
        if (place is not City)
            ShowEffect("Place_Defence", there + (way * DefendersPart + aside) * place.BattleReach, angle);
        ShowEffect("Place_Fire", there + (way * Chance.Between(0, DefendersPart) + aside) * place.BattleReach, 0);
    }

    private void ShowEffect(string id, Vector2 place, float angle)
    {
        if (DataContext.Tables.GlobalVisualEffects.GetDataNode(id)?.ConditionList[0].GetVisualEffect() is { } effect)
            SkillManager.Instance.GlobalVisualEffect(effect, new Vector3(place, 0), angle, ConcernsPlayer());
    }

    private bool TakeBlow(Vector2 place, bool isMighty) =>
        TroopAppearance?.TakeBlow((place - MathUtil.SwizzleXY(Model.Position)) / Size, isMighty) ?? false;

    // Whether the enemy stands before the army's front. On a stage an army may fight an enemy that is still on its way, or that stands
    // before another army.
    private bool HasEnemyAhead()
    {
        if (!IsInStage || FieldObjectManager.Instance.GetFieldObject(EnemyId) is not BattleTroop { TroopAppearance: { } shown } enemy)
            return true;
        var line = MathUtil.SwizzleXY(Model.Position) + _facing * (BattleLine * Size);
        var reach = enemy.BattleLine + shown.HalfSize.X;
        return Vector2.Distance(MathUtil.SwizzleXY(enemy.Model.Position), line) < reach * enemy.Size;
    }

    // Moves an army that is on its way to an enemy on a stage, so that it reaches its stand when their fight begins. The server moves the
    // army too, and on another way, so that movement is taken back.
    private void ComeNear(FieldObjectTroop troop, FieldObjectTroop enemy, float seconds)
    {
        if (Lines.Find(GetObjectId()) is not { } stand)
            return;
        var (toEnemy, velocity) = (enemy.GetWorldPosition() - troop.GetWorldPosition(), VelocityOf(troop));
        var closing = Vector2.Dot(velocity - VelocityOf(enemy), Geometry.Direction(toEnemy));
        var untilFight = closing > 0 ? (toEnemy.Length() - FightDistance) / closing : float.PositiveInfinity;
        var way = PassWaiting(stand.Place) - MathUtil.SwizzleXY(Model.Position);
        var speed = MathF.Min(way.Length() / MathF.Max(seconds, untilFight), StageSpeed * Size);
        var isNear = speed < LeastPace;
        var step = isNear ? Vector2.Zero : Geometry.Direction(way) * speed;
        _wantedOffset = MathUtil.SwizzleXY(Model.LocalPosition) + (step - velocity) * seconds;
        MoveModel(_wantedOffset);
        var animation = isNear ? AnimationType.Idle : AnimationType.Move;
        if (TroopAppearance is { } appearance && appearance.CurrentAnimation != animation)
            appearance.SetAnimInterpolated(animation);
    }

    // Returns how the server moves a troop, in map units a second.
    private static Vector2 VelocityOf(FieldObjectTroop troop) =>
        troop.WayPoint is { } goal ? Geometry.Direction(goal - troop.GetWorldPosition()) * troop.GetSpeed() : Vector2.Zero;

    /// <summary>Forgets the fights of the last stage.</summary>
    public static void EnterStage() => Lines.EnterStage();

    // Whether an enemy is on its way to this army on a stage. The army gets a stand then, to which it goes when the fight begins.
    private bool IsAwaiting =>
        IsInStage
        && FieldObjectData is { IsDefeated: false }
        && FieldObjectManager.Instance.Views.Any(view => view is BattleTroop other && other.EnemyId == GetObjectId());

    private static void ArrangeFights()
    {
        (_linesAge, _linesZoom) = (GameClock.Time, ZoomFactor);
        Lines.Arrange(FindArmies(), AdventureFieldStateMachine.Current?.Stage.Rows);
    }

    private static IEnumerable<BattleLines.Army> FindArmies()
    {
        var isAdventure = AdventureFieldStateMachine.Current is not null;
        foreach (var view in FieldObjectManager.Instance.Views)
        {
            if (view is not BattleTroop { TroopAppearance: { } shown, EnemyId: var enemyId } one || enemyId == 0 && !one.IsAwaiting)
                continue;
            yield return new(
                one.GetObjectId(),
                enemyId,
                    // On a stage, an army that has found room stays there when its enemy changes. At a camp an army fights on the side from
                    // which it has come.
                    isAdventure ? MathUtil.SwizzleXY(one.Model.Position)
                    : FieldObjectManager.Instance.GetFieldObject(enemyId) is MonsterTroop ? one._cameTo
                    : one.GetWorldPosition(),
                // On a stage only the width counts, as there is enough room before and behind an army.
                (isAdventure ? shown.HalfSize.X : MathF.Max(shown.HalfSize.X, shown.Front)) * one.Size,
                one.BattleLine * one.Size,
                Stays: one is MonsterTroop && !isAdventure,
                one.IsFriend,
                IsRooted: one.IsRooted,
                IsTall: one.GetAppearanceType() == EAppearanceType.SingleMonster,
                BeforeTents: one is NpcTroop && one.IsAtCamp() ? BeforeTents * ZoomFactor : 0
            );
            // The loop skips an attacked place or troop that has no enemy of its own, so it is added here.
            if (
                !isAdventure
                && FieldObjectManager.Instance.GetFieldObject(enemyId) is { } enemy
                && enemy is not BattleTroop { TroopAppearance: not null, EnemyId: not 0 }
            )
                yield return new(
                    enemyId,
                    0,
                    enemy.GetWorldPosition(),
                    0,
                    enemy.BattleReach,
                    Stays: true,
                    IsFriend: false,
                    (enemy as City)?.Walls ?? default
                );
        }
    }
}
