using System.Numerics;
using DataCenter;
using DataCenter.GlobalVisualEffects;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// One figure of a troop. Its appearance gives it a slot; it runs there by itself, turns step by step, and throws the particles of what it
/// does. What moves it around its place are parts of it, which know their own numbers; one that goes back to its pool drops them. Places
/// are relative to the troop, in units of the formation.
/// </summary>
public sealed class Trooper : Figure, IPooled
{
    // Sorting orders. No tower, rock or tree hides a figure that stands, and no ladder one that climbs it.
    private const int Standing = 1;
    private const int Behind = -1;
    private const int Climbing = 3;

    // Above all that a skill throws about.
    private const int LeadingSiege = 7;

    // The dark below a gatehouse's arch.
    private static readonly Color Archway = Color.Parse("#2c2a34");

    // In which who goes on as another army's gets its colour.
    private const float DyeSeconds = 0.8f;

    // Pictures of a step: no two neighbours set the same foot down together.
    private const int StepPictures = 8;

    // Arrows and stones begin so high above the ground.
    private const float ShotHeight = 2;

    // How far a blow throws one back, and how far he stumbles whose fight is lost. For each unit he leans by so many degrees.
    private const float BlowsForce = 1.3f;
    private const float StumblesForce = 2.2f;
    private const float Leaning = 15;

    // Units a second for which its usual steps are long enough; who marches faster makes more of them, up to so many times as many.
    private const float StepsSpeed = 6.5f;
    private const float MostHaste = 1.6f;

    // Of its height, what lies below the knees.
    private const float Knees = 0.17f;

    // Seconds for which a book stays where it is.
    private const double Ever = 1e6;

    // Who has won shows his face: he looks down the map, aside to the right or to the left.
    private const int FaceRight = 3;
    private const int FaceLeft = 5;

    // By AnimationType; bosses alone do more.
    private static readonly string[] Actions = ["walk", "strike", "idle", "salute"];

    private readonly TweenSlot _fade = new(),
        _dye = new();
    private readonly ConditionNode?[] _particles = new ConditionNode?[Actions.Length];
    private ITroopDataProvider? _provider;
    private string _soldierId = "";

    // What it shows.
    private AnimationType _reserved;
    private string _action = "";
    private int _facing;
    private double _clipEndsAt;
    private int _clipsPlayed;

    // On the map, the middle of the troop behind which it falls.
    private Vector2 _troopsPlace;

    // Its parts; without a victory it has no joy.
    private TrooperWay _way = new();
    private TrooperBlows _blows = new();
    private TrooperJoy? _joy;

    public TrooperMarch March { get; private set; } = new();

    public TrooperRole Role { get; private set; } = new();

    /// <summary>The ways in which it can leave its troop.</summary>
    public TrooperExit Exit => new(this, Sprite);

    /// <summary>Its slot before the troop's turn: x to the right, y ahead.</summary>
    public Vector2 LocalPosition => _way.Slot;

    /// <summary>What its drawing covers, from its troop's middle and in units of the formation.</summary>
    public Area Body
    {
        get
        {
            var feet = MathUtil.SwizzleXY(Owner.LocalPosition);
            if (Sprite.Sprite is not { } drawing)
                return Area.Between(feet, feet);
            var unit = Owner.LocalScale.Y / WorldSprite.PointsToUnit;
            var foot = drawing.Pivot * drawing.Size;
            var (low, high) = ((drawing.Drawn.Min - foot) * unit, (drawing.Drawn.Max - foot) * unit);
            if (Sprite.Mirror)
                (low.X, high.X) = (-high.X, -low.X);
            return Area.Between(feet + low, feet + high);
        }
    }

    /// <summary>The first of what it does now; null without a drawing.</summary>
    public Sprite? Picture => Book.Pictures.FirstOrDefault();

    /// <summary>From its feet to the top of what is drawn, in units of the formation.</summary>
    public float Height => Body.Top - Owner.LocalPosition.Y;

    /// <summary>Its feet are in the water.</summary>
    public bool Wades => Sprite.Sunk > 0;

    /// <summary>It leads its troop, or rides beside who does.</summary>
    public bool Leads { get; private set; }

    /// <summary>Null for who is no soldier.</summary>
    public EUnitAppearance? Kind => DataContext.Tables.Soldier.GetDataNode(_soldierId)?.UnitAppearance;

