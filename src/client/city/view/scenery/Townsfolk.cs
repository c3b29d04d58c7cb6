using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>People who stroll along the streets while the camera is near, and go in and out at the doors.</summary>
public sealed class Townsfolk : Component
{
    // Cells a second, and who stops at a corner for how long.
    private const float Pace = 0.55f,
        RestChance = 0.15f,
        RestSeconds = 3,
        IndoorSeconds = 5;

    // Facings towards +x, +y, -x and -y.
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
        public (int X, int Y) Start;
        public bool IsIndoors;
    }

    /// <summary>Three for every four cells of the city's side.</summary>
    public void Build(int half, Streets streets)
    {
        _streets = streets;
        foreach (var walker in _walkers)
            walker.Figure.Owner.Destroy();
        _walkers.Clear();
        if (Assets.Get<Template>(_figure.Address).EndWith(Life).Value is not { } template)
            return;
        for (var i = 0; i < half * 3 / 2; i++)
        {
            if (template.Make<CityFigure>(Owner, shown: false) is not { } figure)
                return;
            figure.Who = People[i % People.Length];
            if (figure.Who != "infantry")
                figure.Shirt = Shirts[i % Shirts.Length];
            var way = i % Ways.Length;
            // Out on one of the four streets.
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

    protected override void OnFrame()
    {
        var step = Pace * (float)GameClock.Delta;
        foreach (var walker in _walkers)
        {
            if (walker.Rest > 0)
            {
                walker.Rest -= (float)GameClock.Delta;
                if (walker.Rest <= 0)
                    Turn(walker);
                continue;
            }
            var left = new Vector2(walker.To.X, walker.To.Y) - walker.Place;
            if (left.Length() <= step)
            {
                walker.Place = new Vector2(walker.To.X, walker.To.Y);
                Turn(walker);
            }
            else
                walker.Place += Vector2.Normalize(left) * step;
            walker.Figure.Owner.LocalPosition = GridPosition.GridPositionToLocalPosition(walker.Place.X + 0.5f, walker.Place.Y + 0.5f);
        }
    }

    // Mostly straight on; back only where the way ends.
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
        else if (walker.Rest <= 0 && Chance.Unit() < RestChance)
        {
            walker.Rest = RestSeconds * (0.5f + Chance.Unit());
            if (walker.Figure.Who is not "child")
                walker.Figure.Play("idle", Ways[walker.Way].Facing);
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
            (walker.Way, walker.To) = (way, (x, y));
            walker.Figure.Play("walk", Ways[way].Facing);
            return;
        }
        // Something has been built around them: they go on where they began.
        walker.To = walker.Start;
        walker.Place = new Vector2(walker.To.X, walker.To.Y);
        walker.Rest = RestSeconds;
    }
}
