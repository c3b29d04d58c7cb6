using System.Numerics;

namespace Verdanth;

/// <summary>
/// The ground that a city stands on, with its walls, gates and streets, in the look of its age. What grows and lives between the buildings
/// is drawn by `Townscape` and `Yards`.
/// </summary>
public sealed class Castle : Component
{
    private const int GroundOrder = -60;
    private const int PlazaOrder = -55;

    // Scale of the square before the temple, for each age.
    private static readonly float[] PlazaScales = [1, 1.08f, 1.16f, 1.24f, 1.24f];

    // Width of the temple's soft shadow, in map units. It falls to the right, over the paved square.
    private const float ShadowWidth = 7.6f;

    // Cells from the city's middle to that of the temple's shadow: towards larger x, and as many towards smaller y.
    private const float ShadowShift = 1.2f;

    /// <summary>Sorting order of the roads that the player has placed: above the castle's own streets.</summary>
    internal const int PlacedRoadOrder = -54;

    /// <summary>
    /// Up to this sorting order nothing moves on a city's ground, so that it can be drawn as one still picture. The brook's current comes
    /// above.
    /// </summary>
    internal const int LastStillOrder = PlacedRoadOrder;

    /// <summary>
    /// Up to this sorting order nothing changes its size while the camera rises. The woods around the city, which grow then, come above.
    /// </summary>
    internal const int LastFirmOrder = PlazaOrder;

    /// <summary>Sorting order of light on the ground: above the roads, below all that stands.</summary>
    internal const int LightOrder = -50;

    // Length of a piece of wall, in cells.
    private const int PieceLength = 2;

    // Cells outside the line of the wall in which touches still mean the wall.
    private const float TouchOutsideWall = 0.4f;

    // Cells inside the line of the wall in which touches still mean the wall.
    private const float TouchInsideWall = 0.5f;

    // Cells of ground behind the wall that the wall covers on the screen. Touches on them mean the wall too.
    private const float TouchBehindWall = 0.6f;

    // Cells from the line of the wall out to the guard post.
    private const float GuardPostAhead = 0.9f;

    // Cells from the gate's middle along the wall to the guard post, which leaves room for a tower between them.
    private const int GuardPostAside = 3;

    // One in this many buildings burns along with the wall.
    private const int BurningStep = 5;

    // Map units from a fire at which walls, cottages and trees are no longer blackened.
    private const float SootDistance = 2.6f;
    private static readonly Color SootColor = Color.Parse("#403430");

    /// <summary>The time in which soot appears when a fire breaks out, and fades after it.</summary>
    internal const float SootSeconds = 1;

    // The time in which the last flames and the smoke of a fire that has ended disappear.
    private const float BurnOutSeconds = 4;

    // Width of the light around a tower at night, in map units.
    private const float TorchlightWidth = 1.5f;

    // Height of the flags on the corner towers above the ground, for each age, in points of the drawing, of which 64 are a map unit.
    private static readonly float[] CornerFlagHeights = [64, 71, 74, 79, 87];

    // Height of the flags on a gate's two towers above the ground, for each age, in points of the drawing, of which 64 are a map unit.
    private static readonly float[] GateFlagHeights = [56, 60, 64, 77, 85];

    // Scale of the flags, compared with those on the map.
    private const float FlagScale = 1.1f;

    // Cells from a gate's middle to each of its towers.
    private const float GateTowerDistance = 1.02f;

    // How high on a gate's tower the wall's upgrade mark hangs, in cells along both x and y, which is straight up on the screen. A touch
    // there still means the wall.
    private const float GateMarkHeight = 0.45f;

    // Pieces of wall from one bastion to the next.
    private const int BastionStep = 3;

    // Paving of the city's streets, for each age. The first age has none: its streets are lanes of earth, as in the land around.
    private static readonly string?[] Pavings = [null, "stone", "stone", "marble", "marble"];

    // Parent of the lawn, the square before the temple and the walls.
    [Required]
    private SceneObject _ground;

    [Required]
    public CastleGrid Grid { get; private set; }

