using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// Where the mountains stand that part the areas: along each ridge's line, with their foothills, on slopes of their land's earth. They leave a
/// gap at each pass and each river. `Ridges` draws them. It asks nothing but what it is given, so that any thread can make it.
/// </summary>
internal sealed class RidgeLayout
{
    // Units from one mountain to the next: up the screen each hides the foot of the one behind it, as tiles do.
    private const float LevelStep = 33;
    private const float UprightStep = 19;

    // Units that a cell of the drawing takes: of a usual mountain, of a low hill and of the least.
    private const float PeakSize = 21;
    private const float HillSize = 12;
    private const float LeastSize = 7;

    // How much of a ridge's way across the screen is left where it counts as one that runs up it; and how much of both ways makes it a slanting one.
    private const float Steep = 0.5f;
    private const float Slanting = 0.3f;

    // Mountains from this part of the usual size on are high enough for snow: smaller ones are hills, whose drawings are so much narrower.
    private const float Snowy = 0.82f;
    private const float HillBreadth = 1.35f;

    // Up the screen they differ less, or the smallest would leave gaps: the size that all have, in parts of a usual one, and how much of their height
    // comes on top. From this height on they are broad ones and no crests.
    private const float UprightLeast = 0.2f;
    private const float UprightShare = 0.7f;
    private const float Broad = 1.2f;

    // From afar the weightier ones grow faster, and the others step aside from them, so that the ridge has a crest and no two sides alike: how much
    // faster, and how far aside in sizes of their own.
    private const float LeastWeight = -0.5f;
    private const float MostWeight = 1.1f;
    private const float CrestSwell = 0.27f;
    private const float CrestPull = 0.6f;
    private const float LowAside = 0.45f;

    // The slope on which a mountain stands, in parts of its drawing, which has a shadow on the right: its width, and where its middle lies. From
    // afar it grows faster.
    private const float SlopeWidth = 1.4f;
    private const float SlopeSwell = 0.14f;
    private static readonly Vector2 SlopePlace = new(0.46f, 0.18f);

    // The woods at its foot: units from one to the next, and how many of them are a piece that is drawn only while in view; how far from the line
    // they stand and stray, in parts of the ridge's width; units that a cell of the drawing takes, that one reaches from its middle and that its
    // crowns do; and how much of the foot is left free, from -1 to 1.
    private const int WoodsInPiece = 24;
    private const float WoodStep = 21;
    private const float WoodOffset = 0.42f;
    private const float UprightWoodOffset = 0.56f;
    private const float WoodStraying = 0.16f;
    private const float WoodSize = 4.6f;
    private const float WoodReach = 8;
    private const float CrownReach = 14;
    private const float WoodRank = 0.86f;
    private const float WoodGaps = -0.1f;

    // Units to each side of a ridge's line that its mountains take, for cities and camps stand beside it, and how far a ridge that runs across the
    // screen strays.
    private const float Room = 46;
    private const float Sway = 8;

    // From afar there is more room: whenever mountains grow by their own size, the ridge strays so many units farther from its line, in shorter
    // bends where it runs up the screen.
    private const float FarBend = 70;

    // Before each mountain and behind it, in cells of its drawing from its place, and how large they are beside it. Some are missing.
    private static readonly (float X, float Y, float Size)[] Foothills =
    [
        (-0.95f, -0.25f, 0.6f),
        (0.95f, -0.3f, 0.6f),
        (-1.45f, -0.6f, 0.4f),
        (1.4f, -0.65f, 0.4f),
        (-0.45f, 1.2f, 0.55f),
        (0.4f, 1.4f, 0.5f),
    ];

    // The same up the screen, on both sides of a crest that comes down to the right.
    private static readonly (float X, float Y, float Size)[] UprightFoothills = [(-1.2f, -0.5f, 0.55f), (1.4f, 0.15f, 0.55f)];
    private const float FoothillShare = 0.8f;

    // The width and height of each of a crest's two mountains, in parts of its own.
    private const float CrestPart = 0.72f;

    // Units from a pass up to which a ridge strays less, and within which nothing stands behind it: the rocks beside the gate are drawn below all.
    private const float PassReach = 420;
    private const float PassRocks = 100;

    // Units that stay free, besides the half of a mountain's own width in cells. A frozen stream or a dry one strays farther from its course.
    private const float PassGap = 23;
    private const float RiverGap = 1;
    private const float BedGap = 9;
    private const float HalfCells = 1.4f;

    // Cells of a landmark that no mountain hides or crowds.
    private const float LandmarkGap = 1.55f;

    // Before it there needs to be less room than beside it, and behind it least.
    private const float LandmarkFront = 1.3f;
    private const float LandmarkBack = 2;

