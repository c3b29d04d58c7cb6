using System.Numerics;

namespace Verdanth;

/// <summary>
/// Finds the slots of an army that storms a city and looks straight at one of its front walls. Until a second army comes, it attacks both
/// front walls. Before each wall a few figures climb ladders or push a ram; archers stand behind them, and riders and leaders farther away.
/// `wall` is a wall's width as seen on the screen. Lengths are in formation units.
/// </summary>
public sealed class SiegeOrder(float wall, bool takesBoth)
{
    /// <summary>From the foot of the wall to the middle of the army.</summary>
    public const float Middle = 8;

    // Where the ladders and the gate are along a wall: 0 is the city's front corner, 1 its outer one. `SiegeWorks` draws them there.
    private const float InnerLadder = 0.25f;
    private const float Gate = 0.5f;
    private const float OuterLadder = 0.717f;

    // The height of a wall, as a fraction of its width.
    private const float WallHeight = 0.085f;

    // How far a figure on a ladder moves towards the wall.
    private const float LadderReach = 1;

    // How far a figure that waits for a ladder runs towards the wall.
    private const float WaitingReach = 1.6f;

    // How far riders ride along a wall. A positive number leads to the wall's outer corner, a negative one to the city's front corner.
    private const float RideAtOwnWall = 6;
    private const float RideAtOtherWall = -8;

    // Distances from the foot of the wall, as seen on the screen. `Next` is that of figures that wait for a ladder.
    private const float ClimberDistance = 1.5f;
    private const float Next = 4.6f;
    private const float RamDistance = 8.6f;
    private const float ArcherDistance = 8.2f;
    private const float RiderDistance = 13;
    private const float ReserveDistance = 16.8f;
    private const float EngineDistance = 20;

    // From one figure to the next in a rank.
    private const float FigureRoom = 3.1f;
    private const float RiderRoom = 4.4f;
    private const float EngineRoom = 5;

    // From one rank to the next.
    private const float Depth = 3.6f;

    // Archers, riders or waiting figures in a rank.
    private const int FiguresInRank = 4;

    // When the army attacks both front walls, this many figures climb, wait for a ladder or push the ram. The others wait behind them.
    private const int FiguresWithTask = 8;

    // Where the middle of a rank is along a wall: 0 is the city's front corner, 1 the outer one. At the wall that it looks at, the army
    // leaves room for the ram and the leaders.
    private const float ArchersAtOwnWall = 1;
    private const float ArchersAtOtherWall = 0.5f;
    private const float RidersAtOwnWall = 0.72f;
    private const float RidersAtOtherWall = 0.2f;
    private const float ReserveAtWall = 0.5f;

    // The direction in which an army at the right wall looks: straight at the wall, to the left and up the map.
    private static readonly Vector2 Ahead = Vector2.Normalize(new(-1, 0.5f));

    /// <summary>What a figure does at a wall.</summary>
    public readonly record struct Post(
        Vector2 Slot,
        // A city has two front walls, and the army looks at one of them. True for a figure that attacks the other one.
        bool IsAcross = false,
        // How far a figure at a ladder runs towards the wall; 0 for all others.
        float Reach = 0,
        // How far up the wall the figure climbs.
        float Climb = 0,
        // Whether the figure pushes the ram.
        bool Pushes = false,
        // The slot to which a rider or a figure of the reserve runs, before it runs back; null for all others.
        Vector2? Mark = null
    );

    public float Wall => wall;

    public bool TakesBoth => takesBoth;

    /// <summary>
    /// Returns the task of the figure with this number. The most important tasks have the lowest numbers. The last figures are the reserve.
    /// </summary>
    public Post FindPost(int number) =>
        number switch
        {
            0 => Climb(OuterLadder, isAcross: false),
            1 => new(At(Gate, RamDistance, 1.4f), Pushes: true),
            2 when takesBoth => Climb(OuterLadder, isAcross: true),
            3 => new(At(Gate, RamDistance - 0.8f, -1.8f), Pushes: true),
            4 when takesBoth => Climb(InnerLadder, isAcross: true),
            5 => new(At(OuterLadder, Next), Reach: WaitingReach),
            6 when takesBoth => new(At(OuterLadder, Next, isAcross: true), IsAcross: true, WaitingReach),
            7 when takesBoth => new(At(InnerLadder, Next, isAcross: true), IsAcross: true, WaitingReach),
            _ => FindReserve(number),
        };