    [Required]
    private CastlePartEvent _wall;

    [Required]
    private CastlePartEvent _guardPost;
    private WorldSprite? _guardPostView;
    private readonly AssetSlot<Sprite> _guardPostLook = new();
    private Townscape? _town;
    private Yards? _yards;
    private Lawns? _lawns;
    private CityCells? _cells;
    private bool _hasLawns;
    private Outskirts? _outskirts;

    [Required]
    public Streets Streets { get; private set; }

    /// <summary>Raised when streets, houses and yards have been laid around what stands in the city now.</summary>
    public Signal OnLaid { get; } = new();

    // Colours of the ground within the walls: in the middle and at the edge.
    private Color _lawn,
        _lawnByTheWall;
    private Color _banner = Color.White;
    private Townsfolk? _folk;

    [Required]
    private SceneObject _fires;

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

    // What `ShowWall` has shown last; null before the first time.
    private ESocialBuildingState? _wallState;
    private readonly TweenSlot _sooting = new();

    // How black the walls, cottages and trees near the fires are, from 0 to 1.
    private float _soot;

    /// <summary>Where the wall's upgrade mark hangs on the front gate, in map units from the gate's middle.</summary>
    public static Vector3 OnGate =>
        GridPosition.GridPositionToLocalPosition(GateTowerDistance + GateMarkHeight, GateMarkHeight)
        - GridPosition.GridPositionToLocalPosition(0, 0);

    /// <summary>All pieces of the wall, including its gates and towers.</summary>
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
        Streets.Build(half, Pavings[(int)age], Pavings[(int)age] == "marble", cells);
        var plaza = Put($"city/plaza-{number}", 0, 0, PlazaOrder);
        (plaza.IsWarm, plaza.Banner) = (true, BuildingResource.Instance.GetPlazaTrim(civilization));
        plaza.Owner.LocalScale = new Vector3(PlazaScales[(int)age], PlazaScales[(int)age], 1);
        Put("city/shade", ShadowShift, -ShadowShift, PlazaOrder + 1).Size = new Vector2(ShadowWidth, 0);
        BuildWalls($"buildings-{civilization}-{number}", number, half);

