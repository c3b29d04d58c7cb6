using System.Numerics;

namespace Verdanth;

/// <summary>
/// Draws the map at the farthest zoom. Single drawings stand for whole forests, fields and lakes, and there are ships at sea; the farther
/// away the camera is, the fewer and larger they are. When the camera comes nearer, they stay until everything on the chunks has been
/// created, and then disappear all at once.
/// </summary>
public sealed class MapPlan : Component
{
    private const int WoodOrder = -100;
    private const int FireOrder = -20;

    // Woods, fields and ships are drawn at the points of a grid. The grid is divided into squares with this many points on each side, and
    // only the squares that the camera sees are drawn.
    private const int PointsInPiece = 32;

    // As the camera moves away, the drawings of woods, fields and ships are enlarged. Far out the factor is the camera's distance, divided
    // by `MarksGrowFrom`, to the power of `GrowthPower`.
    private const float MarksGrowFrom = 2800;
    private const float GrowthPower = 0.55f;

    // Up to the camera distance `OwnSizeUntil`, woods, fields and ships are drawn in their own size. Farther out they are enlarged by the
    // distance, divided by `OwnSizeUntil`, to the power of `CatchUpPower`, but never by more than the factor that `GrowthPower` gives.
    private const float OwnSizeUntil = 4000;
    private const float CatchUpPower = 0.8f;

    // Roughly the factor by which woods, fields and ships are enlarged when the camera is farthest away.
    private const float MostGrowth = 6.6f;

    // Woods, fields and ships are drawn in a new size only when the camera's distance has changed by at least this fraction.
    private const float LeastChange = 0.05f;

    // The scales of the drawings, before they are enlarged for a distant camera. At scale 1 a drawing's size in map units is its
    // `Sprite.Size`, divided by `WorldSprite.PointsToUnit`.
    private const float WoodScale = 11.5f;
    private const float SightScale = 8;
    private const float ShipScale = 62;

    // The radius around a wood, field or lake that has to be free of rivers, mountains and the sea, in map units. As the camera moves away,
    // the radius is enlarged by the same factor as the drawing.
    private const float Room = 36;

    // The last small woods disappear when the camera is so far away that drawings are enlarged by about this factor.
    private const float CopseGrowth = 1.4f;

    // When the camera is so far away that drawings are enlarged by `MostWoodedGrowth`, a wood disappears if trees cover less than this
    // fraction of the ground around it. While the camera is nearer, fewer trees are enough.
    private const float MostWooded = 0.44f;

    private const float MostWoodedGrowth = 2.6f;

    // Bays of up to this depth are cut into the edges of the woods, in map units. Otherwise the edges would be as straight as those of the
    // chunks on which the woods grow.
    private const float BayDepth = 150;

    // The distance between two bays in the edge of a wood, in map units.
    private const float BaySpacing = 400;

    // When the camera is nearer, woods leave gaps for cities, camps and other objects, and so cover less ground. The drawings for the
    // farthest zoom are made smaller by this factor, to match.
    private const float SizeOfPartedWoods = 0.84f;

    // The map is divided into cells, and one drawing stands for all trees of a cell. The fewer trees the cell has, the smaller is the
    // drawing, down to this part of its full size.
    private const float LeastShare = 0.5f;

    // The drawings on the open sea, with their widths in map units.
    private static readonly (string Drawing, Vector2 Place, float Width)[] SeaMarks =
    [
        ("map/compass", new(-2150, -1150), 1500),
        ("map/serpent", new(12_900, 7300), 1350),
    ];

    private const string Ship = "map/ship";

    // The icon on the legend's button for memorials.
    private const string Statue = "icons/statue";

    // By night the moon shines on the sea, and fires burn at the gates of all passes. Positions and widths are in map units; the fires grow
    // as the camera goes away.
    private const string MoonPath = "map/moonpath";
    private const string GateFire = "city/lamplight";
    private static readonly Vector2 MoonPlace = new(-4150, 3200);
    private const float MoonWidth = 1500;
    private const float GateFireWidth = 100;