    // Sizes of a landmark within which the lowest hills would look like toys beside it.
    private const float LandmarkShade = 3;

    /// <summary>
    /// Drawings of one kind: how many cells they reach to each side, the size below which a hill stands in their place, and for crests the side to
    /// which they come down, -1 or 1.
    /// </summary>
    private sealed record Form(List<Sprite> Drawings, float Reach, float LeastSize = 0, int Side = 0);

    private readonly MapInfo _map;
    private readonly BareGround _ground;
    private readonly List<Vector2> _passes;
    private readonly LandDrawings _drawings;
    private readonly Valleys _valleys;

    // Of each drawing, the number of the last mountain that has it.
    private readonly Dictionary<Sprite, int> _latest = [];
    private int _chosen;

    public RidgeLayout(MapInfo map, BareGround ground, List<Way> rivers, List<Vector2> passes, LandDrawings drawings)
    {
        (_map, _ground, _passes, _drawings) = (map, ground, passes, drawings);
        _valleys = new Valleys(rivers, Ridges.Growth, Ridges.ShareAt, map.Coast);
        // The same mountains for everybody.
        var chance = new Random(map.MapSize);
        foreach (var ridge in map.Ridges.Concat(map.OuterRidges))
            AddMountains(ridge, chance);
        foreach (var ridge in map.Ridges.Concat(map.OuterRidges))
            AddWoods(ridge);
        foreach (var pass in passes)
            AddRocks(pass);
    }

    /// <summary>Those of a ridge in one piece, or some would stand before others that are nearer; and the slopes below them.</summary>
    public List<List<StrewnDrawings.Mark>> Mountains { get; } = [];
    public List<List<StrewnDrawings.Mark>> Slopes { get; } = [];

    /// <summary>Where nothing grows.</summary>
    public RockFaces Faces { get; } = new();

    /// <summary>Where the woods at their feet stand. What grows between those trees would be drawn over their crowns.</summary>
    public RockFaces Crowns { get; } = new();

    /// <summary>At their feet, before them and behind them, in pieces that are drawn only while in view.</summary>
    public List<List<StrewnDrawings.Mark>> Woods { get; } = [];
    public List<List<StrewnDrawings.Mark>> WoodsBehind { get; } = [];

