using System.Numerics;

namespace Verdanth;

/// <summary>
/// Where everybody stands who storms a city. An army takes both front walls until a second one comes, so that the city is amid its men. Before each wall
/// a few of them have a task, at a ladder or behind the ram; archers stand behind them, and riders and who leads farther off. The walls are so many units
/// of the formation wide, as one sees them. Places are slots of a fight in which the army looks square at its own wall.
/// </summary>
public sealed class SiegeOrder(float wall, bool takesBoth)
{
    /// <summary>From the wall's foot to the middle of the army.</summary>
    public const float Middle = 8;

    // Parts of the way from a city's front corner to its outer one: see `SiegeWorks`.
    private const float InnerLadder = 0.25f;
    private const float Gate = 0.5f;
    private const float OuterLadder = 0.717f;

    // Of the wall's width: how high it is.
    private const float WallsHeight = 0.085f;

    // How far a man on a ladder gets towards the wall.
    private const float LaddersReach = 1;

    // How far one who waits for a ladder runs at the wall.
    private const float NextsReach = 1.6f;

    // Riders ride so far along the wall: before an army's own one to the outer corner, before the other one to the front corner, where there is room.
    private const float OwnRide = 6;
    private const float OtherRide = -8;

    // From the wall's foot, as one sees it.
    private const float Foot = 1.5f;
    private const float Next = 4.6f;
    private const float BehindRam = 8.6f;
    private const float Archers = 8.2f;
    private const float Riders = 13;
    private const float Reserve = 16.8f;
    private const float Engines = 20;

    // A man's room in his line, a rider's, an engine's, and from one line to the next.
    private const float Shoulders = 3.1f;
    private const float RidersRoom = 4.4f;
    private const float EnginesRoom = 5;
    private const float Depth = 3.6f;

    // So many archers, riders or men without a task stand in a rank.
    private const int Abreast = 4;

    // So many men have one before both walls.
    private const int WithTask = 8;

    // Where the ranks' middles are on the way along a wall. At its own one an army leaves room for the ram and for who leads.
    private const float OwnArchers = 1;
    private const float OtherArchers = 0.5f;
    private const float OwnRiders = 0.72f;
    private const float OtherRiders = 0.2f;
    private const float Reserves = 0.5f;

    // An army looks square at its wall: so much to the middle and up the map.
    private static readonly Vector2 Ahead = Vector2.Normalize(new(-1, 0.5f));

    /// <summary>
    /// What one of those before the walls does: he runs so far at it and as far up, pushes the ram, or rushes to a mark, a slot too, and back. Who
    /// `IsAcross` does it at the other wall.
    /// </summary>
    public readonly record struct Post(
        Vector2 Slot,
        bool IsAcross = false,
        float Reach = 0,
        float Climb = 0,
        bool Pushes = false,
        Vector2? Mark = null
    );

    public float Wall => wall;

    public bool TakesBoth => takesBoth;

    /// <summary>From the first one, whom nobody can do without, to those who wait.</summary>
    public Post FindPost(int number) =>
        number switch
        {
            0 => Climb(OuterLadder, isAcross: false),
            1 => new(At(Gate, BehindRam, 1.4f), Pushes: true),
            2 when takesBoth => Climb(OuterLadder, isAcross: true),
            3 => new(At(Gate, BehindRam - 0.8f, -1.8f), Pushes: true),
            4 when takesBoth => Climb(InnerLadder, isAcross: true),
            5 => new(At(OuterLadder, Next), Reach: NextsReach),
            6 when takesBoth => new(At(OuterLadder, Next, isAcross: true), IsAcross: true, NextsReach),
            7 when takesBoth => new(At(InnerLadder, Next, isAcross: true), IsAcross: true, NextsReach),
            _ => FindReserve(number),
        };

    public Post FindArcher(int number) => InRank(number, OwnArchers, OtherArchers, Archers, Shoulders);

    public Post FindRider(int number)
    {
        var post = InRank(number, OwnRiders, OtherRiders, Riders, RidersRoom);
        var ride = At(0, 0, post.IsAcross ? OtherRide : OwnRide, post.IsAcross) - At(0, 0, isAcross: post.IsAcross);
        return post with { Mark = post.Slot + ride };
    }

    /// <summary>
    /// The first one leads, and looks on from before the city's front corner; the second one rides beside him, and the third one bears the banner.
    /// </summary>
    public Vector2 FindLeader(int number) =>
        number switch
        {
            0 => BeforeCorner(9.5f, PortraitsRoom),
            1 => BeforeCorner(21, PortraitsRoom + 0.5f),
            _ => BeforeCorner(15.5f, PortraitsRoom + 0.5f),
        };

    // Between who leads and the men at the gate, who are the nearer to him the smaller the city is.
    private float PortraitsRoom => Math.Clamp(170 / wall, 7.5f, 11);

    // So far aside and down the map.
    private Vector2 BeforeCorner(float aside, float below) => At(0, aside / 2 + below, aside / 2 - below);

    public Vector2 FindEngine(int number) => At(OwnRiders, Engines, -number * EnginesRoom);

    // Farther off than all others. They run to the wall where nobody else does.
    private Post FindReserve(int number)
    {
        var post = InRank(number - (takesBoth ? WithTask : 2), Reserves, Reserves, Reserve, Shoulders);
        return post with { Mark = At(post.IsAcross ? Gate : InnerLadder, Next, isAcross: post.IsAcross) };
    }

    private Post Climb(float ladder, bool isAcross) =>
        new(At(ladder, Foot, isAcross: isAcross), isAcross, LaddersReach, WallsHeight * wall);

    // Every second one at the other wall.
    private Post InRank(int number, float own, float other, float away, float room)
    {
        var isAcross = takesBoth && number % 2 == 1;
        var place = takesBoth ? number / 2 : number;
        var (rank, inRank) = (place / Abreast, place % Abreast);
        // The first one in the middle, the others on both sides of him.
        var aside = (inRank + 1) / 2 * (inRank % 2 == 0 ? 1 : -1) + rank % 2 * 0.5f;
        return new(At(isAcross ? other : own, away + rank * Depth, aside * room, isAcross), isAcross);
    }

    // By a part of the way along a wall and units along it towards the outer corner, and so far away from it.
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
