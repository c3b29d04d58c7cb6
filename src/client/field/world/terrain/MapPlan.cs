using System.Numerics;
using Engine;

namespace Verdanth;

/// <summary>
/// The plan of the world: forests, fields and lakes in place of the thousands of things that really stand on the chunks, and ships at sea.
/// Farther out they are fewer and larger, so that a forest stays one mass. On the way to the map it stays until everything grows on the chunks, and
/// gives way to all of that at once.
/// </summary>
public sealed class MapPlan : Component
{
    private const int WoodOrder = -100;
    private const int FireOrder = -20;

    // Marks stand on a grid; so many of its points are along the side of a piece, so that only what is in view is drawn.
    private const int PiecePoints = 32;

    // Marks grow with a power of the distance, in steps that can be seen. On the first steps from the map they keep their size, and then catch up.
    private const float Nearest = 2800;
    private const float Growth = 0.55f;
    private const float GrowsFrom = 4000;
    private const float FirstGrowth = 0.8f;
    private const float MostGrowth = 6.6f;
    private const float SeenGrowth = 0.05f;

    // Units that a cell of a drawing takes at the nearest, and how much room it then needs.
    private const float WoodSize = 11.5f;
    private const float SightSize = 8;
    private const float ShipSize = 62;
    private const float Room = 36;

    // Copses are gone when marks have grown so many times. Woods stay while they cover enough of the ground around them: the farther out, the
    // more it takes, up to that part of the ground when marks have grown so many times.
    private const float CopseGrowth = 1.4f;
    private const float MostWooded = 0.44f;
    private const float MostWoodedGrowth = 2.6f;

    // The chunks on which woods grow lie in straight rows. So many units at most are cut from a wood's edge, in bays about so far apart.
    private const float BayDepth = 150;
    private const float BayWidth = 400;

    // On the map woods part around cities, camps and all else that stands there: this part of their breadth is left, so that the plan begins with as
    // much wood. A cell with few trees in it has a mark of at least `LeastShare` of the size.
    private const float Parted = 0.84f;
    private const float LeastShare = 0.5f;

    // What lies on the open sea, and how wide it is.
    private static readonly (string Drawing, Vector2 Place, float Width)[] SeaMarks =
    [
        ("map/compass", new(-2150, -1150), 1500),
        ("map/serpent", new(12_900, 7300), 1350),
    ];

    private const string Ship = "map/ship";

    // On the legend's button for memorials.
    private const string Statue = "icons/statue";

    // By night the moon lies on the sea, and there are fires at the gates of all passes: how wide these are, which grow as the marks do.
    private const string MoonPath = "map/moonpath";
    private const string GateFire = "city/lamplight";
    private static readonly Vector2 MoonPlace = new(-4150, 3200);
    private const float MoonWidth = 1500;
    private const float GateFireWidth = 100;

    // Beside each pass, whose own rocks are not seen from so far out, the same ones (see `ConqueredBuilding`) close the gap in its ridge until its
    // mountains have grown over them, where it runs across the screen and where it runs up. A cell of theirs takes so many units there.
    private const float RockCell = 19.5f;
    private static readonly (string Name, Vector2 Place, float Size)[] RocksAcross =
    [
        ("1", new(-3.5f, 1.1f), 1.2f),
        ("2", new(3.6f, 0.6f), 1.2f),
        ("crag-1", new(-2.6f, 0.5f), 1.15f),
        ("crag-2", new(3, -0.1f), 1.2f),
        ("crag-2", new(-1.5f, 0.34f), 1.3f),
        ("crag-1", new(1.95f, -0.3f), 1.25f),
    ];
    private static readonly (string Name, Vector2 Place, float Size)[] RocksUpwards =
    [
        ("3", new(-1, 2.6f), 1.3f),
        ("crag-2", new(-1.3f, 1.5f), 1.2f),
        ("crag-1", new(-1.35f, 0.45f), 1),
        ("crag-2", new(1.62f, -0.62f), 0.95f),
        ("crag-1", new(1.6f, -1.6f), 1.2f),
        ("hill-4", new(1.2f, -3.2f), 1.4f),
    ];