        _guardPost.Owner.LocalPosition = GridPosition.GridPositionToLocalPosition(GuardPostAside, -half - GuardPostAhead);
        if (_guardPostView is not null)
            _guardPostView.Sprite = _guardPostLook.Get($"buildings-{civilization}-{number}/GuardPost-2", Life);
        _town?.Build(half, civilization, number, cells, homeland);
        _yards?.Build(half, civilization, number, cells, homeland);
        _cells = cells;
        _hasLawns = Pavings[(int)age] == "marble";
        _lawns?.Clear();
        _outskirts?.Build(half, homeland);
        Grid.SetGround(half, cells);
        _folk?.Build(half, Streets);
    }

    /// <summary>Lays the land around the city anew, for the place where the city stands now.</summary>
    public void RenewLand() => _outskirts?.Renew();

    /// <summary>Gives the towers and their flags the colour of the owner's side.</summary>
    public void Recolor(Color banner)
    {
        _banner = banner;
        foreach (var piece in _wallPieces)
        foreach (var drawn in piece.Owner.FindAllBelow<WorldSprite>())
            // Bare walls have no colour of a side.
            if (drawn.Banner is not null)
                drawn.Banner = banner;
    }

    protected override void OnLateFrame()
    {
        if (!Streets.IsStale)
            return;
        // In this order, since houses make way for streets, paths lead around houses, yards take the room that is left, and plants make way
        // for all.
        Streets.LayStreets();
        _town?.ShowHouses(Streets);
        Streets.LayPaths(HasCottageOn);
        _yards?.Show(Streets, HasCottageOn);
        if (_hasLawns)
            _lawns?.Lay(_half, IsLawn);
        _town?.ShowPlants(Streets, _yards);
        OnLaid.Raise();
    }

    private bool IsLawn(int x, int y)
    {
        var cell = new GridPosition(x, y);
        return !Streets.IsStreet(x, y) && !Streets.IsPaved(x, y) && _cells?.IsEmpty(cell) == true && !HasCottageOn(cell);
    }

    /// <summary>Lets the people near a cell cheer, since a building has been finished there.</summary>
    public void Cheer(Vector2 cell) => _folk?.Cheer(cell);

    /// <summary>Whether a cottage stands on the square. It makes way for whatever the player puts there.</summary>
    public bool HasCottageOn(GridPosition square) => _town?.HasHouseOn(square) == true;

    /// <summary>Whether a yard, a home in a row or a market stall stands on the square.</summary>
    public bool HasYardOn(GridPosition square) => _yards?.Covers(square) == true;

    /// <summary>Whether the guard post would hide what stands on the square.</summary>
    public bool HidesWithGuardPost(GridPosition square) => square.Overlaps(new GridPosition(GuardPostAside, -_half, 3));

    /// <summary>
    /// Shows what an attack has done to the city. While it burns, there are fires along the wall and on some buildings, and all near them
    /// is black. Afterwards the wall only smokes. In the player's city, flames and soot come and go little by little.
    /// </summary>
    public void ShowWall(ESocialBuildingState state, IEnumerable<Building> buildings)
    {
        // The same state is shown again whenever a building has moved.
        var fades = _wallState is { } before && before != state && FindAbove<Village>() is { IsMyVillage: true };
        _wallState = state;
        foreach (var old in _fires.Children.ToArray())
            if (fades)
                BurnOut(old);
            else
                old.DestroyNow();
        var isBurning = state == ESocialBuildingState.Burning;
        _sooting.Start(() => Tween.Float(Life, () => _soot, Blacken, isBurning ? 1 : 0, SootSeconds));
        if (!fades)
            _sooting.Complete();
        var roofs = new List<Vector3>();
        var roofed = buildings.Where(static one => !one.IsInvisible && !one.IsMainBuiling && one.Size > 2);
        foreach (var (index, building) in roofed.Index())
        {
            var burns = isBurning && index % BurningStep == 0;
            building.Visual.OrNull()?.SetCharred(burns, fades);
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
        Place(isBurning ? _fire : _smoulder, FirePlaces());
        Place(_roofFire, roofs);

        void Place(AssetRef<Template> effect, List<Vector3> fires)
        {
            var template = Assets.Get<Template>(effect.Address).EndWith(Life).Value;
            foreach (var place in fires)
            {
                if (template?.Make(_fires) is not { } fire)
                    continue;
                fire.LocalPosition = place;
                if (!fades)
                    continue;
                foreach (var trace in fire.FindAllBelow<WorldSprite>())
                    Tween.Float(fire.Life, () => trace.Alpha, alpha => trace.Alpha = alpha, trace.Alpha, SootSeconds).From(0);
            }
        }
    }

    // Lets the last flames and the smoke rise, and then removes the fire.
    private static void BurnOut(SceneObject fire)
    {
        foreach (var emitter in fire.FindAllBelow<Emitter>())
            emitter.Stop();
        foreach (var trace in fire.FindAllBelow<WorldSprite>())
            Tween.Float(fire.Life, () => trace.Alpha, alpha => trace.Alpha = alpha, 0, SootSeconds);
        fire.Life.Run(async token =>
        {
            await Wait.Seconds(BurnOutSeconds, token);
            fire.Destroy();
        });
    }

    // Blackens what stands near the fires along the wall.
    private void Blacken(float soot)
    {
        _soot = soot;
        var places = FirePlaces();
        foreach (var piece in _wallPieces)
            piece.Color = SootAt(piece);
        _town?.Paint(SootAt);

        Color SootAt(WorldSprite one)
        {
            var nearest = places.Min(place => Vector3.Distance(place, one.Owner.LocalPosition));
            return Color.Mix(Color.White, SootColor, soot * (1 - Math.Min(nearest / SootDistance, 1))).WithAlpha(one.Alpha);
        }
    }

    private List<Vector3> FirePlaces() =>
        [.. FireEffectRoot(_half).Select(static one => GridPosition.GridPositionToLocalPosition(one.X, one.Y))];

    // Returns the cells of the fires: along all four sides of the wall, and at two of the corner towers.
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

    /// <summary>
    /// Hides the city's ground and what lives on it once the map's picture has replaced the city, and shows them before that. `share` goes
    /// from 0, no picture, to 1, only the picture.
    /// </summary>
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

    /// <summary>
    /// Whether a cell belongs to a street as long as nothing stands in the streets' way. They lead from each gate to the middle, and around
    /// the temple.
    /// </summary>
    public static bool IsStreet(int x, int y) => x is -1 or 0 || y is -1 or 0 || StreetPlan.IsInSquare(x, y);

    /// <summary>
    /// Whether a cell lies inside the wall next to the guard post. `Townscape` puts no houses, lamps or plants on these cells, so that the
    /// guard post is seen well.
    /// </summary>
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
        for (var along = -half; along < half; along += PieceLength)
        {
            var middle = along + PieceLength / 2f;
            var part = PartOfWall((int)middle / PieceLength, half);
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
                foreach (var aside in (ReadOnlySpan<float>)[-GateTowerDistance, GateTowerDistance])
                {
                    FlyFlag(alongX, aside, 0, GateFlagHeights[age - 1]);
                    FlyFlag(alongY, 0, aside, GateFlagHeights[age - 1]);
                }
            }
        }
        foreach (var x in new[] { -half, half })
        foreach (var y in new[] { -half, half })
        {
            var tower = Put($"{buildings}/Towntower", x, y, 0);
            Adorn(tower, true);
            FlyFlag(tower, 0, 0, CornerFlagHeights[age - 1]);
        }

        // The area that takes touches is a ring along the wall. Its outline is one line, cut open at the lower corner. The line's points
        // are relative to the lower right gate.
        _wall.Owner.LocalPosition = GridPosition.GridPositionToLocalPosition(0, -half);
        var (outer, inner) = (half + TouchOutsideWall, half - TouchInsideWall);
        var (outerTop, innerTop) = (outer + TouchBehindWall, -inner + TouchBehindWall);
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

    // Returns which kind of wall a piece is. Pieces are counted from the gate, which is 0.
    private static string PartOfWall(int piece, int half)
    {
        if (piece == 0)
            return "gate";
        var isAtCorner = (Math.Abs(piece) + 1) * PieceLength > half;
        return piece % BastionStep == 0 && !isAtCorner ? "bastion" : "wall";
    }

    // Makes a piece of wall look right at night. One with towers also gets the owner's colour and torchlight.
    private void Adorn(WorldSprite piece, bool hasTowers)
    {
        _wallPieces.Add(piece);
        // Bare walls have no windows, but their stone must look like that of the towers at night.
        piece.HasPanes = true;
        if (!hasTowers)
            return;
        piece.Banner = _banner;
        var torchlight = Put("city/lamplight", 0, 0, LightOrder);
        torchlight.Owner.LocalPosition = piece.Owner.LocalPosition;
        (torchlight.Glows, torchlight.Size) = (true, new Vector2(TorchlightWidth, 0));
    }

    // Puts a flag on a tower, `x` and `y` cells from the middle of the piece of wall. `height` is above the ground, in points, of which 64
    // are a map unit. Flag and wall are sorted as a group, so that what stands before the tower covers the flag too.
    private void FlyFlag(WorldSprite piece, float x, float y, float height)
    {
        if (Assets.Get<Template>(_flag.Address).EndWith(Life).Value?.Make(piece.Owner) is not { } flag)
            return;
        if (piece.Owner.Find<WorldGroup>() is null)
            piece.Owner.Add<WorldGroup>();
        var aside = GridPosition.GridPositionToLocalPosition(x, y) - GridPosition.GridPositionToLocalPosition(0, 0);
        flag.LocalPosition = aside + new Vector3(0, height / WorldSprite.PointsToUnit, 0);
        flag.LocalScale = new Vector3(FlagScale, FlagScale, 1);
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