    /// <summary>Where it looks when it fights, clockwise from up.</summary>
    public int Degrees => Role.Turn(_provider?.GetDirectionDegree() ?? 0);

    public AnimationType CurrentAnimation { get; private set; } = AnimationType.Idle;

    public bool IsUnderWay => _way.IsUnderWay;

    /// <summary>False for who is still in the gate out of which his army comes.</summary>
    public bool IsSeen => Sprite.Alpha > 0;

    /// <summary>He has come out from somewhere, and is not in his rank yet.</summary>
    public bool FallsBehind => IsUnderWay && _way.FallsBehind;

    /// <summary>Where it stands or is on its way to, from the troop's middle.</summary>
    public Vector2 Goal => _way.Goal;

    /// <summary>It has something to do in each frame beside its way to its slot.</summary>
    public bool IsAgile =>
        Role is not { Sally: null, Drill: null } || _blows.AreFelt || IsAway || _joy is not null || March.Strays || Marches || March.Grows;

    private bool IsAway => _way.ReturnsAt < double.PositiveInfinity;

    private bool Marches => CurrentAnimation == AnimationType.Move && IsOnMarch;

    // His army is, and he may still stand where it has set out.
    private bool IsOnMarch => !Role.IsInFight && _provider is { } troop && troop.IsMarching();

    private bool WaitsToFallIn => _way.FallsBehind && GameClock.Time < _way.TurnsAt;

    private bool TakesTurns => Role.HasDrill && _reserved == AnimationType.Attack && !IsAway;

    /// <summary>By how much of a turn it is ahead of others, from 0 to 1.</summary>
    internal float Luck { get; private set; }

    /// <summary>Up the map, in units of the formation: two who fight each other are at the same height.</summary>
    internal float AlongLine
    {
        get
        {
            var troop = _provider!.GetTrooperBaseTransform();
            return troop.Position.Y / troop.Scale.Y + _way.Place.Y;
        }
    }

    internal bool TroopLooksLeft => TroopAppearance.Turned(Vector2.UnitY, _provider!.GetDirectionDegree()).X < 0;

    /// <summary>Where `UnitUpdater` lists it; -1 when it does not.</summary>
    internal int UpdaterIndex { get; set; } = -1;

    /// <summary>`UnitUpdater` has it among those that it moves around their places.</summary>
    internal bool IsFighter { get; set; }

    /// <summary>Joins a troop. With a soldier's id it throws the particles of that kind.</summary>
    public void Initialize(
        ITroopDataProvider provider,
        string animationKey,
        AnimationType animation,
        string soldierId = "",
        bool leads = false
    )
    {
        _provider = provider;
        Who = animationKey;
        Leads = leads;
        (Sprite.SortingOrder, Sprite.Sunk, Sprite.Color) = (Standing, 0, Color.White);
        SetPauseAnim(false);
        Pace = Chance.Between(0.95f, 1.05f);
        KeepsStep = provider.GetObjectType() is EFieldObjectType.UserTroop or EFieldObjectType.RallyTroop;
        Luck = Chance.Unit();
        SetSoldierId(soldierId);
        Book.StepsAhead = Chance.Below(StepPictures);
        UnitUpdater.Instance.InsertTrooperUpdater(this);
        SetAnimationForce(animation);
    }

    /// <summary>What it did before it does no more.</summary>
    public void TakeRole(TrooperRole role)
    {
        if (IsAgile)
            StopWhereItIs();
        if (Role.IsInFight && !role.IsInFight)
            _way.CalmDown(GameClock.Time);
        Role = role;
        Sprite.SortingOrder = Standing;
    }

    /// <summary>
    /// In a fight it runs so far at the enemy from time to time; with 0 it keeps its place. `patience` is the longest wait, and `climb` how
    /// far it gets up a ladder on its way. A beast without a rider `pounces`.
    /// </summary>
    public void SetReach(float reach, float patience = 0, float climb = 0, bool pounces = false)
    {
        Role.Sally = reach > 0 ? new TrooperSally(this, reach, patience, climb, pounces) : null;
        Sprite.SortingOrder = climb > 0 ? Climbing : Standing;
        if (reach > 0)
            UnitUpdater.Instance.SetFighting(this);
    }

