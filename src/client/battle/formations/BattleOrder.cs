using System.Numerics;

namespace Verdanth;

/// <summary>
/// Where everybody stands in a fight, before the troop's turn: x is down the screen and y ahead. Who leads stands before the middle with free
/// ground around him. Ahead of him men of both sides are locked in fight, with others close behind and riders on both wings; or they go for a
/// wall on both sides of the ram. Behind him are ranks in a shallow arc, with engines at their ends.
/// </summary>
public sealed class BattleOrder
{
    // From the first leader to the first rank, and as much more for a second one, who rides behind him at his side.
    private const float BehindLeader = 4.3f,
        BehindSecond = 1.7f;

    // So many stand in a rank at most. Ranks bend back towards their ends, every second man stands a step behind, and each rank in the gaps of the
    // one before.
    private const int Abreast = 5;
    private const float RankDepth = 2.8f,
        Bend = 0.05f,
        Step = 0.9f,
        Shift = 0.25f;

    // A wing stands beside the front, a little behind it, and its riders in two files; on a narrow field behind one another. Before a wall it stands
    // beside the first rank.
    private const float WingAside = 2.2f,
        WingBehind = 1.4f,
        WingDepth = 2,
        WingStep = 2.3f,
        NarrowWingDepth = 3.6f,
        NarrowWingStep = 0.5f;

    // Engines stand so far beside the ranks behind who leads, and from one another.
    private const float BesideRanks = 3.6f,
        EnginesRoom = 3.4f;

    // How much room there is for those who fight man against man.
    private const float MeleeWidth = 13.2f;

    // Who presses on behind them looks between two of them, and leaves the middle to the leader's horse.
    private const float BehindFighters = 2.1f,
        Looseness = 0.7f;

    // Who storms a wall leaves the middle to the ram. A second line follows the first and looks between its men; the ranks leave room for both.
    private const float BesideRam = 4.4f,
        AheadAtWall = 1.5f,
        BehindStormers = 3.2f,
        ForStormers = 1.6f;

    private static readonly Vector2 Alone = Vector2.Zero,
        First = new(-2.3f, 0),
        Second = new(3.2f, -2.8f),
        // Behind the leader, so that its cloth is seen above him.
        Banner = new(-3.9f, -2.6f);

    // Of those who fight man against man, how far to the right each pair has moved: no two blades meet on one line.
    private static readonly float[] Moved = [0.3f, -0.5f, -0.3f, 0.6f, 0.5f, -0.2f];

    private readonly List<(Trooper Figure, Vector2 Slot)> _slots = [];
    private float _next,
        _frontHalf,
        _ranksHalf;
    private Vector2? _wing;
    private int _ranks;

    /// <summary>How large its figures are, and so how far behind one another they stand.</summary>
    public float Room { get; init; } = 1;

    /// <summary>On a narrow field riders stand behind rather than beside one another.</summary>
    public bool IsNarrow { get; init; }

    /// <summary>With their slots, ahead of the formation's middle.</summary>
    public IEnumerable<(Trooper Figure, Vector2 Slot)> Slots
    {
        get
        {
            foreach (var (figure, slot) in _slots)
                yield return (figure, slot + new Vector2(0, Depth / 2));
        }
    }

    /// <summary>From who leads to the last rank.</summary>
    public float Depth { get; private set; }

    /// <summary>To be called first.</summary>
    public void AddLeaders(Trooper? commander, Trooper? second, Trooper? banner)
    {
        var first = second is null ? Alone : First;
        Add(commander, first);
        Add(second, Second);
        Add(banner, first + Banner);
        _next = -BehindLeader * Room - (second is null ? 0 : BehindSecond);
    }

    /// <summary>How many can fight man against man when each takes so much room. As many find room behind them.</summary>
    public static int CountFighters(float spacing) => Math.Min(Moved.Length, (int)(MeleeWidth / spacing));

