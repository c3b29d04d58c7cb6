using System.Numerics;

namespace Verdanth;

/// <summary>
/// Works out where the mountains stand that separate the areas: along each ridge's line, with foothills, on slopes of earth. They leave a
/// gap at each pass and each river. `Ridges` draws them. This class reads only what it is given, so that any thread can use it. Lengths are
/// in map units where nothing else is said. A size is the scale of a drawing: at 1 the drawing takes its `Sprite.Size`, divided by
/// `WorldSprite.PointsToUnit`, in map units.
/// </summary>
internal sealed class RidgeLayout
{
    // The distance from one mountain to the next. Where a ridge runs up the screen, each mountain hides the foot of the one behind it.
    private const float LevelStep = 33;
    private const float UprightStep = 19;

    // The usual size of a mountain.
    private const float PeakSize = 21;

    // Mountains smaller than this count as low hills. Where a ridge runs up the screen, they are also drawn as hills.
    private const float HillSize = 12;

    // Mountains that would stand in a gap of the ridge are made smaller, down to about this size.
    private const float LeastSize = 7;

    // A ridge counts as running up the screen where the unit vector across it has an x greater than this.
    private const float UprightFrom = 0.5f;

    // A ridge counts as slanting where the x and the y of the unit vector across it have a product greater than this. A wood counts as
    // behind its ridge where the unit vector from the ridge to the wood has a y greater than this.
    private const float SlantingFrom = 0.3f;

    // Where a ridge runs across the screen, mountains lower than this are drawn as hills, without snow. The usual height is 1.
    private const float SnowyHeight = 0.82f;

    // Hills are drawn larger by this factor, since their drawings are narrower.
    private const float HillEnlargement = 1.35f;

    // Where a ridge runs up the screen, very small mountains would leave gaps. So each mountain there has at least this part of the usual
    // size.
    private const float UprightBaseSize = 0.2f;

    // Where a ridge runs up the screen, a mountain's height is multiplied by this and added to `UprightBaseSize`. The sum is the mountain's
    // size, as a fraction of the usual one.
    private const float UprightSizeByHeight = 0.7f;

    // Mountains of at least this height are drawn as broad ones, not as crests that slope down to one side.
    private const float BroadHeight = 1.2f;

    // Where a ridge runs up the screen, each mountain has a weight, a random number from `LeastWeight` to `MostWeight`. As the camera moves
    // away, all mountains are enlarged, those of a high weight faster. Those of a low weight also move away from the ridge's line, so that
    // the ridge does not look even.
    private const float LeastWeight = -0.5f;
    private const float MostWeight = 1.1f;

    // A mountain's `Swell` is its weight, a random number, multiplied by this. The higher the `Swell` is, the faster the mountain is
    // enlarged as the camera moves away.
    private const float SwellByWeight = 0.27f;

    // As the camera moves away, mountains move away from their ridge's line: by `StepAside`, less this value times the mountain's weight,
    // which is a random number.
    private const float LessAsideByWeight = 0.6f;

    // When the camera is so far away that mountains are drawn twice as large, each stands twice as far from its ridge's line, and one of
    // weight 0 this much farther still. In map units for a mountain of size 1.
    private const float StepAside = 0.45f;

    // The width of the slope of earth on which a mountain stands, as a multiple of the mountain's width.
    private const float SlopeWidth = 1.4f;

    // As the camera moves away, mountains and the slopes of earth below them are enlarged, the slopes faster: this is added to the
    // mountain's `Swell`.
    private const float SlopeSwell = 0.14f;

    // The middle of the slope, as fractions of the mountain's drawing from its lower left corner. The drawing has a shadow on the right.
    private static readonly Vector2 SlopeMiddle = new(0.46f, 0.18f);

    // Woods stand at the mountains' feet. They are drawn in groups of this many, and only the groups that the camera sees are drawn.
    private const int WoodsInPiece = 24;

    // The distance from one wood to the next.
    private const float WoodStep = 21;

    // How far woods stand from the ridge's line and how far they stray, as fractions of the ridge's width. `Upright` is for ridges that run
    // up the screen.
    private const float WoodOffset = 0.42f;
    private const float UprightWoodOffset = 0.56f;
    private const float WoodStraying = 0.16f;

    // The scale of the woods' drawings.
    private const float WoodScale = 4.6f;

    // The distance from a wood's middle to its edge on the ground.
    private const float WoodReach = 8;

    // The distance from a wood's middle to the edge of its treetops in the picture.
    private const float CrownReach = 14;

    // The rank of all woods at the mountains' feet. As the camera moves away, drawings disappear one after another, those with the highest
    // rank first. With this rank the woods disappear as soon as the mountains are enlarged.
    private const float WoodRank = 0.86f;