    /// <summary>
    /// In a fight it does this by turns with the enemy's men, from so many seconds after it has begun. A rider or one who rushes strikes at
    /// `mark`, from his slot: x away from the fight's middle, y ahead.
    /// </summary>
    public void TakeDrill(Drill drill, double after = 0, Vector2 mark = default)
    {
        Role.Drill = drill == Drill.None ? null : new TrooperDrill(this, drill, after, mark);
        if (Role.HasDrill)
            UnitUpdater.Instance.SetFighting(this);
    }

    /// <summary>No skill hides who leads a siege, from behind his men.</summary>
    public void StandOut() => Sprite.SortingOrder = LeadingSiege;

    /// <summary>
    /// 0 for who leads and for all who do not march; the ranks behind count up. It grows to its size there in a moment, or at once.
    /// </summary>
    public void TakeRank(int rank, float size, bool immediate)
    {
        March.TakeRank(rank, size);
        if (immediate)
            Owner.LocalScale *= March.Grow(float.PositiveInfinity, Role.IsInFight);
        else if (March.Grows)
            UnitUpdater.Instance.SetFighting(this);
        Sprite.Color = March.Shade.WithAlpha(Sprite.Alpha);
    }

    public void SetLocalPosition(Vector2 slot, bool immediate)
    {
        _way.Slot = slot;
        GoTo(slot, immediate);
    }

    private void GoTo(Vector2 slot, bool immediate)
    {
        if (IsAgile)
            StopWhereItIs();
        _way.Goal = Role.IsSeated ? slot : TroopAppearance.PlaceOf(slot, _provider?.GetDirectionDegree() ?? 0, Role.IsInFight);
        if (immediate)
        {
            UpdatePositionImmediate();
            return;
        }
        // In a column on its way those behind go on for a moment before they turn.
        if (!IsUnderWay)
            _way.TurnsAt = Marches ? GameClock.Time + March.SecondsToTurn : 0;
        _way.IsUnderWay = !Geometry.Same(_way.Goal, _way.Place);
        if (IsUnderWay && UpdaterIndex >= 0)
            UnitUpdater.Instance.SetUnderWay(this);
    }

    // To its slot, wherever it is.
    private void GoBack() => SetLocalPosition(LocalPosition, immediate: false);

    /// <summary>
    /// In a fight it runs from its slot, so far down the screen and ahead, and comes back after so many seconds or when it gets another
    /// one.
    /// </summary>
    public void Evade(Vector2 way, float seconds)
    {
        GoTo(LocalPosition + way, immediate: false);
        _way.ReturnsAt = GameClock.Time + seconds;
        _way.CalmDown(_way.ReturnsAt);
        UnitUpdater.Instance.SetFighting(this);
    }

    /// <summary>Runs to its slot from there, as seen from the troop's middle.</summary>
    public void StartFrom(Vector2 place)
    {
        MoveTo(place - March.InFile);
        GoBack();
    }

    /// <summary>The same after a fight, at that time. Until then it stands there and looks as the other one did whose place it was.</summary>
    public void TakePlace(Vector2 place, double from, Trooper? other)
    {
        _way.CalmDown(from);
        StartFrom(place);
        _way.TurnsAt = from;
        if (other is not null)
            StandAs(other);
    }

    /// <summary>He stands and looks as the other one does whose place he takes, and turns from that one's colour to his own.</summary>
    public void StandAs(Trooper other)
    {
        Play(AnimationType.Idle, other._facing);
        if (other.Sprite.Banner is { } from && Sprite.Banner is { } to && from != to)
            _dye.Start(() => Tween.Float(Use, static () => 0, part => Sprite.Banner = Color.Mix(from, to, part), 1, DyeSeconds));
    }

    /// <summary>On his way to his slot he lets the others pass: he does not walk back. For so many seconds he stays where he is.</summary>
    public void FallBehind(float after, bool keepsClose = false)
    {
        (_way.FallsBehind, _way.KeepsClose) = (true, keepsClose);
        _way.TurnsAt = GameClock.Time + after;
        MeasureTroopsStep();
    }

    // Since it was last measured.
    private Vector2 MeasureTroopsStep()
    {
        var troop = _provider!.GetTrooperBaseTransform();
        var (before, now) = (_troopsPlace, MathUtil.SwizzleXY(troop.Position));
        _troopsPlace = now;
        return (now - before) / troop.Scale.Y;
    }

