using System.Numerics;

namespace Verdanth;

/// <summary>
/// Where everybody stands in a fight, before the troop's turn: x is down the screen and y ahead. Before the enemy is a rank of men, and close behind
/// it who leads, with others. Farther back are ranks in a shallow arc, riders in a wedge on both wings, and engines at the end.
/// </summary>
public sealed class BattleOrder
{
    // So many stand in a rank at most. Ranks bend back towards their ends, every second man stands a step behind, and each rank in the gaps of the
    // one before.
    private const int Abreast = 6;
    private const int StageAbreast = 3;
    private const float RankDepth = 2.8f;
    private const float Bend = 0.05f;
    private const float Step = 0.9f;
    private const float Shift = 0.25f;

    // Who leads: how far from his second one, from his men beside him and from the line, and where his banner is.
    private const float ChampionsAside = 2.8f;
    private const float ChampionsRoom = 2.3f;
    private const float ChampionsBehind = 3.4f;
    private const float BehindBanner = 2.6f;
    private static readonly Vector2 ChampionsBanner = new(-1.6f, -2.6f);

    // In a stage all stand in a narrow column: from who leads to his second one.
    private static readonly Vector2 StageSecond = new(2.2f, -3.2f);

    // On both wings riders wait in a wedge, from whose point they ride at the end of the enemy's line: there they are nearer to one another.
    private const float WedgeBehind = 6;
    private const float BesideArchers = 2.6f;
    private const float InsideLine = 2.6f;
    private const float WedgeDepth = 3.5f;
    private const float WedgeAside = 2.1f;
    private const float StrikeAside = 2.2f;
    private const float StrikeDepth = 2.4f;

    // Seconds from the beginning of a fight. The engines of an army take turns too: parts of one.
    private const float DrillsAfter = 0.7f;
    private const float SoonAfter = 0.35f;
    private const float OtherEngine = 0.3f;

    // Behind the last rank, how far from the middle, and from one another.
    private const float EnginesBehind = 2;
    private const float EnginesAside = 3.6f;
    private const float EnginesRoom = 3.4f;

    // How much room there is for those who fight man against man.
    private const float MeleeWidth = 8.6f;

    // Who presses on behind them looks between two of them, and leaves the middle to the leader's horse.
    private const float BehindFighters = 2.1f;
    private const float Looseness = 0.7f;

    // Around a large beast that looks at them: how far down the screen from its middle, and how far before it. They are on both sides of its head
    // and reach its breast and its forelegs.
    private static readonly Vector2[] AroundBeast =
    [
        new(0.9f, 7.2f),
        new(-4.8f, 10),
        new(2.8f, 5.2f),
        new(-1.4f, 11.2f),
        new(2.7f, 8.9f),
        new(3.6f, 2.8f),
        new(3.4f, 11.4f),
        new(5.2f, 7.4f),
        new(-7.2f, 7.8f),
        new(-7.6f, 11.6f),
    ];

    // At which they strike, measured in the same way.
    private static readonly Vector2 BeastsBreast = new(-1.5f, 2.6f);

    // Where riders strike at it.
    private static readonly Vector2 BeastsFlank = new(4.4f, 6.4f);

    // Of those who fight man against man, how far to the right each pair has moved: no two blades meet on one line.
    private static readonly float[] Moved = [0.3f, -0.5f, -0.3f, 0.6f, 0.5f, -0.2f];

    private readonly List<(Trooper Figure, Vector2 Slot)> _slots = [];
    private float _next,
        _ranksHalf;
    private float _line,
        _lineHalf,
        _championsAside,
        _championsRoom;
    private int _ranks;

    /// <summary>How far behind one another its figures stand: 1 for those of an army on the map.</summary>
    public float Room { get; init; } = 1;

    /// <summary>It is a stage's field, where fights last but a few seconds.</summary>
    public bool IsShort { get; init; }

    /// <summary>Its riders, archers and engines take their turns after those of the enemy.</summary>
    public bool IsSecond { get; init; }

    /// <summary>With their slots, ahead of the formation's middle.</summary>
    public IEnumerable<(Trooper Figure, Vector2 Slot)> Slots
    {
        get
        {
            foreach (var (figure, slot) in _slots)
                yield return (figure, slot + new Vector2(0, Depth / 2));
        }
    }

    /// <summary>The enemy is a large beast, whose middle is so far before the front; 0 for an army.</summary>
    public float Beast { get; init; }

    /// <summary>How many times as large as that of a nest it is.</summary>
    public float BeastsSize { get; init; }

    /// <summary>So many find room around a beast of that size. The last two places around a smaller one may be at its cave.</summary>
    public static int CountHunters(float size) => AroundBeast.Length - (size < 1 ? 2 : 0);

    /// <summary>From who leads to the last rank.</summary>
    public float Depth { get; private set; }

    /// <summary>To be called first. Who leads stands so far ahead, where both sides meet.</summary>
    public void AddChampions(Trooper? commander, Trooper? second, Trooper? banner, float ahead)
    {
        _line = ahead;
        (_championsAside, _championsRoom) = (second is null || IsShort ? 0 : ChampionsAside, ChampionsRoom);
        var place = new Vector2(-_championsAside, ahead - ChampionsBehind);
        Add(commander, place);
        Add(second, IsShort ? place + StageSecond : place with { X = _championsAside });
        Add(banner, place + ChampionsBanner);
        _next = (place + ChampionsBanner).Y - BehindBanner * Room;
    }

