using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>
/// The ground that a city stands on, with its walls, gates and roads. They are put together for the city's age; what grows and lives
/// between the buildings is `Townscape` and `Yards`.
/// </summary>
public sealed class Castle : Component
{
    private const int GroundOrder = -60;
    private const int PlazaOrder = -55;

    // By age: the square before the temple grows beyond the stones that it is drawn with.
    private static readonly float[] PlazaSizes = [1, 1.08f, 1.16f, 1.24f, 1.24f];

    // The temple's soft shadow, which falls to the right over the whole square: in units, and in cells from the middle.
    private const float ShadeWidth = 7.6f;
    private const float ShadeAside = 1.2f;

    /// <summary>The player's own roads, over the castle's.</summary>
    internal const int PlacedRoadOrder = -54;

    /// <summary>Up to here nothing moves on a city's ground. The brook's current follows.</summary>
    internal const int LastStillOrder = PlacedRoadOrder;

    /// <summary>And up to here nothing grows as the camera rises. The woods around the city follow.</summary>
    internal const int LastFirmOrder = PlazaOrder;

    /// <summary>Light on the ground: over the roads, below all that stands.</summary>
    internal const int LightOrder = -50;

    // Cells of a piece of wall.
    private const int WallPiece = 2;

    // Of the wall that takes touches: beyond the line that it stands on, and within.
    private const float WallOutside = 0.4f;
    private const float WallInside = 0.5f;

    // Cells of the ground behind the wall that its face covers on the screen: touches there mean the wall too.
    private const float WallFace = 0.6f;

    // How far outside the wall the guard post stands, and from the gate's middle: a tower's width is free between them.
    private const float GuardPostAhead = 0.9f;
    private const int GuardPostAside = 3;

    // One in so many buildings catches fire with the wall.
    private const int BurningStep = 5;

    // Units from a fire at which walls, cottages and trees are clean again.
    private const float SootReach = 2.6f;
    private static readonly Color Soot = Color.Parse("#403430");

    private const float TorchlightWidth = 1.5f;

    // Points of the drawings, for each age: where the flags' poles stand on the corners' towers, and on the two of a gate.
    private static readonly float[] TowerTops = [64, 71, 74, 79, 87];
    private static readonly float[] GateTops = [56, 60, 64, 77, 85];

    // Beside those of the map.
    private const float FlagSize = 1.1f;

    // Cells from a gate's middle to each of its towers, and so high up on one that a touch there still means the wall.
    private const float GateTower = 1.02f;
    private const float GateMark = 0.45f;

    // Pieces of wall from one bastion to the next.
    private const int BastionStep = 3;

    // The first age has only the lanes of the land around it.
    private static readonly string?[] Roads = [null, "stone", "stone", "marble", "marble"];

    /// <summary>Holds everything that is drawn.</summary>
    [Required]
    private SceneObject _ground = null!;

    [Required]
    public CastleGrid Grid { get; private set; } = null!;

    [Required]
    private CastlePartEvent _wall = null!;

    [Required]
    private CastlePartEvent _guardPost = null!;
    private WorldSprite? _guardPostView;
    private readonly AssetSlot<Sprite> _guardPostLook = new();
    private Townscape? _town;
    private Yards? _yards;
    private Lawns? _lawns;
    private CityCells? _cells;
    private bool _hasLawns;
    private Outskirts? _outskirts;

    [Required]
    public Streets Streets { get; private set; } = null!;

    /// <summary>Over the land within the walls: in the middle, where the grass is kept short, and at the edge.</summary>
    private Color _lawn,
        _lawnByTheWall;
    private Color _banner = Color.White;
    private Townsfolk? _folk;

    [Required]
    private SceneObject _fires = null!;

    [Required]
    private AssetRef<Template> _fire;

    [Required]
    private AssetRef<Template> _roofFire;

    [Required]
    private AssetRef<Template> _smoulder;

    [Required]
    private AssetRef<Template> _flag;
    private int _half;
    private readonly List<WorldSprite> _wallPieces = [];