    public void UpdatePositionImmediate()
    {
        _way.IsUnderWay = false;
        MoveTo(_way.Goal);
    }

    public void UpdatePosition(float seconds)
    {
        _way.FallsBehind = _way.FallsBehind && IsOnMarch;
        var troopsStep = _way.FallsBehind ? MeasureTroopsStep() : Vector2.Zero;
        if (WaitsToFallIn)
            MoveTo(_way.Place - troopsStep);
        else if (IsUnderWay && !Book.IsPaused && GameClock.Time >= _way.TurnsAt)
            MoveTo(_way.Step(_provider!.GetSpeed(), troopsStep.Length(), seconds));
    }

    private void MoveTo(Vector2 place)
    {
        if (IsUnderWay && Marches)
            place = March.Skirt(place);
        _way.Place = place;
        Owner.LocalPosition = new Vector3(place + March.InFile, 0);
    }

    /// <summary>A sally, a blow that throws it back, a leap for joy: what moves it around its place.</summary>
    public void UpdateFight(double now, float seconds)
    {
        if (_provider is not { } troop || Book.IsPaused)
            return;
        if (March.Grows)
            Owner.LocalScale *= March.Grow(seconds, Role.IsInFight);
        if (now >= _way.ReturnsAt || _blows.HasLain(now))
            GoBack();
        if (IsUnderWay)
            return;
        March.IsInRank = Marches;
        var ahead = TroopAppearance.Turned(Vector2.UnitY, Degrees);
        var blow = _blows.Move(now, seconds);
        Lean(March.Swing(now) + (ahead.X < 0 ? -blow.Lean : blow.Lean));
        var stray = March.Stray(now, ahead, LocalPosition.Y, Luck, seconds);
        var sally = MayRun(troop, now) ? Role.Sally!.Move(now) : default;
        var place = _way.Place + stray + ahead * (sally.Ahead - blow.Back) + TakeTurn(now, troop);
        place.Y += sally.Up;
        place.Y += blow.Up;
        if (Role.IsInFront)
            place.X += TrooperRole.BendOfLine(now, AlongLine) + troop.LinesShift;
        place.Y += March.Rise(now, Luck);
        if (_joy?.HasBegun(now) == true)
            place.Y += Leap(_joy.Move(now));
        Owner.LocalPosition = new Vector3(place + March.InFile, 0);
    }

    private bool MayRun(ITroopDataProvider troop, double now) =>
        Role.Sally is not null && !IsAway && !_blows.IsTossed(now) && _reserved != AnimationType.Idle && !troop.IsMarching();

    private Vector2 TakeTurn(double now, ITroopDataProvider troop)
    {
        if (TakesTurns)
            return Role.Drill!.Move(now, troop);
        Role.Drill?.Stop();
        return Vector2.Zero;
    }

    private float Leap((float Up, int Picture) joy)
    {
        Book.TurnTo(joy.Picture);
        return joy.Up;
    }

    /// <summary>Its blade or its lance comes down on the enemy.</summary>
    internal void Strike() => _provider!.OnBlow(this);

    /// <summary>Its arrow or its stone flies.</summary>
    internal void Shoot(bool isArrow)
    {
        _provider!.OnShot();
        var particle = isArrow && _provider.Besieges ? FindParticle("Trooper_Common_WallShot") : _particles[(int)AnimationType.Attack];
        if (particle?.GetVisualEffect() is not { } shot)
            return;
        var from = Owner.Position + new Vector3(0, ShotHeight * _provider.GetTrooperBaseTransform().Scale.Y, 0);
        var angle = TroopAppearance.ToEffectAngle(Degrees);
        SkillManager.Instance.GlobalVisualEffect(shot, from, angle, _provider.ConcernsPlayer());
    }

    private void Lean(float units)
    {
        if (units == _blows.Leaning)
            return;
        _blows.Leaning = units;
        Owner.LocalAngles = new Vector3(0, 0, units * Leaning);
    }

    /// <summary>On the map, where he would be if his army did not go in file.</summary>
    public Vector2 InRank => MathUtil.SwizzleXY(Owner.Position) - March.InFile * (Owner.Parent?.Scale.X ?? 1);

    /// <summary>His army goes in file, and he so far beside his place.</summary>
    public void GoInFile(Vector2 way)
    {
        Owner.LocalPosition += new Vector3(way - March.InFile, 0);
        March.InFile = way;
    }

