using System.Numerics;

namespace Verdanth;

/// <summary>
/// Finds the slots of an army in an open fight, in formation units: x down the screen and y ahead, towards the enemy. The first rank meets
/// the enemy, with the leaders close behind it. Farther back, other soldiers stand in slightly bent ranks, riders in a wedge on each wing,
/// and siege engines at the end.
/// </summary>
public sealed class BattleOrder
{
    // Figures in a rank, at most.
    private const int FiguresInRank = 6;
    private const int StageFiguresInRank = 3;

    private const float RankDepth = 2.8f;

    // Ranks are bent, with their ends farther from the enemy. A figure stands back by this factor times the square of its distance from the
    // rank's middle.
    private const float RankBend = 0.05f;

    // Every second figure of a rank stands back by this much.
    private const float Stagger = 0.9f;

    // Ranks are shifted to the side by turns, one to the right and the next to the left, by this part of the room between figures. So each
    // figure sees the enemy between two figures of the rank before it.
    private const float Shift = 0.25f;

    // With two commanders, the leader stands this far to one side of the army's middle, and the second commander as far to the other side.
    private const float LeaderAside = 2.8f;

    // How far to the side of a commander the nearest fighter of the first rank stands.
    private const float LeaderToFighter = 2.3f;

    // How far the leaders stand behind the first rank.
    private const float FrontToLeader = 3.4f;

    private const float BannerToRanks = 2.6f;
    private static readonly Vector2 LeaderToBanner = new(-1.6f, -2.6f);

    // From the leader to the second commander in the adventure, where all stand in a narrow column.
    private static readonly Vector2 StageLeaderToSecond = new(2.2f, -3.2f);

    // From the first rank back to the wedge in which riders wait on each wing. From there they charge at the end of the enemy's first rank.
    private const float FrontToWedge = 6;

    // From the outermost archer to the middle of the riders' wedge, at least.
    private const float ArchersToWedge = 2.6f;

    // From the end of the first rank inwards to the middle of the riders' wedge.
    private const float WedgeInsideFront = 2.6f;

    // The room between the riders of a wedge while they wait: from rank to rank, and to the side.
    private const float WedgeRankRoom = 3.5f;
    private const float WedgeSideRoom = 2.1f;

    // The room between the riders of a wedge when they strike at the enemy: to the side, and from rank to rank.
    private const float StrikeSideRoom = 2.2f;
    private const float StrikeRankRoom = 2.4f;

    // Seconds from the beginning of a fight until archers and siege engines begin to shoot.
    private const float FirstShotSeconds = 0.7f;
    private const float StageFirstShotSeconds = 0.35f;

    // Each siege engine begins to throw later than the one before it, by this part of the seconds between two throws.
    private const float EngineDelay = 0.3f;

    // Siege engines stand farther behind the last rank than another rank would, by this many formation units.
    private const float RanksToEngines = 2;

    // How far to the left or right of the army's middle a siege engine stands, in formation units.
    private const float EnginesAside = 3.6f;

    // From one pair of siege engines back to the next pair, in formation units.
    private const float EngineRankRoom = 3.4f;

    // The width of the first rank, whose figures fight face to face.
    private const float FrontWidth = 8.6f;

    // From the first rank to the one right behind it.
    private const float FrontToSecondRank = 2.1f;

    // The figures of the first rank are shifted by the distances in `Moved`, and those of the second rank by this part of them.
    private const float SecondRankShiftPart = 0.7f;

    // Slots around a dragon of size 1, from its middle: x down the screen, and y towards the army. They are on both sides of its head, and
    // near enough to reach its breast and its forelegs.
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

    // The point of the dragon at which the figures around it strike, measured like `AroundBeast`.
    private static readonly Vector2 BeastsBreast = new(-1.5f, 2.6f);

    // Where riders strike at the dragon, measured like `AroundBeast`.
    private static readonly Vector2 BeastsFlank = new(4.4f, 6.4f);

    // Two enemies in the first ranks face each other. Each such pair is moved to the right on the map by one of these distances (to the
    // left if it is negative), so that the pairs do not stand in one straight line.
    private static readonly float[] Moved = [0.3f, -0.5f, -0.3f, 0.6f, 0.5f, -0.2f];