    // Woods stand only where a noise function, which runs from -1 to 1, is above this. Elsewhere there are glades.
    private const float WoodsAbove = -0.1f;

    // The mountains stay within this distance of the ridge's line, since cities and camps stand beside it.
    private const float RoomBesideLine = 46;

    // How far a ridge that runs across the screen winds to each side of its line.
    private const float Winding = 8;

    // As the camera moves away, mountains are enlarged, and the ridges' bends become wider. When the mountains are drawn twice as large,
    // the bends reach this much farther from the ridge's line; when three times as large, twice this much, and so on.
    private const float FarWinding = 70;

    // The foothills before each mountain and behind it. `X` and `Y` lead from the mountain to the foothill, in multiples of the mountain's
    // size. `Size` is the foothill's size, as a fraction of the mountain's.
    private static readonly (float X, float Y, float Size)[] Foothills =
    [
        (-0.95f, -0.25f, 0.6f),
        (0.95f, -0.3f, 0.6f),
        (-1.45f, -0.6f, 0.4f),
        (1.4f, -0.65f, 0.4f),
        (-0.45f, 1.2f, 0.55f),
        (0.4f, 1.4f, 0.5f),
    ];

    // The foothills on both sides of a mountain in a ridge that runs up the screen. This list is for mountains that slope down to the
    // right. For the others it is mirrored.
    private static readonly (float X, float Y, float Size)[] UprightFoothills = [(-1.2f, -0.5f, 0.55f), (1.4f, 0.15f, 0.55f)];

    // The fraction of the foothills that is placed. The others are left out at random.
    private const float FoothillShare = 0.8f;

    // A crest, a mountain that slopes down to one side, covers about the same area in the picture as two smaller mountains. This is the
    // width and height of each, as a fraction of the crest's.
    private const float CrestPartSize = 0.72f;

    // When the camera is far away, ridges are drawn with wider bends. Within this distance of a pass the bends widen less, so that the
    // ridge still meets the pass.
    private const float PassReach = 420;

    // A pass is a gate in a ridge, with rocks on both sides. Within this distance of a pass no foothills or woods are placed behind the
    // ridge, since they would be drawn over these rocks.
    private const float RocksReach = 100;

    // The distances that mountains keep from passes, from rivers and roads, and from old streams. Old streams need more, since they are
    // drawn farther from their lines in the map data.
    private const float PassGap = 23;
    private const float RiverGap = 1;
    private const float BedGap = 9;

    // Half of a mountain's width in map units, for a size of 1.
    private const float HalfWidth = 1.4f;

    // Mountains stay this far from the middle of a landmark, in map units for a landmark of size 1.
    private const float LandmarkGap = 1.55f;

    // For mountains that stand before a landmark, so lower on the map, `LandmarkGap` is divided by this.
    private const float LandmarkGapDivisorBefore = 1.3f;

    // For mountains that stand behind a landmark, so higher on the map, `LandmarkGap` is divided by this.
    private const float LandmarkGapDivisorBehind = 2;

    // Within this distance of a landmark there are no low hills, which would look like toys beside it. In map units for a landmark of size
    // 1.
    private const float NoHillsReach = 3;

    /// <summary>
    /// Drawings of one kind of mountain. `Reach` is half of their width, in map units for a size of 1. Below the size `LeastSize` a hill is
    /// drawn instead. `Side` is the side to which a crest slopes down: -1 for the left, 1 for the right, and 0 for mountains that are no
    /// crests.
    /// </summary>
    private sealed record Form(List<Sprite> Drawings, float Reach, float LeastSize = 0, int Side = 0);

    private readonly MapInfo _map;
    private readonly BareGround _ground;
    private readonly List<Vector2> _passes;
    private readonly LandDrawings _drawings;
    private readonly Valleys _valleys;

    // `_chosen` counts how often drawings have been chosen. This holds, for each drawing, the count at its last use.
    private readonly Dictionary<Sprite, int> _lastUses = [];
    private int _chosen;

    public RidgeLayout(MapInfo map, BareGround ground, List<Way> rivers, List<Vector2> passes, LandDrawings drawings)
    {
        (_map, _ground, _passes, _drawings) = (map, ground, passes, drawings);
        _valleys = new Valleys(rivers, Ridges.Growth, Ridges.ShareAt, map.Coast);
        // A fixed seed, so that all players see the same mountains.
        var chance = new Random(map.MapSize);
        foreach (var ridge in map.Ridges.Concat(map.OuterRidges))
            AddMountains(ridge, chance);
        foreach (var ridge in map.Ridges.Concat(map.OuterRidges))
            AddWoods(ridge);
        foreach (var pass in passes)
            AddRocks(pass);
    }