    /// <summary>Behind a gatehouse, or in its gate.</summary>
    public bool IsBehind => Sprite.SortingOrder < Standing;

    /// <summary>A gatehouse hides him, or he comes out of the dark below its arch: so much of him is there, and in the light.</summary>
    public void GoBehind(bool isBehind, float seen, float lit)
    {
        Sprite.SortingOrder = isBehind ? Behind : Standing;
        Sprite.Color = Color.Mix(Archway, March.Shade, isBehind ? 1 : lit).WithAlpha(seen);
    }

    /// <summary>From where he is he runs back into his rank, in the open.</summary>
    public void LeaveFile()
    {
        var (place, isBeside) = (MathUtil.SwizzleXY(Owner.LocalPosition), !Geometry.Same(March.InFile, Vector2.Zero));
        March.InFile = Vector2.Zero;
        GoBehind(false, 1, 1);
        if (isBeside)
            StartFrom(place);
    }

    /// <summary>Stands in water: with 0 on land, with 1 up to the knees.</summary>
    public void Wade(float depth) => Sprite.Sunk = depth * Knees;

    /// <summary>A blow hits it after so many seconds, and throws it so far back.</summary>
    public void ThrowBack(float delay = 0, float force = BlowsForce)
    {
        if (IsUnderWay)
            return;
        _blows.ThrowBack(GameClock.Time + delay, force);
        UnitUpdater.Instance.SetFighting(this);
    }

    /// <summary>A giant's blow hits it after so many seconds, and throws it so far through the air.</summary>
    public void Toss(float delay, float way)
    {
        if (_blows.IsToBeTossed)
            return;
        StopWhereItIs();
        _way.IsUnderWay = false;
        _blows.Toss(GameClock.Time + delay, way);
        UnitUpdater.Instance.SetFighting(this);
    }

    /// <summary>Its fight is lost: it stumbles after so many seconds, and strikes no more.</summary>
    public void Stumble(float delay)
    {
        (Role.Sally, Role.Drill) = (null, null);
        StopWhereItIs();
        March.IsBeaten = true;
        ThrowBack(delay, StumblesForce);
    }

    /// <summary>
    /// Stays where it is and leaps from time to time, until it has something else to do: the first time after so many seconds.
    /// </summary>
    public void Cheer(float delay, Joy joy)
    {
        StopWhereItIs();
        // Who is on a ladder comes down first.
        _way.IsUnderWay = Role.Sally?.Climbs == true;
        if (IsUnderWay)
            UnitUpdater.Instance.SetUnderWay(this);
        (Role.Sally, Role.Drill) = (null, null);
        _joy = new TrooperJoy(joy, GameClock.Time + delay, March.SwingsBanner);
        UnitUpdater.Instance.SetFighting(this);
    }

    /// <summary>Back to an ordinary stand.</summary>
    public void EndCheer()
    {
        if (_joy is null)
            return;
        _joy = null;
        GoBack();
    }

    // From there it goes to its slot.
    private void StopWhereItIs()
    {
        _way.Place = MathUtil.SwizzleXY(Owner.LocalPosition) - March.InFile;
        _way.ReturnsAt = double.PositiveInfinity;
        March.Stop();
        _blows.Stop();
        Role.Sally?.Stop();
        Role.Drill?.Stop();
        Lean(0);
    }

    /// <summary>Turns by one of the eight facings, and takes up the reserved animation once it has reached its slot.</summary>
    public void UpdateDirection(double now)
    {
        if (Book.IsPaused)
            return;
        // Who waits for his turn to run at the enemy stands ready.
        var animation = IsUnderWay && now >= _way.TurnsAt ? AnimationType.Move : Role.Sally?.Animation ?? FindTask();
        if (Marches)
            UnitUpdater.Instance.SetFighting(this);
        var facing = TroopAppearance.GetInterpolatedIndex(_facing, GetWantedFacing());
        if (facing != _facing || animation != CurrentAnimation || ActionOf(animation) != _action || TurnsLeft != GoesLeft)
            Play(animation, facing);
        else if (now >= _clipEndsAt)
            EndClip(now);
    }

    private AnimationType FindTask()
    {
        if (Waits || IsAway || WaitsToFallIn)
            return AnimationType.Idle;
        return Role.Duty is { } duty && _reserved == AnimationType.Attack ? duty : _reserved;
    }