    // The positions and sizes of the rocks in the two lists below are multiplied by this.
    private const float RockScale = 19.5f;

    // At the farthest zoom no gates are shown, but each pass leaves a gap in a ridge. Rocks fill this gap until, from farther out, the
    // enlarged mountains cover it. This list is for ridges that run across the screen.
    private static readonly (string Name, Vector2 Place, float Size)[] RocksAcross =
    [
        ("1", new(-3.5f, 1.1f), 1.2f),
        ("2", new(3.6f, 0.6f), 1.2f),
        ("crag-1", new(-2.6f, 0.5f), 1.15f),
        ("crag-2", new(3, -0.1f), 1.2f),
        ("crag-2", new(-1.5f, 0.34f), 1.3f),
        ("crag-1", new(1.95f, -0.3f), 1.25f),
    ];

    // The rocks that are drawn in the gap of a mountain range at a pass when the map is at its farthest zoom. These are for a range that
    // runs up the screen.
    private static readonly (string Name, Vector2 Place, float Size)[] RocksUpwards =
    [
        ("3", new(-1, 2.6f), 1.3f),
        ("crag-2", new(-1.3f, 1.5f), 1.2f),
        ("crag-1", new(-1.35f, 0.45f), 1),
        ("crag-2", new(1.62f, -0.62f), 0.95f),
        ("crag-1", new(1.6f, -1.6f), 1.2f),
        ("hill-4", new(1.2f, -3.2f), 1.4f),
    ];

    // The fraction of the grid's points in open land that get a drawing of fields, a lake or the like.
    private const float SightShare = 0.075f;

    // The fraction of the grid's points at sea that get a ship.
    private const float ShipShare = 0.009f;

    // Drawings of fields, lakes and the like stay at least this far from ridges, since mountains are drawn larger from afar. In map units.
    private const float SightsFromRidges = 110;

    // The distance between neighbouring points of the grid at which woods, fields and ships are drawn, in map units.
    private static readonly Vector2 Spacing = new(48, 34);

    // The drawings for the farthest zoom stay at most this long to wait for the pictures of the chunks' trees.
    private const float LongestWaitSeconds = 5;

    // While the drawings for the farthest zoom are shown, the mouse wheel cannot bring the camera nearer than `HeldDistance`. This limit
    // ends after so many seconds.
    private const float LongestHoldSeconds = 2.5f;

    // If the camera is nearer than this, the next step of the mouse wheel leaves the farthest zoom.
    private const float LastStepDistance = 3800;

    // Below this camera distance the drawings for the farthest zoom are hidden in any case, since they would look gigantic.
    private const float HiddenBelow = 2000;

    /// <summary>The least distance that the camera should have while the drawings for the farthest zoom are shown.</summary>
    public const float HeldDistance = 2060;

    private StrewnDrawings _drawings = null!;
    private readonly List<WorldSprite> _fires = [];
    private SceneObject _marks = null!;
    private float _distance,
        _waited,
        _held;

    /// <summary>
    /// Returns what the ground at a position is made of. Near the edge of its chunk, a square of the map, that may be what the neighbouring
    /// chunk is made of, since the borders between green land, sand and snow are not straight.
    /// </summary>
    public static ChunkMetaData LandAt(MapInfo map, Vector2 place)
    {
        var chunk = (place + new Vector2(Noise.Swing(place, 130, 5), Noise.Swing(place, 130, 6)) * 80) / map.ChunkSize;
        return TerrainManager.Instance.GetLandAround((int)MathF.Floor(chunk.X), (int)MathF.Floor(chunk.Y));
    }

    /// <summary>Returns the rocks beside the gate of a pass, each with the scale of its drawing.</summary>
    public static IEnumerable<(string Drawing, Vector2 Place, float Size)> RocksBeside(Vector2 pass, Ridge ridge) =>
        (ridge.RunsUpAt(pass) ? RocksUpwards : RocksAcross).Select(rock =>
            ($"{ridge.Mountains}-{rock.Name}", pass + rock.Place * RockScale, rock.Size * RockScale)
        );

