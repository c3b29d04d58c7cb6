using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// Where armies fight, so that none stands in another. Two who have each other for an enemy meet from the left and from the right; fights that
/// are close to one another become one, row above row, but who is attacked at home fights there. Whoever joins in stands beside his friends, or
/// takes the last enemy in the flank. Around a city or another place that defends itself its attackers spread out, and who falls upon one of them
/// comes from behind him.
/// </summary>
public sealed partial class BattleLines(OpenGround openGround)
{
    /// <summary>
    /// Half the army's width, and from its middle to the line on which it meets an enemy, in map units. Who `Stays` lets the enemy come. Those of
    /// the player's side are `Friends`. A city has `Walls` in a diamond, half as wide and as deep as that. Who `IsRooted` never leaves his place. Who
    /// `IsTall` would hide whoever stood behind him. A camp's band draws up so far `BeforeTents`.
    /// </summary>
    public readonly record struct Army(
        long Id,
        long EnemyId,
        Vector2 Place,
        float HalfWidth,
        float Line,
        bool Stays,
        bool IsFriend,
        Vector2 Walls = default,
        bool IsRooted = false,
        bool IsTall = false,
        float BeforeTents = 0
    );

    /// <summary>
    /// Who storms a city looks square at a wall, which is that wide on the screen; 0 for all others. Where nobody is at the other front wall he `TakesBoth`.
    /// </summary>
    public readonly record struct Stand(Vector2 Place, Vector2 Ahead, float Wall = 0, bool TakesBoth = false);

    // The line between two enemies rises at most so much for each unit of its length: who fights above the other would be hidden by him.
    private const float Steepest = 0.42f;

    // The same before a giant, beside whom are his cave and his fire, and where there is no room there.
    private const float BelowGiant = 0.6f;
    private const float FarBelowGiant = 0.85f;

    // Before a camp: what a unit costs by which a fight moves away, and one by which the attacker would have to run around the camp or come among its
    // tents, beside the ground that is taken there.
    private const float AwayFromHome = 0.015f;
    private const float BehindCamp = 0.1f;

    // Two fights are one when they are nearer than this part of their length. One above the other they have so much more room than they need, so
    // that one sees who fights whom.
    private const float Closeness = 0.7f;
    private const float Apart = 1.25f;

    // Whoever fights somebody who fights somebody else, and so on: no chain is longer.
    private const int LongestChain = 8;

    // Radians: beyond that one in the flank would come through his friends on the other side.
    private const float WidestArc = 2.9f;

    private const int Rounds = 12;

    // Of an army's width: riders wheel beside it.
    private const float WheelsAside = 1.15f;

    // A wall's foot lies a little outside a city's ground. Of several armies before one wall each next one stands so much farther off, in times of
    // the first one's way to it.
    private const float WallsFoot = 1.02f;
    private const float BehindOthers = 3;

    // In the cost of taken ground: for so much an army goes to a city's other wall, and each one costs so much behind whom it would wait.
    private const float WorthCrossing = 8;
    private const float WaitingBehind = 16;

    private readonly Dictionary<long, Army> _armies = [];
    private readonly Dictionary<long, Stand> _stands = [];

    // By those who fight, and those who are about to.
    private readonly Dictionary<long, Ground> _grounds = [];

    // Who storms which city, and whether at its right wall, in the order in which they came: who has a wall keeps it.
    private readonly List<(long Id, long CityId, bool IsRight)> _besiegers = [];

    private readonly List<Melee> _melees = [];

    // By those who fight face to face.
    private readonly Dictionary<long, Melee> _meleeOf = [];

    /// <summary>Two who fight each other, or one of them alone. Left and right are as seen on the screen.</summary>
    private sealed class Row(Army left, Army right, Vector2 middle)
    {
        public Army Left => left;
        public Army Right => right;
        public Vector2 Middle = middle;
        public float HalfWidth => MathF.Max(left.HalfWidth, right.HalfWidth);
        public float Length => 2 * (left.Line + right.Line);

        /// <summary>Of the one who stays there; null where both have come.</summary>
        public Vector2? Home =>
            left.Stays == right.Stays ? null
            : left.Stays ? left.Place
            : right.Place;

        public bool HasBeast => left.IsRooted || right.IsRooted;
        public bool HasLair => HasBeast || left is { Stays: true, IsTall: true } || right is { Stays: true, IsTall: true };
    }

    private sealed class Melee
    {
        public readonly List<Row> Rows = [];
        public readonly List<Army> Left = [],
            Right = [];
    }

