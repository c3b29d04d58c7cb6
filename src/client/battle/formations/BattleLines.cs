using System.Numerics;

namespace Verdanth;

/// <summary>
/// Decides where each army is drawn during a fight (its `Stand`), so that no two armies overlap. Two armies that attack each other face
/// each other from the left and from the right. Fights that are close together become one, with their pairs of armies above one another; a
/// fight at a camp stays there. Further armies stand beside their friends, or at the flank of the last enemy. The attackers of a city or of
/// another place spread out around it, and whoever attacks one of them comes from behind.
/// </summary>
public sealed partial class BattleLines(OpenGround openGround)
{
    /// <summary>An army, or a place that defends itself, as `Arrange` needs to know it. Lengths are in map units.</summary>
    public readonly record struct Army(
        long Id,
        // 0 when the army attacks nobody.
        long EnemyId,
        Vector2 Place,
        float HalfWidth,
        // From the army's middle to the line on which it meets an enemy.
        float Line,
        // Whether the army fights at its own camp or nest, to which its enemies come.
        bool Stays,
        // Whether the army belongs to the player or to an ally.
        bool IsFriend,
        // From a city's middle to the right and to the upper corner of its walls, which form a diamond; zero for all others.
        Vector2 Walls = default,
        // True for a dragon, which never leaves its place.
        bool IsRooted = false,
        // True for a giant or a dragon, which would hide any army behind it.
        bool IsTall = false,
        // From a camp's middle to the monsters that defend it, who stand before their tents; 0 for all others.
        float BeforeTents = 0
    );

    /// <summary>
    /// Where an army is drawn during a fight, and the direction in which it looks (zero when its enemy is unknown). For an army that storms
    /// a city, `Wall` is the width of the wall before it. `TakesBoth` is true for the first army before a wall while no other army attacks
    /// the other front wall: it then attacks both.
    /// </summary>
    public readonly record struct Stand(Vector2 Place, Vector2 Ahead, float Wall = 0, bool TakesBoth = false);

    // The steepest line from one army to its enemy: the sine of its angle to the horizontal. On a steeper line, the lower army would hide
    // the upper one.
    private const float MaxSlope = 0.42f;

    // The slope of the line from a giant to its enemy. It is steeper than usual: the enemy stands farther down the map, since the giant's
    // cave and fire are beside it. `MaxGiantSlope` is used if there is no room at `GiantSlope`.
    private const float GiantSlope = 0.6f;
    private const float MaxGiantSlope = 0.85f;

    // A fight at a camp takes the ground with the lowest cost. Each map unit by which the fight must move to reach the ground adds this to
    // the cost.
    private const float ShiftCost = 0.015f;

    // Each map unit by which an attacker must go around the camp, or comes in among its tents, adds this to the ground's cost.
    private const float DetourCost = 0.1f;

    // Two fights side by side become one if the horizontal distance between their middles is less than this part of their average length.
    // Side by side means that they overlap vertically on the map, or nearly so.
    private const float JoiningDistance = 0.7f;

    // Armies above one another stand farther apart than they must, by this factor. So it is clear who fights whom.
    private const float RowSpacing = 1.25f;

    // An army may attack one that attacks a third one, and so on. Such a chain is followed for this many steps at most.
    private const int MaxEnemyChain = 8;

    // An army at an enemy's flank stands on a circle around that enemy. This is its largest angle from the enemy's front, in radians.
    // Farther round, it would come to the enemy's other flank, where its own friends may stand.
    private const float MaxFlankAngle = 2.9f;

    // Armies that overlap are pushed apart. This may push one of them into a third army, so it is repeated this many times.
    private const int SpacingRounds = 12;

    // A fight's ground is wider than its armies by this factor, since riders turn beside them.
    private const float RidersWidth = 1.15f;

    // `Army.Walls` is multiplied by this, since the foot of a wall lies a little outside it.
    private const float WallFoot = 1.02f;

    // Armies that storm the same wall stand behind one another. The distance from one to the next is the first army's distance from the
    // wall, multiplied by this.
    private const float QueueSpacing = 3;

    // An army storms the front wall on its own side of the city. It takes the other front wall only when the cost there is lower by more
    // than this (see `OpenGround.MeasureTaken`).
    private const float OtherWallSaving = 8;

    // An army chooses between a city's two front walls by their costs. Each army that already stands before a wall adds this to that wall's
    // cost.
    private const float QueueCost = 16;