    /// <summary>The place on the front gate for what is told about the wall, from the gate's middle.</summary>
    public static Vector3 OnGate =>
        GridPosition.GridPositionToLocalPosition(GateTower + GateMark, GateMark) - GridPosition.GridPositionToLocalPosition(0, 0);

    /// <summary>Its gates and towers too.</summary>
    internal IReadOnlyList<WorldSprite> WallPieces => _wallPieces;

    public CastlePartEvent? PartOf(EBuildingType type) =>
        type switch
        {
            EBuildingType.Wall => _wall,
            EBuildingType.GuardPost => _guardPost,
            _ => null,
        };

    public void Build(EAge age, ECivilizationType civilization, CityCells cells, Color banner)
    {
        _banner = banner;
        _wallPieces.Clear();
        foreach (var old in _ground.Children.ToArray())
            old.DestroyNow();
        if (LogicalGridPositionData.Instance.GetLogicalGridPositionValue(age) is not { } ground)
            return;
        var half = _half = ground.NegativeHalfSizeX;
        var number = (int)age + 1;
        var homeland = VillageResource.Instance.HomelandOf(civilization);
        if (homeland.Ground is null)
            LayLawn(half);
        Streets.Lane = homeland.Of("ground/road");
        Streets.Build(half, Roads[(int)age], Roads[(int)age] == "marble", cells);
        var plaza = Put($"city/plaza-{number}", 0, 0, PlazaOrder);
        (plaza.IsWarm, plaza.Banner) = (true, BuildingResource.Instance.GetPlazaTrim(civilization));
        plaza.Owner.LocalScale = new Vector3(PlazaSizes[(int)age], PlazaSizes[(int)age], 1);
        Put("city/shade", ShadeAside, -ShadeAside, PlazaOrder + 1).Size = new Vector2(ShadeWidth, 0);
        BuildWalls($"buildings-{civilization}-{number}", number, half);

        _guardPost.Owner.LocalPosition = GridPosition.GridPositionToLocalPosition(GuardPostAside, -half - GuardPostAhead);
        if (_guardPostView is not null)
            _guardPostView.Sprite = _guardPostLook.Get($"buildings-{civilization}-{number}/GuardPost-2", Life);
        _town?.Build(half, civilization, number, cells, homeland);
        _yards?.Build(half, civilization, number, cells, homeland);
        _cells = cells;
        _hasLawns = Roads[(int)age] == "marble";
        _lawns?.Clear();
        _outskirts?.Build(half, homeland);
        Grid.SetGround(half, cells);
        _folk?.Build(half, Streets);
    }

    protected override void OnLateFrame()
    {
        if (!Streets.IsStale)
            return;
        // Houses make way for streets, paths lead around houses, yards take what room is left, and plants make way for all.
        Streets.LayStreets();
        _town?.ShowHouses(Streets);
        Streets.LayPaths(HasCottageOn);
        _yards?.Show(Streets, HasCottageOn);
        if (_hasLawns)
            _lawns?.Lay(_half, IsLawn);
        _town?.ShowPlants(Streets, _yards);
    }

    private bool IsLawn(int x, int y)
    {
        var cell = new GridPosition(x, y);
        return !Streets.IsStreet(x, y) && !Streets.IsPaved(x, y) && _cells?.IsEmpty(cell) == true && !HasCottageOn(cell);
    }

    /// <summary>Something has been finished on that cell, and people rejoice.</summary>
    public void Cheer(Vector2 cell) => _folk?.Cheer(cell);

    /// <summary>A cottage would have to give way to whatever is put on that square.</summary>
    public bool HasCottageOn(GridPosition square) => _town?.HasHouseOn(square) == true;

    /// <summary>The guard post would stand before whatever is put on that square.</summary>
    public bool HidesWithGuardPost(GridPosition square) => square.Overlaps(new GridPosition(GuardPostAside, -_half, 3));