    public void SetAnimationForce(AnimationType animation)
    {
        _reserved = animation;
        Play(animation, GetWantedFacing());
    }

    public void SetAnimationInterpolation(AnimationType animation)
    {
        var isOver = _reserved == AnimationType.Attack && animation == AnimationType.Idle;
        _reserved = animation;
        // Wherever his last blow has led him, he goes back to his slot.
        if (isOver && (Role.HasDrill || Role.Sally?.Animation is not null))
            GoBack();
    }

    public void SetPauseAnim(bool isPause) => Book.IsPaused = isPause;

    public void ChangeCampColor(Color color)
    {
        _dye.Kill();
        Sprite.Banner = color;
    }

    public void CommanderLevelup(bool isSubCommander) =>
        ShowEffect(isSubCommander ? "Troop_LevelUp_SubCommander" : "Troop_LevelUp_Commander");

    public void FadeIn(int milliseconds, float after = 0) => Fade(0, 1, milliseconds / 1000f).Delay(after);

    /// <summary>Stays behind where it stands, fades and goes back to its pool. With `after`, only when that is over.</summary>
    public void FadeOut(int milliseconds, Task? after = null)
    {
        LeaveTroop();
        var fade = Fade(Sprite.Alpha, 0, milliseconds / 1000f).OnEnd(Keep);
        if (after is { IsCompleted: false })
            HoldUntil(after, fade).Forget();
    }

    private static async Task HoldUntil(Task end, Tween fade)
    {
        fade.Pause();
        await end;
        fade.Resume();
    }

    /// <summary>It may fall soon: a large figure's pictures come by the page.</summary>
    public void ExpectFall() => Assets.ExpectLarge(FieldSprites.GetFigure(Who, "fall", Sideways).FirstOrDefault());

    /// <summary>Falls, lies for a while and goes back to its pool.</summary>
    public void Dead() => Exit.Fall();

    /// <summary>Plays the last seconds of a figure that has left its troop.</summary>
    internal void EndWith(float seconds, Action<float> show, Action end) =>
        _fade.Start(() => Tween.Float(Use, static () => 0, show, 1, seconds).Ease(Ease.Linear).OnEnd(end));

    public void OnReused() { }

    public void OnReturn()
    {
        LetGo();
        Book.Close();
        (_way, _blows, _joy, March, Role) = (new(), new(), null, new(), new());
    }

    protected override void OnDestroyed() => LetGo();

    // While the troop stands, a figure that changes its slot looks where it runs; in a fight nobody turns his back on the enemy.
    private int GetWantedFacing()
    {
        if (_provider is null || _provider.FixedDirection())
            return 0;
        if (GameClock.Time < _way.TurnsAt)
            return _facing;
        if (!IsUnderWay && _reserved == AnimationType.Salute)
            return LooksLeft ? FaceLeft : FaceRight;
        if (!IsUnderWay && Role.Drill is { Course: var course } && course != Vector2.Zero)
            return TroopAppearance.DegreeToDirectionIndex(MathUtil.GetDegree(Vector2.Zero, course));
        if (!IsUnderWay && Role.Watched is { } watched)
            return TroopAppearance.DegreeToDirectionIndex(MathUtil.GetDegree(_way.Place, watched));
        var runsAlone = IsUnderWay && _way.Ahead != Vector2.Zero && !_provider.IsMarching();
        if (Role.IsInFight && !IsAway && Vector2.Dot(_way.Ahead, TroopAppearance.Turned(Vector2.UnitY, Degrees)) < 0)
            runsAlone = false;
        var facing = TroopAppearance.DegreeToDirectionIndex(runsAlone ? MathUtil.GetDegree(Vector2.Zero, _way.Ahead) : Degrees);
        // Who trudges home is drawn from his side.
        if (March.IsBeaten && facing % TroopAppearance.DirectionHalf != 0)
            return facing < TroopAppearance.DirectionHalf ? Sideways : TroopAppearance.DirectionCount - Sideways;
        return facing;
    }

    private bool GoesLeft => _provider is { } troop && !troop.FixedDirection() && LooksLeft;

    private bool LooksLeft => Degrees > TroopAppearance.DegreePerDirection * TroopAppearance.DirectionHalf;