    /// <summary>Draws the current map at the farthest zoom; null before the map's ground has been created.</summary>
    public static MapPlan? Current { get; private set; }

    /// <summary>Whether the drawings for the farthest zoom are shown, in place of everything that grows on the chunks.</summary>
    public bool HasWoods => _marks.Active;

    /// <summary>
    /// Whether the camera has left the farthest zoom, but the drawings for it are still shown, since the chunks' woods are not ready.
    /// </summary>
    public bool AwaitsMap => HasWoods && !CameraManager.Instance.IsFilterView;

    /// <summary>Whether the chunks' woods are not ready yet. The camera should then not leave the farthest zoom.</summary>
    public bool AwaitsWoods => HasWoods && !(TerrainManager.Instance.IsLaid && DecoUpdater.Instance.ExpectPlants());

    /// <summary>The least distance to which the mouse wheel may bring the camera now; 0 without a limit.</summary>
    public float NearestByWheel => HasWoods && _held < LongestHoldSeconds ? HeldDistance : 0;

    /// <summary>Loads the pictures that the farthest zoom needs in an area and out at sea, with the fog's clouds and the legend.</summary>
    public void ExpectPictures(Area area)
    {
        _drawings.ExpectPictures(area);
        Assets.Expect("clouds");
        foreach (var (drawing, _, _) in SeaMarks)
            Assets.Expect(FieldSprites.Get(drawing));
        Assets.Expect(FieldSprites.Get(Ship));
        Assets.Expect(FieldSprites.Get(Statue));
        Assets.Expect(FieldSprites.Get(GateFire));
    }

    protected override void OnCreated()
    {
        Current = this;
        _marks = new SceneObject("marks", Owner);
        Show(CameraManager.Instance.IsFilterView);
        _drawings = new StrewnDrawings(_marks, WoodOrder, areWoods: true);
        foreach (var (drawing, place, width) in SeaMarks)
            AddMark(drawing, place, width);
        AddMark(MoonPath, MoonPlace, MoonWidth).Glows = true;
        foreach (var pass in Ridges.FindPasses())
        {
            var fire = AddMark(GateFire, pass, GateFireWidth);
            (fire.Glows, fire.SortingOrder) = (true, FireOrder);
            _fires.Add(fire);
            AddRocks(pass);
        }
        // When the game runs without a window, nobody sees the drawings, and leaving them out saves time.
        if (Runtime.Current.Host.Draws && TerrainManager.Instance is { MapInfo: { } map, SingleLOD: false })
            AddPieces(map).Forget();
        CameraManager.Instance.OnZoomChanged.Listen(
            Life,
            change =>
            {
                if (LODViewResource.IsFilterView(change.Current))
                {
                    Show(true);
                    (_waited, _held) = (0, 0);
                    if (change.Distance < LastStepDistance)
                        _drawings.ExpectTrees(CameraManager.Instance.ViewBox2D);
                }
                if (HasWoods)
                    Scale(change.Distance);
            }
        );
    }

    protected override void OnDestroyed()
    {
        if (Current != this)
            return;
        Current = null;
        ShowPlants(true);
    }

    protected override void OnFrame()
    {
        if (!HasWoods || CameraManager.Instance.IsFilterView)
            return;
        _held += (float)GameClock.Delta;
        var arePlantsThere = DecoUpdater.Instance.ExpectPlants();
        var mayStay = CameraManager.Instance.DistanceFromViewPoint > HiddenBelow;
        if (mayStay && !TerrainManager.Instance.IsLaid)
            return;
        if (mayStay && _waited < LongestWaitSeconds && !arePlantsThere)
        {
            _waited += (float)GameClock.Delta;
            return;
        }
        Show(false);
    }

