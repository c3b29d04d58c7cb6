using System.Numerics;
using DataCenter;
using DataCenter.GlobalVisualEffects;

namespace Verdanth;

/// <summary>
/// One figure of a troop, such as a soldier or a leader. The troop's formation gives the figure a slot, and the figure runs there by
/// itself. Other classes move it around its slot, such as `TrooperMarch` and `TrooperBlows`. Positions are measured from the troop's
/// middle, and lengths are in formation units.
/// </summary>
public sealed class Trooper : Figure, IPooled
{
    // Sorting orders; a higher one is drawn above the others. Towers, rocks and trees do not hide a `Standing` figure, and a ladder does
    // not hide a `Climbing` one. A figure `Behind` a gatehouse is hidden.
    private const int Standing = 1;
    private const int Behind = -1;
    private const int Climbing = 3;

    // The sorting order of an army's leader before a city: above all effects of skills.
    private const int SiegeLeader = 7;

    // The colour of a figure in the dark below a gatehouse's arch.
    private static readonly Color Archway = Color.Parse("#2c2a34");

    // Seconds in which a figure changes from another army's colour to its own, when it takes the place of a figure of that army.
    private const float DyeSeconds = 0.8f;

    // The number of pictures in the walking animation. Each figure begins with a random one, so that figures beside each other do not set
    // the same foot down together.
    private const int StepPictures = 8;

    // Arrows and stones start this high above the ground.
    private const float ShotHeight = 2;

    // How far a blow throws a figure back.
    private const float BlowThrow = 1.3f;

    // How far a figure stumbles back when its fight is lost.
    private const float StumbleThrow = 2.2f;

    // A figure that is thrown back leans by this many degrees for each formation unit of the throw.
    private const float LeanDegrees = 15;

    // Up to this speed, in formation units a second, a figure's steps take their usual time. If the figure is faster, its steps are
    // quicker, too, but at most `MostHaste` times as quick.
    private const float UsualStepsSpeed = 6.5f;
    private const float MostHaste = 1.6f;

    // The height of the knees, as a fraction of the figure's height.
    private const float Knees = 0.17f;

    // Seconds for which each picture of a celebrating figure shows. The value is so large that the pictures never change by themselves:
    // `Leap` chooses them.
    private const double Forever = 1e6;

    // Facings of figures that celebrate. They look down the map to the right or to the left, so that their faces are seen.
    private const int FaceRight = 3;
    private const int FaceLeft = 5;

    // The names of the drawings for the first four values of `AnimationType`. Its further values are only for bosses.
    private static readonly string[] Actions = ["walk", "strike", "idle", "salute"];

    private readonly TweenSlot _fade = new(),
        _dye = new();
    private readonly ConditionNode?[] _particles = new ConditionNode?[Actions.Length];
    private ITroopDataProvider? _provider;
    private string _soldierId = "";

    // The animation that the figure begins once it has reached its slot.
    private AnimationType _reserved;

    // The animation and the direction that the figure shows now, and how far the animation has come.
    private string _action = "";
    private int _facing;
    private double _clipEndsAt;
    private int _clipsPlayed;

    // The troop's position on the map when `MeasureTroopsStep` was last called.
    private Vector2 _lastTroopPlace;

    // What moves the figure. `_joy` is null unless the figure celebrates a victory.
    private TrooperWay _way = new();
    private TrooperBlows _blows = new();
    private TrooperJoy? _joy;

    public TrooperMarch March { get; private set; } = new();

    public TrooperRole Role { get; private set; } = new();

    /// <summary>The ways in which the figure can leave its troop.</summary>
    public TrooperExit Exit => new(this, Sprite);

    /// <summary>The figure's slot, measured along the troop's direction: x to the right, y ahead.</summary>
    public Vector2 LocalPosition => _way.Slot;

    /// <summary>
    /// The area that the figure's drawing covers, in formation units from the troop's middle. For a figure that has left its troop, it is
    /// the area on the map.
    /// </summary>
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

    /// <summary>The first picture of what the figure does now; null without a drawing.</summary>
    public Sprite? Picture => Book.Pictures.FirstOrDefault();

