using System.Numerics;
using DataCenter;
using DataCenter.GlobalVisualEffects;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// One figure of a troop. Its appearance gives it a slot; it runs there by itself, turns step by step, and throws the particles of what it
/// does. Places are relative to the troop, in units of the formation.
/// </summary>
public sealed class Trooper : Figure, IPooled
{
    // Units a second.
    private const float LeastSpeed = 4;

    // Farther from its slot than this, a figure hurries.
    private const float FarAway = 8;

    // After a fight, and when one runs from his place, nobody's speed is his troop's for so many seconds: units a second.
    private const double CalmSeconds = 2.5;
    private const float CalmSpeed = 8;

    // The fallen are thrown back, lie for a while and fade. Their arms stay a little longer.
    private const float LeastFall = 1.8f,
        LongestFall = 2.8f,
        VanishSeconds = 1.1f,
        FlightSeconds = 0.36f,
        Tumble = 35,
        FallDegrees = 80,
        ThrownUp = 0.9f;

    // How far, in units of the formation, and by how many degrees to either side: no two lie on one another.
    private static readonly Vector2 ThrownBack = new(0.7f, 3);
    private const float ThrownAside = 40;

    // No tower, rock or tree hides who stands, and no ladder who climbs it; who has fallen lies below them all.
    private const int Standing = 1,
        Climbing = 3,
        Lying = -1;

    // Above all that a skill throws about.
    private const int LeadingSiege = 7;

    // Degrees by which the fallen lie aslant. They keep their side's colours, but are darker than who stands, and the ground shows through them.
    private const float Aslant = 9;
    private static readonly Color Fallen = Color.Parse("#ddd5d0");
    private const float FallensAlpha = 0.88f;

    // Whose drawing is so wide by its height has a long body: it rolls over on its side, where it looks so flat.
    private const float Long = 1.1f,
        Flatness = 0.7f;

    // Who flees, in units of the formation a second; from that part of his way on he is lost to sight.
    private const float FleeSpeed = 11,
        FleeSeconds = 2.4f,
        LostFrom = 0.7f;

    // Who goes in at a gate, in units of the formation a second, and so many of them before it he fades.
    public const float EnterSpeed = 8;
    private const float EnteredFrom = 4.5f;

    // Pictures of a step: no two neighbours set the same foot down together.
    private const int StepPictures = 8;

    // One in front runs at the enemy, strikes and steps back; then he waits.
    private const float RunSeconds = 0.36f,
        StrikeSeconds = 0.62f,
        ReturnSeconds = 0.5f,
        BlowAfter = 0.2f;

    // Who has a long way to the enemy takes longer for it: units a second.
    private const float RunSpeed = 16,
        ReturnSpeed = 12;

    // On a ladder: units a second.
    private const float ClimbSpeed = 1.5f,
        DescentSpeed = 2.4f;

    // Who has an enemy before him draws back before he strikes; the more, the farther.
    private const float Windup = 3.2f;

    // How high a beast is that leaps at its enemy.
    private const float BeastsLeap = 1.7f;

    // Arrows and stones begin so high above the ground.
    private const float ShotHeight = 2;

    // Two who fight each other strike by turns, one in each half of so many seconds; by how much of a turn their neighbours are later, for each
    // unit along the line.
    private const double DuelSeconds = 1.9;
    private const float DuelsAlong = 0.1f;

    // How far a blow throws one back, and how far he stumbles whose fight is lost. For each unit he leans by so many degrees; how high he flies,
    // and how fast he is in his place again.
    private const float BlowsForce = 1.3f,
        StumblesForce = 2.2f,
        Leaning = 15,
        ThrownHigh = 1.5f,
        Recovery = 6;

    // Who is thrown through the air flies, lies there and runs back: seconds, how high for each unit of his way, and as he leans when he lies.
    private const float TossSeconds = 0.6f,
        LiesSeconds = 0.45f,
        TossHeight = 0.5f,
        OnHisBack = 5.4f;

    // Who comes to a city's wall while others rush has caught up with them after so many seconds.
    private const float CatchUpSeconds = 1;

    // The line where both sides meet bends to and fro: in units of the formation, in seconds, and by how much of a turn for each unit along it.
    private const float LineBends = 1.1f,
        BendSeconds = 7,
        BendsAlong = 0.045f;

    // On the march ranks fall back and close up one after another, and nobody keeps his place in them to the inch: in units of the formation
    // ahead and aside.
    private static readonly Vector2 RankStrays = new(0.35f, 0.6f),
        ManStrays = new(0.2f, 0.2f);
    private const float StraySeconds = 2.8f,
        RanksDelay = 0.06f,
        StrayHaste = 3;

    // Whoever marches rises a little with each of his steps, one rank after another, and nobody quite as his neighbour.
    private const float MarchStepSeconds = 0.3f,
        MarchStepHeight = 0.34f,
        RanksPart = 0.22f,
        MansPart = 0.35f;

    // A banner swings over who marches with it: to either side by so much of what a blow makes one lean.
    private const float BannerSwing = 0.5f;
    private const double SwingSeconds = 1.7;

    // Of the bow behind who leads: half its width, and how far up the map it leads.
    private static readonly Vector2 Bow = new(4.8f, 4.6f);

