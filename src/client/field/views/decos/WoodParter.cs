using System.Numerics;

namespace Verdanth;

/// <summary>
/// Removes trees of woods around the troops, cities and other objects in them, so that soldiers are seen on the ground and not on the
/// treetops. A wood in which trees have been removed is drawn tree by tree.
/// </summary>
[FrameOrder(100)]
public sealed class WoodParter : ComponentSingleton<WoodParter>
{
    // The number of steps between two checks of all woods for soldiers, cities and other objects in them. A step is a 60th of a second.
    private const int StepsBetweenWoods = 12;

    // The number of steps between two checks of a wood from which trees have been removed, for more trees that stand where soldiers or
    // objects are. A step is a 60th of a second.
    private const int StepsBetweenTrees = 6;

    // The number of steps between two checks of a wood from which trees have been removed, while the camera's distance changes. A step is a
    // 60th of a second. Cities then grow or shrink all the time, and with fewer checks the trees of a wood change less often.
    private const int StepsWhileZooming = 24;

    // While the camera's distance changes, trees fade this many times faster than usual. The wood then stops changing sooner, and need not
    // be drawn anew in each frame.
    private const float SpeedWhileZooming = 24;

    // A zoom is over when the camera's distance has not visibly changed for this many seconds.
    private const double ZoomSeconds = 0.15;

    // The least time between two updates of the woods, in seconds. While the game starts, many frames are shorter than this, and nobody
    // sees the woods.
    private const double ShortestStep = 0.01;

    // The length of the steps in which the time between two checks of the woods is counted, in seconds. A longer frame counts as several
    // steps. Otherwise trees would disappear too late, and many at once.
    private const double UsualStep = 1 / 60.0;

    // No tree comes back within this distance of soldiers who fight, in map units.
    private const float FightReach = 15;

    // When soldiers come this near to a grove, in map units, the picture of its single trees is loaded.
    private const float LoadDistance = 15;

    // An army's camp removes a hedge or a lonely tree only if it touches the middle of the drawing. This is how large that middle is, as a
    // fraction of the drawing.
    private const float TroddenPart = 0.7f;

    // A dragon's fire removes only plants whose group has at most this radius, in map units: bushes and lonely trees. Larger groups are
    // water, hedges or buildings, and stay.
    private const float MostTreeRadius = 4;

    private readonly List<Troop> _troops = [];

    // The ground that has to be free of trees for soldiers. Soldiers who fight come first in the list.
    private readonly List<Glade> _soldiers = [];

    // The ground that has to be free of trees for cities and other objects.
    private readonly List<Glade> _places = [];

    // The ground on which no trees may stand, near the wood that is being checked.
    private readonly List<Glade> _near = [];

    private readonly Dictionary<WorldSprite, PartedWood> _parted = [];
    private readonly List<WorldSprite> _ended = [];

    // Pictures of single trees that are being loaded.
    private readonly HashSet<Sprite> _coming = [];

    // The keys of `_parted` that are groups of trees beside cities. Their trees are removed only for soldiers.
    private readonly HashSet<WorldSprite> _groves = [];
    private double _steppedAt,
        _zoomedAt;
    private float _distance;
    private int _step,
        _lastStep,
        _fighters,
        _soldiersNear;
    private bool _isPartingDue;

    // The ground around all of `_soldiers`.
    private Area _soldierGround;

    /// <summary>Removes the trees around a troop until the troop itself is removed.</summary>
    public void Add(Troop troop) => _troops.Add(troop);

    public void Remove(Troop troop) => _troops.Remove(troop);

    /// <summary>Draws a wood as one picture again, and no longer tree by tree.</summary>
    public void Forget(WorldSprite wood)
    {
        _groves.Remove(wood);
        if (_parted.Remove(wood, out var parted))
            parted.End();
    }

    /// <summary>
    /// Begins to load the drawings of a wood's single trees if anything stands in the wood, since the wood may be seen soon.
    /// </summary>
    public void ExpectTrees(DecoGroupController group)
    {
        if (group.Wood is not { } wood)
            return;
        FindNear(wood);
        var (place, reach) = (Wood.FindAhead(wood.Owner).Place, WoodPicture.ReachOf(wood));
        // Also looks for cities and other objects in `DecoUpdater`. On the map at the farthest zoom, `_near` doesn't contain them, but when
        // the camera flies nearer, the drawings of the wood's single trees are needed at the end of the flight.
        if (_near.Count > 0 || DecoUpdater.Instance.Taken.Exists(ground => ground.Glade.IsNear(place, reach)))
            Assets.Expect(WoodPicture.Of(wood.Sprite)?.Floor);
    }