    /// <summary>
    /// From where two have met to open ground, where those on the left look there, and all that their fight takes. With a `CampId` an army is still on
    /// its way to that camp, and looks there so itself.
    /// </summary>
    private readonly record struct Ground(Vector2 Shift, Vector2 Ahead, MarchColumn Taken, long CampId = 0);

    /// <summary>Null for one who was not there yet. Who fights somebody unknown stays where he is, and looks nowhere in particular.</summary>
    public Stand? Find(long id) => _stands.TryGetValue(id, out var stand) ? stand : null;

    /// <summary>Its fight has begun or ended, or the one `isAhead` will not come: the next one has a ground of its own.</summary>
    public void ForgetGround(long id, bool isAhead)
    {
        if (_grounds.TryGetValue(id, out var ground) && ground.CampId != 0 == isAhead)
            _grounds.Remove(id);
    }

    private Ground? FindKnownGround(Army army, long campId = 0) =>
        _grounds.TryGetValue(army.Id, out var ground) && ground.CampId == campId ? ground : null;

    /// <summary>Where an army on its way to a camp will stand. If nobody else comes their fight will be on that ground.</summary>
    public Vector2 Expect(Army army, Army camp)
    {
        var ground = FindKnownGround(army, camp.Id) ?? (_grounds[army.Id] = FindGroundAhead(army, camp));
        return camp.Place + ground.Shift - ground.Ahead * (army.Line + camp.Line + camp.BeforeTents);
    }

    // Who comes from above or below a camp reaches both of its sides.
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

    /// <summary>On a narrow field, where armies have their places from `Low` to `High`, nobody takes others in the flank: two columns face each other.</summary>
    public void Arrange(IEnumerable<Army> armies, (float Low, float High)? narrowField = null)
    {
        _armies.Clear();
        // A message of no sense may have put one nowhere.
        foreach (var army in armies)
            if (float.IsFinite(army.Place.X) && float.IsFinite(army.Place.Y))
                _armies[army.Id] = army;
        if (narrowField is { } field)
        {
            LineUp(field);
            return;
        }
        _stageLine = null;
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
        // Whoever storms a place stands there before others fall upon him.
        foreach (var (attacked, around) in besiegers.OrderBy(pair => CountEnemies(pair.Key)))
            if (_stands.TryGetValue(attacked, out var stand) && stand.Ahead != Vector2.Zero)
                FallUpon(_armies[attacked], stand, around);
            else
                Surround(_armies[attacked], around);
    }

    // From one to his enemy, to that one's, and so on.
    private int CountEnemies(long id)
    {
        var count = 0;
        while (count < LongestChain && _armies.TryGetValue(id, out var army) && army.EnemyId != 0)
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
        // A large beast is drawn from its side alone.
        if (left.IsRooted || right.IsRooted)
            return Vector2.UnitX;
        if (left.IsTall != right.IsTall)
            return new Vector2(MathF.Sqrt(1 - BelowGiant * BelowGiant), left.IsTall ? -BelowGiant : BelowGiant);
        var way = right.Place - left.Place;
        var ahead = way == Vector2.Zero ? Vector2.UnitX : Vector2.Normalize(way);
        if (ahead.X > 0 && MathF.Abs(ahead.Y) <= Steepest)
            return ahead;
        return new Vector2(MathF.Sqrt(1 - Steepest * Steepest), ahead.Y > 0 ? Steepest : -Steepest);
    }

    private static Vector2 MeetingOf(Army left, Army right, Vector2 ahead)
    {
        if (left.Stays == right.Stays)
            return (left.Place + right.Place) / 2;
        return left.Stays ? left.Place + ahead * (left.BeforeTents + left.Line) : right.Place - ahead * (right.BeforeTents + right.Line);
    }

    // Into a fight beside it, or one of its own. There friends stand on the same side.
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

    // Who fights at home stays there, unless others fight in the middle of it.
    private static bool Touch(Row one, Row other)
    {
        if (one.Home is not null || other.Home is not null)
            return Vector2.Distance(one.Home ?? one.Middle, other.Home ?? other.Middle) < one.HalfWidth + other.HalfWidth;
        var way = Vector2.Abs(one.Middle - other.Middle);
        return way.X < (one.Length + other.Length) / 2 * Closeness && way.Y < (one.HalfWidth + other.HalfWidth) * Apart;
    }

    private static bool IsTurned(Row one, Row other) =>
        one.Left.IsFriend != one.Right.IsFriend && other.Left.IsFriend != other.Right.IsFriend && one.Left.IsFriend != other.Left.IsFriend;

