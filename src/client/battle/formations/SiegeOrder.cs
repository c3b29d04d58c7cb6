using System.Numerics;

namespace Verdanth;

/// <summary>
/// Where everybody stands who storms a city's front wall. All lines run along it: men on ladders, behind the ram and at the wall's foot, then
/// archers in one rank, and last who leads, between riders who wait. The wall is so many units of the formation wide, as one sees it.
/// Places are slots of a fight in which the army looks square at the wall.
/// </summary>
public sealed class SiegeOrder(float wall)
{
    /// <summary>From the wall's foot to the middle of the army.</summary>
    public const float Middle = 8;

    // A step along the wall, towards the city's front corner, and of the wall's width where ram and ladders are: see `SiegeWorks`.
    private static readonly Vector2 Along = new(0.894f, 0.671f);
    private const float Ram = 0.26f,
        FirstLadder = -0.16f,
        SecondLadder = -0.35f;

    // From the wall's foot: who climbs next, who pushes the ram, archers, and from their last rank to who leads.
    private const float Foot = 1.5f,
        Next = 4.8f,
        BehindRam = 7,
        Archers = 10.2f,
        Leaders = 5;

    // A man's room in his line, a rider's, and from one line to the next.
    private const float Shoulders = 2.2f,
        RidersRoom = 3.1f,
        Depth = 2.5f,
        RidersDepth = 3.5f,
        EnginesRoom = 4.6f;

    // From who leads to the first rider beside him.
    private const float BesideLeader = 5.4f;

    // How far up a ladder and towards the wall a man gets.
    private const float LaddersHeight = 2,
        LaddersReach = 1;

    /// <summary>What one of those before the wall does: he runs so far at it and as far up, or pushes the ram.</summary>
    public readonly record struct Post(Vector2 Slot, float Reach, float Climb = 0, bool Pushes = false);

    public float Wall => wall;

    /// <summary>How many archers stand in a rank.</summary>
    private int Abreast => Math.Max(4, (int)(wall / Shoulders) + 1);

    /// <summary>From the first one, whom nobody can do without, to those who only press on.</summary>
    public Post FindPost(int number) =>
        number switch
        {
            0 => new(At(FirstLadder * wall, Foot), LaddersReach, LaddersHeight),
            1 => new(At(Ram * wall - 1.1f, BehindRam), 0, Pushes: true),
            2 => new(At(SecondLadder * wall, Foot), LaddersReach, LaddersHeight),
            3 => new(At(Ram * wall + 1.1f, BehindRam + 0.3f), 0, Pushes: true),
            4 => new(At(0.02f * wall, Foot + 0.4f), 0.8f),
            5 => new(At(Ram * wall + 2.7f, Foot + 0.8f), 1),
            6 => new(At(FirstLadder * wall - 0.4f, Next), 1),
            7 => new(At(SecondLadder * wall - 0.4f, Next), 1),
            8 => new(At(-0.05f * wall, Next + 1.8f), 1),
            9 => new(At(-0.28f * wall, Next + 2.4f), 1),
            // At the far end of the archers' line.
            _ => new(At(-wall / 2 - 1.4f, Archers - 1 + (number - 10) * Depth), 1),
        };

    /// <summary>Where nobody is on foot, riders dash at the wall.</summary>
    public Post FindRidersPost(int number) => new(At(FromMiddle(number % 4) * RidersRoom, Next + number / 4 * RidersDepth), Next - Foot);

    public Vector2 FindArcher(int number, int count)
    {
        var ranks = (count + Abreast - 1) / Abreast;
        var (rank, place) = (number % ranks, number / ranks);
        var abreast = (count + ranks - 1 - rank) / ranks;
        var room = MathF.Min(Shoulders * 1.2f, wall / abreast);
        return At((place - (abreast - 1) / 2f + rank * 0.5f) * room, Archers + rank * Depth);
    }

    /// <summary>The first one leads, the second one rides beside him, and the third one bears the banner.</summary>
    public Vector2 FindLeader(int number, int archers)
    {
        var line = FindLeadersLine(archers);
        return number switch
        {
            0 => At(0.6f, line),
            1 => At(-2.6f, line + 3.2f),
            _ => At(-4, line - 0.2f),
        };
    }

    /// <summary>In two blocks, on both sides of who leads.</summary>
    public Vector2 FindRider(int number, int archers)
    {
        var (side, place) = (number % 2 == 0 ? 1 : -1, number / 2);
        return At(side * (BesideLeader + place % 2 * RidersRoom), FindLeadersLine(archers) + 0.4f + place / 2 * RidersDepth);
    }

    public Vector2 FindEngine(int number, int count, int archers) =>
        At((number - (count - 1) / 2f) * EnginesRoom, FindLeadersLine(archers) + 2 * RidersDepth);

    private float FindLeadersLine(int archers) => Archers + Math.Max(0, (archers + Abreast - 1) / Abreast - 1) * Depth + Leaders;

    private static float FromMiddle(int number) => (number / 2 + 0.5f) * (number % 2 == 0 ? -1 : 1);

    private static Vector2 At(float along, float away) => along * Along + new Vector2(0, Middle - away);
}