    /// <summary>
    /// Removes the trees around soldiers and objects in woods that have just appeared, at once, so that the player doesn't see them fade.
    /// </summary>
    public void Settle(IReadOnlyList<DecoGroupController> groups)
    {
        FindGlades();
        foreach (var group in groups)
        {
            if (!group.IsSeen || group.Wood is not { } wood || Settle(group, wood))
                continue;
            group.AwaitsTrees = true;
            DecoUpdater.Instance.LookAgain(group);
            group.EndFade();
        }
    }

    // Removes the trees around what stands in a wood at once. Returns false if a city or another object is in the wood and the drawings of
    // its single trees are not loaded yet. If only soldiers are in the wood, it can stay as it is for now, since they are drawn above it.
    private bool Settle(DecoGroupController group, WorldSprite wood)
    {
        Part(group, wood);
        if (!_parted.TryGetValue(wood, out var parted))
            return _near.Count == _soldiersNear;
        parted.Settle(_near);
        return true;
    }

    protected override void OnLateFrame()
    {
        var passed = GameClock.Time - _steppedAt;
        if (passed < ShortestStep)
            return;
        _steppedAt = GameClock.Time;
        KeepDistance();
        _lastStep = _step;
        _step += Math.Clamp((int)Math.Round(passed / UsualStep), 1, StepsBetweenTrees);
        if (IsTurn(StepsBetweenTrees))
            FindGlades();
        _isPartingDue |= HaveTreesCome() || IsTurn(StepsBetweenWoods);
        // While clouds hide the land, `DecoUpdater` removes the trees around soldiers and objects instead, in a few woods in each frame.
        if (_isPartingDue && !DecoUpdater.Instance.IsSettling)
            PartWoods();
        _ended.Clear();
        var isZooming = GameClock.Time < _zoomedAt + ZoomSeconds;
        var between = isZooming ? StepsWhileZooming : StepsBetweenTrees;
        var seconds = (float)passed * (isZooming ? SpeedWhileZooming : 1);
        var turn = 0;
        foreach (var (whole, wood) in _parted)
        {
            // Not all woods are checked in the same step, so that no frame takes long.
            turn++;
            // A group of trees beside a city is destroyed when the land around the city is created anew.
            if (!whole.IsAlive())
            {
                _ended.Add(whole);
                continue;
            }
            var looks = IsTurn(between, turn);
            if (!looks && wood.IsAtRest)
            {
                wood.KeepColour();
                continue;
            }
            if (looks)
                FindNear(whole);
            wood.Update(looks ? _near : null, seconds, IsInSight(whole.Owner, WoodPicture.ReachOf(whole)));
            if (!wood.IsWhole || !looks || _near.Count > 0)
                continue;
            // Begins to load the picture of the whole wood, which may have been unloaded. The single trees stay until that picture is
            // loaded, or the wood would vanish.
            Assets.Expect(whole.Sprite);
            if (whole.Sprite is not { IsThere: false })
                _ended.Add(whole);
        }
        foreach (var wood in _ended)
            Forget(wood);
    }

    // Whether a task that is done once in `steps` steps has to be done now. Tasks with different values of `shift` are done at different
    // times, so that no frame takes long.
    private bool IsTurn(int steps, int shift = 0) => (_step + shift) / steps > (_lastStep + shift) / steps;

    // Returns whether one of the pictures of single trees that are being loaded has arrived. Asks for all of them in each step, since
    // pictures that nobody asks for are unloaded.
    private bool HaveTreesCome()
    {
        foreach (var floor in _coming)
            Assets.Expect(floor);
        // On the map at the farthest zoom, the camera waits for the woods before it comes nearer. The pictures of their single trees are
        // then loaded before all other pictures.
        if (MapPlan.Current is { HasWoods: true })
            Assets.HurryExpected();
        return _coming.RemoveWhere(static floor => floor.IsThere) > 0;
    }