    private void AddMountains(Ridge ridge, Random chance)
    {
        var peaks = new Form(Drawings(""), HalfCells, PeakSize * Snowy);
        var broad = peaks with { LeastSize = HillSize };
        var hills = new Form(Drawings("-hill"), 0.9f);
        var (left, right) = (new Form(Drawings("-left"), 1.6f, HillSize, -1), new Form(Drawings("-right"), 1.6f, HillSize, 1));
        if (peaks.Drawings.Count == 0)
            return;
        var marks = new List<StrewnDrawings.Mark>();
        foreach (var (number, (place, across)) in Walk(ridge, static across => IsUpright(across) ? UprightStep : LevelStep).Index())
        {
            // Large ones and small ones follow one another, and so do high parts and low ones.
            var height = 1 + 0.12f * Noise.Swing(place, 170, 2) + 0.7f * (Noise.At(number, 0, 1) - 0.5f);
            var bend = Noise.Swing(place, 170, 3);
            var upright = Math.Clamp((MathF.Abs(across.X) - Steep) / (1 - Steep), 0, 1);
            var farBend = float.Lerp(Noise.Swing(place, 700, 10), Noise.Swing(place, 450, 11), upright);
            var drift = across * FarBend * farBend * RoomAt(place);
            var (form, size) = (peaks, PeakSize * height);
            var (side, aside, rank, swell) = (0, across * Sway * bend, RankOf(number), 0f);
            if (IsUpright(across))
            {
                // Now on the left, now on the right, and coming down to the other side. So are those that are left from afar.
                var turn = BitOperations.PopCount((uint)number) % 2 * 2 - 1;
                var slant = across.X * across.Y;
                var isSlanting = MathF.Abs(slant) > Slanting;
                side = isSlanting ? MathF.Sign(slant) : -turn;
                var crests = side > 0 ? right : left;
                size = PeakSize * (UprightLeast + UprightShare * height);
                // All crests of a slanting ridge come down to one side, for which there are few drawings: they take turns with broad ones.
                form = height > Broad || isSlanting && number % 2 == 1 ? broad : crests;
                aside = new Vector2(RoomFor(size, form) * Math.Clamp(0.8f * turn + 0.5f * bend, -1, 1), 0);
                var weight = WeightOf(number, place);
                swell = weight * CrestSwell;
                drift += aside + new Vector2(turn * size * (LowAside - weight * CrestPull), 0);
            }
            else if (height < Snowy)
                (form, size) = (hills, size * HillBreadth);
            if (Put(place + aside, size, rank, drift, form, swell) is { } mountain)
                AddFoothills(mountain, place, across, side);
        }
        Mountains.Add(marks);
        var slopes = Drawings("-scree");
        if (slopes.Count > 0)
            Slopes.Add([.. marks.Select((mark, index) => SlopeOf(mark, slopes[index % slopes.Count]))]);

        List<Sprite> Drawings(string kind)
        {
            var drawings = new List<Sprite>();
            while (_drawings.Get($"{ridge.Mountains}{kind}-{drawings.Count + 1}") is { } drawing)
                drawings.Add(drawing);
            return drawings;
        }

        // From afar they grow and go with their mountain.
        void AddFoothills(in StrewnDrawings.Mark mountain, Vector2 station, Vector2 across, int side)
        {
            foreach (var (x, y, part) in side == 0 ? Foothills : UprightFoothills)
            {
                if (chance.NextSingle() > FoothillShare || side == 0 && y > 0 && IsNearPass(station))
                    continue;
                var size = mountain.Size * part * (0.8f + 0.4f * chance.NextSingle());
                var straying = new Vector2(0.3f, 0.2f) * new Vector2(chance.NextSingle() - 0.5f, chance.NextSingle() - 0.5f);
                var offset = mountain.Size * (new Vector2(side < 0 ? -x : x, y) + straying);
                var place = mountain.Place + offset;
                var (aside, room) = (Vector2.Dot(place - station, across), RoomFor(size, hills));
                Put(
                    place + across * (Math.Clamp(aside, -room, room) - aside),
                    size,
                    mountain.Rank,
                    mountain.Drift + offset,
                    hills,
                    mountain.Swell
                );
            }
        }

        StrewnDrawings.Mark? Put(Vector2 place, float size, float rank, Vector2 drift, Form form, float swell)
        {
            // Beside a gap they are lower. A landmark is large, and would make toys of them.
            while (size > LeastSize && IsGap(place, size * HalfCells))
                size *= 0.85f;
            if (IsGap(place, size * HalfCells) || IsDwarfed(place, size) || !_map.Coast.IsLand(place, ridge.Width * 0.6f))
                return null;
            if (size < form.LeastSize)
                form = hills;
            var mark = _valleys.Clear(new(place, Choose(form.Drawings, chance), size, rank, drift, swell));
            marks.Add(mark);
            AddFaces(GroundOf(mark), form.Side);
            return mark;
        }
    }

    // Beside the others of a ridge that runs up the screen, from below 0 for the low ones to above 0 for those that make its crest from afar. High
    // parts and low ones take turns, and so do single mountains.
    private static float WeightOf(int number, Vector2 place) =>
        Math.Clamp(0.6f * Noise.Swing(place, 260, 12) + 1.6f * (Noise.At(number, 0, 13) - 0.5f), LeastWeight, MostWeight);

    private static bool IsUpright(Vector2 across) => MathF.Abs(across.X) > Steep;

    // Units that one may stand beside the line of a ridge.
    private static float RoomFor(float size, Form form) => MathF.Max(0, Room - size * form.Reach);

    // Every 32nd mountain stays longest from afar, then every 16th, and so on.
    private static float RankOf(int number) =>
        0.9f * (number % 2 / 2f + number / 2 % 2 / 4f + number / 4 % 2 / 8f + number / 8 % 2 / 16f + number / 16 % 2 / 32f);

    private static Area GroundOf(StrewnDrawings.Mark mountain) => (mountain with { Rank = 0 }).Grown(1, 1);

    // The rocks beside a gate grow as the camera goes away, until their summits reach the woods behind them. Where a ridge runs up the map they are
    // drawn above all woods.
    private void AddRocks(Vector2 pass)
    {
        if (Ridge.FindAt(pass, _map) is not { } ridge || ridge.RunsUpAt(pass))
            return;
        foreach (var (drawing, place, size) in MapPlan.RocksBeside(pass, ridge))
            if (_drawings.Get(drawing) is { } rock)
                Faces.Add(GroundOf(new(place, rock, size, 0)));
    }

    // A crest is a mountain behind, and one before it on the side to which it comes down.
    private void AddFaces(Area ground, int side)
    {
        if (side == 0)
        {
            Faces.Add(ground);
            return;
        }
        var part = ground.Size * CrestPart;
        var (left, right) = (ground.X, ground.Right - part.X);
        Faces.Add(new Area(side > 0 ? left : right, ground.Top - part.Y, part.X, part.Y));
        Faces.Add(new Area(side > 0 ? right : left, ground.Y, part.X, part.Y));
    }