    private readonly List<(Trooper Figure, Vector2 Slot)> _slots = [];
    private float _nextY,
        _ranksHalfWidth;
    private float _frontY,
        _frontHalfWidth,
        _leaderAside,
        _leaderToFighter;
    private int _ranks;

    /// <summary>Multiplies the distance between ranks.</summary>
    public float DepthFactor { get; init; } = 1;

    /// <summary>Whether the fight is one of the adventure, which last only a few seconds.</summary>
    public bool IsShort { get; init; }

    /// <summary>Whether archers and siege engines shoot later than the enemy's, so that both sides take turns.</summary>
    public bool ShootsLater { get; init; }

    /// <summary>All figures with their slots, from the formation's middle.</summary>
    public IEnumerable<(Trooper Figure, Vector2 Slot)> Slots
    {
        get
        {
            foreach (var (figure, slot) in _slots)
                yield return (figure, slot + new Vector2(0, Depth / 2));
        }
    }

    /// <summary>From the front to the middle of the dragon or giant that the army attacks; 0 when the enemy is an army.</summary>
    public float BeastDistance { get; init; }

    /// <summary>The size of the dragon or giant; 1 for the dragon of a nest.</summary>
    public float BeastSize { get; init; }

    /// <summary>
    /// Returns how many figures have room around a dragon or giant of this size. Around a small one there is room for two fewer, since its
    /// cave may be in the way.
    /// </summary>
    public static int CountHunters(float size) => AroundBeast.Length - (size < 1 ? 2 : 0);

    /// <summary>From the army's front, close to its leaders, to its last rank. The first rank stands before the front.</summary>
    public float Depth { get; private set; }

    /// <summary>
    /// Adds the leader, the second commander and their banner; call it first. `ahead` is where the first rank will stand.
    /// </summary>
    public void AddLeaders(Trooper? commander, Trooper? second, Trooper? banner, float ahead)
    {
        _frontY = ahead;
        (_leaderAside, _leaderToFighter) = (second is null || IsShort ? 0 : LeaderAside, LeaderToFighter);
        var place = new Vector2(-_leaderAside, ahead - FrontToLeader);
        Add(commander, place);
        Add(second, IsShort ? place + StageLeaderToSecond : place with { X = _leaderAside });
        Add(banner, place + LeaderToBanner);
        _nextY = (place + LeaderToBanner).Y - BannerToRanks * DepthFactor;
    }

    /// <summary>Returns how many figures have room in the first rank. The rank right behind it has room for as many.</summary>
    public static int CountFighters(float spacing) => Math.Min(Moved.Length, (int)(FrontWidth / spacing));

    /// <summary>
    /// Adds the first rank, on both sides of the leaders. If the enemy's army is drawn up in the same way, each figure has an enemy right
    /// before it.
    /// </summary>
    public void AddFighters(IReadOnlyList<Trooper> figures, float spacing, bool looksRight)
    {
        for (var i = 0; i < figures.Count; i++)
        {
            var lane = FindAside(i, spacing);
            Add(figures[i], new Vector2(lane, _frontY + (looksRight ? Moved[i] : -Moved[i])));
            _frontHalfWidth = MathF.Max(_frontHalfWidth, MathF.Abs(lane) + spacing / 2);
        }
    }

    /// <summary>Adds the figures that surround a dragon or giant.</summary>
    public void AddHunters(IReadOnlyList<Trooper> figures)
    {
        for (var i = 0; i < figures.Count; i++)
        {
            var place = AroundBeast[i] * BeastSize;
            Add(figures[i], new Vector2(place.X, BeastDistance - place.Y));
            var way = BeastsBreast * BeastSize - place;
            figures[i].Role.Slant = (int)float.RadiansToDegrees(MathF.Atan2(way.X, -way.Y));
            _frontHalfWidth = MathF.Max(_frontHalfWidth, MathF.Abs(place.X));
        }
    }

    /// <summary>Adds the rank right behind the first one. Its figures look between those of the first.</summary>
    public void AddSecondRank(IReadOnlyList<Trooper> figures, float spacing)
    {
        for (var i = 0; i < figures.Count; i++)
        {
            var lane = FindAside(i, spacing);
            var aside = lane == 0 ? 0 : MathF.CopySign(spacing / 2, lane);
            Add(figures[i], new Vector2(lane + aside, _frontY - FrontToSecondRank * DepthFactor + Moved[i] * SecondRankShiftPart));
        }
    }