    // Each rank is a little smaller and darker than the one before it, and turns so many seconds later.
    private const float Dwindling = 0.03f,
        Dimming = 0.03f,
        TurnDelay = 0.14f;

    // Units a second for which its usual steps are long enough; who marches faster makes more of them, up to so many times as many.
    private const float StepsSpeed = 6.5f,
        MostHaste = 1.6f;

    // Of its size in a second. Nobody is seen to grow on the march.
    private const float Growth = 0.6f,
        MarchGrowth = 0.06f;
    private static readonly Color Dim = Color.Parse("#30284c");

    // Of its height, what lies below the knees.
    private const float Knees = 0.17f;

    // Who has won leaps for joy, once in each wave that runs through his army. From these parts of a leap's height on he is drawn with his weapon
    // higher; who carries the banner swings it all the time.
    private const float FirstLift = 0.2f,
        SecondLift = 0.7f,
        JoysSwing = 5;

    // Seconds for which a book stays where it is.
    private const double Ever = 1e6;

    // Who has won shows his face: he looks down the map, aside to the right or to the left.
    private const int FaceRight = 3,
        FaceLeft = 5;

    // By AnimationType; bosses alone do more.
    private static readonly string[] Actions = ["walk", "strike", "idle", "salute"];

    private readonly TweenSlot _fade = new();
    private readonly ConditionNode?[] _particles = new ConditionNode?[Actions.Length];
    private ITroopDataProvider? _provider;
    private string _soldierId = "";
    private Vector2 _place,
        _target,
        _way;
    private bool _isUnderWay;
    private int _facing = -1;
    private AnimationType _reserved = AnimationType.Idle;
    private double _clipEndsAt;
    private int _clipsPlayed;

    // In a fight: how far he runs at the enemy, 0 for one who does not; when he sets out, and how far he has been thrown back.
    private float _reach,
        _climb,
        _patience,
        _thrown,
        _force,
        _leaning;
    private double _thrownAt = double.PositiveInfinity,
        _tossedAt = double.PositiveInfinity;
    private float _toss;

    // It has run from its slot, and goes back there then.
    private double _returnsAt = double.PositiveInfinity;

    // Of its drill: where it strikes, how long after a fight's beginning the first turn is, which one it has last begun, and what it does now.
    private Drill _drill;
    private Vector2 _mark;
    private double _turnsAfter,
        _turn = double.NaN,
        _cameAt;
    private bool _takesPart,
        _catchesUp,
        _hasActed;
    private DrillMoment _moment;
    private Vector2 _course;

    // Above the ground, in a leap at the enemy.
    private float _leap;

    // From its slot on the march, and by how much of a turn it is ahead of others there.
    private Vector2 _stray;
    private float _luck;
    private int _rank;

    // By how much larger it is drawn than in a camp.
    private float _stature = 1,
        _wantedStature = 1;
    private double _turnsAt,
        _calmUntil;

    private double _sallyAt;
    private bool _hasStruck;
    private AnimationType? _sally;
    private string _action = "";
    private double _leapsFrom = double.PositiveInfinity;
    private Joy _joy;

    /// <summary>Its slot before the troop's turn: x to the right, y ahead.</summary>
    public Vector2 LocalPosition { get; private set; }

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

    /// <summary>From its feet to the top of what is drawn, in units of the formation.</summary>
    public float Height => Body.Top - Owner.LocalPosition.Y;

    /// <summary>Its feet are in the water.</summary>
    public bool Wades => Sprite.Sunk > 0;

    /// <summary>It leads its troop, or rides beside who does.</summary>
    public bool Leads { get; set; }

    /// <summary>Its slot does not turn with the troop.</summary>
    public bool IsSeated { get; set; }

    /// <summary>Its slot is one of a fight.</summary>
    public bool IsInFight
    {
        get;
        set
        {
            if (field && !value)
                _calmUntil = GameClock.Time + CalmSeconds;
            field = value;
        }
    }

    /// <summary>It has left its troop's ranks and fights man against man, where both sides meet.</summary>
    public bool IsLocked { get; set; }

    /// <summary>Where both sides meet: it goes along as the line bends.</summary>
    public bool IsInFront { get; set; }

    /// <summary>It storms a city's other wall than its army, and looks there: the same way, but for right and left.</summary>
    public bool IsAcross { get; set; }

    /// <summary>By how many degrees its enemy is farther down the screen than its army looks, below 0 farther up.</summary>
    public int Slant { get; set; }

    /// <summary>Where it looks when it fights, clockwise from up.</summary>
    public int Degrees
    {
        get
        {
            var degrees = _provider?.GetDirectionDegree() ?? 0;
            if (IsAcross && degrees != 0)
                return 360 - degrees;
            return (degrees + 360 + (degrees < 180 ? Slant : -Slant)) % 360;
        }
    }

    /// <summary>Its blow sweeps away all who are near: it leads, or rides at them.</summary>
    public bool IsMighty { get; set; }

    /// <summary>It has no weapon but its teeth, and leaps at the enemy.</summary>
    public bool Pounces { get; set; }

    /// <summary>It carries its army's banner.</summary>
    public bool SwingsBanner { get; set; }

    /// <summary>On the march it crosses behind this one in a bow, so that its banner is seen over him.</summary>
    public Trooper? Skirts { get; set; }