    // Shows either the drawings for the farthest zoom or what grows on the chunks.
    private void Show(bool areMarks)
    {
        _marks.Active = areMarks;
        ShowPlants(!areMarks);
    }

    private static void ShowPlants(bool areShown)
    {
        var mask = areShown ? -1 : ~(1 << DecoGroupController.Layer);
        if (CameraManager.Instance.MainCamera.OrNull() is not { } lens || lens.Mask == mask)
            return;
        lens.Mask = mask;
        WorldView.Current.ChangeCover();
    }

    private WorldSprite AddMark(string drawing, Vector2 place, float width)
    {
        var mark = SceneObject.Detached("mark").Add(new WorldSprite { SortingOrder = WoodOrder });
        (mark.Sprite, mark.Size) = (FieldSprites.Get(drawing), new Vector2(width, 0));
        mark.Owner.Place(_marks);
        mark.Owner.Position = new Vector3(place, 0);
        return mark;
    }

    private void AddRocks(Vector2 pass)
    {
        if (Ridge.FindAt(pass) is not { } ridge)
            return;
        foreach (var (drawing, place, size) in RocksBeside(pass, ridge))
        {
            var rock = AddMark(drawing, place, 0);
            rock.IsMoonlit = true;
            rock.Owner.LocalScale = new Vector3(size);
        }
    }

    // Creates the drawings of woods, fields and ships, in each frame at most those of one square of their grid (see `PointsInPiece`).
    private async Task AddPieces(MapInfo map)
    {
        var stands = new StandMap(map, Spacing);
        await stands.Read(Life.Token);
        var points = map.OuterBounds.Size / Spacing;
        for (var y = 0; y < points.Y; y += PointsInPiece)
        for (var x = 0; x < points.X; x += PointsInPiece)
        {
            var marks = new List<StrewnDrawings.Mark>();
            for (var i = 0; i < PointsInPiece * PointsInPiece; i++)
                if (MarkAt(map, stands, x + i % PointsInPiece, y + i / PointsInPiece) is { } mark)
                    marks.Add(mark);
            _drawings.Add(marks);
            await TerrainManager.NextPiece(Life.Token);
        }
        _distance = 0;
        Scale(CameraManager.Instance.DistanceFromViewPoint);
    }

    private static StrewnDrawings.Mark? MarkAt(MapInfo map, StandMap stands, int x, int y)
    {
        var place = map.OuterBounds.Min + new Vector2(x + 0.2f + Noise.At(x, y, 1) * 0.6f, y + 0.2f + Noise.At(x, y, 2) * 0.6f) * Spacing;
        var (luck, pick) = (Noise.At(x, y, 3), Noise.At(x, y, 4));
        var rank = RankOf(x, y);
        if (map.Coast.HeightAt(place) < -110)
            return luck < ShipShare && FieldSprites.Get(Ship) is { } ship ? new(place, ship, ShipScale, rank) : null;

        // As the camera moves away, a drawing is enlarged up to the factor `growth`, and then disappears. That of a wood stands for all
        // woods around it, and disappears earlier if these cover too little of the ground.
        var growth = MathF.Min(1 / MathF.Sqrt(rank), MostGrowth);
        var bay = new Vector2(Noise.Swing(place, BaySpacing, 7), Noise.Swing(place, BaySpacing, 8)) * BayDepth / Spacing;
        var (aside, up) = ((int)MathF.Round(bay.X), (int)MathF.Round(bay.Y));
        while (growth > CopseGrowth && stands.ShareAround(x + aside, y + up, ReachOf(growth)) < LeastWooded(growth))
            growth = MathF.Max(growth * 0.75f, CopseGrowth);
        // Where the farthest zoom begins, the drawing of a wood is only as large as the trees of its own cell need, so that woods keep
        // their outlines when the zoom changes. As the camera moves away, `Swell` enlarges it faster than other drawings, up to the size
        // for a cell full of trees.
        var own = stands.At(x, y);
        var share = MathF.Max(MathF.Sqrt(own?.Share ?? 0) * SizeOfPartedWoods, LeastShare);
        if (
            growth > CopseGrowth
            && stands.Near(x, y, ReachOf(growth)) is { } stand
            && Grown(map, stand.Place, stand.Drawing, WoodScale * share, rank, growth, Room) is { } wood
        )
            return wood with { Swell = MathF.Log(share) / MathF.Log(MathF.Sqrt(wood.Rank)) };
        if (own is { } copse)
            return CopseAt(map, copse, share, rank);
        if (luck > SightShare || TerrainManager.Instance.IsRocky(place, SightsFromRidges))
            return null;
        var sights = LandAt(map, place).PlanSights;
        if (sights.Count == 0 || FieldSprites.Get(sights[(int)(pick * sights.Count)].Address) is not { } sight)
            return null;
        return Grown(map, place, sight, SightScale, rank, MathF.Min(1 / MathF.Sqrt(rank), MostGrowth), Room);
    }