    // Around a fire, but for who keeps watch there.
    private bool Sits(AnimationType animation) =>
        animation == AnimationType.Idle && Role is { IsSeated: true, Watched: not null } && !IsUnderWay;

    private bool Waits => Role.Sally is not null && _reserved == AnimationType.Attack;

    // A soldier who waits for his turn holds his weapon as before a blow. A monster that fights alone stands as ever.
    private string ActionOf(AnimationType animation) =>
        Sits(animation) ? "sit"
        : March.IsBeaten && animation == AnimationType.Idle ? "aghast"
        : March.IsBeaten && animation == AnimationType.Move ? "trudge"
        : animation == AnimationType.Idle && Waits && (Role.IsLocked || _soldierId.Length > 0) ? "ready"
        : animation == AnimationType.Attack && TakesTurns && !IsUnderWay ? Role.Drill!.Action
        : Actions[(int)animation];

    private void Play(AnimationType animation, int facing)
    {
        CurrentAnimation = animation;
        _facing = facing;
        _action = ActionOf(animation);
        TurnsLeft = GoesLeft;
        Haste = Math.Clamp((_provider?.GetSpeed() ?? 0) / StepsSpeed, 1, MostHaste);
        // A blow at an enemy has a beginning.
        Book.StartsAnywhere = Role.Sally?.Animation != AnimationType.Attack && !TakesTurns;
        // Leaps turn the pages themselves.
        Show(_action, facing, _joy is not null ? Ever : null);
        _clipsPlayed = 0;
        _clipEndsAt = GameClock.Time + ClipSeconds * Chance.Between(0.5f, 1f);
    }

    private double ClipSeconds => Book.Interval * Book.Pictures.Count;

    private void EndClip(double now)
    {
        _clipEndsAt = now + ClipSeconds;
        _clipsPlayed++;
        if (
            !TakesTurns
            && Role.Duty is null
            && _particles[(int)CurrentAnimation] is { } particle
            && (particle.EffectLoop < 0 || _clipsPlayed <= particle.EffectLoop)
        )
            ShowParticle(particle, TroopAppearance.ToEffectAngle(_provider!.GetDirectionDegree()));
    }

    private void SetSoldierId(string soldierId)
    {
        _soldierId = soldierId;
        for (var i = 0; i < _particles.Length; i++)
            _particles[i] = soldierId.Length == 0 ? null : FindParticle(KnownTexts.Of($"Trooper_{soldierId}_{(AnimationType)i}"));
    }

    private static ConditionNode? FindParticle(string id) =>
        DataContext.Tables.GlobalVisualEffects.GetDataNode(id)?.ConditionList.FirstOrDefault();

    /// <summary>Shows the effect with this id in `GlobalVisualEffects`.</summary>
    internal void ShowEffect(string id) => ShowParticle(FindParticle(id), 0);

    private void ShowParticle(ConditionNode? condition, float angle)
    {
        if (_provider is not null && condition?.GetVisualEffect() is { } effect)
            SkillManager.Instance.GlobalVisualEffect(effect, Owner, angle, _provider.ConcernsPlayer());
    }

    private Tween<float> Fade(float from, float to, float seconds)
    {
        Sprite.Alpha = from;
        return _fade.Start(() => Tween.Float(Use, () => from, alpha => Sprite.Alpha = alpha, to, seconds).Ease(Ease.Linear));
    }

    /// <summary>Those who have left their troops lie there, or run over it.</summary>
    public static SceneObject? Field =>
        FieldObjectManager.Instance.CurrentFieldChangeFieldObjectData?.Parents.Get(FieldTransform.EFlag.OtherTrooper)?.Owner;

    /// <summary>Stays where it stands on the map, without its troop, whose view may be another troop's in the next frame.</summary>
    internal void LeaveTroop()
    {
        Lean(0);
        LetGo();
        var (place, scale) = (Owner.Position, Owner.Scale);
        Owner.SetParent(Field);
        Owner.Position = place;
        Owner.Scale = scale;
    }

    private void LetGo()
    {
        _provider = null;
        if (UnitUpdater.IsCreated)
            UnitUpdater.Instance.RemoveTrooperUpdater(this);
        UpdaterIndex = -1;
    }

    /// <summary>Goes back to its pool.</summary>
    internal void Keep()
    {
        if (!Owner.IsParked)
            ObjectPool.Keep(Owner);
    }
}