    /// <summary>After an attack it burns along the wall and on some of the buildings, all of them black. When the fire is out only the wall smokes.</summary>
    public void ShowWall(ESocialBuildingState state, IEnumerable<Building> buildings)
    {
        foreach (var old in _fires.Children.ToArray())
            old.DestroyNow();
        var isBurning = state == ESocialBuildingState.Burning;
        var places = FireEffectRoot(_half).Select(static one => GridPosition.GridPositionToLocalPosition(one.X, one.Y)).ToList();
        foreach (var piece in _wallPieces)
            piece.Color = SootAt(piece);
        _town?.Paint(SootAt);
        var roofs = new List<Vector3>();
        var roofed = buildings.Where(static one => !one.IsInvisible && !one.IsMainBuiling && one.Size > 2);
        foreach (var (index, building) in roofed.Index())
        {
            var burns = isBurning && index % BurningStep == 0;
            building.Visual.OrNull()?.SetCharred(burns);
            if (burns)
                roofs.Add(
                    GridPosition.GridPositionToLocalPosition(
                        building.GridPosition.X + building.Size / 2f,
                        building.GridPosition.Y + building.Size / 2f
                    )
                );
        }
        if (state == ESocialBuildingState.Normal)
            return;
        Place(isBurning ? _fire : _smoulder, places);
        Place(_roofFire, roofs);

        Color SootAt(WorldSprite one)
        {
            var nearest = places.Min(place => Vector3.Distance(place, one.Owner.LocalPosition));
            return Color.Mix(Soot, Color.White, isBurning ? Math.Min(nearest / SootReach, 1) : 1);
        }

        void Place(AssetRef<Template> effect, List<Vector3> fires)
        {
            var template = Assets.Get<Template>(effect.Address).EndWith(Life).Value;
            foreach (var fire in fires)
                template?.Make(_fires)?.LocalPosition = fire;
        }
    }

    // Beside the gates and at two of the towers.
    private static IEnumerable<(float X, float Y)> FireEffectRoot(float half) =>
        [
            (-half, -half * 0.4f),
            (-half, half * 0.55f),
            (-half * 0.6f, -half),
            (half * 0.65f, -half),
            (half, -half * 0.5f),
            (half * 0.5f, half),
            (half, -half),
            (-half, half),
        ];

    /// <summary>From 0 to 1: the map's picture of the city covers it more and more.</summary>
    public void SetFarView(float share)
    {
        _ground.Active = Streets.Owner.Active = _fires.Active = _guardPost.Owner.Active = share < 1;
        if (_guardPostView is not null)
            _guardPostView.Owner.Active = share < 1;
        if (FindAbove<Village>() is { IsMyVillage: false })
            _outskirts?.ShowAll(share < 1);
        else
            _outskirts?.Show(share < 1);
        if (_town is not null)
            _town.Root.Active = share < 1;
        if (_yards is not null)
            _yards.Owner.Active = share < 1;
        if (_lawns is not null)
            _lawns.Owner.Active = share < 1;
        if (_folk is not null)
            _folk.Owner.Active = share <= 0;
    }

    /// <summary>Where the streets run while nothing stands in their way: from each gate to the middle, and around the temple.</summary>
    public static bool IsStreet(int x, int y) => x is -1 or 0 || y is -1 or 0 || StreetPlan.IsInSquare(x, y);

    /// <summary>The guard post stands on the wall beside the front gate: nothing should hide it.</summary>
    public static bool IsBeforeGuardPost(int x, int y, int half) => x is >= GuardPostAside - 1 and <= GuardPostAside + 1 && y < -half + 2;

    private void LayLawn(int half)
    {
        var lawn = SceneObject.Detached("Lawn").Add(new WorldMesh { SortingOrder = GroundOrder });
        lawn.Set(
            [Corner(0, 0), Corner(-1, -1), Corner(1, -1), Corner(1, 1), Corner(-1, 1)],
            [0, 1, 2, 0, 2, 3, 0, 3, 4, 0, 4, 1],
            colors: [_lawn, _lawnByTheWall, _lawnByTheWall, _lawnByTheWall, _lawnByTheWall]
        );
        lawn.Owner.Place(_ground);

        Vector3 Corner(int x, int y) => GridPosition.GridPositionToLocalPosition(x * half, y * half);
    }