    private readonly Dictionary<long, Army> _armies = [];
    private readonly Dictionary<long, Stand> _stands = [];

    // The ground of each army that fights or is on its way to a camp, by the army's id.
    private readonly Dictionary<long, Ground> _grounds = [];

    // The armies that storm a city, and whether each is at the city's right front wall, not the left one. They are in the order in which
    // they came, so that each keeps its wall.
    private readonly List<(long Id, long CityId, bool IsRight)> _besiegers = [];

    private readonly List<Melee> _melees = [];

    // The fight of each army that has an enemy face to face, by the army's id.
    private readonly Dictionary<long, Melee> _meleeOf = [];

    /// <summary>Two armies that face each other. Left and right are as seen on the screen.</summary>
    private sealed class Row(Army left, Army right, Vector2 middle)
    {
        public Army Left => left;
        public Army Right => right;
        public Vector2 Middle = middle;
        public float HalfWidth => MathF.Max(left.HalfWidth, right.HalfWidth);
        public float Length => 2 * (left.Line + right.Line);

        /// <summary>The position of the army that fights at its own camp or nest; null when both have come from elsewhere.</summary>
        public Vector2? Home =>
            left.Stays == right.Stays ? null
            : left.Stays ? left.Place
            : right.Place;

        public bool HasBeast => left.IsRooted || right.IsRooted;
        public bool HasLair => HasBeast || left is { Stays: true, IsTall: true } || right is { Stays: true, IsTall: true };
    }

    /// <summary>Pairs of armies that fight close together, and the armies that join them on the left and on the right.</summary>
    private sealed class Melee
    {
        public readonly List<Row> Rows = [];
        public readonly List<Army> Left = [],
            Right = [];
    }

    /// <summary>
    /// The ground on which a fight takes place. `Shift` is how far the fight was moved to find room. `Ahead` is the direction in which the
    /// left army looks. `Taken` is the area that the fight covers. While an army is still on its way to attack a camp, `CampId` is that
    /// camp, and `Ahead` is the direction in which this army will look.
    /// </summary>
    private readonly record struct Ground(Vector2 Shift, Vector2 Ahead, MarchColumn Taken, long CampId = 0);

    /// <summary>
    /// Returns where an army is drawn in its fight; null before its fight was arranged. An army whose enemy is unknown stays where it is.
    /// </summary>
    public Stand? Find(long id) => _stands.TryGetValue(id, out var stand) ? stand : null;

    /// <summary>
    /// Forgets the ground that was chosen for an army's fight, so that its next fight looks for a new one. If `isAhead` is true, this is
    /// done only while the army is still on its way to the fight; if it is false, only once the fight has begun.
    /// </summary>
    public void ForgetGround(long id, bool isAhead)
    {
        if (_grounds.TryGetValue(id, out var ground) && ground.CampId != 0 == isAhead)
            _grounds.Remove(id);
    }

    private Ground? FindKnownGround(Army army, long campId = 0) =>
        _grounds.TryGetValue(army.Id, out var ground) && ground.CampId == campId ? ground : null;

    /// <summary>
    /// Returns where an army on its way to a camp will stand in the fight there. The fight takes place on that ground if no other army
    /// joins it.
    /// </summary>
    public Vector2 Expect(Army army, Army camp)
    {
        var ground = FindKnownGround(army, camp.Id) ?? (_grounds[army.Id] = FindGroundAhead(army, camp));
        return camp.Place + ground.Shift - ground.Ahead * (army.Line + camp.Line + camp.BeforeTents);
    }

    // Compares the ground on both sides of the camp. The side to which the army must go around the camp costs more.
    private Ground FindGroundAhead(Army army, Army camp)
    {
        var comesFromLeft = army.Place.X <= camp.Place.X;
        var (best, least) = (default(Ground), float.PositiveInfinity);
        foreach (var isLeft in (ReadOnlySpan<bool>)[comesFromLeft, !comesFromLeft])
        {
            var (left, right) = isLeft ? (army, camp) : (camp, army);
            List<Row> rows = [new(left, right, camp.Place)];
            var (shift, ahead, cost) = FindGroundAtCamp(rows, AheadOf(left, right), camp.Id);
            if (cost >= least)
                continue;
            rows[0].Middle = MeetingOf(left, right, ahead) + shift;
            (best, least) = (new Ground(shift, isLeft ? ahead : -ahead, GroundOf(rows, ahead), camp.Id), cost);
        }
        return best;
    }

