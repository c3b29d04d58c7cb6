using System.Numerics;

namespace Verdanth;

/// <summary>
/// People who walk in the streets while the camera is near. They go in and out at the doors, mend something, stop for a chat, and cheer
/// when a building is finished.
/// </summary>
public sealed class Townsfolk : Component
{
    // Cells a second.
    private const float WalkSpeed = 0.55f;

    // Chance that a person stops at the next cell.
    private const float RestChance = 0.2f;
    private const float RestSeconds = 3;
    private const float IndoorSeconds = 5;

    // Cells between two people within which one who stops chats with the other.
    private const float ChatDistance = 1.6f;

    // Cells from a finished building within which people cheer.
    private const float CheerDistance = 7;

    // Height of the leaps of people who cheer, in map units.
    private const float LeapHeight = 0.16f;
    private const float LeapsPerSecond = 2.6f;
    private const float CheerSeconds = 2.4f;

    // The four directions in which people walk, as a step from cell to cell and as a figure's facing.
    private static readonly (int X, int Y, int Facing)[] Ways = [(1, 0, 1), (0, 1, 7), (-1, 0, 5), (0, -1, 3)];
    private static readonly string[] People = ["farmer", "woman", "worker", "child", "farmer", "woman", "infantry", "woman"];
    private static readonly Color[] Shirts =
    [
        Color.Parse("#fff6dc"),
        Color.Parse("#ffc96a"),
        Color.Parse("#9fd4f2"),
        Color.Parse("#f59a80"),
        Color.Parse("#fff6dc"),
    ];

    private readonly List<Walker> _walkers = [];
    private Streets? _streets;

    [Required]
    private AssetRef<Template> _figure;

    private sealed class Walker(CityFigure figure)
    {
        public CityFigure Figure => figure;
        public Vector2 Place;
        public (int X, int Y) To;
        public int Way;
        public float Rest;
        public Stride Stride;
        public bool StopsNext;
        public (int X, int Y) Start;
        public bool IsIndoors;
        public float Cheer;
    }

    /// <summary>Makes as many people as the city has cells along one side, and puts them on the streets.</summary>
    public void Build(int half, Streets streets)
    {
        _streets = streets;
        foreach (var walker in _walkers)
            walker.Figure.Owner.Destroy();
        _walkers.Clear();
        if (Assets.Get<Template>(_figure.Address).EndWith(Life).Value is not { } template)
            return;
        for (var i = 0; i < half * 2; i++)
        {
            if (template.Make<CityFigure>(Owner, shown: false) is not { } figure)
                return;
            figure.Who = People[i % People.Length];
            if (figure.Who != "infantry")
                figure.Shirt = Shirts[i % Shirts.Length];
            var way = i % Ways.Length;
            // The person begins on one of the four streets.
            var cell = (
                X: Ways[way].X * (3 + i % (half - 3)) + (Ways[way].X == 0 ? -(i & 1) : 0),
                Y: Ways[way].Y * (3 + i % (half - 3)) + (Ways[way].Y == 0 ? -(i & 1) : 0)
            );
            var walker = new Walker(figure)
            {
                Place = new Vector2(cell.X, cell.Y),
                To = cell,
                Start = cell,
                Way = way,
            };
            _walkers.Add(walker);
            figure.Owner.Active = true;
            Turn(walker);
        }
    }

    /// <summary>Lets everybody near a cell of the city turn to it and leap.</summary>
    public void Cheer(Vector2 cell)
    {
        foreach (var walker in _walkers)
        {
            if (walker.IsIndoors || Vector2.Distance(walker.Place, cell) > CheerDistance)
                continue;
            // Not everybody stops cheering at the same moment.
            walker.Cheer = CheerSeconds + Chance.Unit();
            walker.Figure.Play("idle", FacingTo(cell - walker.Place));
        }
    }

    private static int FacingTo(Vector2 way) =>
        MathF.Abs(way.X) > MathF.Abs(way.Y) ? Ways[way.X > 0 ? 0 : 2].Facing : Ways[way.Y > 0 ? 1 : 3].Facing;