    /// <summary>It has lost its fight, and goes home with its head bowed.</summary>
    public bool IsBeaten { get; set; }

    /// <summary>While it stands it looks there, and not where the troop does.</summary>
    public Vector2? Watched { get; set; }

    /// <summary>What it does at its place while its troop fights; null for what all do.</summary>
    public AnimationType? Duty { get; set; }

    public AnimationType CurrentAnimation { get; private set; } = AnimationType.Idle;

    public bool IsUnderWay => _isUnderWay;

    /// <summary>
    /// In a fight it runs so far at the enemy from time to time; with 0 it keeps its place. `patience` is the longest wait, and `climb` how far it
    /// gets up a ladder on its way.
    /// </summary>
    public void SetReach(float reach, float patience = 0, float climb = 0)
    {
        if (climb > 0 != _climb > 0)
            Sprite.SortingOrder = climb > 0 ? Climbing : Standing;
        (_reach, _patience, _climb) = (reach, patience, climb);
        _sallyAt = GameClock.Time + Chance.Between(0, patience);
        if (reach > 0)
            UnitUpdater.Instance.SetFighting(this);
    }

    /// <summary>
    /// In a fight it does this by turns with the enemy's men, from so many seconds after it has begun. A rider or one who rushes strikes at `mark`,
    /// from his slot: x away from the fight's middle, y ahead.
    /// </summary>
    public void TakeDrill(Drill drill, double after = 0, Vector2 mark = default)
    {
        (_drill, _turnsAfter, _mark) = (drill, after, mark);
        if (drill != Drill.None)
            UnitUpdater.Instance.SetFighting(this);
    }

    /// <summary>It has no part in a fight any more, or gets another one.</summary>
    public void StandDown()
    {
        if (IsAgile)
            StopWhereItIs();
        IsLocked = IsInFront = IsMighty = Pounces = IsAcross = false;
        Slant = 0;
        SetReach(0);
        TakeDrill(Drill.None);
    }

    public bool HasDrill => _drill != Drill.None;

    private bool TakesTurns => HasDrill && _reserved == AnimationType.Attack && !IsAway;

    private bool IsAway => _returnsAt < double.PositiveInfinity;

    /// <summary>It has something to do in each frame beside its way to its slot.</summary>
    public bool IsAgile =>
        _reach > 0
        || HasDrill
        || _thrown > 0
        || _thrownAt < double.PositiveInfinity
        || _tossedAt < double.PositiveInfinity
        || IsAway
        || Leaps
        || _stray != Vector2.Zero
        || Marches
        || _stature != _wantedStature;

    private bool Marches => CurrentAnimation == AnimationType.Move && !IsInFight && _provider is { } troop && troop.IsMarching();

    /// <summary>Where it stands or is on its way to, from the troop's middle.</summary>
    public Vector2 Goal => _target;

    /// <summary>Where `UnitUpdater` lists it; -1 when it does not.</summary>
    internal int UpdaterIndex { get; set; } = -1;

    /// <summary>`UnitUpdater` has it among those that it moves around their places.</summary>
    internal bool IsFighter { get; set; }

    /// <summary>When it last moved around its place it only marched.</summary>
    internal bool IsInRank { get; private set; }

    /// <summary>Joins a troop. With a soldier's id it throws the particles of that kind.</summary>
    public void Initialize(ITroopDataProvider provider, string animationKey, string soldierId = "")
    {
        _provider = provider;
        Who = animationKey;
        Sprite.SortingOrder = Standing;
        Sprite.Sunk = 0;
        Pace = Chance.Between(0.95f, 1.05f);
        KeepsStep = provider.GetObjectType() is EFieldObjectType.UserTroop or EFieldObjectType.RallyTroop;
        _luck = Chance.Unit();
        SetSoldierId(soldierId);
        Book.StepsAhead = Chance.Below(StepPictures);
        UnitUpdater.Instance.InsertTrooperUpdater(this);
    }

    /// <summary>0 for who leads and for all who do not march; the ranks behind count up. It grows to its size there in a moment, or at once.</summary>
    public void TakeRank(int rank, float size, bool immediate)
    {
        _wantedStature = size * (1 - Dwindling * rank);
        if (immediate)
            SetStature(_wantedStature);
        else if (_stature != _wantedStature)
            UnitUpdater.Instance.SetFighting(this);
        if (rank == _rank)
            return;
        _rank = rank;
        Sprite.Color = Color.Mix(Color.White, Dim, Dimming * rank).WithAlpha(Sprite.Alpha);
    }

    private void SetStature(float stature)
    {
        Owner.LocalScale *= stature / _stature;
        _stature = stature;
    }

    public void SetLocalPosition(Vector2 slot, bool immediate)
    {
        LocalPosition = slot;
        GoTo(slot, immediate);
    }

    private void GoTo(Vector2 slot, bool immediate)
    {
        if (IsAgile)
            StopWhereItIs();
        _target = IsSeated ? slot : TroopAppearance.PlaceOf(slot, _provider?.GetDirectionDegree() ?? 0, IsInFight);
        if (immediate)
        {
            UpdatePositionImmediate();
            return;
        }
        // In a column on its way those behind go on for a moment before they turn.
        if (!_isUnderWay)
            _turnsAt = Marches ? GameClock.Time + _rank * TurnDelay : 0;
        _isUnderWay = !Geometry.Same(_target, _place);
        if (_isUnderWay && UpdaterIndex >= 0)
            UnitUpdater.Instance.SetUnderWay(this);
    }

