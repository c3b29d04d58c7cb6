using System.Numerics;
using DataCenter;
using Engine;
using NetworkMessage;

namespace Verdanth;

// Where armies fight: see `BattleLines`, which knows all fights of the field.
public partial class BattleTroop
{
    // In units of the formation: figures stand at most so far from their troop's place, and get there at this speed.
    private const float MostAdvance = 34;
    private const float MostAdvanceToWall = 48;
    private const float AdvanceSpeed = 12;
    private const float StageSpeed = 24;

    // Who has a long way to a city's wall marches there as an army, around its corners, until only a short one is left. In units of the formation,
    // and of half the city's width.
    private const float LongWay = 8;
    private const float ShortWay = 2.5f;
    private const float AroundCorner = 1.25f;
    private const float MarchUpSpeed = 22;

    // What an army expects of its fight with a camp: half of its width, and how far before its middle its front will be, in units of the formation. Of the
    // way between both sides' middles, so much lies before the tents.
    private const float ExpectedHalf = 11.5f;
    private const float ExpectedFront = 4;
    private const float LeastWay = 0.8f;

    // Units of the formation by which a band steps out of its camp to fight: nobody stands on its tents.
    private const float BeforeTents = 6;

    // Units of the formation: where a blade meets, before its owner's feet and above them.
    private const float BladeAhead = 1.3f;
    private const float MightyBladeAhead = 3.6f;
    private const float BladeHeight = 1.5f;

    // Units of the formation by which one that has lost nothing pushes another one back that has lost everything, and how fast.
    private const float MostPush = 4;
    private const float PushSpeed = 0.7f;

    // Of the way from the middle of a city or another place to its walls.
    private const float BladesFromWalls = 1.5f;

    // Of a place's reach: how far from its middle its defenders stand.
    private const float WallsPart = 0.6f;

    private const double SecondsBetweenArrangements = 0.4;

    // When a fight has begun the camera looks so many seconds later whether it is to be seen.
    private const float ShowAfter = 0.5f;

    // From one hard blow of an army to the next: several at once would hide who fights.
    private const float LeastBetweenBlows = 0.45f;
    private const float MostBetweenBlows = 1.1f;

    private static readonly OpenGround Ground = new();
    private static readonly BattleLines Lines = new(Ground);
    private static double _linesAge;
    private static float _linesZoom;

    // Where it looks in a fight; none for where the record does.
    private Vector2 _facing;
    private float _fightSize,
        _push;

    // Where it marches to its stand; none for one who has come there.
    private Vector2 _marchUp;
    private double _nextBlow;

    private double _fightsFrom;

    // Where it was seen when its fight began.
    private Vector2 _cameTo;

    // Where the camera rests in its fight, how much of the way there it has turned from the army, and with whom it fights there.
    private Vector2 _fightView;
    private float _turned;
    private long _seenEnemy;

    // It has begun before the player's eyes. One that only comes into view moves no camera.
    private bool _isFightNew;

    /// <summary>It never leaves its place. Monsters at home do when they fight.</summary>
    protected virtual bool IsRooted => false;

    private float BattleLine =>
        Besieges ? SiegeOrder.Middle
        : IsGiant ? Melee.GiantsLine
        : (TroopAppearance?.Front ?? 0) + Melee.ArmsLength;

    private bool IsGiant => !IsRooted && GetAppearanceType() == EAppearanceType.SingleMonster;

    /// <summary>Others keep away from there.</summary>
    public bool IsInFight => IsFighting || Lingers;

    protected override Vector2 Facing =>
        MarchesUp ? _marchUp
        : (IsInFight || WaitsInLine) && _facing != Vector2.Zero ? _facing
        : base.Facing;

    protected override bool MarchesUp => _marchUp != Vector2.Zero && IsFighting;

    /// <summary>It is seen, and stands before whom it fights.</summary>
    public virtual bool HasComeUp => !MarchesUp && OnActiveChanged.Value;