    /// <summary>
    /// The mountains, in one list for each ridge. One component draws a whole ridge: if several did, a mountain could cover one that stands
    /// in front of it.
    /// </summary>
    public List<List<StrewnDrawings.Mark>> Mountains { get; } = [];

    /// <summary>The slopes of earth on which the mountains of each ridge stand.</summary>
    public List<List<StrewnDrawings.Mark>> Slopes { get; } = [];

    /// <summary>The areas that mountains cover in the picture. Nothing grows there.</summary>
    public RockFaces Faces { get; } = new();

    /// <summary>
    /// The areas that the woods at the mountains' feet cover in the picture. No other plants are placed there, since they would be drawn
    /// over the treetops.
    /// </summary>
    public RockFaces Crowns { get; } = new();

    /// <summary>The woods in front of the mountains, in groups. Only the groups that the camera sees are drawn.</summary>
    public List<List<StrewnDrawings.Mark>> Woods { get; } = [];

    /// <summary>The woods behind the mountains, in groups. Only the groups that the camera sees are drawn.</summary>
    public List<List<StrewnDrawings.Mark>> WoodsBehind { get; } = [];

    private void AddMountains(Ridge ridge, Random chance)
    {
        var peaks = new Form(Drawings(""), HalfWidth, PeakSize * SnowyHeight);
        var broad = peaks with { LeastSize = HillSize };
        var hills = new Form(Drawings("-hill"), 0.9f);
        var (left, right) = (new Form(Drawings("-left"), 1.6f, HillSize, -1), new Form(Drawings("-right"), 1.6f, HillSize, 1));
        if (peaks.Drawings.Count == 0)
            return;
        var marks = new List<StrewnDrawings.Mark>();
        foreach (var (number, (place, across)) in Walk(ridge, static across => IsUpright(across) ? UprightStep : LevelStep).Index())
        {
            // Large and small mountains alternate, and so do high and low stretches of the ridge.
            var height = 1 + 0.12f * Noise.Swing(place, 170, 2) + 0.7f * (Noise.At(number, 0, 1) - 0.5f);
            var bend = Noise.Swing(place, 170, 3);
            var upright = Math.Clamp((MathF.Abs(across.X) - UprightFrom) / (1 - UprightFrom), 0, 1);
            var farBend = float.Lerp(Noise.Swing(place, 700, 10), Noise.Swing(place, 450, 11), upright);
            var drift = across * FarWinding * farBend * RoomAt(place);
            var (form, size) = (peaks, PeakSize * height);
            var (side, aside, rank, swell) = (0, across * Winding * bend, RankOf(number), 0f);
            if (IsUpright(across))
            {
                // Half of the crests stand on the left and half on the right, and each slopes down to the other side. From afar only every
                // second, fourth or eighth mountain is shown. `PopCount` gives these the same sequence of left and right as all mountains
                // have.
                var turn = BitOperations.PopCount((uint)number) % 2 * 2 - 1;
                var slant = across.X * across.Y;
                var isSlanting = MathF.Abs(slant) > SlantingFrom;
                side = isSlanting ? MathF.Sign(slant) : -turn;
                var crests = side > 0 ? right : left;
                size = PeakSize * (UprightBaseSize + UprightSizeByHeight * height);
                // On a slanting ridge all crests slope down to the same side. There are few drawings of such crests, so every second
                // mountain is a broad one, for variety.
                form = height > BroadHeight || isSlanting && number % 2 == 1 ? broad : crests;
                aside = new Vector2(RoomFor(size, form) * Math.Clamp(0.8f * turn + 0.5f * bend, -1, 1), 0);
                var weight = WeightOf(number, place);
                swell = weight * SwellByWeight;
                drift += aside + new Vector2(turn * size * (StepAside - weight * LessAsideByWeight), 0);
            }
            else if (height < SnowyHeight)
                (form, size) = (hills, size * HillEnlargement);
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

        // Adds the foothills of a mountain. As the camera moves away, they are enlarged and moved with the mountain, so that they stay
        // beside it.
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
            // Beside a pass, a river or a landmark mountains are smaller. The smallest would look like toys beside a landmark, and are left
            // out there.
            while (size > LeastSize && IsGap(place, size * HalfWidth))
                size *= 0.85f;
            if (IsGap(place, size * HalfWidth) || IsDwarfed(place, size) || !_map.Coast.IsLand(place, ridge.Width * 0.6f))
                return null;
            if (size < form.LeastSize)
                form = hills;
            var mark = _valleys.Clear(new(place, Choose(form.Drawings, chance), size, rank, drift, swell));
            marks.Add(mark);
            AddFaces(GroundOf(mark), form.Side);
            return mark;
        }
    }