    /// <summary>In a fight it runs from its slot, so far down the screen and ahead, and comes back after so many seconds or when it gets another one.</summary>
    public void Evade(Vector2 way, float seconds)
    {
        GoTo(LocalPosition + way, immediate: false);
        _returnsAt = GameClock.Time + seconds;
        _calmUntil = _returnsAt + CalmSeconds;
        UnitUpdater.Instance.SetFighting(this);
    }

    /// <summary>Runs to its slot from there, as seen from the troop's middle.</summary>
    public void StartFrom(Vector2 place)
    {
        MoveTo(place);
        SetLocalPosition(LocalPosition, immediate: false);
    }

    public void UpdatePositionImmediate()
    {
        _isUnderWay = false;
        MoveTo(_target);
    }

    public void UpdatePosition(float seconds)
    {
        if (!_isUnderWay || Book.IsPaused)
            return;
        if (GameClock.Time < _turnsAt)
            return;
        var distance = Vector2.Distance(_place, _target);
        var speed =
            GameClock.Time < _calmUntil
                ? CalmSpeed * MathF.Max(1, distance / FarAway)
                : MathF.Max(LeastSpeed, _provider!.GetSpeed()) * (distance > FarAway ? MathF.Sqrt(distance) : 1);
        var step = speed * seconds;
        if (distance <= step)
        {
            UpdatePositionImmediate();
            return;
        }
        _way = (_target - _place) / distance;
        MoveTo(_place + _way * step);
    }

    /// <summary>A sally, a blow that throws it back, a leap for joy: what moves it around its place.</summary>
    public void UpdateFight(double now, float seconds)
    {
        if (_provider is null || Book.IsPaused)
            return;
        if (_stature != _wantedStature)
        {
            var step = (IsInFight ? Growth : MarchGrowth) * seconds;
            SetStature(Math.Clamp(_wantedStature, _stature - step, _stature + step));
        }
        if (now >= _returnsAt)
            SetLocalPosition(LocalPosition, immediate: false);
        if (_isUnderWay)
            return;
        var (ahead, marches) = (TroopAppearance.Turned(Vector2.UnitY, Degrees), Marches);
        IsInRank = marches;
        if (now >= _thrownAt)
            (_thrown, _thrownAt) = (_force, double.PositiveInfinity);
        else if (_thrown > 0)
            _thrown = MathF.Max(0, _thrown - _thrown * Recovery * seconds - 0.1f * seconds);
        var swing = SwingsBanner && marches ? BannerSwing * MathF.Sin((float)(now / SwingSeconds % 1) * MathF.Tau) : 0;
        var (back, up, lies) = Fly(now);
        Lean(swing + (ahead.X < 0 ? -_thrown - lies : _thrown + lies));
        Stray(now, ahead, marches, seconds);
        var sally = now >= _tossedAt ? 0 : Sally(now);
        var place = _place + _stray + ahead * (sally * _reach - _thrown - back) + TakeTurn(now);
        place.Y += _leap + sally * _climb + up;
        if (_thrown > 0)
            place.Y += ThrownHigh * _thrown * MathF.Max(0, 1 - _thrown / _force);
        if (IsInFront)
            place.X += BendOfLine(now) + _provider.LinesShift;
        if (marches)
            place.Y +=
                MarchStepHeight
                * MathF.Abs(MathF.Sin((float)(now / MarchStepSeconds % 2 + _rank * RanksPart + _luck * MansPart) * MathF.PI));
        if (now >= _leapsFrom)
            place.Y += Leap((float)(now - _leapsFrom));
        Owner.LocalPosition = new Vector3(place, 0);
    }

    // How high he is.
    private float Leap(float age)
    {
        if (SwingsBanner)
        {
            Book.TurnTo((int)MathF.Round(1 + MathF.Sin(age * JoysSwing)));
            return 0;
        }
        var part = age % _joy.Every / _joy.Seconds;
        var up = part < 1 ? MathF.Sin(part * MathF.PI) : 0;
        Book.TurnTo(
            up < FirstLift ? 0
            : up < SecondLift ? 1
            : 2
        );
        return up * _joy.Height;
    }

    // The same for both sides.
    private float BendOfLine(double now) => LineBends * MathF.Sin((float)(now / BendSeconds % 1 + AlongLine * BendsAlong) * MathF.Tau);

    // Up the map, in units of the formation: two who fight each other are at the same height.
    private float AlongLine
    {
        get
        {
            var troop = _provider!.GetTrooperBaseTransform();
            return troop.Position.Y / troop.Scale.Y + _place.Y;
        }
    }