    // Returns the drawing of a small wood. Where a ridge or a river leaves no space to enlarge it as the camera moves away, it keeps its
    // size; null where there is not even space for a small drawing.
    private static StrewnDrawings.Mark? CopseAt(MapInfo map, StandMap.Stand copse, float share, float rank)
    {
        rank = MathF.Max(rank, 0.85f / (CopseGrowth * CopseGrowth));
        if (HasRoom(map, copse.Place, Room * share * CopseGrowth))
            return new(copse.Place, copse.Drawing, WoodScale * share, rank);
        for (; share >= LeastShare; share *= 0.85f)
            if (HasRoom(map, copse.Place, Room * share))
                return new(copse.Place, copse.Drawing, WoodScale * share, rank, Swell: -1);
        return null;
    }

    private static float LeastWooded(float growth) => MostWooded * MathF.Sqrt(MathF.Min(growth / MostWoodedGrowth, 1));

    // Returns for how many cells to each side the drawing of a wood stands when it is enlarged by the factor `growth`: one and a half times
    // its width.
    private static int ReachOf(float growth) => (int)(growth * 1.5f + 0.5f);

    // Returns a drawing that is enlarged as the camera moves away, and disappears before it would cover a river, a ridge or the sea. Null
    // where there is too little space for it.
    private static StrewnDrawings.Mark? Grown(MapInfo map, Vector2 place, Sprite drawing, float size, float rank, float growth, float room)
    {
        while (growth >= 1 && !HasRoom(map, place, room * growth))
            growth *= 0.75f;
        return growth < 1 ? null : new(place, drawing, size, MathF.Max(rank, 0.85f / (growth * growth)));
    }

    private static bool HasRoom(MapInfo map, Vector2 place, float radius) =>
        map.Coast.IsLand(place, radius + 24)
        && !map.IsBare(place, radius * 0.85f)
        && !map.HasBed(place, radius * 0.85f)
        && !TerrainManager.Instance.IsRocky(place, radius * 0.7f);

    // Returns the rank of a point of the grid, from 0 to 0.85. From afar drawings with high ranks disappear first, and those that are left
    // are always spread evenly.
    private static float RankOf(int x, int y)
    {
        var number = 0;
        for (var bit = 0; bit < 4; bit++)
            number = number * 4 + ((x ^ y) >> bit & 1) * 2 + (y >> bit & 1);
        return 0.85f * number / 256;
    }

    private void Scale(float distance)
    {
        distance = MathF.Max(distance, MarksGrowFrom);
        if (MathF.Abs(distance - _distance) < _distance * LeastChange)
            return;
        _distance = distance;
        var growth = MathF.Min(
            MathF.Pow(distance / MarksGrowFrom, GrowthPower),
            MathF.Pow(MathF.Max(distance / OwnSizeUntil, 1), CatchUpPower)
        );
        _drawings.Scale(growth, 1 / (growth * growth));
        foreach (var fire in _fires)
            fire.Size = new Vector2(GateFireWidth * growth, 0);
    }
}