    /// <summary>It has come up, and no dragon only draws breath before it.</summary>
    public bool IsStruck => HasComeUp && FieldObjectManager.Instance.GetFieldObject(EnemyId) is not RaidBoss { HasStruck: false };

    /// <summary>Both it and its enemy stand where they fight.</summary>
    public bool IsFightSettled =>
        HasTakenStand && FieldObjectManager.Instance.GetFieldObject(EnemyId) is not BattleTroop { HasTakenStand: false };

    private bool HasTakenStand =>
        IsFighting && !MarchesUp && Size == _fightSize && Geometry.Same(MathUtil.SwizzleXY(Model.LocalPosition), _detour);

    public override int BattleSide => _facing.X > 0 ? -1 : 1;

    /// <summary>Whom it fights or is about to; 0 for nobody.</summary>
    private long EnemyId
    {
        get
        {
            if (TroopObjectData is not { IsDefeated: false } troop)
                return 0;
            if (IsFighting)
                return troop.BattleTargetObjectId;
            // On an adventure's narrow field armies take their stands while they come near.
            var isComing = IsInStage && FieldObjectManager.Instance.GetFieldObject(troop.MoveTargetObjectId) is BattleTroop;
            return isComing ? troop.MoveTargetObjectId : 0;
        }
    }

    // A stage's fights last but a few seconds: there both sides run at each other in their lines, and wait in them for the next one.
    protected override bool IsDrawnUp => IsInStage && (EnemyId != 0 || WaitsInLine);

    /// <summary>It has fought in a stage, and stays where it did until it goes at the next enemy.</summary>
    private bool WaitsInLine => IsInStage && _facing != Vector2.Zero && !IsTroopMove();

    /// <summary>A city keeps its fields, and all that grows beyond its besiegers.</summary>
    public override bool Besieges => IsFighting && FieldObjectManager.Instance.GetFieldObject(EnemyId) is City;

    /// <summary>Its men swarm around a large beast or another giant, which does not leave its place.</summary>
    private bool HuntsBeast => BeastsSize > 0;

    // 0 where it fights somebody else.
    private float BeastsSize =>
        FieldObjectManager.Instance.GetFieldObject(EnemyId) switch
        {
            RaidBoss beast => RaidBoss.SizeOf(beast.FieldObjectData),
            BattleTroop { IsGiant: true } => Melee.GiantsSize,
            _ => 0,
        };

    private bool IsFriend => GetRelationship() is ERelationship.Me or ERelationship.Ally;

    /// <summary>Fighters fell the trees where they stand. Who stays before a lair or a camp has its clearing; raiders have left theirs.</summary>
    public override Glade? FindGlade()
    {
        if (DoesOccludeDeco && !IsFighting && TroopObjectData is not { IsWandering: true } || base.FindGlade() is not { } glade)
            return null;
        return glade with { IsFelled = IsFighting };
    }

    /// <summary>In a fight, also where it meets the enemy: others march around it.</summary>
    public override float DecoRadius => MathF.Max(base.DecoRadius, GetRadius() + Lane / 2 * Size);

    public override Vector2 DecoPlace => GetWorldPosition() + (IsFighting ? _detour + _facing * (Lane / 2 * Size) : Vector2.Zero);

    // In units of the formation: the open ground before its front.
    private float Lane => IsFighting ? Melee.ArmsLength : 0;