    // Of the grid's points in open land, and at sea; and how far from a ridge fields lie, whose mountains grow from afar.
    private const float SightShare = 0.075f;
    private const float ShipShare = 0.009f;
    private const float SightsFromRocks = 110;

    private static readonly Vector2 Spacing = new(48, 34);

    // So many seconds at most the marks wait for the pictures of the chunks' trees, and hold the wheel back meanwhile.
    private const float LongestWait = 5;
    private const float LongestHold = 2.5f;

    // From here the wheel's next step leads to the map.
    private const float LastStep = 3800;

    // From nearer they would be giants.
    private const float LeastDistance = 2000;

    /// <summary>The camera should come no nearer than this until they have gone.</summary>
    public const float HeldDistance = 2060;

    private StrewnDrawings _drawings = null!;
    private readonly List<WorldSprite> _fires = [];
    private SceneObject _marks = null!;
    private float _distance,
        _waited,
        _held;

    /// <summary>The land of the chunk there or of one beside it: on a plan their borders are not straight.</summary>
    public static ChunkMetaData LandAt(MapInfo map, Vector2 place)
    {
        var chunk = (place + new Vector2(Noise.Swing(place, 130, 5), Noise.Swing(place, 130, 6)) * 80) / map.ChunkSize;
        return TerrainManager.Instance.GetLandAround((int)MathF.Floor(chunk.X), (int)MathF.Floor(chunk.Y));
    }

    /// <summary>The rocks at a pass of the ridge, as large as they grow on the map, with the units that a cell of each takes.</summary>
    public static IEnumerable<(string Drawing, Vector2 Place, float Size)> RocksBeside(Vector2 pass, Ridge ridge) =>
        (ridge.RunsUpAt(pass) ? RocksUpwards : RocksAcross).Select(rock =>
            ($"{ridge.Mountains}-{rock.Name}", pass + rock.Place * RockCell, rock.Size * RockCell)
        );

    /// <summary>Null before the land is laid.</summary>
    public static MapPlan? Current { get; private set; }

    /// <summary>Its woods stand for those of the map, which have yet to come.</summary>
    public bool HasWoods => _marks.Active;

    /// <summary>The camera has left the plan, whose woods are still there.</summary>
    public bool AwaitsMap => HasWoods && !CameraManager.Instance.IsFilterView;

    /// <summary>The map's woods have yet to come, so that the camera should see the plan's for a little longer.</summary>
    public bool AwaitsWoods => HasWoods && !(TerrainManager.Instance.IsLaid && DecoUpdater.Instance.ExpectPlants());

    /// <summary>How near the wheel may bring the camera now.</summary>
    public float NearestByWheel => HasWoods && _held < LongestHold ? HeldDistance : 0;