    private void BuildWalls(string buildings, int age, int half)
    {
        for (var along = -half; along < half; along += WallPiece)
        {
            var middle = along + WallPiece / 2f;
            var part = PartOfWall((int)middle / WallPiece, half);
            foreach (var edge in new[] { -half, half })
            {
                var (alongX, alongY) = (
                    Put($"{buildings}/Town{part}-x", middle, edge, 0),
                    Put($"{buildings}/Town{part}-y", edge, middle, 0)
                );
                Adorn(alongX, part != "wall");
                Adorn(alongY, part != "wall");
                if (part != "gate")
                    continue;
                foreach (var aside in (ReadOnlySpan<float>)[-GateTower, GateTower])
                {
                    FlyFlag(alongX, aside, 0, GateTops[age - 1]);
                    FlyFlag(alongY, 0, aside, GateTops[age - 1]);
                }
            }
        }
        foreach (var x in new[] { -half, half })
        foreach (var y in new[] { -half, half })
        {
            var tower = Put($"{buildings}/Towntower", x, y, 0);
            Adorn(tower, true);
            FlyFlag(tower, 0, 0, TowerTops[age - 1]);
        }

        // A ring, cut open at its lower corner, around the lower right gate.
        _wall.Owner.LocalPosition = GridPosition.GridPositionToLocalPosition(0, -half);
        var (outer, inner) = (half + WallOutside, half - WallInside);
        var (outerTop, innerTop) = (outer + WallFace, -inner + WallFace);
        if (_wall.Find<AreaPolygon>() is { } shape)
            shape.Points =
            [
                At(-outer, -outer),
                At(outerTop, -outer),
                At(outerTop, outerTop),
                At(-outer, outerTop),
                At(-outer, -outer + 0.01f),
                At(innerTop, innerTop + 0.01f),
                At(innerTop, inner),
                At(inner, inner),
                At(inner, innerTop),
                At(innerTop, innerTop),
            ];

        Vector2 At(float x, float y) => MathUtil.SwizzleXY(GridPosition.GridPositionToLocalPosition(x, y) - _wall.Owner.LocalPosition);
    }

    // Pieces are counted from the gate.
    private static string PartOfWall(int piece, int half)
    {
        if (piece == 0)
            return "gate";
        var isAtCorner = (Math.Abs(piece) + 1) * WallPiece > half;
        return piece % BastionStep == 0 && !isAtCorner ? "bastion" : "wall";
    }

    // Towers fly the owner's colour, and somebody keeps watch in them at night.
    private void Adorn(WorldSprite piece, bool hasTowers)
    {
        _wallPieces.Add(piece);
        // Bare walls have no windows, but the same stone by night as their towers.
        piece.HasPanes = true;
        if (!hasTowers)
            return;
        piece.Banner = _banner;
        var torchlight = Put("city/lamplight", 0, 0, LightOrder);
        torchlight.Owner.LocalPosition = piece.Owner.LocalPosition;
        (torchlight.Glows, torchlight.Size) = (true, new Vector2(TorchlightWidth, 0));
    }

    // So many cells from a piece's middle, and so many points above the ground there. What stands before the tower covers it too.
    private void FlyFlag(WorldSprite piece, float x, float y, float height)
    {
        if (Assets.Get<Template>(_flag.Address).EndWith(Life).Value?.Make(piece.Owner) is not { } flag)
            return;
        if (piece.Owner.Find<WorldGroup>() is null)
            piece.Owner.Add<WorldGroup>();
        var aside = GridPosition.GridPositionToLocalPosition(x, y) - GridPosition.GridPositionToLocalPosition(0, 0);
        flag.LocalPosition = aside + new Vector3(0, height / WorldSprite.PointsToUnit, 0);
        flag.LocalScale = new Vector3(FlagSize, FlagSize, 1);
        flag.Find<WorldSprite>()?.Banner = _banner;
    }

    private WorldSprite Put(string address, float x, float y, int order)
    {
        var one = SceneObject.Detached(address);
        var sprite = one.Add<WorldSprite>();
        sprite.Sprite = Assets.Get<Sprite>(address).EndWith(one.Life).Value;
        sprite.SortingOrder = order;
        one.LocalPosition = GridPosition.GridPositionToLocalPosition(x, y);
        one.Place(_ground);
        return sprite;
    }
}
