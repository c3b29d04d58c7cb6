using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// Where the mountains stand that part the areas: high peaks along each ridge's line, lower ones on its flanks, on a band of rocky ground. They
/// leave a gap at each pass and each river. `Ridges` draws them. It asks nothing but what it is given, so that any thread can make it.
/// </summary>
internal sealed class RidgeLayout
{
    // Units from one peak to the next, and peaks beside a piece of the woods that is drawn only while in view.
    private const float Step = 21;
    private const int PiecePeaks = 24;

    // Units that a cell of the drawing takes.
    private const float PeakSize = 21,
        FlankSize = 12;

    // A ridge that runs across the screen more than up it.
    private const float Level = 0.7f;

    // Mountains from this part of the usual size on are high enough for snow: smaller ones are hills.
    private const float Snowy = 0.82f;

    // Of the ridge's width: how far from the line the flanks stand.
    private const float FlankOffset = 0.25f;

    // The brown slope on which a mountain stands, in parts of its drawing, which has a shadow on the right: its width, and where its middle lies.
    private const float SlopeWidth = 1.4f;
    private static readonly Vector2 SlopePlace = new(0.46f, 0.18f);

    // The woods at its foot: how far from the line in parts of the ridge's width, units that a cell of the drawing takes and that one reaches from
    // its middle, how far they climb in parts of a mountain's height, and how much of the foot is left free, from -1 to 1.
    private const float WoodOffset = 0.44f,
        WoodSize = 4.6f,
        WoodReach = 8,
        WoodRank = 0.86f,
        WoodedFoot = 0.25f,
        WoodGaps = -0.1f;

    // Units that a ridge strays from its line whenever its mountains grow by their own size.
    private const float FarSwing = 27,
        FarZigzag = 18;

    // A ridge that runs up the screen would be a column of equal mountains: it strays farther, but for places so near to a pass, and between its
    // groups they are so much lower.
    private const float UprightSwing = 75,
        UprightRoom = 260,
        Saddle = 0.6f;

    // Units from a pass up to which a ridge strays less.
    private const float PassReach = 420;

    // How much faster massifs grow than saddles.
    private const float FarSwell = 0.18f;

    // Units that stay free, besides the half of a mountain's own width in cells. A frozen stream or a dry one strays farther from its course.
    private const float PassGap = 23,
        RiverGap = 1,
        BedGap = 9,
        HalfCells = 1.4f;

    // Cells of a landmark that no mountain hides or crowds.
    private const float LandmarkGap = 1.55f;

    // Before it there needs to be less room than beside it, and behind it least.
    private const float LandmarkFront = 1.3f,
        LandmarkBack = 2;

    // Sizes of a landmark within which the lowest hills would look like toys beside it.
    private const float LandmarkShade = 3;

    // The ground across a ridge: how far from the line, in parts of its width, and how much of the grass it covers there. Between the grass
    // and the rubble lies thin turf, which has so much of the grass's own colour.
    private static readonly (float Offset, float Cover)[] Turf = [(-1.2f, 0), (-0.5f, 0.95f), (0.5f, 0.95f), (1.2f, 0)],
        Scree = [(-0.72f, 0), (-0.2f, 1), (0.2f, 1), (0.72f, 0)];
    private const float TurfGreen = 0.8f;