    // That to which a chain of enemies leads, and on which side the army stands there.
    private (Melee Melee, bool IsLeft)? FindMelee(Army army)
    {
        var isEnemy = true;
        for (var i = 0; i < LongestChain && _armies.TryGetValue(army.EnemyId, out army); i++)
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
        // Those who came later on both sides face one another too.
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

    // Once found, it stays theirs. Answers where those on the left look there.
    private Vector2 MoveToOpenGround(List<Row> rows, Vector2 ahead)
    {
        // A monster that lives alone never leaves its lair.
        var hasLair = rows.Exists(static row => row.HasLair);
        if (hasLair && rows.Count > 1)
            return ahead;
        var known = rows.Select(row => FindKnownGround(row.Left) ?? FindKnownGround(row.Right))
            .FirstOrDefault(static one => one is not null);
        var (shift, groundsAhead) = known is { } ground ? (ground.Shift, ground.Ahead) : FindGround(rows, ahead);
        // The next enemy may come from the other side: he too stands lower than who lives there.
        if (hasLair)
            groundsAhead.Y = MathF.CopySign(groundsAhead.Y, SideOf(rows[0]));
        if (hasLair || IsAtCamp(rows))
            (ahead, rows[0].Middle) = (groundsAhead, MeetingOf(rows[0].Left, rows[0].Right, groundsAhead));
        foreach (var row in rows)
            row.Middle += shift;
        var taken = GroundOf(rows, ahead);
        foreach (var row in rows)
            _grounds[row.Left.Id] = _grounds[row.Right.Id] = new Ground(shift, groundsAhead, taken);
        return ahead;
    }

    // 1 where who lives in a lair stands on the right.
    private static int SideOf(Row row) => row.Right.IsTall ? 1 : -1;

    // Who lives there stays, whatever lies beside him. Where his enemy has no room he comes from farther up or down the map.
    private Vector2 FindWayToLair(Row row, Vector2 ahead, List<MarchColumn> others)
    {
        var side = SideOf(row);
        var army = row.Right.IsTall ? row.Left : row.Right;
        var slope = row.HasBeast ? Steepest : FarBelowGiant;
        var other = new Vector2(MathF.Sqrt(1 - slope * slope), side * slope);
        return Measure(other) < Measure(ahead) ? other : ahead;

        float Measure(Vector2 way)
        {
            var place = MeetingOf(row.Left, row.Right, way) - way * (side * army.Line);
            return openGround.MeasureTaken(new MarchColumn(place, way, new Vector2(army.HalfWidth * WheelsAside, army.Line)), others);
        }
    }

    // Who stays may be attacked from farther up or down.
    private static bool IsAtCamp(List<Row> rows) =>
        rows is [{ Left: var left, Right: var right }] && left.Stays != right.Stays && left.IsTall == right.IsTall;

    private (Vector2 Shift, Vector2 Ahead) FindGround(List<Row> rows, Vector2 ahead)
    {
        var others = FindOthersGrounds(rows);
        if (rows[0].HasLair)
            return (Vector2.Zero, FindWayToLair(rows[0], ahead, others));
        if (!IsAtCamp(rows))
            return (openGround.FindShift(GroundOf(rows, ahead), others), ahead);
        if ((TakeExpected(rows[0].Left, rows[0].Right) ?? TakeExpected(rows[0].Right, rows[0].Left)) is { } expected)
            return expected;
        var (shift, way, _) = FindGroundAtCamp(rows, ahead);
        return (shift, way);
    }

    // Before a camp its line turns, too, where that serves better than to move: so its enemies stay at home. Nobody runs around it to its far side.
    private (Vector2 Shift, Vector2 Ahead, float Cost) FindGroundAtCamp(List<Row> rows, Vector2 ahead, long? campId = null)
    {
        var others = FindOthersGrounds(rows);
        var isCampLeft = rows[0].Left.Stays;
        var (camp, army) = isCampLeft ? (rows[0].Left, rows[0].Right) : (rows[0].Right, rows[0].Left);
        var from = Geometry.Direction(army.Place - camp.Place);
        var best = (Shift: Vector2.Zero, Ahead: ahead, Cost: float.PositiveInfinity);
        foreach (var slope in (ReadOnlySpan<float>)[ahead.Y, 0, ahead.Y > 0 ? -Steepest : Steepest])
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
            var cost = taken + shift.Length() * AwayFromHome + (around + back) * BehindCamp;
            if (cost < best.Cost)
                best = (shift, other, cost);
            if (cost == 0)
                break;
        }
        return best;
    }