    private static StrewnDrawings.Mark SlopeOf(StrewnDrawings.Mark mountain, Sprite slope)
    {
        var ground = GroundOf(mountain);
        return mountain with
        {
            Place = ground.Min + ground.Size * SlopePlace,
            Sprite = slope,
            Size = ground.Width * SlopeWidth * WorldSprite.PointsToUnit / slope.Size.X,
            Swell = mountain.Swell + SlopeSwell,
        };
    }

    // One of those that have not been used for longest.
    private Sprite Choose(List<Sprite> drawings, Random chance)
    {
        var byAge = drawings.OrderBy(one => _latest.GetValueOrDefault(one)).ToList();
        var drawing = byAge[chance.Next((byAge.Count + 1) / 2)];
        _latest[drawing] = ++_chosen;
        return drawing;
    }

    // In long groups with glades between them. They go before these begin to grow.
    private void AddWoods(Ridge ridge)
    {
        foreach (var piece in Walk(ridge, static _ => WoodStep).Chunk(WoodsInPiece))
        {
            var (before, behind) = (new List<StrewnDrawings.Mark>(), new List<StrewnDrawings.Mark>());
            foreach (var (station, across) in piece)
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                var offset = (IsUpright(across) ? UprightWoodOffset : WoodOffset) + WoodStraying * Noise.Swing(station, 70, side + 20);
                var place = station + across * side * ridge.Width * offset;
                var isHidden = across.Y * side > Slanting;
                if (
                    Noise.Swing(place, 110, 22) < WoodGaps
                    || IsGap(place, WoodReach)
                    || (isHidden ? IsNearPass(place) : Faces.AreAt(place, CrownReach))
                    || !_map.Coast.IsLand(place, ridge.Width)
                )
                    continue;
                var drawing = _ground.KindAt(place) switch
                {
                    GroundKind.Sand => null,
                    GroundKind.Snow => "stands/snow-1",
                    _ => $"stands/fir-{1 + (int)(Noise.At(place, 23) * 2.99f)}",
                };
                if (_drawings.Get(drawing) is not { } wood)
                    continue;
                var mark = new StrewnDrawings.Mark(place, wood, WoodSize * (0.85f + 0.3f * Noise.At(place, 24)), WoodRank);
                // The ridge's mountains are drawn over these woods: the soft foot of one that stands farther back would lie on the crowns.
                if (isHidden && Faces.StandBehind(place, GroundOf(mark)))
                    continue;
                (isHidden ? behind : before).Add(mark);
                Crowns.Add(GroundOf(mark));
            }
            if (before.Count > 0)
                Woods.Add(before);
            if (behind.Count > 0)
                WoodsBehind.Add(behind);
        }
    }

    // From 0 at a pass, where a ridge must stay as it is, to 1 far from all.
    private float RoomAt(Vector2 place)
    {
        var room = 1f;
        foreach (var pass in _passes)
            room = MathF.Min(room, Vector2.Distance(pass, place) / PassReach);
        return room;
    }

    private bool IsNearPass(Vector2 place) => _passes.Exists(pass => Vector2.Distance(pass, place) < PassRocks);

    private bool IsGap(Vector2 place, float radius)
    {
        foreach (var pass in _passes)
            if (Vector2.Distance(pass, place + new Vector2(0, radius * 0.6f)) < PassGap + radius)
                return true;
        foreach (var landmark in _map.Landmarks)
            if (FromLandmark(place - landmark.Place) < landmark.Size * LandmarkGap + radius * 1.15f)
                return true;
        return _map.IsBare(place, RiverGap + radius) || _map.HasBed(place, BedGap + radius);
    }

    private static float FromLandmark(Vector2 offset) =>
        new Vector2(offset.X, offset.Y * (offset.Y > 0 ? LandmarkBack : LandmarkFront)).Length();

    private bool IsDwarfed(Vector2 place, float size)
    {
        foreach (var landmark in _map.Landmarks)
            if (size < HillSize && Vector2.Distance(landmark.Place, place) < landmark.Size * LandmarkShade)
                return true;
        return false;
    }

    /// <summary>Places along the ridge, each with the direction across it, by which `step` tells how far away the next one is.</summary>
    private static IEnumerable<(Vector2 Place, Vector2 Across)> Walk(Ridge ridge, Func<Vector2, float> step)
    {
        var points = ridge.Bed.Points;
        var next = 0f;
        for (var i = 1; i < points.Length; i++)
        {
            var length = Vector2.Distance(points[i - 1], points[i]);
            var along = (points[i] - points[i - 1]) / length;
            var across = new Vector2(-along.Y, along.X);
            for (; next < length; next += step(across))
                yield return (points[i - 1] + along * next, across);
            next -= length;
        }
    }
}