    // From its place, by the moment of its drill. Who comes in the middle of a turn waits for the next one. A rush he joins at once: no enemy's turn
    // comes between two of them.
    private Vector2 TakeTurn(double now)
    {
        _course = Vector2.Zero;
        if (!TakesTurns)
        {
            _turn = double.NaN;
            return Vector2.Zero;
        }
        var seconds = Drills.SecondsOf(_drill);
        var turns = (now - _provider!.FightsFrom - _turnsAfter) / seconds;
        var turn = Math.Floor(turns);
        if (turn != _turn)
        {
            var isFirst = double.IsNaN(_turn);
            _catchesUp = isFirst && _drill == Drill.Rush;
            (_takesPart, _hasActed) = (!isFirst || _catchesUp, _catchesUp);
            (_turn, _cameAt) = (turn, turns);
        }
        if (_takesPart)
        {
            var second = MathF.Max(0, (float)(turns - turn) * seconds - _luck * Drills.Raggedness);
            _moment = Drills.At(_drill, second, _mark);
            var caughtUp = _catchesUp ? MathF.Min(1, (float)(turns - _cameAt) * seconds / CatchUpSeconds) : 1;
            _moment = _moment with { Shift = _moment.Shift * Ease.InOutSine.Apply(caughtUp) };
            if (!_hasActed && second >= Drills.ActsAt(_drill))
                Act();
        }
        else
        {
            var wait = turn + 1 - _cameAt;
            _moment = Drills.Await(_drill, (float)wait * seconds, (float)((turns - _cameAt) / wait));
        }
        // Marks are measured as its slot is, also when it looks at another wall than its army.
        var degrees = _drill == Drill.Rush ? _provider.GetDirectionDegree() : Degrees;
        var ahead = TroopAppearance.PlaceOf(Vector2.UnitY, degrees, fights: true);
        var aside = TroopAppearance.PlaceOf(new Vector2(MathF.Sign(LocalPosition.X), 0), degrees, fights: true);
        _course = ahead * _moment.Way.Y + aside * _moment.Way.X;
        return ahead * _moment.Shift.Y + aside * _moment.Shift.X;
    }

    // Its lance hits, or its arrow or stone flies.
    private void Act()
    {
        _hasActed = true;
        if (_drill is Drill.Charge or Drill.Rush)
        {
            _provider!.OnBlow(this);
            return;
        }
        _provider!.OnShot();
        var particle =
            _drill == Drill.Volley && _provider.Besieges ? FindParticle("Trooper_Common_WallShot") : _particles[(int)AnimationType.Attack];
        if (particle?.GetVisualEffect() is not { } shot)
            return;
        var from = Owner.Position + new Vector3(0, ShotHeight * _provider.GetTrooperBaseTransform().Scale.Y, 0);
        var angle = TroopAppearance.ToEffectAngle(Degrees);
        SkillManager.Instance.GlobalVisualEffect(shot, from, angle, _provider.ConcernsPlayer());
    }

    // When the enemy before him has struck and steps back.
    private double FindTurn(double now)
    {
        var looksLeft = TroopAppearance.Turned(Vector2.UnitY, _provider!.GetDirectionDegree()).X < 0;
        var part = AlongLine * DuelsAlong + (looksLeft ? 0.5 : 0);
        return (Math.Ceiling(now / DuelSeconds + part) - part) * DuelSeconds;
    }

    private void Stray(double now, Vector2 ahead, bool marches, float seconds)
    {
        if (!marches && _stray == Vector2.Zero)
            return;
        var wanted = Vector2.Zero;
        if (marches)
        {
            var turn = (float)(now / StraySeconds % 1) + LocalPosition.Y * RanksDelay;
            var (rank, man) = (MathF.SinCos(turn * MathF.Tau), MathF.SinCos((turn + _luck) * MathF.Tau));
            var (aside, along) = (rank.Cos * RankStrays.X + man.Cos * ManStrays.X, rank.Sin * RankStrays.Y + man.Sin * ManStrays.Y);
            wanted = ahead * along + new Vector2(-ahead.Y, ahead.X) * aside;
        }
        _stray = Vector2.Lerp(_stray, wanted, MathF.Min(1, StrayHaste * seconds));
        if (!marches && Geometry.Same(_stray, Vector2.Zero))
            _stray = Vector2.Zero;
    }

    private void Lean(float part)
    {
        if (part == _leaning)
            return;
        _leaning = part;
        Owner.LocalAngles = new Vector3(0, 0, part * Leaning);
    }

    /// <summary>Stands in water: with 0 on land, with 1 up to the knees.</summary>
    public void Wade(float depth) => Sprite.Sunk = depth * Knees;

    /// <summary>No skill hides who leads a siege, from behind his men. In the field he fights among them.</summary>
    public void StandOut(bool leadsSiege) => Sprite.SortingOrder = leadsSiege ? LeadingSiege : Standing;

    /// <summary>A blow hits it after so many seconds, and throws it so far back.</summary>
    public void ThrowBack(float delay = 0, float force = BlowsForce)
    {
        if (_isUnderWay)
            return;
        _force = force;
        _thrownAt = GameClock.Time + delay;
        UnitUpdater.Instance.SetFighting(this);
    }

    /// <summary>A giant's blow hits it after so many seconds, and throws it so far through the air.</summary>
    public void Toss(float delay, float way)
    {
        if (_tossedAt < double.PositiveInfinity)
            return;
        StopWhereItIs();
        _isUnderWay = false;
        (_toss, _tossedAt) = (way, GameClock.Time + delay);
        UnitUpdater.Instance.SetFighting(this);
    }