    // Returns how far to the side a figure of the first rank stands: by turns to the left and to the right of the leaders. With two
    // leaders, the first figure stands between them.
    private float FindAside(int number, float spacing)
    {
        if (_leaderAside > 0 && number-- == 0)
            return 0;
        return (_leaderAside + _leaderToFighter + number / 2 * spacing) * (number % 2 == 0 ? -1 : 1);
    }

    /// <summary>Adds archers, who stand behind all figures that were added before and shoot over them.</summary>
    public void AddArchers(IReadOnlyList<Trooper> archers, float spacing)
    {
        AddRanks(archers, spacing);
        foreach (var archer in archers)
            archer.TakeDrill(Drill.Volley, FindFirstShot(Drill.Volley, 0));
    }

    /// <summary>Adds all figures of a kind, in ranks behind those that were added before.</summary>
    public void AddRanks(IReadOnlyList<Trooper> figures, float spacing)
    {
        if (figures.Count == 0)
            return;
        var abreast = IsShort ? StageFiguresInRank : FiguresInRank;
        var ranks = (figures.Count + abreast - 1) / abreast;
        foreach (var rank in figures.Chunk((figures.Count + ranks - 1) / ranks))
        {
            var shift = _ranks % 2 == 0 ? -Shift : Shift;
            for (var i = 0; i < rank.Length; i++)
            {
                var x = spacing * (i - (rank.Length - 1) / 2f + shift);
                Add(rank[i], new Vector2(x, _nextY - RankBend * x * x - i % 2 * Stagger));
            }
            _ranks++;
            _ranksHalfWidth = MathF.Max(_ranksHalfWidth, spacing * (rank.Length - 1) / 2f);
            _nextY -= RankDepth * DepthFactor;
        }
    }

    /// <summary>Adds riders, who charge at the enemy's flank again and again. Call it after all ranks are added.</summary>
    public void AddWedges(IReadOnlyList<Trooper> riders)
    {
        var middle = MathF.Max(_frontHalfWidth - WedgeInsideFront, _ranksHalfWidth + ArchersToWedge);
        for (var i = 0; i < riders.Count; i++)
        {
            var (wing, number) = (i % 2, i / 2);
            var (rank, side) = ((number + 1) / 2, number == 0 ? 0 : number % 2 * 2 - 1);
            var slot = new Vector2(middle + side * WedgeSideRoom, _frontY - FrontToWedge * DepthFactor - rank * WedgeRankRoom);
            var mark =
                BeastDistance > 0
                    ? new Vector2(BeastsFlank.X * BeastSize, BeastDistance - BeastsFlank.Y * BeastSize - rank * StrikeRankRoom)
                    : new Vector2(_frontHalfWidth + side * StrikeSideRoom, _frontY - rank * StrikeRankRoom);
            Add(riders[i], slot with { X = wing == 0 ? slot.X : -slot.X });
            riders[i].Role.IsMighty = true;
            riders[i].TakeDrill(Drill.Charge, mark: mark - slot);
        }
    }

    /// <summary>Adds siege engines, which throw over all others. Call it after all ranks are added.</summary>
    public void AddThrowers(IReadOnlyList<Trooper> engines)
    {
        for (var i = 0; i < engines.Count; i++)
        {
            Add(engines[i], new Vector2(EnginesAside * (i % 2 == 0 ? -1 : 1), _nextY - RanksToEngines - i / 2 * EngineRankRoom));
            engines[i].TakeDrill(Drill.Throw, FindFirstShot(Drill.Throw, i * EngineDelay));
        }
    }

    // Returns the seconds from the beginning of the fight to the first shot. In the adventure's short fights nobody waits for the enemy's
    // turn.
    private double FindFirstShot(Drill drill, float later) =>
        IsShort ? StageFirstShotSeconds : FirstShotSeconds + (later + (ShootsLater ? 0.5f : 0)) * Drills.SecondsOf(drill);

    private void Add(Trooper? figure, Vector2 slot)
    {
        if (figure is null)
            return;
        _slots.Add((figure, slot));
        Depth = MathF.Max(Depth, -slot.Y);
    }
}