    protected override void OnFrame()
    {
        foreach (var walker in _walkers)
        {
            if (walker.Cheer > 0)
            {
                walker.Cheer = MathF.Max(0, walker.Cheer - (float)GameClock.Delta);
                var leap = MathF.Abs(MathF.Sin(walker.Cheer * LeapsPerSecond * MathF.PI)) * LeapHeight;
                walker.Figure.Owner.LocalPosition = At(walker.Place) + new Vector3(0, leap, 0);
                if (walker.Cheer == 0)
                    Turn(walker);
                continue;
            }
            if (walker.Rest > 0)
            {
                walker.Rest -= (float)GameClock.Delta;
                if (walker.Rest <= 0)
                    Turn(walker);
                continue;
            }
            var left = new Vector2(walker.To.X, walker.To.Y) - walker.Place;
            var seconds = (float)GameClock.Delta;
            var step = WalkSpeed * seconds * walker.Stride.After(seconds, walker.StopsNext ? left.Length() : null);
            if (left.Length() <= step)
            {
                walker.Place = new Vector2(walker.To.X, walker.To.Y);
                Turn(walker);
            }
            else
                walker.Place += Vector2.Normalize(left) * step;
            walker.Figure.Owner.LocalPosition = At(walker.Place);
        }

        static Vector3 At(Vector2 cell) => GridPosition.GridPositionToLocalPosition(cell.X + 0.5f, cell.Y + 0.5f);
    }

    // Lets a person stop for a while. If somebody is near, the two turn to each other for a chat; otherwise a worker finds something to
    // mend.
    private void Stop(Walker walker)
    {
        walker.Rest = RestSeconds * (0.5f + Chance.Unit());
        walker.StopsNext = false;
        walker.Stride.Stop();
        foreach (var other in _walkers)
        {
            var way = other.Place - walker.Place;
            if (other == walker || other.IsIndoors || other.Cheer > 0 || way.Length() is 0 or > ChatDistance)
                continue;
            other.Rest = walker.Rest;
            other.Stride.Stop();
            other.Figure.Play("idle", FacingTo(-way));
            walker.Figure.Play("idle", FacingTo(way));
            return;
        }
        if (walker.Figure.Who is not "child")
            walker.Figure.Play(walker.Figure.Who == "worker" ? "strike" : "idle", Ways[walker.Way].Facing);
    }

    // Decides what a person does next: goes in or out at a door, stops, or walks on. People mostly walk straight on, and turn back only at
    // the end of a street.
    private void Turn(Walker walker)
    {
        if (walker.IsIndoors)
            (walker.IsIndoors, walker.Figure.Owner.Active) = (false, true);
        else if (_streets?.IsDoor(walker.To.X, walker.To.Y) == true && !_streets.IsStreet(walker.To.X, walker.To.Y))
        {
            (walker.IsIndoors, walker.Figure.Owner.Active) = (true, false);
            walker.Rest = IndoorSeconds * (0.5f + Chance.Unit());
            return;
        }
        else if (walker.StopsNext)
        {
            Stop(walker);
            return;
        }
        walker.Rest = 0;
        var first = 0;
        if (Chance.Unit() >= 0.7f)
            first = Chance.Below(2) == 0 ? 1 : 3;
        foreach (var turn in (ReadOnlySpan<int>)[first, 0, 1, 3, 2])
        {
            var way = (walker.Way + turn) % Ways.Length;
            var (x, y) = (walker.To.X + Ways[way].X, walker.To.Y + Ways[way].Y);
            if (_streets?.IsWalkable(x, y) != true)
                continue;
            (walker.Way, walker.To, walker.StopsNext) = (way, (x, y), Chance.Unit() < RestChance);
            walker.Figure.Play("walk", Ways[way].Facing);
            return;
        }
        // Whoever is shut in by something new starts again from the first cell of the walk.
        walker.To = walker.Start;
        walker.Place = new Vector2(walker.To.X, walker.To.Y);
        walker.Rest = RestSeconds;
    }
}