    // How far back from his place he is, how high, and how far he leans.
    private (float Back, float Up, float Lies) Fly(double now)
    {
        if (now < _tossedAt)
            return default;
        var age = (float)(now - _tossedAt);
        if (age < TossSeconds)
        {
            var part = age / TossSeconds;
            return (_toss * part, _toss * TossHeight * 4 * part * (1 - part), OnHisBack * MathF.Sqrt(part));
        }
        if (age < TossSeconds + LiesSeconds)
            return (_toss, 0, OnHisBack);
        SetLocalPosition(LocalPosition, immediate: false);
        return default;
    }

    /// <summary>Its fight is lost: it stumbles after so many seconds, and strikes no more.</summary>
    public void Stumble(float delay)
    {
        _reach = 0;
        _drill = Drill.None;
        StopWhereItIs();
        ThrowBack(delay, StumblesForce);
    }

    /// <summary>Stays where it is and leaps from time to time, until it has something else to do: the first time after so many seconds.</summary>
    public void Cheer(float delay, Joy joy)
    {
        StopWhereItIs();
        // Who is on a ladder comes down first.
        _isUnderWay = _climb > 0;
        if (_isUnderWay)
            UnitUpdater.Instance.SetUnderWay(this);
        _reach = 0;
        _drill = Drill.None;
        _joy = joy;
        _leapsFrom = GameClock.Time + delay;
        UnitUpdater.Instance.SetFighting(this);
    }

    // From there it goes to its slot.
    private void StopWhereItIs()
    {
        _place = MathUtil.SwizzleXY(Owner.LocalPosition);
        _stray = Vector2.Zero;
        _thrown = _leap = 0;
        _tossedAt = _returnsAt = double.PositiveInfinity;
        _turn = double.NaN;
        _course = Vector2.Zero;
        Lean(0);
        _sally = null;
        _hasStruck = false;
        _sallyAt = GameClock.Time + Chance.Between(_patience / 3, _patience);
    }

    /// <summary>Back to an ordinary stand.</summary>
    public void EndCheer()
    {
        if (!Leaps)
            return;
        _leapsFrom = double.PositiveInfinity;
        SetLocalPosition(LocalPosition, immediate: false);
    }

    private bool Leaps => _leapsFrom < double.PositiveInfinity;

    // From 0 in its place to 1 before the enemy.
    private float Sally(double now)
    {
        _leap = 0;
        if (_reach <= 0 || IsAway || now < _sallyAt || _reserved == AnimationType.Idle || _provider!.IsMarching())
            return 0;
        var age = (float)(now - _sallyAt);
        var (runSeconds, returnSeconds) = (MathF.Max(RunSeconds, _reach / RunSpeed), MathF.Max(ReturnSeconds, _reach / ReturnSpeed));
        if (_climb > 0)
            (runSeconds, returnSeconds) = (_climb / ClimbSpeed, _climb / DescentSpeed);
        if (age < runSeconds)
        {
            // Who has his enemy before him only raises his weapon.
            _sally = IsLocked ? AnimationType.Idle : AnimationType.Move;
            var part = age / runSeconds;
            _leap = Pounces ? BeastsLeap * 4 * part * (1 - part) : 0;
            return IsLocked ? part * part * ((Windup + 1) * part - Windup) : Ease.OutSine.Apply(part);
        }
        age -= runSeconds;
        if (age < StrikeSeconds)
        {
            _sally = AnimationType.Attack;
            if (!_hasStruck && age >= BlowAfter)
            {
                _hasStruck = true;
                _provider!.OnBlow(this);
            }
            return 1;
        }
        age -= StrikeSeconds;
        if (age < returnSeconds)
            return 1 - Ease.InOutSine.Apply(age / returnSeconds);
        _sally = null;
        _hasStruck = false;
        _sallyAt = IsLocked ? FindTurn(now) : now + Chance.Between(_patience / 3, _patience);
        return 0;
    }

    /// <summary>Turns by one of the eight facings, and takes up the reserved animation once it has reached its slot.</summary>
    public void UpdateDirection(double now)
    {
        if (Book.IsPaused)
            return;
        // Who waits for his turn to run at the enemy stands ready.
        var animation = _isUnderWay ? AnimationType.Move : _sally ?? FindTask();
        if (Marches)
            UnitUpdater.Instance.SetFighting(this);
        var wanted = GetWantedFacing();
        var facing = _facing < 0 ? wanted : TroopAppearance.GetInterpolatedIndex(_facing, wanted);
        if (facing != _facing || animation != CurrentAnimation || ActionOf(animation) != _action || TurnsLeft != GoesLeft)
            Play(animation, facing);
        else if (now >= _clipEndsAt)
            EndClip(now);
    }

    private AnimationType FindTask()
    {
        if (Waits || IsAway)
            return AnimationType.Idle;
        return Duty is { } duty && _reserved == AnimationType.Attack ? duty : _reserved;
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
        if (isOver && (HasDrill || _sally is not null))
            SetLocalPosition(LocalPosition, immediate: false);
    }

    public void SetPauseAnim(bool isPause) => Book.IsPaused = isPause;

    public void ChangeCampColor(Color color) => Sprite.Banner = color;

    public void CommanderLevelup(bool isSubCommander) =>
        ShowParticle(FindParticle(isSubCommander ? "Troop_LevelUp_SubCommander" : "Troop_LevelUp_Commander"), 0);

    public void FadeIn(int milliseconds) => Fade(0, 1, milliseconds / 1000f);