    // Formations grow with the camera's distance, and the armies move apart.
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
        var stand = Lines.Find(GetObjectId()) ?? new(FindHalt(), Vector2.Zero);
        var way = HoldBack(PassWaiting(stand.Place) - GetWorldPosition());
        _detour = Geometry.Direction(way) * MathF.Min(way.Length(), (stand.Wall > 0 ? MostAdvanceToWall : MostAdvance) * Size);
        StormWalls();
        (TroopAppearance as TroopAppearanceBattle)?.Hunt(BeastsSize);
        if (Geometry.Same(stand.Ahead, _facing))
            return;
        _facing = stand.Ahead;
        DirectionChanged();
        LayGround();
    }

    /// <summary>Where it will stand in its fight with a camp, and whether that is before the tents or among them; null for another goal.</summary>
    public (Vector2 Place, bool IsBeforeTents)? FindStandAhead()
    {
        var target = FieldObjectManager.Instance.GetFieldObject(TroopObjectData?.MoveTargetObjectId ?? 0);
        // Who is sent elsewhere leaves that ground to others.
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
        return (stand, Vector2.Distance(stand, place) >= LeastWay * 2 * line);
    }

    /// <summary>It has come up to a city, and nobody else storms the other front wall: its men do so too.</summary>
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

    // Called off, or somebody else has become its enemy before it came to the wall.
    private void StopMarchingUp()
    {
        _marchUp = Vector2.Zero;
        MoveDataChanged();
    }

    // Its blade flashes before the enemy, who is thrown back. A blow into the air is not seen.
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
            City city => city.MeasureFromMiddle(place) <= BladesFromWalls,
            _ => Vector2.Distance(place, enemy.GetWorldPosition()) <= enemy.BattleReach * BladesFromWalls,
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

    /// <summary>Whoever looks at it in a fight sees the enemy too, and both where no button hides them.</summary>
    public override Vector2 ViewPoint => Vector2.Lerp(base.ViewPoint, _fightView, Ease.InOutSine.Apply(_turned));

    // Another one of the player's or his friends' fights there already.
    private bool JoinsFriends =>
        FieldObjectManager.Instance.Views.Any(view =>
            view is BattleTroop other && other.EnemyId == EnemyId && other._fightsFrom < _fightsFrom && other.ConcernsPlayer()
        );

    private bool IsPlayersFight => this.IsMine() || FieldObjectManager.Instance.GetFieldObject(EnemyId)?.IsMine() == true;

    // The fight comes into view, once both sides know where they stand. Who joins it turns no eye away from there, nor do allies who fight alone.
    private void ShowFight()
    {
        if (IsFighting && IsPlayersFight && !JoinsFriends && Lens.Main is { } lens && FindFight(lens) is { } cover)
            CameraManager.Instance.ShowFight(cover, FightsGiant);
    }

    private void TurnViewToFight(float seconds)
    {
        // It stays while the winner celebrates, and until both sides know where they stand.
        if (IsInStage || Lingers || (IsFighting ? GameClock.Time < _fightsFrom + ShowAfter : _turned == 0))
            return;
        var camera = CameraManager.Instance;
        var isFollowed = camera.TargetFieldSpawnable == FieldObjectData;
        // Before the eyes of who follows it, the camera turns once and then rests.
        if (IsFighting && EnemyId != 0 && (!isFollowed || _turned == 0) && Lens.Main is { } lens && FindFight(lens) is { } cover)
        {
            // Who has followed it there goes on doing so, as long as he sees the fight. A beast is to be seen from head to foot.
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

    // What both sides cover of the screen when they have taken their stands, in pixels; null without figures.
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

    /// <summary>What it covers of the screen when it has taken its stand, in pixels; null without figures.</summary>
    protected virtual Area? FindStand(Lens lens)
    {
        if (FindCover(lens) is not { } cover)
            return null;
        var way = lens.ToScreen(new Vector3(GetWorldPosition() + _detour, 0)) - lens.ToScreen(Model.Position);
        return Area.Between(cover.Min + way, cover.Max + way);
    }

    public override void OnShot() => (FieldObjectManager.Instance.GetFieldObject(EnemyId) as BattleTroop)?.TroopAppearance?.TakeShot();

    public override float LinesShift => _push;

    public override double FightsFrom => _fightsFrom;

    // Both sides find the same.
    private void PushLine(float seconds)
    {
        var wanted =
            FieldObjectManager.Instance.GetFieldObject(EnemyId) is BattleTroop { TroopObjectData: { } enemy } && TroopObjectData is { } own
                ? (own.GetHpRatio() - enemy.GetHpRatio()) * MostPush * MathF.Sign(_facing.X)
                : 0;
        _push += (wanted - _push) * MathF.Min(1, PushSpeed * seconds);
    }

    // Those behind a place's walls shoot back, and something burns there.
    private void SufferFrom(FieldObjectBase place)
    {
        var (here, there) = (MathUtil.SwizzleXY(Model.Position), place.GetWorldPosition());
        var way = Geometry.Direction(here - there);
        var aside = new Vector2(-way.Y, way.X) * Chance.Between(-0.5f, 0.5f);
        var angle = float.RadiansToDegrees(MathF.Atan2(way.Y, way.X));
        if (place is not City)
            ShowEffect("Place_Defence", there + (way * WallsPart + aside) * place.BattleReach, angle);
        ShowEffect("Place_Fire", there + (way * Chance.Between(0, WallsPart) + aside) * place.BattleReach, 0);
    }

    private void ShowEffect(string id, Vector2 place, float angle)
    {
        if (DataContext.Tables.GlobalVisualEffects.GetDataNode(id)?.ConditionList[0].GetVisualEffect() is { } effect)
            SkillManager.Instance.GlobalVisualEffect(effect, new Vector3(place, 0), angle, ConcernsPlayer());
    }

    private bool TakeBlow(Vector2 place, bool isMighty) =>
        TroopAppearance?.TakeBlow((place - MathUtil.SwizzleXY(Model.Position)) / Size, isMighty) ?? false;

    // In a stage armies may fight one who is still on his way to them, or stands before their neighbours.
    private bool HasEnemyAhead()
    {
        if (!IsInStage || FieldObjectManager.Instance.GetFieldObject(EnemyId) is not BattleTroop { TroopAppearance: { } shown } enemy)
            return true;
        var line = MathUtil.SwizzleXY(Model.Position) + _facing * (BattleLine * Size);
        var reach = enemy.BattleLine + shown.HalfSize.X;
        return Vector2.Distance(MathUtil.SwizzleXY(enemy.Model.Position), line) < reach * enemy.Size;
    }

    // In a stage a band that comes for one of the player's troops awaits it with open ground between them.
    private Vector2 FindHalt()
    {
        var place = GetWorldPosition();
        if (
            !IsInStage
            || IsFriend
            || FieldObjectManager.Instance.GetFieldObject(EnemyId) is not BattleTroop { TroopAppearance: { } shown } enemy
        )
            return place;
        var room = (shown.Front + BattleLine) * Size;
        return place with { X = MathF.Min(place.X, enemy.Model.Position.X - room) };
    }

    // Until the fight begins nobody runs ahead to his stand: the enemy, who is on his way too, would pass him.
    private Vector2 HoldBack(Vector2 way)
    {
        if (IsFighting || FieldObjectManager.Instance.GetFieldObject(EnemyId) is not { } enemy)
            return way;
        return way.X * (enemy.GetWorldPosition().X - GetWorldPosition().X) > 0 ? way with { X = 0 } : way;
    }

    /// <summary>What is known of the last stage's fight does not count in another one.</summary>
    public static void EnterStage() => Lines.EnterStage();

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
            if (view is not BattleTroop { TroopAppearance: { } shown, EnemyId: var enemyId and not 0 } one)
                continue;
            yield return new(
                one.GetObjectId(),
                enemyId,
                    // On a narrow field whoever has found room keeps to it when his enemy changes. Nobody runs around a camp to fight on its far side.
                    isAdventure ? MathUtil.SwizzleXY(one.Model.Position)
                    : FieldObjectManager.Instance.GetFieldObject(enemyId) is MonsterTroop ? one._cameTo
                    : one.GetWorldPosition(),
                // Before and behind it a stage has room.
                (isAdventure ? shown.HalfSize.X : MathF.Max(shown.HalfSize.X, shown.Front)) * one.Size,
                one.BattleLine * one.Size,
                Stays: one is MonsterTroop && !isAdventure,
                one.IsFriend,
                IsRooted: one.IsRooted,
                IsTall: one.GetAppearanceType() == EAppearanceType.SingleMonster,
                BeforeTents: one is NpcTroop && one.IsAtCamp() ? BeforeTents * ZoomFactor : 0
            );
            // What defends itself without an enemy of its own.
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