    /// <summary>From the figure's feet to the top of its drawing.</summary>
    public float Height => Body.Top - Owner.LocalPosition.Y;

    /// <summary>Whether the figure's feet are in the water.</summary>
    public bool Wades => Sprite.Sunk > 0;

    /// <summary>Whether the figure is one of the commanders of its troop: the leader or the one beside him.</summary>
    public bool Leads { get; private set; }

    /// <summary>Whether the figure leads the boss's band on a stage of the adventure.</summary>
    public bool IsStagesBoss => Leads && _provider is { IsStagesBoss: true };

    /// <summary>The kind of soldier; null for a figure that is no soldier.</summary>
    public EUnitAppearance? Kind => DataContext.Tables.Soldier.GetDataNode(_soldierId)?.UnitAppearance;

    /// <summary>The direction in which the figure looks in a fight, in degrees clockwise from up.</summary>
    public int Degrees => Role.Turn(_provider?.GetDirectionDegree() ?? 0);

    public AnimationType CurrentAnimation { get; private set; } = AnimationType.Idle;

    public bool IsUnderWay => _way.IsUnderWay;

    /// <summary>Whether the figure can be seen. It cannot while it is still inside the gate from which its army comes.</summary>
    public bool IsSeen => Sprite.Alpha > 0;

    /// <summary>Whether the figure is still on its way to its slot after a call of `FallBehind`.</summary>
    public bool FallsBehind => IsUnderWay && _way.FallsBehind;

    /// <summary>Where the figure stands, or where it is going.</summary>
    public Vector2 Goal => _way.Goal;

    /// <summary>
    /// Whether the figure must be moved in each frame even after it has reached its slot, for example because it fights, marches or
    /// celebrates.
    /// </summary>
    public bool IsAgile =>
        Role is not { Sally: null, Drill: null } || _blows.AreFelt || IsAway || _joy is not null || March.Strays || Marches || March.Grows;

    private bool IsAway => _way.ReturnsAt < double.PositiveInfinity;

    private bool Marches => CurrentAnimation == AnimationType.Move && IsOnMarch;

    // Whether the figure's army marches. This is true even if the figure itself has not set out yet.
    private bool IsOnMarch => !Role.IsInFight && _provider is { } troop && troop.IsMarching();

    private bool WaitsToFallIn => _way.FallsBehind && GameClock.Time < _way.TurnsAt;

    private bool TakesTurns => Role.HasDrill && _reserved == AnimationType.Attack && !IsAway;

    /// <summary>A random number from 0 to 1, by which the figure's movements differ from those of other figures.</summary>
    internal float Luck { get; private set; }

    /// <summary>How far up the map the figure is, in formation units. Two figures that fight each other have the same value.</summary>
    internal float AlongLine
    {
        get
        {
            var troop = _provider!.GetTrooperBaseTransform();
            return troop.Position.Y / troop.Scale.Y + _way.Place.Y;
        }
    }

    internal bool TroopLooksLeft => TroopAppearance.Turned(Vector2.UnitY, _provider!.GetDirectionDegree()).X < 0;

    /// <summary>The figure's index in the list of `UnitUpdater`; -1 when it is not there.</summary>
    internal int UpdaterIndex { get; set; } = -1;

    /// <summary>Whether `UnitUpdater` moves the figure around its slot in each frame.</summary>
    internal bool IsFighter { get; set; }

    /// <summary>
    /// Makes the figure part of a troop. If `soldierId` is given, the figure shows the effects of that kind of soldier, such as arrows.
    /// </summary>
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

    /// <summary>Gives the figure a new role, which ends all that it did in the old one.</summary>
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
    /// Lets the figure run at the enemy from time to time. `reach` is how far it runs, in formation units; with 0 it stays in its slot.
    /// `patience` is the longest wait between two runs, in seconds. `climb` is how far the figure climbs up a ladder, in formation units.
    /// If `pounces` is true, the figure leaps at the enemy, as a beast without a rider does.
    /// </summary>
    public void SetReach(float reach, float patience = 0, float climb = 0, bool pounces = false)
    {
        Role.Sally = reach > 0 ? new TrooperSally(this, reach, patience, climb, pounces) : null;
        Sprite.SortingOrder = climb > 0 ? Climbing : Standing;
        if (reach > 0)
            UnitUpdater.Instance.SetFighting(this);
    }