    // Of those who fight already, and of those who are on their way to other camps.
    private List<MarchColumn> FindOthersGrounds(List<Row> rows)
    {
        return [.. _grounds.Where(one => !IsAmong(one.Key) && !IsAmong(one.Value.CampId)).Select(static one => one.Value.Taken).Distinct()];

        bool IsAmong(long id) => rows.Exists(row => row.Left.Id == id || row.Right.Id == id);
    }

    // Who has come to the camp's other side fights there.
    private (Vector2 Shift, Vector2 Ahead)? TakeExpected(Army army, Army camp) =>
        FindKnownGround(army, camp.Id) is { } ground && ground.Ahead.X > 0 == army.Place.X <= camp.Place.X
            ? (ground.Shift, ground.Ahead * MathF.Sign(ground.Ahead.X))
            : null;

    // The line between two enemies may rise to one side.
    private static MarchColumn GroundOf(List<Row> rows, Vector2 ahead)
    {
        var aside = new Vector2(ahead.Y, -ahead.X);
        // Along the line and beside it.
        var (low, high) = (new Vector2(float.PositiveInfinity), new Vector2(float.NegativeInfinity));
        foreach (var row in rows)
        {
            var middle = new Vector2(Vector2.Dot(row.Middle, aside), Vector2.Dot(row.Middle, ahead));
            var half = row.HalfWidth * WheelsAside;
            low = Vector2.Min(low, middle - new Vector2(half, 2 * row.Left.Line));
            high = Vector2.Max(high, middle + new Vector2(half, 2 * row.Right.Line));
        }
        var place = (low + high) / 2;
        return new MarchColumn(aside * place.X + ahead * place.Y, ahead, (high - low) / 2);
    }

    // One above the other, on the same line.
    private static void MakeRoom(List<Row> rows)
    {
        var line = rows.Average(static row => row.Middle.X);
        foreach (var row in rows)
            row.Middle.X = line;
        for (var round = 0; round < Rounds; round++)
        for (var i = 1; i < rows.Count; i++)
        {
            var missing = (rows[i].HalfWidth + rows[i - 1].HalfWidth) * Apart - (rows[i].Middle.Y - rows[i - 1].Middle.Y);
            if (missing <= 0)
                continue;
            rows[i].Middle.Y += missing / 2;
            rows[i - 1].Middle.Y -= missing / 2;
        }
    }

    // Above the highest enemy and below the lowest one in turn, in an arc around him.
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
            turn = MathF.Min(turn + room, WidestArc);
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

    // Whether it is the right one of the two that are seen from before. An army storms the one on the side from which it has come, unless others or
    // somebody's roofs are there, and there is room before the other one.
    private bool ChooseWall(Army city, Army army)
    {
        var comesFromRight = army.Place.X >= city.Place.X;
        return CostOf(comesFromRight) > CostOf(!comesFromRight) + WorthCrossing ? !comesFromRight : comesFromRight;

        float CostOf(bool isRight)
        {
            var others = _besiegers.Count(one => one.CityId == city.Id && one.IsRight == isRight);
            var stand = StandBefore(city, army, isRight, others);
            // Engines and those who wait stand far behind its middle.
            var ground = new MarchColumn(stand.Place - stand.Ahead * army.Line, stand.Ahead, army.Line * new Vector2(1, 1.5f));
            return others * WaitingBehind + openGround.MeasureTaken(ground, FindOthersGrounds([]));
        }
    }

    private static Stand StandBefore(Army city, Army army, bool isRight, int number)
    {
        var right = isRight ? 1 : -1;
        var outward = Vector2.Normalize(new Vector2(right, -0.5f));
        var foot = city.Place + new Vector2(right, -1) * city.Walls * (WallsFoot / 2);
        return new Stand(foot + outward * (army.Line * (1 + number * BehindOthers)), -outward, city.Walls.X);
    }

    // From behind, since before him is the place that he storms; further ones to both sides of the first.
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
        for (var round = 0; round < Rounds && armies.Count > 1; round++)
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

        // Beside the place rather than above or below it: from there one sees the faces of those who attack.
        float AngleOf(Army one)
        {
            var way = one.Place - place.Place;
            var steep = MathF.Sqrt(1 - Steepest * Steepest);
            if (MathF.Abs(way.Y) > Steepest * way.Length())
                way = new Vector2(way.X < 0 ? -steep : steep, way.Y < 0 ? -Steepest : Steepest);
            return MathF.Atan2(way.Y, way.X);
        }
    }
}