    /// <summary>Stays behind where it stands, fades and goes back to its pool.</summary>
    public void FadeOut(int milliseconds)
    {
        LeaveTroop();
        Fade(Sprite.Alpha, 0, milliseconds / 1000f).OnEnd(Keep);
    }

    /// <summary>Is thrown back, lies for a while and goes back to its pool.</summary>
    public void Dead()
    {
        // A beast has a long body, and bears no arms; that of a dragon falls by itself.
        var isLong = Sprite.Sprite?.Drawn is not { } body || body.Width > body.Height * Long;
        if (!isLong && !Wades)
            ShowParticle(FindParticle("Trooper_Common_Arms"), 0);
        var (from, back) = Leave();
        var way = TroopAppearance.Turned(new Vector2(back.X, back.Y), (int)Chance.Between(-ThrownAside, ThrownAside));
        var flight = new Vector3(way * Chance.Between(ThrownBack.X, ThrownBack.Y), 0);
        SetPauseAnim(true);
        Sprite.SortingOrder = Lying;
        // In one of his poses, with the head to the left or to the right.
        var isDrawn = FieldSprites.GetFigure(Who, "fall", Sideways).Count > 0;
        if (isDrawn)
            Show("fall", Chance.Unit() < 0.5f ? TroopAppearance.DirectionCount - Sideways : Sideways);
        var (tilted, lying) =
            isDrawn ? (-Tumble, Chance.Between(-Aslant, Aslant))
            : isLong ? (0f, 0f)
            : (0f, FallDegrees);
        var turn = Sprite.Mirror ? -1 : 1;
        var stature = Owner.LocalScale;
        var seconds = Chance.Between(LeastFall, LongestFall);
        var flightSeconds = FlightSeconds * Chance.Between(0.8f, 1.5f);
        Sprite.Color = Fallen;
        _fade.Start(() => Tween.Float(Use, static () => 0, Fall, 1, seconds).Ease(Ease.Linear).OnEnd(Keep));

        void Fall(float part)
        {
            var flown = MathF.Min(1, part * seconds / flightSeconds);
            Owner.LocalAngles = new Vector3(0, 0, turn * float.Lerp(tilted, lying, flown));
            if (isLong && !isDrawn)
                Owner.LocalScale = stature with { Y = stature.Y * float.Lerp(1, -Flatness, flown) };
            Owner.Position = from + flight * flown + new Vector3(0, ThrownUp * 4 * flown * (1 - flown) * stature.Y, 0);
            Sprite.Alpha = float.Lerp(1, FallensAlpha, flown) * MathF.Min(1, (1 - part) * seconds / VanishSeconds);
        }
    }

    /// <summary>Runs from the enemy until nobody sees it any more, and goes back to its pool.</summary>
    public void Flee()
    {
        var (from, back) = Leave();
        var way = TroopAppearance.Turned(new Vector2(back.X, back.Y), (int)Chance.Between(-24f, 24f));
        // His troop may hold still for a moment, and he is no longer with it when it goes on.
        SetPauseAnim(false);
        Show(Actions[(int)AnimationType.Move], TroopAppearance.DegreeToDirectionIndex(MathUtil.GetDegree(Vector2.Zero, way)));
        _fade.Start(() => Tween.Float(Use, static () => 0, Run, 1, FleeSeconds).Ease(Ease.Linear).OnEnd(Keep));

        void Run(float part)
        {
            Owner.Position = from + new Vector3(way * (FleeSpeed * FleeSeconds * part), 0);
            Sprite.Alpha = MathF.Min(1, (1 - part) / (1 - LostFrom));
        }
    }

    /// <summary>Goes into a city by its gate, a place of the map, in at least so many seconds, and back to its pool. Answers when it is there.</summary>
    public float GoIn(Vector2 gate, float leastSeconds)
    {
        var unit = Owner.Parent?.Scale.X ?? 1;
        LeaveTroop();
        var from = Owner.Position;
        var way = gate - MathUtil.SwizzleXY(from);
        var length = way.Length() / unit;
        var seconds = MathF.Max(leastSeconds, length / EnterSpeed);
        Show(Actions[(int)AnimationType.Move], TroopAppearance.DegreeToDirectionIndex(MathUtil.GetDegree(Vector2.Zero, way)));
        _fade.Start(() => Tween.Float(Use, static () => 0, Walk, 1, seconds).Ease(Ease.Linear).OnEnd(Keep));
        return seconds;

        void Walk(float part)
        {
            Owner.Position = from + new Vector3(way * part, 0);
            Sprite.Alpha = MathF.Min(1, (1 - part) * length / EnteredFrom);
        }
    }

    public void OnReused() { }

    public void OnReturn()
    {
        LetGo();
        SetSoldierId("");
        SetPauseAnim(false);
        Book.Close();
        TakeRank(0, 1, immediate: true);
        Sprite.Color = Color.White;
        _place = _target = _way = LocalPosition = default;
        _isUnderWay = _hasStruck = TurnsLeft = false;
        _action = "";
        _reach = _climb = _thrown = _leap = _toss = 0;
        _thrownAt = _tossedAt = _returnsAt = double.PositiveInfinity;
        _stray = _course = Vector2.Zero;
        TakeDrill(Drill.None);
        _moment = default;
        _turn = double.NaN;
        _takesPart = _catchesUp = _hasActed = false;
        _sally = null;
        Duty = null;
        _leapsFrom = double.PositiveInfinity;
        Leads = IsSeated = IsInFight = IsLocked = IsInFront = IsMighty = Pounces = SwingsBanner = IsBeaten = IsAcross = IsInRank = false;
        Slant = 0;
        _turnsAt = _calmUntil = 0;
        Watched = null;
        Skirts = null;
        _reserved = CurrentAnimation = AnimationType.Idle;
        _facing = -1;
    }