    /// <summary>They stand where both sides meet, so far ahead of who leads; each has an enemy before him when the other side does the same.</summary>
    public void AddFighters(IReadOnlyList<Trooper> figures, float spacing, float ahead, bool looksRight)
    {
        for (var i = 0; i < figures.Count; i++)
            Add(figures[i], new Vector2(FromMiddle(i) * spacing, ahead + (looksRight ? Moved[i] : -Moved[i])));
        _wing = new Vector2(figures.Count / 2f * spacing, ahead);
    }

    /// <summary>They press on behind those who fight.</summary>
    public void AddSeconds(IReadOnlyList<Trooper> figures, float spacing, float ahead)
    {
        for (var i = 0; i < figures.Count; i++)
        {
            var lane = FromMiddle(i);
            Add(
                figures[i],
                new Vector2((lane + MathF.CopySign(0.5f, lane)) * spacing, ahead - BehindFighters * Room + Moved[i] * Looseness)
            );
        }
    }

    /// <summary>They stand beside who leads in two lines, ready to run at a wall.</summary>
    public void AddStormers(IReadOnlyList<Trooper> figures, float spacing)
    {
        var abreast = (figures.Count + 1) / 2;
        for (var i = 0; i < figures.Count; i++)
        {
            var (lane, line) = (FromMiddle(i % abreast), i / abreast);
            var aside = BesideRam + (line - 1) * spacing / 2;
            Add(figures[i], new Vector2(lane * spacing + MathF.CopySign(aside, lane), AheadAtWall - line * BehindStormers));
        }
        _next -= ForStormers;
    }

    /// <summary>All soldiers of a kind, behind those who are there already.</summary>
    public void AddRanks(IReadOnlyList<Trooper> figures, float spacing)
    {
        if (figures.Count == 0)
            return;
        var ranks = (figures.Count + Abreast - 1) / Abreast;
        foreach (var rank in figures.Chunk((figures.Count + ranks - 1) / ranks))
        {
            var shift = _ranks % 2 == 0 ? -Shift : Shift;
            for (var i = 0; i < rank.Length; i++)
            {
                var x = spacing * (i - (rank.Length - 1) / 2f + shift);
                Add(rank[i], new Vector2(x, _next - Bend * x * x - i % 2 * Step));
            }
            if (_ranks++ == 0)
                _frontHalf = spacing * (rank.Length - 1) / 2f;
            _ranksHalf = MathF.Max(_ranksHalf, spacing * (rank.Length - 1) / 2f);
            _next -= RankDepth * Room;
        }
    }

    /// <summary>To be called when the ranks stand.</summary>
    public void AddWings(IReadOnlyList<Trooper> riders)
    {
        var (half, front) = _wing is { } end ? (end.X, end.Y) : (_frontHalf, _next + _ranks * RankDepth * Room);
        for (var i = 0; i < riders.Count; i++)
        {
            var row = i / 2;
            var (aside, behind) = IsNarrow ? (row * NarrowWingStep, row * NarrowWingDepth) : (row % 2 * WingStep, row * WingDepth);
            Add(riders[i], new Vector2((half + WingAside + aside) * (i % 2 == 0 ? 1 : -1), front - WingBehind - behind));
        }
    }

    /// <summary>To be called when the ranks stand.</summary>
    public void AddEngines(IReadOnlyList<Trooper> engines)
    {
        for (var i = 0; i < engines.Count; i++)
        {
            var x = (_ranksHalf + BesideRanks) * (i % 2 == 0 ? -1 : 1);
            Add(engines[i], new Vector2(x, _next + _ranks * RankDepth * Room - i / 2 * EnginesRoom));
        }
    }

    // Half a place to one side, half a place to the other one, and so on: two sides of different strength still meet.
    private static float FromMiddle(int number) => (number / 2 + 0.5f) * (number % 2 == 0 ? -1 : 1);

    private void Add(Trooper? figure, Vector2 slot)
    {
        if (figure is null)
            return;
        _slots.Add((figure, slot));
        Depth = MathF.Max(Depth, -slot.Y);
    }
}