    /// <summary>How many can fight man against man when each takes so much room. As many find room behind them.</summary>
    public static int CountFighters(float spacing) => Math.Min(Moved.Length, (int)(MeleeWidth / spacing));

    /// <summary>They stand beside who leads, where both sides meet; each has an enemy before him when the other side does the same.</summary>
    public void AddFighters(IReadOnlyList<Trooper> figures, float spacing, bool looksRight)
    {
        for (var i = 0; i < figures.Count; i++)
        {
            var lane = LaneOf(i, spacing);
            Add(figures[i], new Vector2(lane, _line + (looksRight ? Moved[i] : -Moved[i])));
            _lineHalf = MathF.Max(_lineHalf, MathF.Abs(lane) + spacing / 2);
        }
    }

    /// <summary>They swarm around a large beast.</summary>
    public void AddHunters(IReadOnlyList<Trooper> figures)
    {
        for (var i = 0; i < figures.Count; i++)
        {
            var place = AroundBeast[i] * BeastsSize;
            Add(figures[i], new Vector2(place.X, Beast - place.Y));
            var way = BeastsBreast * BeastsSize - place;
            figures[i].Role.Slant = (int)float.RadiansToDegrees(MathF.Atan2(way.X, -way.Y));
            _lineHalf = MathF.Max(_lineHalf, MathF.Abs(place.X));
        }
    }

    /// <summary>They press on behind those who fight.</summary>
    public void AddSeconds(IReadOnlyList<Trooper> figures, float spacing)
    {
        for (var i = 0; i < figures.Count; i++)
        {
            var lane = LaneOf(i, spacing);
            var aside = lane == 0 ? 0 : MathF.CopySign(spacing / 2, lane);
            Add(figures[i], new Vector2(lane + aside, _line - BehindFighters * Room + Moved[i] * Looseness));
        }
    }

    // From one who leads to the first man beside him, and on from there; between two of them there is one more.
    private float LaneOf(int number, float spacing)
    {
        if (_championsAside > 0 && number-- == 0)
            return 0;
        return (_championsAside + _championsRoom + number / 2 * spacing) * (number % 2 == 0 ? -1 : 1);
    }

    /// <summary>They shoot over all who are there already.</summary>
    public void AddArchers(IReadOnlyList<Trooper> archers, float spacing)
    {
        AddRanks(archers, spacing);
        foreach (var archer in archers)
            archer.TakeDrill(Drill.Volley, TurnOf(Drill.Volley, 0));
    }

    /// <summary>All soldiers of a kind, behind those who are there already.</summary>
    public void AddRanks(IReadOnlyList<Trooper> figures, float spacing)
    {
        if (figures.Count == 0)
            return;
        var abreast = IsShort ? StageAbreast : Abreast;
        var ranks = (figures.Count + abreast - 1) / abreast;
        foreach (var rank in figures.Chunk((figures.Count + ranks - 1) / ranks))
        {
            var shift = _ranks % 2 == 0 ? -Shift : Shift;
            for (var i = 0; i < rank.Length; i++)
            {
                var x = spacing * (i - (rank.Length - 1) / 2f + shift);
                Add(rank[i], new Vector2(x, _next - Bend * x * x - i % 2 * Step));
            }
            _ranks++;
            _ranksHalf = MathF.Max(_ranksHalf, spacing * (rank.Length - 1) / 2f);
            _next -= RankDepth * Room;
        }
    }

    /// <summary>They ride at the enemy's flank again and again. To be called when the ranks stand.</summary>
    public void AddWedges(IReadOnlyList<Trooper> riders)
    {
        var middle = MathF.Max(_lineHalf - InsideLine, _ranksHalf + BesideArchers);
        for (var i = 0; i < riders.Count; i++)
        {
            var (wing, number) = (i % 2, i / 2);
            var (rank, side) = ((number + 1) / 2, number == 0 ? 0 : number % 2 * 2 - 1);
            var slot = new Vector2(middle + side * WedgeAside, _line - WedgeBehind * Room - rank * WedgeDepth);
            var mark =
                Beast > 0
                    ? new Vector2(BeastsFlank.X * BeastsSize, Beast - BeastsFlank.Y * BeastsSize - rank * StrikeDepth)
                    : new Vector2(_lineHalf + side * StrikeAside, _line - rank * StrikeDepth);
            Add(riders[i], slot with { X = wing == 0 ? slot.X : -slot.X });
            riders[i].Role.IsMighty = true;
            riders[i].TakeDrill(Drill.Charge, mark: mark - slot);
        }
    }

    /// <summary>They throw over all others. To be called when the ranks stand.</summary>
    public void AddThrowers(IReadOnlyList<Trooper> engines)
    {
        for (var i = 0; i < engines.Count; i++)
        {
            Add(engines[i], new Vector2(EnginesAside * (i % 2 == 0 ? -1 : 1), _next - EnginesBehind - i / 2 * EnginesRoom));
            engines[i].TakeDrill(Drill.Throw, TurnOf(Drill.Throw, i * OtherEngine));
        }
    }

    // In a short fight nobody waits for others.
    private double TurnOf(Drill drill, float later) =>
        IsShort ? SoonAfter : DrillsAfter + (later + (IsSecond ? 0.5f : 0)) * Drills.SecondsOf(drill);

    private void Add(Trooper? figure, Vector2 slot)
    {
        if (figure is null)
            return;
        _slots.Add((figure, slot));
        Depth = MathF.Max(Depth, -slot.Y);
    }
}