    private void KeepDistance()
    {
        var distance = CameraManager.Instance.DistanceFromViewPoint;
        if (MathF.Abs(distance - _distance) < _distance * DecoUpdater.SeenZoom)
            return;
        (_distance, _zoomedAt) = (distance, GameClock.Time);
    }

    /// <summary>
    /// Whether a tree has to stay away, since soldiers were at its position not long ago. Near a fight `troddenAt` is set to the present
    /// time, so that the tree stays away until the fight is over.
    /// </summary>
    public bool LiesFallow(ref double troddenAt, Vector2 place, float luck)
    {
        if (!GivingWay.IsInLane(troddenAt, luck))
            return false;
        for (var i = 0; i < _fighters; i++)
            if (_soldiers[i].IsNear(place, FightReach))
                troddenAt = Math.Max(troddenAt, GameClock.Time);
        return true;
    }

    private static bool IsInSight(SceneObject one, float reach) =>
        CameraManager.Instance.ViewBox2D.Grown(reach).Contains(MathUtil.SwizzleXY(one.Position));

    private void FindGlades()
    {
        _soldiers.Clear();
        _fighters = 0;
        foreach (var troop in _troops)
            if (troop.FindGlade() is { } glade)
                AddSoldiers(glade);
        _places.Clear();
        // On the map at the farthest zoom, no trees are removed around cities and other objects. When the camera flies nearer, `ShownLevel`
        // is already the zoom level at the end of the flight, so the trees are removed during the flight.
        if (LODViewResource.IsFilterView(TerrainManager.Instance.ShownLevel))
            return;
        foreach (var ground in DecoUpdater.Instance.Taken)
            _places.Add(ground.Glade);
    }

    private void AddSoldiers(in Glade glade)
    {
        var ground = Area.Around(glade.Place, new Vector2(2 * glade.Reach));
        _soldierGround =
            _soldiers.Count == 0
                ? ground
                : Area.Between(Vector2.Min(_soldierGround.Min, ground.Min), Vector2.Max(_soldierGround.Max, ground.Max));
        _soldiers.Add(glade);
        if (!glade.IsFelled)
            return;
        (_soldiers[_fighters], _soldiers[^1]) = (glade, _soldiers[_fighters]);
        _fighters++;
    }

    private void PartWoods()
    {
        _isPartingDue = false;
        var groups = DecoUpdater.Instance.Groups;
        // While the camera is near another player's city or a camp, the chunks' woods are hidden. Trees are removed from them all the same,
        // since they appear as soon as the camera goes a little farther away.
        var mayBeSeen = TerrainManager.Instance.ShowsCountryside && !CameraManager.Instance.IsCurrentViewCityMine;
        for (var i = 0; i < groups.Count; i++)
        {
            var group = groups[i];
            if (group.CanBeTrodden)
            {
                var isTrodden = IsSeenTrodden(group) || IsInCamp(group);
                if (group.IsTrodden == isTrodden)
                    continue;
                group.IsTrodden = isTrodden;
                DecoUpdater.Instance.LookAgain(group);
                continue;
            }
            if (group.Wood is not { } wood)
                continue;
            if (group.AwaitsTrees && Settle(group, wood))
            {
                group.AwaitsTrees = false;
                DecoUpdater.Instance.LookAgain(group);
            }
            if (_parted.ContainsKey(wood) || !group.IsSeen && !mayBeSeen)
                continue;
            // Removes the trees at once while the camera flies. The server tells what stands at the end of the flight only after the woods
            // there are shown.
            if (CameraManager.Instance.CameraLocked)
                Settle(group, wood);
            else
                Part(group, wood);
        }
    }

    // Finds the ground in a group's wood that has to be free of trees, and stores it in `_near`. If there is any, the wood is drawn tree by
    // tree from now on.
    private void Part(DecoGroupController group, WorldSprite wood)
    {
        FindNear(wood);
        if (_near.Count > 0)
            Part(wood, isSeen: group.IsSeen || group.AwaitsTrees);
    }

    private void Part(WorldSprite wood, bool isSeen)
    {
        if (_parted.ContainsKey(wood) || WoodPicture.Of(wood.Sprite) is not { } picture)
            return;
        // The drawings of the single trees are not loaded yet. They come within the next frames.
        if (!picture.Floor.IsThere)
        {
            Assets.Expect(picture.Floor);
            _coming.Add(picture.Floor);
        }
        else if (isSeen)
            _parted[wood] = new PartedWood(wood, picture);
    }