    /// <summary>
    /// Lets the figure repeat a drill during a fight. The first round begins `after` seconds after the start of the fight; that of a charge
    /// begins when the rider reaches his slot. `mark` is where a rider or a runner strikes, measured from the slot: x away from the fight's
    /// middle, y ahead.
    /// </summary>
    public void TakeDrill(Drill drill, double after = 0, Vector2 mark = default)
    {
        Role.Drill = drill == Drill.None ? null : new TrooperDrill(this, drill, after, mark);
        if (Role.HasDrill)
            UnitUpdater.Instance.SetFighting(this);
    }

    /// <summary>Draws the leader of a siege above all effects of skills, although he stands behind his soldiers.</summary>
    public void StandOut() => Sprite.SortingOrder = SiegeLeader;

    /// <summary>
    /// Sets the figure's rank and size on the march. Ranks count from 1; leaders, and all figures that do not march, have 0. The figure
    /// gets its size slowly, or at once with `immediate`.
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
        // When a column turns, the ranks farther back turn a moment later.
        if (!IsUnderWay)
            _way.TurnsAt = Marches ? GameClock.Time + March.SecondsToTurn : 0;
        _way.IsUnderWay = !Geometry.Same(_way.Goal, _way.Place);
        if (IsUnderWay && UpdaterIndex >= 0)
            UnitUpdater.Instance.SetUnderWay(this);
    }

    // Sends the figure to its slot, wherever it is.
    private void GoBack() => SetLocalPosition(LocalPosition, immediate: false);

    /// <summary>
    /// Sends the figure away from its slot for a while during a fight. `way` is how far it runs, in formation units: x down the screen, y
    /// ahead. The figure comes back after this many seconds, or when it gets another slot.
    /// </summary>
    public void Evade(Vector2 way, float seconds)
    {
        GoTo(LocalPosition + way, immediate: false);
        _way.ReturnsAt = GameClock.Time + seconds;
        _way.CalmDown(_way.ReturnsAt);
        UnitUpdater.Instance.SetFighting(this);
    }

    /// <summary>Puts the figure at this position, from where it runs to its slot.</summary>
    public void StartFrom(Vector2 place)
    {
        MoveTo(place - March.InFile);
        GoBack();
    }

    /// <summary>
    /// Puts the figure at `place`, from where it runs to its slot at the time `from`. Until then it stands there like `other`, the figure
    /// whose place it takes; null if it takes nobody's place.
    /// </summary>
    public void TakePlace(Vector2 place, double from, Trooper? other)
    {
        _way.CalmDown(from);
        StartFrom(place);
        _way.TurnsAt = from;
        if (other is not null)
            StandAs(other);
    }

    /// <summary>
    /// Lets the figure stand and face the same way as `other`, whose place it takes. Its colour changes from that of `other` to its own.
    /// </summary>
    public void StandAs(Trooper other)
    {
        Play(AnimationType.Idle, other._facing);
        if (other.Sprite.Banner is { } from && Sprite.Banner is { } to && from != to)
            _dye.Start(() => Tween.Float(Use, static () => 0, part => Sprite.Banner = Color.Mix(from, to, part), 1, DyeSeconds));
    }

    /// <summary>
    /// Lets the figure go to its slot slowly while its army marches on. If the slot is farther back, the army passes the figure, so that it
    /// need not turn round. Before that, the figure stands still for `after` seconds.
    /// </summary>
    public void FallBehind(float after, bool keepsClose = false)
    {
        (_way.FallsBehind, _way.KeepsClose) = (true, keepsClose);
        _way.TurnsAt = GameClock.Time + after;
        MeasureTroopsStep();
    }

    /// <summary>
    /// Keeps a figure that falls behind as far from its slot on the map as it is, when its troop is drawn `part` times as large.
    /// </summary>
    public void KeepWay(float part)
    {
        if (FallsBehind)
            MoveTo(Goal + (_way.Place - Goal) / part);
    }

    // Returns how far the troop has moved since the last call.
    private Vector2 MeasureTroopsStep()
    {
        var troop = _provider!.GetTrooperBaseTransform();
        var (before, now) = (_lastTroopPlace, MathUtil.SwizzleXY(troop.Position));
        _lastTroopPlace = now;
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

    /// <summary>Moves the figure around its slot, for example when it runs at the enemy, is thrown back or leaps for joy.</summary>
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

    /// <summary>Tells the troop that the figure's weapon comes down on the enemy.</summary>
    internal void Strike() => _provider!.OnBlow(this);

    /// <summary>Lets an arrow or a stone fly from the figure.</summary>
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
        Owner.LocalAngles = new Vector3(0, 0, units * LeanDegrees);
    }

    /// <summary>
    /// The figure's position on the map as if its army marched in ranks. Over a bridge or through a gate the army goes in file, and the
    /// figure is drawn elsewhere.
    /// </summary>
    public Vector2 InRank => MathUtil.SwizzleXY(Owner.Position) - March.InFile * (Owner.Parent?.Scale.X ?? 1);

    /// <summary>
    /// Draws the figure beside its slot while its army goes in file over a bridge or through a gate. `way` is the distance from the slot,
    /// in formation units.
    /// </summary>
    public void GoInFile(Vector2 way)
    {
        Owner.LocalPosition += new Vector3(way - March.InFile, 0);
        March.InFile = way;
    }

    /// <summary>Whether the figure is behind a gatehouse, or in its gate.</summary>
    public bool IsBehind => Sprite.SortingOrder < Standing;

    /// <summary>
    /// Draws the figure behind a gatehouse or before it. `seen` is how much of the figure shows, and `lit` how far it has come out of the
    /// dark below the arch, both from 0 to 1.
    /// </summary>
    public void GoBehind(bool isBehind, float seen, float lit)
    {
        Sprite.SortingOrder = isBehind ? Behind : Standing;
        Sprite.Color = Color.Mix(Archway, March.Shade, isBehind ? 1 : lit).WithAlpha(seen);
    }

    /// <summary>Lets the figure run back into its rank, after its army has gone in file.</summary>
    public void LeaveFile()
    {
        var (place, isBeside) = (MathUtil.SwizzleXY(Owner.LocalPosition), !Geometry.Same(March.InFile, Vector2.Zero));
        March.InFile = Vector2.Zero;
        GoBehind(false, 1, 1);
        if (isBeside)
            StartFrom(place);
    }

    /// <summary>Lets the figure stand in water: 0 is on land, 1 up to the knees.</summary>
    public void Wade(float depth) => Sprite.Sunk = depth * Knees;

    /// <summary>Throws the figure back by `force` formation units when a blow hits it, after `delay` seconds.</summary>
    public void ThrowBack(float delay = 0, float force = BlowThrow)
    {
        if (IsUnderWay)
            return;
        _blows.ThrowBack(GameClock.Time + delay, force);
        UnitUpdater.Instance.SetFighting(this);
    }

    /// <summary>Throws the figure through the air by `way` formation units when a giant's blow hits it, after `delay` seconds.</summary>
    public void Toss(float delay, float way)
    {
        if (_blows.IsToBeTossed)
            return;
        StopWhereItIs();
        _way.IsUnderWay = false;
        _blows.Toss(GameClock.Time + delay, way);
        UnitUpdater.Instance.SetFighting(this);
    }

    /// <summary>Lets the figure stumble after `delay` seconds, since its fight is lost. It strikes no more.</summary>
    public void Stumble(float delay)
    {
        (Role.Sally, Role.Drill) = (null, null);
        StopWhereItIs();
        March.IsBeaten = true;
        ThrowBack(delay, StumbleThrow);
    }

    /// <summary>
    /// Keeps the figure where it is and lets it leap for joy from time to time, until `EndCheer` is called. The first leap comes after
    /// `delay` seconds.
    /// </summary>
    public void Cheer(float delay, Joy joy)
    {
        StopWhereItIs();
        // A figure on a ladder comes down first.
        _way.IsUnderWay = Role.Sally?.Climbs == true;
        if (IsUnderWay)
            UnitUpdater.Instance.SetUnderWay(this);
        (Role.Sally, Role.Drill) = (null, null);
        _joy = new TrooperJoy(joy, GameClock.Time + delay, March.SwingsBanner);
        UnitUpdater.Instance.SetFighting(this);
    }

    /// <summary>Ends the joy, and sends the figure back to its slot.</summary>
    public void EndCheer()
    {
        if (_joy is null)
            return;
        _joy = null;
        GoBack();
    }

    // Stops the figure where it is now, whatever moves it.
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

    /// <summary>
    /// Turns the figure towards where it should look, by one of the eight facings at a time. Once the figure has reached its slot, this
    /// also begins the animation that it should show there.
    /// </summary>
    public void UpdateDirection(double now)
    {
        if (Book.IsPaused)
            return;
        // A figure that waits between two runs at the enemy has no animation from `Sally`, so `FindTask` chooses one.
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
        // Sends the figure back to its slot, since its last blow may have led it away from there.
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

    public void FadeTo(float alpha, int milliseconds) => Fade(Sprite.Alpha, alpha, milliseconds / 1000f);

    /// <summary>
    /// Leaves the figure where it stands, fades it, and returns it to its pool. If `after` is given, the fade begins when that task has
    /// ended.
    /// </summary>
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

    /// <summary>Loads the drawings of the figure's fall in advance.</summary>
    public void ExpectFall() => Assets.ExpectLarge(FieldSprites.GetFigure(Who, "fall", Sideways).FirstOrDefault());

    /// <summary>Lets the figure fall, lie for a while and return to its pool.</summary>
    public void Dead() => Exit.Fall();

    /// <summary>
    /// Calls `show` in each frame for this many seconds, with the fraction of them that is over (0 to 1), and then `end`. It is for figures
    /// that have left their troop.
    /// </summary>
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

    // Returns the facing to which the figure turns. While the troop stands, a figure that changes its slot looks where it runs. In a fight,
    // a figure turns its back on the enemy only while it evades him or comes back in its drill.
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
        // For a beaten figure that walks home, there are only drawings from its side.
        if (March.IsBeaten && facing % TroopAppearance.DirectionHalf != 0)
            return facing < TroopAppearance.DirectionHalf ? Sideways : TroopAppearance.DirectionCount - Sideways;
        return facing;
    }

    private bool GoesLeft => _provider is { } troop && !troop.FixedDirection() && LooksLeft;

    private bool LooksLeft => Degrees > TroopAppearance.DegreePerDirection * TroopAppearance.DirectionHalf;

    // Whether the figure sits at a camp's fire. Only the camp's guard stands.
    private bool Sits(AnimationType animation) =>
        animation == AnimationType.Idle && Role is { IsSeated: true, Watched: not null } && !IsUnderWay;

    private bool Waits => Role.Sally is not null && _reserved == AnimationType.Attack;

    // Returns the name of the drawings to show. A soldier who waits for his next blow holds his weapon ready. A monster that fights alone
    // just stands.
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
        Haste = Math.Clamp((_provider?.GetSpeed() ?? 0) / UsualStepsSpeed, 1, MostHaste);
        // A blow at an enemy must begin with the first picture of its animation. Other animations may begin with any picture.
        Book.StartsAnywhere = Role.Sally?.Animation != AnimationType.Attack && !TakesTurns;
        // While the figure celebrates, `Leap` changes the pictures.
        Show(_action, facing, _joy is not null ? Forever : null);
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

    /// <summary>The parent of figures that have left their troops.</summary>
    public static SceneObject? Field =>
        FieldObjectManager.Instance.CurrentFieldChangeFieldObjectData?.Parents.Get(FieldTransform.EFlag.OtherTrooper)?.Owner;

    /// <summary>
    /// Takes the figure out of its troop, and leaves it where it stands on the map. It must not depend on the troop's view any more, which
    /// may show another troop in the next frame.
    /// </summary>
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

    /// <summary>Returns the figure to its pool.</summary>
    internal void Keep()
    {
        if (!Owner.IsParked)
            ObjectPool.Keep(Owner);
    }
}