    /// <summary>Asks for the pictures of the marks in an area and out at sea, with the fog's clouds and the legend.</summary>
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
        // They are much work, for pictures alone.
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
                    if (change.Distance < LastStep)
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
        var mayStay = CameraManager.Instance.DistanceFromViewPoint > LeastDistance;
        if (mayStay && !TerrainManager.Instance.IsLaid)
            return;
        if (mayStay && _waited < LongestWait && !arePlantsThere)
        {
            _waited += (float)GameClock.Delta;
            return;
        }
        Show(false);
    }

    // Or what grows on the chunks, in their place.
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

    // One in a frame, long before anybody looks from so far out.
    private async Task AddPieces(MapInfo map)
    {
        var stands = new StandMap(map, Spacing);
        await stands.Read(Life.Token);
        var points = map.OuterBounds.Size / Spacing;
        for (var y = 0; y < points.Y; y += PiecePoints)
        for (var x = 0; x < points.X; x += PiecePoints)
        {
            var marks = new List<StrewnDrawings.Mark>();
            for (var i = 0; i < PiecePoints * PiecePoints; i++)
                if (MarkAt(map, stands, x + i % PiecePoints, y + i / PiecePoints) is { } mark)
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
            return luck < ShipShare && FieldSprites.Get(Ship) is { } ship ? new(place, ship, ShipSize, rank) : null;

        // What is still there from far out stands for all woods around it.
        var growth = MathF.Min(1 / MathF.Sqrt(rank), MostGrowth);
        var bay = new Vector2(Noise.Swing(place, BayWidth, 7), Noise.Swing(place, BayWidth, 8)) * BayDepth / Spacing;
        var (aside, up) = ((int)MathF.Round(bay.X), (int)MathF.Round(bay.Y));
        while (growth > CopseGrowth && stands.ShareAround(x + aside, y + up, ReachOf(growth)) < LeastWooded(growth))
            growth = MathF.Max(growth * 0.75f, CopseGrowth);
        // From near it is only as large as its own cell's woods, so that their outlines are those of the map. It grows faster than others, to the size
        // of a full cell before it goes.
        var own = stands.At(x, y);
        var share = MathF.Max(MathF.Sqrt(own?.Share ?? 0) * Parted, LeastShare);
        if (
            growth > CopseGrowth
            && stands.Near(x, y, ReachOf(growth)) is { } stand
            && Grown(map, stand.Place, stand.Drawing, WoodSize * share, rank, growth, Room) is { } wood
        )
            return wood with { Swell = MathF.Log(share) / MathF.Log(MathF.Sqrt(wood.Rank)) };
        if (own is { } copse)
            return CopseAt(map, copse, share, rank);
        if (luck > SightShare || TerrainManager.Instance.IsRocky(place, SightsFromRocks))
            return null;
        var sights = LandAt(map, place).PlanSights;
        if (sights.Count == 0 || FieldSprites.Get(sights[(int)(pick * sights.Count)].Address) is not { } sight)
            return null;
        return Grown(map, place, sight, SightSize, rank, MathF.Min(1 / MathF.Sqrt(rank), MostGrowth), Room);
    }

    // Beside a ridge or a river a copse may have no room to grow, and keeps its size until it goes. Null where even a small one has none.
    private static StrewnDrawings.Mark? CopseAt(MapInfo map, StandMap.Stand copse, float share, float rank)
    {
        rank = MathF.Max(rank, 0.85f / (CopseGrowth * CopseGrowth));
        if (HasRoom(map, copse.Place, Room * share * CopseGrowth))
            return new(copse.Place, copse.Drawing, WoodSize * share, rank);
        for (; share >= LeastShare; share *= 0.85f)
            if (HasRoom(map, copse.Place, Room * share))
                return new(copse.Place, copse.Drawing, WoodSize * share, rank, Swell: -1);
        return null;
    }

    private static float LeastWooded(float growth) => MostWooded * MathF.Sqrt(MathF.Min(growth / MostWoodedGrowth, 1));

    // In cells of the grid: what one mark covers, and as much again on each side.
    private static int ReachOf(float growth) => (int)(growth * 1.5f + 0.5f);

    // It is gone before it has grown into a river, a ridge or the sea. Null where there never is any room.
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

    // From 0 to 0.85, so that the points below any rank are spread evenly: the grid is halved again and again.
    private static float RankOf(int x, int y)
    {
        var number = 0;
        for (var bit = 0; bit < 4; bit++)
            number = number * 4 + ((x ^ y) >> bit & 1) * 2 + (y >> bit & 1);
        return 0.85f * number / 256;
    }

    private void Scale(float distance)
    {
        distance = MathF.Max(distance, Nearest);
        if (MathF.Abs(distance - _distance) < _distance * SeenGrowth)
            return;
        _distance = distance;
        var growth = MathF.Min(MathF.Pow(distance / Nearest, Growth), MathF.Pow(MathF.Max(distance / GrowsFrom, 1), FirstGrowth));
        _drawings.Scale(growth, 1 / (growth * growth));
        foreach (var fire in _fires)
            fire.Size = new Vector2(GateFireWidth * growth, 0);
    }
}