    // Units from a pass within which the grass goes through: of the places where the ground is measured at least one is that near.
    private const float PassGrass = 30;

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
        {
            AddGround(ridge);
            AddMountains(ridge, chance);
            AddWoods(ridge);
        }
    }

    /// <summary>The rocky ground.</summary>
    public GroundSheet Rubble { get; } = new(Field.GrainSize);

    /// <summary>Those of a ridge in one piece, or some would stand before others that are nearer; and the slopes below them.</summary>
    public List<List<StrewnDrawings.Mark>> Mountains { get; } = [];
    public List<List<StrewnDrawings.Mark>> Slopes { get; } = [];

    /// <summary>At their feet, in pieces that are drawn only while in view.</summary>
    public List<List<StrewnDrawings.Mark>> Woods { get; } = [];

    private void AddGround(Ridge ridge)
    {
        var stations = Walk(ridge).Where(static (_, index) => index % 2 == 0).ToList();
        AddBands(Turf, TurfGreen);
        AddBands(Scree, 0);

        void AddBands((float Offset, float Cover)[] profile, float green)
        {
            for (var i = 1; i < stations.Count; i++)
            for (var band = 1; band < profile.Length; band++)
            {
                GroundSheet.Corner[] square = [Corner(i - 1, band - 1), Corner(i - 1, band), Corner(i, band), Corner(i, band - 1)];
                if (Array.Exists(square, static corner => corner.Colour.A > Field.LeastCover))
                    Rubble.Add(square);
            }

            GroundSheet.Corner Corner(int station, int band)
            {
                var (place, across) = stations[station];
                var isEnd =
                    station == 0
                    || station == stations.Count - 1
                    || _map.Coast.HeightAt(place) < ridge.Width
                    || _passes.Exists(pass => Vector2.Distance(pass, place) < PassGrass);
                var width = ridge.Width * (0.95f + 0.25f * Noise.Swing(place, 70, band));
                var land = _ground.LandAround((int)MathF.Floor(place.X / _map.ChunkSize), (int)MathF.Floor(place.Y / _map.ChunkSize));
                var tone = Color.Mix(ridge.Ground, land.Tone, green);
                // Sand and snow need none.
                var isGrass = land.Bare == 0;
                return Field.Cover(place + across * profile[band].Offset * width, tone, isGrass && !isEnd ? profile[band].Cover : 0);
            }
        }
    }

    private void AddMountains(Ridge ridge, Random chance)
    {
        var (peaks, hills) = (Drawings(ridge.Mountains), Drawings($"{ridge.Mountains}-hill"));
        if (peaks.Count == 0 || hills.Count == 0)
            return;
        var marks = new List<StrewnDrawings.Mark>();
        foreach (var (index, (place, across)) in Walk(ridge).Index())
        {
            // Every 32nd peak stays longest from afar, then every 16th, and so on.
            var rank = 0.9f * (index % 2 / 2f + index / 2 % 2 / 4f + index / 4 % 2 / 8f + index / 8 % 2 / 16f + index / 16 % 2 / 32f);
            // Massifs and saddles follow one another, and from afar the chain swings wider.
            var height = 1 + 0.22f * Noise.Swing(place, 60, 1) + 0.3f * Noise.Swing(place, 480, 2);
            // Side by side a few long backs are a chain. Hills are narrower.
            if (index % 2 == 1 && MathF.Abs(across.Y) > Level && height >= Snowy)
                continue;
            var swing = across * ridge.Width * 0.14f * Noise.Swing(place, 170, 3);
            var wander = new Vector2(Noise.Swing(place, 640, 6), Noise.Swing(place, 640, 7)) * FarSwing * RoomAt(place);
            wander += across * (Noise.At(index, 0, 9) - 0.5f) * FarZigzag * RoomAt(place);
            if (MathF.Abs(across.X) > Level)
            {
                height -= Saddle * MathF.Max(0, Noise.Swing(place, 130, 11));
                wander += across * Noise.Swing(place, 300, 10) * UprightSwing * MathF.Min(1, RoomAt(place) * PassReach / UprightRoom);
            }
            Put(place + swing, PeakSize * height, rank, wander);
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                // Behind a ridge that runs across the screen low hills would look like toys on its peaks.
                if (across.Y * side > 1 - Level)
                    continue;
                var flank = across * ridge.Width * FlankOffset * side * (0.6f + chance.NextSingle() * 0.6f);
                var isSpur = Noise.At(place / 260, 4 + side) > 0.55f;
                Put(place + flank, FlankSize * height * 1.1f, isSpur ? rank : MathF.Max(rank, 0.4f), wander + flank * 1.3f);
            }
        }
        Mountains.Add(marks);
        var slopes = Drawings($"{ridge.Mountains}-scree");
        if (slopes.Count > 0)
            Slopes.Add([.. marks.Select((mark, index) => SlopeOf(mark, slopes[index % slopes.Count]))]);

        void Put(Vector2 place, float size, float rank, Vector2 drift)
        {
            place += new Vector2(chance.NextSingle() - 0.5f, chance.NextSingle() - 0.5f) * Step / 2;
            // Beside a gap they are lower. A landmark is large, and would make toys of them.
            while (size > FlankSize * 0.6f && IsGap(place, size * HalfCells))
                size *= 0.85f;
            if (IsGap(place, size * HalfCells) || IsDwarfed(place, size) || !_map.Coast.IsLand(place, ridge.Width * 0.6f))
                return;
            var drawing = Choose(size < PeakSize * Snowy ? hills : peaks, chance);
            marks.Add(_valleys.Clear(new(place, drawing, size, rank, drift, FarSwell * Noise.Swing(place, 430, 8))));
        }
    }

    private static StrewnDrawings.Mark SlopeOf(StrewnDrawings.Mark mountain, Sprite slope)
    {
        var ground = (mountain with { Rank = 0 }).Grown(1, 1);
        return mountain with
        {
            Place = ground.Min + ground.Size * SlopePlace,
            Sprite = slope,
            Size = ground.Width * SlopeWidth * WorldSprite.PointsToUnit / slope.Size.X,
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

    // At the foot that is seen, in long groups with glades between them. They go before the mountains begin to grow.
    private void AddWoods(Ridge ridge)
    {
        var mountains = Mountains.LastOrDefault([]).ConvertAll(static one => (one with { Rank = 0 }).Grown(1, 1));
        foreach (var piece in Walk(ridge).Chunk(PiecePeaks))
        {
            var marks = new List<StrewnDrawings.Mark>();
            foreach (var (station, across) in piece)
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                var place = station + across * side * ridge.Width * (WoodOffset + 0.05f * Noise.Swing(station, 30, side + 20));
                // Behind a ridge that runs across the screen they would stand on its peaks.
                if (
                    across.Y * side > 1 - Level
                    || Noise.Swing(place, 110, 22) < WoodGaps
                    || IsGap(place, WoodReach)
                    || mountains.Exists(mountain => IsOnSlope(mountain, place))
                    || !_map.Coast.IsLand(place, ridge.Width)
                )
                    continue;
                var drawing = _ground.KindAt(place) switch
                {
                    GroundKind.Sand => null,
                    GroundKind.Snow => "stands/snow-1",
                    _ => $"stands/fir-{1 + (int)(Noise.At(place, 23) * 2.99f)}",
                };
                if (_drawings.Get(drawing) is { } wood)
                    marks.Add(new(place, wood, WoodSize * (0.85f + 0.3f * Noise.At(place, 24)), WoodRank));
            }
            if (marks.Count > 0)
                Woods.Add(marks);
        }
    }

    // The mountain stands before it and reaches up there: woods would float on its flank.
    private static bool IsOnSlope(Area mountain, Vector2 place)
    {
        var up = (place.Y - mountain.Y) / mountain.Height;
        return up is > WoodedFoot and < 1 && MathF.Abs(place.X - mountain.Centre.X) < mountain.Width / 2 * (1 - up) + WoodReach;
    }

    private List<Sprite> Drawings(string name)
    {
        var drawings = new List<Sprite>();
        while (_drawings.Get($"{name}-{drawings.Count + 1}") is { } drawing)
            drawings.Add(drawing);
        return drawings;
    }

    // From 0 at a pass, where a ridge must stay as it is, to 1 far from all.
    private float RoomAt(Vector2 place)
    {
        var room = 1f;
        foreach (var pass in _passes)
            room = MathF.Min(room, Vector2.Distance(pass, place) / PassReach);
        return room;
    }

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
            if (size < FlankSize && Vector2.Distance(landmark.Place, place) < landmark.Size * LandmarkShade)
                return true;
        return false;
    }

    /// <summary>Places along the ridge, a step apart, each with the direction across it.</summary>
    private static IEnumerable<(Vector2 Place, Vector2 Across)> Walk(Ridge ridge)
    {
        var points = ridge.Bed.Points;
        var next = 0f;
        for (var i = 1; i < points.Length; i++)
        {
            var length = Vector2.Distance(points[i - 1], points[i]);
            var along = (points[i] - points[i - 1]) / length;
            for (; next < length; next += Step)
                yield return (points[i - 1] + along * next, new Vector2(-along.Y, along.X));
            next -= length;
        }
    }
}