    /// <summary>
    /// Finds a stand for each army. On the adventure's `narrowField`, where armies stand between the heights `Low` and `High`, no army
    /// attacks another's flank: both sides form one column each.
    /// </summary>
    public void Arrange(IEnumerable<Army> armies, (float Low, float High)? narrowField = null)
    {
        _armies.Clear();
        // A faulty message may have given an army a position that is not a number.
        foreach (var army in armies)
            if (float.IsFinite(army.Place.X) && float.IsFinite(army.Place.Y))
                _armies[army.Id] = army;
        if (narrowField is { } field)
        {
            LineUp(field);
            return;
        }
        _frontX = null;
        _stands.Clear();
        _melees.Clear();
        _meleeOf.Clear();
        foreach (var (id, ground) in _grounds)
            if (ground.CampId == 0 && !_armies.ContainsKey(id))
                _grounds.Remove(id);
        _besiegers.RemoveAll(one => !_armies.TryGetValue(one.Id, out var army) || army.EnemyId != one.CityId);
        var duels = FindDuels();
        foreach (var row in duels)
            Join(row);
        var besiegers = new Dictionary<long, List<Army>>();
        foreach (var army in _armies.Values.OrderBy(static one => one.Id))
        {
            if (IsInDuel(army) || army.EnemyId == 0)
                continue;
            if (!_armies.ContainsKey(army.EnemyId))
            {
                _stands[army.Id] = new Stand(army.Place, Vector2.Zero);
                continue;
            }
            if (FindMelee(army) is var (melee, isLeft))
                (isLeft ? melee.Left : melee.Right).Add(army);
            else if (besiegers.TryGetValue(army.EnemyId, out var others))
                others.Add(army);
            else
                besiegers[army.EnemyId] = [army];
        }
        foreach (var melee in _melees)
            DrawUp(melee);
        // Finds the stands of armies that storm a place first, and then those of their attackers, who stand behind them.
        foreach (var (attacked, around) in besiegers.OrderBy(pair => CountEnemies(pair.Key)))
            if (_stands.TryGetValue(attacked, out var stand) && stand.Ahead != Vector2.Zero)
                FallUpon(_armies[attacked], stand, around);
            else
                Surround(_armies[attacked], around);
    }

    // Follows the chain in which each army attacks the next one, beginning with this army. Returns the number of steps.
    private int CountEnemies(long id)
    {
        var count = 0;
        while (count < MaxEnemyChain && _armies.TryGetValue(id, out var army) && army.EnemyId != 0)
            (id, count) = (army.EnemyId, count + 1);
        return count;
    }

    private bool IsInDuel(Army one) => _armies.TryGetValue(one.EnemyId, out var enemy) && enemy.EnemyId == one.Id;

    private List<Row> FindDuels()
    {
        var rows = new List<Row>();
        foreach (var one in _armies.Values)
        {
            if (!IsInDuel(one) || one.Id > one.EnemyId)
                continue;
            var enemy = _armies[one.EnemyId];
            var isLeft = one.Place.X <= enemy.Place.X;
            var (left, right) = isLeft ? (one, enemy) : (enemy, one);
            rows.Add(new Row(left, right, MeetingOf(left, right, AheadOf(left, right))));
        }
        return rows;
    }

    private static Vector2 AheadOf(Army left, Army right)
    {
        // A dragon is drawn only from its side, so its enemy stands at the same height if there is room.
        if (left.IsRooted || right.IsRooted)
            return Vector2.UnitX;
        if (left.IsTall != right.IsTall)
            return new Vector2(MathF.Sqrt(1 - GiantSlope * GiantSlope), left.IsTall ? -GiantSlope : GiantSlope);
        var way = right.Place - left.Place;
        var ahead = way == Vector2.Zero ? Vector2.UnitX : Vector2.Normalize(way);
        if (ahead.X > 0 && MathF.Abs(ahead.Y) <= MaxSlope)
            return ahead;
        return new Vector2(MathF.Sqrt(1 - MaxSlope * MaxSlope), ahead.Y > 0 ? MaxSlope : -MaxSlope);
    }