    /// <summary>
    /// Whether soldiers are at the position of a tree beside a city, or were there not long ago. `size` is the scale at which the tree
    /// would be drawn. If `tree` is a drawing of several trees, the result is false, and only the trees around the soldiers are removed
    /// from the drawing. `troddenAt` stores when soldiers were last at the tree's position.
    /// </summary>
    public static bool IsInTheWay(WorldSprite tree, float size, ref double troddenAt)
    {
        if (!IsCreated || tree.Sprite is not { } drawing)
            return false;
        var grove = WoodPicture.Of(drawing);
        var (place, area) = (MathUtil.SwizzleXY(tree.Owner.Position), WoodPicture.AreaOf(drawing));
        var isInTheWay = troddenAt > 0 && Instance.LiesFallow(ref troddenAt, place, LuckAt(place));
        if (Instance._soldiers.Count == 0)
            return isInTheWay;
        var covered = Area.Between(place + area.Min * size, place + area.Max * size);
        foreach (var glade in Instance._soldiers)
        {
            if (grove is not null && glade.IsNear(covered.Centre, covered.Width + LoadDistance))
                Assets.Expect(grove.Floor);
            if (!glade.Touches(covered))
                continue;
            if (grove is not null)
            {
                Instance.PartGrove(tree);
                return false;
            }
            isInTheWay = true;
            troddenAt = Math.Max(troddenAt, glade.TroddenAt);
        }
        return isInTheWay;
    }

    private void PartGrove(WorldSprite grove)
    {
        Part(grove, isSeen: grove.Owner.ActiveInTree);
        if (_parted.ContainsKey(grove))
            _groves.Add(grove);
    }

    /// <summary>Removes bushes and lonely trees within `reach` of a dragon's fire. They grow back when they are out of view.</summary>
    public static void Burn(Vector2 place, float reach)
    {
        foreach (var group in DecoUpdater.Instance.Groups)
        {
            var isNear = Vector2.Distance(MathUtil.SwizzleXY(group.Owner.Position), place) <= reach;
            if (!isNear || group.IsTrodden || group.CollisionRadius > MostTreeRadius || !group.CanBeTrodden)
                continue;
            group.IsTrodden = true;
            DecoUpdater.Instance.LookAgain(group);
        }
    }

    private static float LuckAt(Vector2 place) => Noise.At((int)place.X, (int)place.Y, 6);

    // Whether an army's camp or a dragon's fire has removed this group of plants, and the player would see it come back now. On the map at
    // the farthest zoom he would not see it.
    private static bool IsSeenTrodden(DecoGroupController group) =>
        group.IsTrodden && MapPlan.Current is not { HasWoods: true } && IsInSight(group.Owner, group.DrawnReach);

    private bool IsInCamp(DecoGroupController group)
    {
        _near.Clear();
        AddSoldiersNear(MathUtil.SwizzleXY(group.Owner.Position), group.DrawnReach);
        if (_near.Count == 0)
            return false;
        var cover = group.Cover;
        cover = Area.Around(cover.Centre, cover.Size * TroddenPart);
        foreach (var glade in _near)
            if (glade.IsCamp && glade.Touches(cover))
                return true;
        return false;
    }

    // Fills `_near` with the ground in and near a wood that has to be free of trees. The ground of soldiers comes first.
    private void FindNear(WorldSprite wood)
    {
        var (place, reach) = (Wood.FindAhead(wood.Owner).Place, WoodPicture.ReachOf(wood));
        _near.Clear();
        AddSoldiersNear(place, reach);
        _soldiersNear = _near.Count;
        if (!_groves.Contains(wood))
            AddNear(_places, place, reach);
    }

    private void AddSoldiersNear(Vector2 place, float reach)
    {
        if (_soldiers.Count > 0 && _soldierGround.Grown(reach).Contains(place))
            AddNear(_soldiers, place, reach);
    }

    private void AddNear(List<Glade> glades, Vector2 place, float reach)
    {
        foreach (var glade in glades)
            if (glade.IsNear(place, reach))
                _near.Add(glade);
    }
}