    // Returns the weight of a mountain in a ridge that runs up the screen. As the camera moves away, mountains of a high weight are
    // enlarged faster and stay nearer to the ridge's line. Neighbours differ in weight, and their average rises and falls slowly along the
    // ridge.
    private static float WeightOf(int number, Vector2 place) =>
        Math.Clamp(0.6f * Noise.Swing(place, 260, 12) + 1.6f * (Noise.At(number, 0, 13) - 0.5f), LeastWeight, MostWeight);

    private static bool IsUpright(Vector2 across) => MathF.Abs(across.X) > UprightFrom;

    // Returns how far from its ridge's line a mountain may stand.
    private static float RoomFor(float size, Form form) => MathF.Max(0, RoomBesideLine - size * form.Reach);

    // Returns the rank of a mountain by its number in the ridge. As the camera goes away, mountains disappear one after another, those with
    // the highest rank first. Every 32nd mountain has rank 0 and stays longest.
    private static float RankOf(int number) =>
        0.9f * (number % 2 / 2f + number / 2 % 2 / 4f + number / 4 % 2 / 8f + number / 8 % 2 / 16f + number / 16 % 2 / 32f);

    private static Area GroundOf(StrewnDrawings.Mark mountain) => (mountain with { Rank = 0 }).Grown(1, 1);

    // Keeps woods away from the rocks beside a gate, since these rocks grow as the camera goes away. Where a ridge runs up the map this is
    // not needed: there the rocks are drawn above all woods.
    private void AddRocks(Vector2 pass)
    {
        if (Ridge.FindAt(pass, _map) is not { } ridge || ridge.RunsUpAt(pass))
            return;
        foreach (var (drawing, place, size) in MapPlan.RocksBeside(pass, ridge))
            if (_drawings.Get(drawing) is { } rock)
                Faces.Add(GroundOf(new(place, rock, size, 0)));
    }

    // Adds the area that a mountain covers in the picture. A crest counts as two smaller mountains: one at the back, and one at the front
    // on the side to which the crest slopes down.
    private void AddFaces(Area ground, int side)
    {
        if (side == 0)
        {
            Faces.Add(ground);
            return;
        }
        var part = ground.Size * CrestPartSize;
        var (left, right) = (ground.X, ground.Right - part.X);
        Faces.Add(new Area(side > 0 ? left : right, ground.Top - part.Y, part.X, part.Y));
        Faces.Add(new Area(side > 0 ? right : left, ground.Y, part.X, part.Y));
    }

    private static StrewnDrawings.Mark SlopeOf(StrewnDrawings.Mark mountain, Sprite slope)
    {
        var ground = GroundOf(mountain);
        return mountain with
        {
            Place = ground.Min + ground.Size * SlopeMiddle,
            Sprite = slope,
            Size = ground.Width * SlopeWidth * WorldSprite.PointsToUnit / slope.Size.X,
            Swell = mountain.Swell + SlopeSwell,
        };
    }

    // Returns one of the drawings whose last use is longest ago.
    private Sprite Choose(List<Sprite> drawings, Random chance)
    {
        var byAge = drawings.OrderBy(one => _lastUses.GetValueOrDefault(one)).ToList();
        var drawing = byAge[chance.Next((byAge.Count + 1) / 2)];
        _lastUses[drawing] = ++_chosen;
        return drawing;
    }

    // Adds the woods at a ridge's feet, in long groups with glades between them. As the camera moves away, they disappear as soon as the
    // mountains are enlarged.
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
                var isHidden = across.Y * side > SlantingFrom;
                if (
                    Noise.Swing(place, 110, 22) < WoodsAbove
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
                var mark = new StrewnDrawings.Mark(place, wood, WoodScale * (0.85f + 0.3f * Noise.At(place, 24)), WoodRank);
                // Woods behind a ridge are drawn below all mountains, even those farther back than the wood. A wood that such a mountain
                // would cover is left out.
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

    // Returns how much of their full width the bends of a ridge have here when the camera is far away: from 0 at a pass, which the ridge
    // has to meet, to 1 far from all passes.
    private float RoomAt(Vector2 place)
    {
        var room = 1f;
        foreach (var pass in _passes)
            room = MathF.Min(room, Vector2.Distance(pass, place) / PassReach);
        return room;
    }

    private bool IsNearPass(Vector2 place) => _passes.Exists(pass => Vector2.Distance(pass, place) < RocksReach);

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
        new Vector2(offset.X, offset.Y * (offset.Y > 0 ? LandmarkGapDivisorBehind : LandmarkGapDivisorBefore)).Length();

    private bool IsDwarfed(Vector2 place, float size)
    {
        foreach (var landmark in _map.Landmarks)
            if (size < HillSize && Vector2.Distance(landmark.Place, place) < landmark.Size * NoHillsReach)
                return true;
        return false;
    }

    // Returns positions along the ridge, each with the direction across it. `step` takes that direction and returns the distance to the
    // next position.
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