    private static Vector2 MeetingOf(Army left, Army right, Vector2 ahead)
    {
        if (left.Stays == right.Stays)
            return (left.Place + right.Place) / 2;
        return left.Stays ? left.Place + ahead * (left.BeforeTents + left.Line) : right.Place - ahead * (right.BeforeTents + right.Line);
    }

    // Adds a pair of armies to the fights close to it, which then become one fight, or to a new fight. Friends stand on the same side, so
    // the two armies may change places.
    private void Join(Row row)
    {
        var near = _melees.FindAll(melee => melee.Rows.Exists(other => Touch(row, other)));
        if (near.Count == 0)
        {
            near.Add(new Melee());
            _melees.Add(near[0]);
        }
        var melee = near[0];
        if (melee.Rows.Count > 0 && IsTurned(row, melee.Rows[0]))
            row = new Row(row.Right, row.Left, row.Middle);
        melee.Rows.Add(row);
        foreach (var other in near.Skip(1))
        {
            melee.Rows.AddRange(other.Rows);
            _melees.Remove(other);
        }
        foreach (var one in melee.Rows)
            _meleeOf[one.Left.Id] = _meleeOf[one.Right.Id] = melee;
    }

    // Whether two pairs of armies are so close that they become one fight. A fight at a camp or nest stays near it, so it joins only fights
    // that overlap it.
    private static bool Touch(Row one, Row other)
    {
        if (one.Home is not null || other.Home is not null)
            return Vector2.Distance(one.Home ?? one.Middle, other.Home ?? other.Middle) < one.HalfWidth + other.HalfWidth;
        var way = Vector2.Abs(one.Middle - other.Middle);
        return way.X < (one.Length + other.Length) / 2 * JoiningDistance && way.Y < (one.HalfWidth + other.HalfWidth) * RowSpacing;
    }

    private static bool IsTurned(Row one, Row other) =>
        one.Left.IsFriend != one.Right.IsFriend && other.Left.IsFriend != other.Right.IsFriend && one.Left.IsFriend != other.Left.IsFriend;

    // Follows the chain in which each army attacks the next one, from `army` to the first that fights face to face. Returns the fight of
    // that one, and the side on which `army` joins it; null when there is none.
    private (Melee Melee, bool IsLeft)? FindMelee(Army army)
    {
        var isEnemy = true;
        for (var i = 0; i < MaxEnemyChain && _armies.TryGetValue(army.EnemyId, out army); i++)
        {
            if (_meleeOf.TryGetValue(army.Id, out var melee))
                return (melee, melee.Rows.Exists(row => row.Left.Id == army.Id) != isEnemy);
            isEnemy = !isEnemy;
        }
        return null;
    }

    private void DrawUp(Melee melee)
    {
        var rows = melee.Rows;
        // Armies that have joined the fight on both sides form further pairs.
        var pairs = Math.Min(melee.Left.Count, melee.Right.Count);
        rows.Sort(static (one, other) => one.Middle.Y.CompareTo(other.Middle.Y));
        for (var i = 0; i < pairs; i++)
        {
            var end = i % 2 == 0 ? rows[^1] : rows[0];
            var (left, right) = (melee.Left[i], melee.Right[i]);
            var away = end.HalfWidth + MathF.Max(left.HalfWidth, right.HalfWidth);
            rows.Insert(i % 2 == 0 ? rows.Count : 0, new Row(left, right, end.Middle + new Vector2(0, i % 2 == 0 ? away : -away)));
        }
        var ahead = rows.Count == 1 ? AheadOf(rows[0].Left, rows[0].Right) : Vector2.UnitX;
        if (rows.Count > 1)
            MakeRoom(rows);
        ahead = MoveToOpenGround(rows, ahead);
        foreach (var row in rows)
        {
            _stands[row.Left.Id] = new Stand(row.Middle - ahead * row.Left.Line, ahead);
            _stands[row.Right.Id] = new Stand(row.Middle + ahead * row.Right.Line, -ahead);
        }
        Flank(melee.Left.Skip(pairs), rows, static row => row.Right);
        Flank(melee.Right.Skip(pairs), rows, static row => row.Left);
    }