    public Post FindArcher(int number) => InRank(number, ArchersAtOwnWall, ArchersAtOtherWall, ArcherDistance, FigureRoom);

    public Post FindRider(int number)
    {
        var post = InRank(number, RidersAtOwnWall, RidersAtOtherWall, RiderDistance, RiderRoom);
        var ride = At(0, 0, post.IsAcross ? RideAtOtherWall : RideAtOwnWall, post.IsAcross) - At(0, 0, isAcross: post.IsAcross);
        return post with { Mark = post.Slot + ride };
    }

    /// <summary>
    /// Returns the slot of the leader (0), the second commander (1) or the bearer of the banner (2). They look on from below the city's
    /// front corner.
    /// </summary>
    public Vector2 FindLeader(int number) =>
        number switch
        {
            0 => BeforeCorner(9.5f, PortraitsRoom),
            1 => BeforeCorner(21, PortraitsRoom + 0.5f),
            _ => BeforeCorner(15.5f, PortraitsRoom + 0.5f),
        };

    // How far below the city's front corner the leaders stand. Their portraits must not overlap the figures at the gate, which is nearer to
    // the corner in a small city.
    private float PortraitsRoom => Math.Clamp(170 / wall, 7.5f, 11);

    // Returns the slot that is `aside` to the side of the city's front corner, and `below` farther down the screen.
    private Vector2 BeforeCorner(float aside, float below) => At(0, aside / 2 + below, aside / 2 - below);

    public Vector2 FindEngine(int number) => At(RidersAtOwnWall, EngineDistance, -number * EngineRoom);

    // Returns the task of a figure that waits behind most others, and runs to a part of the wall where nobody else fights.
    private Post FindReserve(int number)
    {
        // Before a single wall the reserve has the numbers 2, 4, 6 and all above.
        var place = takesBoth ? number - FiguresWithTask : Math.Max(number / 2 - 1, number - 4);
        var post = InRank(place, ReserveAtWall, ReserveAtWall, ReserveDistance, FigureRoom);
        return post with { Mark = At(post.IsAcross ? Gate : InnerLadder, Next, isAcross: post.IsAcross) };
    }

    private Post Climb(float ladder, bool isAcross) =>
        new(At(ladder, ClimberDistance, isAcross: isAcross), isAcross, LadderReach, WallHeight * wall);

    // Returns a slot in the ranks before a wall. When the army attacks both front walls, every second figure stands before the other wall.
    private Post InRank(int number, float own, float other, float away, float room)
    {
        var isAcross = takesBoth && number % 2 == 1;
        var place = takesBoth ? number / 2 : number;
        var (rank, inRank) = (place / FiguresInRank, place % FiguresInRank);
        // A rank is filled from its middle to both sides.
        var aside = (inRank + 1) / 2 * (inRank % 2 == 0 ? 1 : -1) + rank % 2 * 0.5f;
        return new(At(isAcross ? other : own, away + rank * Depth, aside * room, isAcross), isAcross);
    }

    // Returns the slot before a wall that is `away` from it. `part` is its place along the wall, from the front corner (0) to the outer one
    // (1), and `along` moves it farther towards the outer corner.
    private Vector2 At(float part, float away, float along = 0, bool isAcross = false)
    {
        var aside = part * wall + along;
        var place = new Vector2(aside + away, (aside - wall - away) / 2);
        if (isAcross)
            place.X = -place.X;
        var way = place - new Vector2(wall, -wall / 2) / 2 + Middle * Ahead;
        return new Vector2(-Ahead.Y * way.X + Ahead.X * way.Y, Vector2.Dot(way, Ahead));
    }
}