    protected override void OnDestroyed() => LetGo();

    private void MoveTo(Vector2 place)
    {
        if (_isUnderWay && Marches && Skirts is { } other)
        {
            var way = (place - MathUtil.SwizzleXY(other.Owner.LocalPosition)) / Bow;
            place.Y += MathF.Max(0, 1 - way.X * way.X - way.Y) * Bow.Y;
        }
        _place = place;
        Owner.LocalPosition = new Vector3(place, 0);
    }

    // While the troop stands, a figure that changes its slot looks where it runs; in a fight nobody turns his back on the enemy.
    private int GetWantedFacing()
    {
        if (_provider is null || _provider.FixedDirection())
            return 0;
        if (_facing >= 0 && GameClock.Time < _turnsAt)
            return _facing;
        if (!_isUnderWay && _reserved == AnimationType.Salute)
            return LooksLeft ? FaceLeft : FaceRight;
        if (!_isUnderWay && _course != Vector2.Zero)
            return TroopAppearance.DegreeToDirectionIndex(MathUtil.GetDegree(Vector2.Zero, _course));
        if (!_isUnderWay && Watched is { } watched)
            return TroopAppearance.DegreeToDirectionIndex(MathUtil.GetDegree(_place, watched));
        var runsAlone = _isUnderWay && _way != Vector2.Zero && !_provider.IsMarching();
        if (IsInFight && !IsAway && Vector2.Dot(_way, TroopAppearance.Turned(Vector2.UnitY, Degrees)) < 0)
            runsAlone = false;
        var facing = TroopAppearance.DegreeToDirectionIndex(runsAlone ? MathUtil.GetDegree(Vector2.Zero, _way) : Degrees);
        // Who trudges home is drawn from his side.
        if (IsBeaten && facing % TroopAppearance.DirectionHalf != 0)
            return facing < TroopAppearance.DirectionHalf ? Sideways : TroopAppearance.DirectionCount - Sideways;
        return facing;
    }

    private bool GoesLeft => _provider is { } troop && !troop.FixedDirection() && LooksLeft;

    private bool LooksLeft => Degrees > TroopAppearance.DegreePerDirection * TroopAppearance.DirectionHalf;

    // Around a fire, but for who keeps watch there.
    private bool Sits(AnimationType animation) => animation == AnimationType.Idle && IsSeated && Watched is not null && !_isUnderWay;

    private bool Waits => _reach > 0 && _reserved == AnimationType.Attack;

    // A soldier who waits for his turn holds his weapon as before a blow. A monster that fights alone stands as ever.
    private string ActionOf(AnimationType animation) =>
        Sits(animation) ? "sit"
        : IsBeaten && animation == AnimationType.Idle ? "aghast"
        : IsBeaten && animation == AnimationType.Move ? "trudge"
        : animation == AnimationType.Idle && Waits && (IsLocked || _soldierId.Length > 0) ? "ready"
        : animation == AnimationType.Attack && TakesTurns && !_isUnderWay ? _moment.Action
        : Actions[(int)animation];

    private void Play(AnimationType animation, int facing)
    {
        CurrentAnimation = animation;
        _facing = facing;
        _action = ActionOf(animation);
        TurnsLeft = GoesLeft;
        Haste = Math.Clamp((_provider?.GetSpeed() ?? 0) / StepsSpeed, 1, MostHaste);
        // A blow at an enemy has a beginning.
        Book.StartsAnywhere = _sally != AnimationType.Attack && !TakesTurns;
        // Leaps turn the pages themselves.
        Show(_action, facing, Leaps ? Ever : null);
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
            && Duty is null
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

    // The troop's view may be somebody else's in the next frame.
    private void LeaveTroop()
    {
        Lean(0);
        LetGo();
        var (place, scale) = (Owner.Position, Owner.Scale);
        Owner.SetParent(Field);
        Owner.Position = place;
        Owner.Scale = scale;
    }

    // On land with a little dust: where it stands, and the way away from its enemy, as long as one unit of the formation.
    private (Vector3 From, Vector3 Back) Leave()
    {
        if (!Wades)
            ShowParticle(FindParticle("Trooper_Common_Dead"), 0);
        var back = -TroopAppearance.Turned(Vector2.UnitY, Degrees);
        var unit = Owner.Parent?.Scale.X ?? 1;
        LeaveTroop();
        return (Owner.Position, new Vector3(back * unit, 0));
    }

    private void LetGo()
    {
        _provider = null;
        if (UnitUpdater.IsCreated)
            UnitUpdater.Instance.RemoveTrooperUpdater(this);
        UpdaterIndex = -1;
    }

    private void Keep()
    {
        if (!Owner.IsParked)
            ObjectPool.Keep(Owner);
    }
}