    // Moves the fight to open ground, which it keeps from then on. Returns the direction in which the left armies look.
    private Vector2 MoveToOpenGround(List<Row> rows, Vector2 ahead)
    {
        // A giant never leaves its lair. If other pairs of armies fight beside it, they all stay, too.
        var hasLair = rows.Exists(static row => row.HasLair);
        if (hasLair && rows.Count > 1)
            return ahead;
        var known = rows.Select(row => FindKnownGround(row.Left) ?? FindKnownGround(row.Right))
            .FirstOrDefault(static one => one is not null);
        var (shift, groundsAhead) = known is { } ground ? (ground.Shift, ground.Ahead) : FindGround(rows, ahead);
        // The next enemy may come from the giant's other side. `groundsAhead` then slopes the other way, so that this enemy, too, stands
        // farther down the map than the giant.
        if (hasLair)
            groundsAhead.Y = MathF.CopySign(groundsAhead.Y, SideOf(rows[0]));
        if (hasLair || IsAttackOnCamp(rows))
            (ahead, rows[0].Middle) = (groundsAhead, MeetingOf(rows[0].Left, rows[0].Right, groundsAhead));
        foreach (var row in rows)
            row.Middle += shift;
        var taken = GroundOf(rows, ahead);
        foreach (var row in rows)
            _grounds[row.Left.Id] = _grounds[row.Right.Id] = new Ground(shift, groundsAhead, taken);
        return ahead;
    }

    // Returns 1 when the giant is on the right of the pair, -1 when it is on the left.
    private static int SideOf(Row row) => row.Right.IsTall ? 1 : -1;

    // Returns the direction from the left army to the right one in a fight at a giant's lair. The giant stays where it is. An enemy without
    // room beside it stands farther down the map.
    private Vector2 FindWayToLair(Row row, Vector2 ahead, List<MarchColumn> others)
    {
        var side = SideOf(row);
        var army = row.Right.IsTall ? row.Left : row.Right;
        var slope = row.HasBeast ? MaxSlope : MaxGiantSlope;
        var other = new Vector2(MathF.Sqrt(1 - slope * slope), side * slope);
        return Measure(other) < Measure(ahead) ? other : ahead;

        float Measure(Vector2 way)
        {
            var place = MeetingOf(row.Left, row.Right, way) - way * (side * army.Line);
            return openGround.MeasureTaken(new MarchColumn(place, way, new Vector2(army.HalfWidth * RidersWidth, army.Line)), others);
        }
    }

    // Whether one army attacks another in its camp. Such a fight may turn to find room.
    private static bool IsAttackOnCamp(List<Row> rows) =>
        rows is [{ Left: var left, Right: var right }] && left.Stays != right.Stays && left.IsTall == right.IsTall;

    private (Vector2 Shift, Vector2 Ahead) FindGround(List<Row> rows, Vector2 ahead)
    {
        var others = FindOthersGrounds(rows);
        if (rows[0].HasLair)
            return (Vector2.Zero, FindWayToLair(rows[0], ahead, others));
        if (!IsAttackOnCamp(rows))
            return (openGround.FindShift(GroundOf(rows, ahead), others), ahead);
        if ((TakeExpected(rows[0].Left, rows[0].Right) ?? TakeExpected(rows[0].Right, rows[0].Left)) is { } expected)
            return expected;
        var (shift, way, _) = FindGroundAtCamp(rows, ahead);
        return (shift, way);
    }

    // Finds the cheapest ground for a fight at a camp. To stay near the camp, the fight may turn instead of moving.
    private (Vector2 Shift, Vector2 Ahead, float Cost) FindGroundAtCamp(List<Row> rows, Vector2 ahead, long? campId = null)
    {
        var others = FindOthersGrounds(rows);
        var isCampLeft = rows[0].Left.Stays;
        var (camp, army) = isCampLeft ? (rows[0].Left, rows[0].Right) : (rows[0].Right, rows[0].Left);
        var from = Geometry.Direction(army.Place - camp.Place);
        var best = (Shift: Vector2.Zero, Ahead: ahead, Cost: float.PositiveInfinity);
        foreach (var slope in (ReadOnlySpan<float>)[ahead.Y, 0, ahead.Y > 0 ? -MaxSlope : MaxSlope])
        {
            var other = new Vector2(MathF.Sqrt(1 - slope * slope), slope);
            rows[0].Middle = MeetingOf(rows[0].Left, rows[0].Right, other);
            var ground = GroundOf(rows, other);
            var shift = openGround.FindShift(ground, others, campId);
            var taken = openGround.MeasureTaken(ground with { Middle = ground.Middle + shift }, others, campId);
            var toArmy = isCampLeft ? other : -other;
            var stand = rows[0].Middle + shift + toArmy * army.Line;
            var around = MathF.Max(0, Vector2.Dot(camp.Place - stand, from));
            var back = MathF.Max(0, -Vector2.Dot(shift, toArmy));
            var cost = taken + shift.Length() * ShiftCost + (around + back) * DetourCost;
            if (cost < best.Cost)
                best = (shift, other, cost);
            if (cost == 0)
                break;
        }
        return best;
    }

    // Returns the ground of all other fights, and of all armies on their way to other camps.
    private List<MarchColumn> FindOthersGrounds(List<Row> rows)
    {
        return [.. _grounds.Where(one => !IsAmong(one.Key) && !IsAmong(one.Value.CampId)).Select(static one => one.Value.Taken).Distinct()];

        bool IsAmong(long id) => rows.Exists(row => row.Left.Id == id || row.Right.Id == id);
    }

    // Returns the ground that `Expect` has found for this army; null when there is none, or when the army has come to the other side of the
    // camp.
    private (Vector2 Shift, Vector2 Ahead)? TakeExpected(Army army, Army camp) =>
        FindKnownGround(army, camp.Id) is { } ground && ground.Ahead.X > 0 == army.Place.X <= camp.Place.X
            ? (ground.Shift, ground.Ahead * MathF.Sign(ground.Ahead.X))
            : null;

    // Returns the rectangle that the fight covers. Its length lies along `ahead`, from the left army to the right one.
    private static MarchColumn GroundOf(List<Row> rows, Vector2 ahead)
    {
        var aside = new Vector2(ahead.Y, -ahead.X);
        // In these vectors, y is measured along `ahead`, and x at right angles to it.
        var (low, high) = (new Vector2(float.PositiveInfinity), new Vector2(float.NegativeInfinity));
        foreach (var row in rows)
        {
            var middle = new Vector2(Vector2.Dot(row.Middle, aside), Vector2.Dot(row.Middle, ahead));
            var half = row.HalfWidth * RidersWidth;
            low = Vector2.Min(low, middle - new Vector2(half, 2 * row.Left.Line));
            high = Vector2.Max(high, middle + new Vector2(half, 2 * row.Right.Line));
        }
        var place = (low + high) / 2;
        return new MarchColumn(aside * place.X + ahead * place.Y, ahead, (high - low) / 2);
    }

    // Moves the pairs of armies onto one vertical line and apart from one another.
    private static void MakeRoom(List<Row> rows)
    {
        var line = rows.Average(static row => row.Middle.X);
        foreach (var row in rows)
            row.Middle.X = line;
        for (var round = 0; round < SpacingRounds; round++)
        for (var i = 1; i < rows.Count; i++)
        {
            var missing = (rows[i].HalfWidth + rows[i - 1].HalfWidth) * RowSpacing - (rows[i].Middle.Y - rows[i - 1].Middle.Y);
            if (missing <= 0)
                continue;
            rows[i].Middle.Y += missing / 2;
            rows[i - 1].Middle.Y -= missing / 2;
        }
    }

    // Places armies that have no enemy face to face. By turns, they stand at the flank of the highest enemy on the map and at that of the
    // lowest.
    private void Flank(IEnumerable<Army> armies, List<Row> rows, Func<Row, Army> enemyOf)
    {
        var (above, below) = (0f, 0f);
        foreach (var (number, army) in armies.Index())
        {
            var isAbove = number % 2 == 0;
            var enemy = enemyOf(isAbove ? rows[^1] : rows[0]);
            var (middle, ahead, _, _) = _stands[enemy.Id];
            var room = 2 * MathF.Atan2(army.HalfWidth, enemy.Line);
            ref var turn = ref isAbove ? ref above : ref below;
            turn = MathF.Min(turn + room, MaxFlankAngle);
            var aside = new Vector2(-ahead.Y, ahead.X);
            if (aside.Y > 0 != isAbove)
                aside = -aside;
            var (sin, cos) = MathF.SinCos(turn);
            var outward = ahead * cos + aside * sin;
            _stands[army.Id] = new Stand(middle + outward * (enemy.Line + army.Line), -outward);
        }
    }

    private void Besiege(Army city, List<Army> armies)
    {
        foreach (var army in armies)
            if (!_besiegers.Exists(one => one.Id == army.Id))
                _besiegers.Add((army.Id, city.Id, ChooseWall(city, army)));
        var walls = _besiegers.Where(one => one.CityId == city.Id).ToLookup(static one => one.IsRight, static one => one.Id);
        foreach (var wall in walls)
        foreach (var (number, id) in wall.Index())
            _stands[id] = StandBefore(city, _armies[id], wall.Key, number) with { TakesBoth = number == 0 && walls.Count == 1 };
    }

    // Whether an army storms the city's right front wall, and not the left one. It takes the wall on the side from which it has come,
    // unless there is no room and the other wall is free.
    private bool ChooseWall(Army city, Army army)
    {
        var comesFromRight = army.Place.X >= city.Place.X;
        return CostOf(comesFromRight) > CostOf(!comesFromRight) + OtherWallSaving ? !comesFromRight : comesFromRight;

        float CostOf(bool isRight)
        {
            var others = _besiegers.Count(one => one.CityId == city.Id && one.IsRight == isRight);
            var stand = StandBefore(city, army, isRight, others);
            // The ground reaches far behind the army's middle, since siege engines and waiting figures stand there.
            var ground = new MarchColumn(stand.Place - stand.Ahead * army.Line, stand.Ahead, army.Line * new Vector2(1, 1.5f));
            return others * QueueCost + openGround.MeasureTaken(ground, FindOthersGrounds([]));
        }
    }

    private static Stand StandBefore(Army city, Army army, bool isRight, int number)
    {
        var right = isRight ? 1 : -1;
        var outward = Vector2.Normalize(new Vector2(right, -0.5f));
        var foot = city.Place + new Vector2(right, -1) * city.Walls * (WallFoot / 2);
        return new Stand(foot + outward * (army.Line * (1 + number * QueueSpacing)), -outward, city.Walls.X);
    }

    // Puts armies behind the besieger that they attack, since the besieger looks at the place that it storms. The first army stands right
    // behind it, the others to both sides of the first.
    private void FallUpon(Army besieger, Stand stand, List<Army> armies)
    {
        foreach (var (number, army) in armies.Index())
        {
            var turn = MathF.Min((number + 1) / 2 * 2 * MathF.Atan2(army.HalfWidth, besieger.Line), MathF.PI / 2);
            var (sin, cos) = MathF.SinCos(number % 2 == 0 ? turn : -turn);
            var outward = new Vector2(-stand.Ahead.X * cos + stand.Ahead.Y * sin, -stand.Ahead.X * sin - stand.Ahead.Y * cos);
            _stands[army.Id] = new Stand(stand.Place + outward * (besieger.Line + army.Line), -outward);
        }
    }

    private void Surround(Army place, List<Army> armies)
    {
        if (place.Walls != Vector2.Zero)
        {
            Besiege(place, armies);
            return;
        }
        armies.Sort((one, other) => AngleOf(one).CompareTo(AngleOf(other)));
        var angles = armies.ConvertAll(AngleOf);
        var room = MathF.Min(2 * MathF.Atan2(armies.Max(static one => one.HalfWidth), place.Line), MathF.Tau / armies.Count);
        for (var round = 0; round < SpacingRounds && armies.Count > 1; round++)
        for (var i = 0; i < angles.Count; i++)
        {
            var next = (i + 1) % angles.Count;
            var missing = room - (angles[next] + (next == 0 ? MathF.Tau : 0) - angles[i]);
            if (missing <= 0)
                continue;
            angles[i] -= missing / 2;
            angles[next] += missing / 2;
        }
        for (var i = 0; i < armies.Count; i++)
        {
            var (sin, cos) = MathF.SinCos(angles[i]);
            var outward = new Vector2(cos, sin);
            _stands[armies[i].Id] = new Stand(place.Place + outward * (place.Line + armies[i].Line), -outward);
        }

        // Returns the direction from the place to an army. Armies above or below the place move to its side, where the faces of their
        // figures are seen.
        float AngleOf(Army one)
        {
            var way = one.Place - place.Place;
            var steep = MathF.Sqrt(1 - MaxSlope * MaxSlope);
            if (MathF.Abs(way.Y) > MaxSlope * way.Length())
                way = new Vector2(way.X < 0 ? -steep : steep, way.Y < 0 ? -MaxSlope : MaxSlope);
            return MathF.Atan2(way.Y, way.X);
        }
    }
}
